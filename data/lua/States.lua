-- Carries out the changes of the game's state that the client asks for.
local Events = require 'Events'
local States = {}

-- The client takes half a second for a change; the loading screen stays a little longer.
local kChangeSeconds = 0.6
local kLoadingSeconds = 1.5

function States.Change(transition)
  local binder = ManagerBinder.inst()
  binder.stateIsChanging = true
  binder.mGameState = transition.loading and kGameState.Loading or transition.state
  GameStateEvent.inst():changeState(transition)
  GameTimer.inst():AddTimer(transition.loading and kLoadingSeconds or kChangeSeconds, 1, function()
    if transition.loading then
      -- Behind the loading screen comes the state that was meant.
      States.Change(StateTransition{state = transition.state, loading = false})
    else
      binder.stateIsChanging = false
      Events.Send('StateEntered', transition.state)
    end
  end)
end

return States
