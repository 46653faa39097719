-- What scripts can do: change the state of the game, stack windows, put operations of their own in place of the
-- client's. An error in one of them ends nothing.
local Windows = require 'Windows'
local binder = ManagerBinder.inst()

local function change(state, loading)
  HotfixBridge.inst():ChangeState(StateTransition{state = state, loading = loading})
  wait_for(function() return binder.mGameState == state and not binder.stateIsChanging end, 10)
end
wait_for(function() return binder.mGameState == kGameState.Login and not binder.stateIsChanging end, 30)

-- One window covers the other and gives it back.
Windows.Clear()
Windows.Open(SettingPanelView)
wait(1)
shot('build/shots/scripts_below.png')
Windows.Open(PlayerInfoPanelView)
wait(1)
check(not find('SettingPanel'):IsActive(), 'the upper window does not cover the lower one')
Windows.Open(SettingPanelView)
wait(1)
check(find('SettingPanel'):IsActive() and not find('PlayerInfoPanel'):IsActive(), 'a covered window does not open')
Windows.Open(PlayerInfoPanelView)
wait(1)
Windows.Close(PlayerInfoPanelView)
wait(1)
check(find('SettingPanel'):IsActive(), 'the lower window does not come back')
check(Windows.Top():viewID() == 'SettingPanel', 'the wrong window is on top')

-- Where there is nothing yet, the player reads so and stays.
HotfixBridge.inst():ChangeState(StateTransition{state = kGameState.Update, loading = true})
wait_for('TextTip')
wait(1)
shot('build/shots/scripts_closed.png')
check(binder.mGameState == kGameState.Login and not binder.stateIsChanging, 'the game has gone nowhere')

-- The client asks for the login; the script answers in its place.
local asked = 0
Replace(AccountSystem, 'ShowUI', function() asked = asked + 1 end)
GameTimer.inst():AddTimer(0.1, 1, function() error('an error that this drive wants') end)
change(kGameState.Login, true)
check(asked == 1, 'the client has not called the script')
check(#Windows.All() == 0, 'a window stayed when the state changed')
