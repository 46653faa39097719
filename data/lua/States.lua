-- Carries out the changes of the game's state that the client asks for.
local States = {}

-- The loading screen stays at least this long.
local kLoadingSeconds = 1

function States.Change(transition)
  local binder = ManagerBinder.inst()
  binder.stateIsChanging = true
  binder.mGameState = transition.loading and kGameState.Loading or transition.state
  GameStateEvent.inst():changeState(transition)
  -- Behind the loading screen comes the state that was meant.
  GameTimer.inst():AddTimer(transition.loading and kLoadingSeconds or 0.5, 1, function()
    if transition.loading then
      States.Change(StateTransition{state = transition.state, loading = false})
    else
      binder.stateIsChanging = false
    end
  end)
end

return States
