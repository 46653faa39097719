-- Carries out the changes of the game's state that the client asks for. Whoever wants to know hears 'StateBegins' with
-- the state right before it is entered and 'StateEntered' right after.
local Events = require 'Events'
local Hints = require 'Hints'
local Windows = require 'Windows'
local States = {}

-- What the client takes for a change, and how long its loading screen is seen.
local kChangeSeconds, kLoadingSeconds = 0.5, 0.5

local manager = GameStateManager()
local turn = 0

-- A later wish ends what an earlier one still has to do.
local function after(seconds, action)
  local mine = turn
  GameTimer.inst():AddTimer(seconds, 1, function()
    if mine == turn then action() end
  end)
end

function States.Change(transition)
  local binder = ManagerBinder.inst()
  local wanted = transition.state
  if not manager:CanEnter(wanted) then return Hints.NotOpen() end
  local target = transition.loading and kGameState.Loading or wanted
  turn = turn + 1
  binder.stateIsChanging = true
  -- Timers of one length fire in the order in which they were added: first this one, then the client's change.
  after(kChangeSeconds, function()
    Windows.Clear()
    binder.mGameState = target
    Events.Send('StateBegins', target, wanted)
  end)
  GameStateEvent.inst():changeState(transition)
  after(kChangeSeconds, function()
    if target ~= wanted then
      -- Behind the loading screen comes the state that was meant.
      after(kLoadingSeconds, function() States.Change(StateTransition{state = wanted, loading = false}) end)
    else
      binder.stateIsChanging = false
    end
    Events.Send('StateEntered', target)
  end)
end

return States
