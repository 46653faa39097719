-- A player's name and level, over the real server. Run it twice with one --data: the second time he is still the same.
local binder, user = ManagerBinder.inst(), UserDataProxy.inst()
local events = EventController.inst()
wait_for(function() return binder.mGameState == kGameState.Shop and not binder.stateIsChanging end, 60)
wait_for('shopkeeperBtn')
wait(1)
local player = user.playerData
if player._playeruname == 'Idun' then
  check(player.level > 1, 'the level was lost')
  print('still the same')
  return
end

-- ---- A name that is refused, and one that is taken
tap('shopkeeperBtn')
wait_for('PlayerInfoPanel')
wait(0.6)
shot('build/shots/player.png')
tap('changeNameBtn')
wait_for('ChangeNamePanel')
wait(0.6)
tap('nameInput')
enter('I')
tap('changeBtn')
wait(0.3)
shot('build/shots/rename_refused.png')
check(player._playeruname ~= 'I' and find('ChangeNamePanel'):IsActive(), 'a name of one letter was taken')
tap('nameInput')
enter('dun!?')
check(find('nameInput'):Get('InputField'):Value() == 'Idun', 'refused characters stay')
tap('changeBtn')
wait_for(function() return player._playeruname == 'Idun' end)
wait(1)
tap('PlayerInfoPanel/closeBtn')
wait(1)

-- ---- A new level
local command = Request_Gm_Command()
command.command = 'exp 100'
NetworkEvent.inst():SendRequest(command)
wait_for('PlayerUpUI', 15)
wait(1.5)
shot('build/shots/levelup.png')
tap('continueBtn')
wait(2)
shot('build/shots/player_end.png')
