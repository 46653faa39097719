-- The player's own windows, with made-up values.
wait_for(function() return ManagerBinder.inst().mGameState == kGameState.Shop end, 60)
wait(6)
for _, manager in ipairs{ShopkeeperUpconfigManager, FurnitureConfigManager, WorkerConfigManager, WorldParConfigManager,
                       dressconfigManager, CharacterModelConfigManager, IndoorRoleActionConfigManager, PetConfigManager} do
  manager.inst():InitCSVConfig()
end
UserDataProxy.inst():Init()
local player = UserDataProxy.inst().playerData
player._playeruname = 'Ida vom Felsen'
player.userUid = 'u10042'
player.level, player.CurrExp, player.MaxExp = 12, 3400, 9000
player.unionId, player.unionName, player.unionLevel, player.memberJob = 'a', 'Guild of the Crag', 4, 8
player.worth, player.invest, player.masterCount = 1250400, 88000, 17
player.gem, player.gender, player.mainPetUid = 30, 2, 1
player.userDress = CharacterModelConfigManager.inst():GetConfig(20001):ToRoleDress()
wait(1)
local system = PlayerSystem()
system:OnEnter()
EventController.inst():TriggerEvent(GameEventType.SHOWUI_SELFROLEINFO)
wait_for('PlayerInfoPanel')
wait(0.6)
shot('build/shots/player.png')
tap('changeNameBtn')
wait_for('ChangeNamePanel')
wait(0.6)
tap('nameInput')
enter('Idun')
shot('build/shots/rename.png')
tap('ChangeNamePanel/closeBtn')
wait(0.5)
EventController.inst():TriggerEvent(GameEventType.SHOWUI_PLAYERUPUI)
wait_for('PlayerUpUI')
wait(1.5)
shot('build/shots/levelup.png')
