-- The first script. It makes what the client leaves to scripts: the states of the game, the stores and the feature
-- systems. A feature adds itself to the lists below.

-- The command of each message, by the name of its class: MsgType.Request_User_Login_Cmd.
local Commands = MsgType
MsgType = setmetatable({}, {__index = function(_, name)
  local command = Commands.Find(name)
  return command ~= 0 and command or Commands[name]
end})

local Events = require 'Events'
local Windows = require 'Windows'
local runPopUps = require 'PopUps'
require 'Crafting'
require 'ShopDesign'
require 'ShopPeople'
require 'Pets'
require 'Heroes'
require 'Ruins'
require 'Town'
require 'Prizes'
require 'Market'
require 'Union'
require 'Talk'
require 'Tasks'
require 'Guides'
require 'SevenDays'
require 'Offers'
require 'LookBack'
require 'Music'

-- Filled before the login, emptied when another player may follow.
local stores = {
  'AccountDataProxy',
  'UserDataProxy',
  'ShopDataProxy',
  'UserDetailDataProy',
  'GuideDataProxy',
  'ItemBagProxy',
  'StreetDropDataProxy',
  'PetDataProxy',
  'ShopkeeperDataProxy',
  'RoleDataProxy',
  'ExploreDataProxy',
  'RuinsDataProxy',
  'EquipDataProxy',
  'ProductionDataProxy',
  'ShopperDataProxy',
  'CityDataProxy',
  'TreasureBoxDataProxy',
  'LotteryDataProxy',
  'MarketDataProxy',
  'ChatDataProxy',
  'MainLineDataProxy',
  'SevenDayGoalDataProxy',
  'AcheivementDataProxy',
  'EmailDataProxy',
  'GlobalBuffDataProxy',
  'OffersDataProxy',
  'RewardedVideoDataProxy',
  'MoneyBoxDataProxy',
  'GiftsDataProxy',
}
local systems = {
  'GameMsgTipSystem',
  'CommonSystem',
  'AccountSystem',
  'PlayerSystem',
  'WardrobeSystem',
  'ItemBagSystem',
  'EquipItemDataUIMediator',
  'ReceiveAwardUIMediator',
  'GameShopUIMediator',
  'GameCityUIMediator',
  'UIUnlockManager',
  'SettingSystem',
  'ShopDesignSystem',
  'ExtensionSystem',
  'FurnitureUpgradeSystem',
  'ShelfSystem',
  'PetSystem',
  'RoleSystem',
  'ExploreSystem',
  'VisitShopSystem',
  'EquipSystem',
  'UnLockEquipUIMediator',
  'BuyMakingSlotUIMediator',
  'UseAdvancedEquipTipsMediator',
  'ResProductionSystem',
  'ShopperSystem',
  'CityBuildingSystem',
  'CombatSystem',
  'TreasureBoxSystem',
  'LotterySystem',
  'MarketSystem',
  'UnionSystem',
  'ChatSystem',
  'MainlineTaskSystem',
  'DailyTaskSystem',
  'SevenDayGoalSystem',
  'AcheivementSystem',
  'EmailSystem',
  'GlobalBuffSystem',
  'GuideSystem',
  'MallSystem',
  'AdRewardedVideoSystem',
  'MoneyBoxSys',
  'ActivitySystem',
}
-- Tables that the client's own list leaves out.
local tables = {'NameConfigManager', 'heroOccupationConfigManager', 'GuideTriggerConditionConfigManagaer',
                'GuideTriggerDialogConfigManager', 'GuideTriggerResultConfigManager'}

local binder = ManagerBinder.inst()
local entered = {}

local function everyFrame(action) GameTimer.inst():GetNode():Add('LuaUpdateMono'):SetUpdateHandler(action) end

local function enter(class)
  local system = class()
  system:OnEnter()
  entered[#entered + 1] = system
  everyFrame(function() system:OnUpdate() end)
end

-- ---- The loading screen: below the title while the tables are read; between two states with something worth knowing
local leadsTo
Events.On('StateBegins', function(_, wanted) leadsTo = wanted end)
Replace(LoadingSystem, 'onShowUI', function()
  local root = FGUI.inst()
  if binder.mGameState ~= kGameState.Preload then
    root:showGameTips(true, leadsTo == kGameState.Shop)
    if not root.gameLoadingTips:GetNode():ActiveSelf() then return Windows.Open(LoadingView) end
  end
  root:showLoading()
  root:updateProglressBar(LanguageManager.inst():GetValueByKey('正在加载......'), 1, 1)
end)
Replace(LoadingSystem, 'onHideUI', function()
  Windows.Close(LoadingView)
  FGUI.inst():showGameTips(false, false)
  FGUI.inst():hideLoading()
end)
enter(LoadingSystem)

-- ---- The tables are read in the state Preload; then the player logs in
Events.On('StateEntered', function(state)
  if state ~= kGameState.Preload then return end
  binder:InitCfgManagerAsync(function()
    for _, name in ipairs(tables) do _G[name].inst():InitCSVConfig() end
    WordFilter.inst():InitCSV()
    binder:StartGame()
  end)
end)

Replace(ManagerBinder, 'startGameSystem', function()
  for _, name in ipairs(systems) do enter(_G[name]) end
end)
Replace(ManagerBinder, 'StartGame', function()
  for _, name in ipairs(stores) do _G[name].inst():Init() end
  binder:startGameSystem()
  HotfixBridge.inst():ChangeState(StateTransition{state = kGameState.Login, loading = false})
end)

-- The platform's account that the player can bind his own to: that of this device.
Replace(AccountSystem, 'login_sdk', function(system)
  local platform = PlatformManager.inst()
  local user = platform:GetUserID()
  system:onSdkLoginEnd{UID = user, Token = platform:GetUserToken(), useName = 'Cragholm ' .. user:sub(1, 4)}
end)

Events.On('ShowUI_BindingUI', function()
  EventController.inst():TriggerEvent(GameEventType.SHOWUI_SETTINGBINDING)
end)

-- Back closes what is open. Only where nothing is it asks about the game itself.
Replace(PlatformManager, 'OnClickBackBtn', function(platform, text)
  if BackKey.Press() then return end
  local isInside = binder.mGameState >= kGameState.Shop
  if isInside and not GUIManager.IsMainScreen(GUIManager.GetCurrWindowViewID()) then return end
  Original(platform, 'OnClickBackBtn', text)
end)

-- Back to the login: another player may follow.
Events.On('StateBegins', function(state, wanted)
  if state == kGameState.Login or wanted ~= kGameState.Login then return end
  Events.Send('PlayerLeaves')
  for _, name in ipairs(stores) do
    _G[name].inst():Clear()
    _G[name].inst():Init()
  end
  for _, system in ipairs(entered) do system:ReInitSystem() end
  Windows.Forget()
end)

-- On slow devices the shop becomes coarser.
Events.On('StateEntered', function(state)
  if state == kGameState.Shop then FGUI.inst().closecheckFPS = false end
end)

-- ---- Every frame, and after every change of the state
Replace(ManagerBinder, 'update', function()
  LuaManager.Update()
  Windows.Update()
  runPopUps()
end)
everyFrame(function() binder:update() end)

Replace(ManagerBinder, 'GC', function()
  AssetCache.inst():clear()
  collectgarbage()
end)
Events.On('StateEntered', function(state)
  if state ~= kGameState.Loading then binder:GC() end
end)

-- The bridge is bound right after this script; then the first picture has been seen long enough.
GameTimer.inst():AddTimerFrame(1, 1, function()
  HotfixBridge.inst():ChangeState(StateTransition{state = kGameState.Preload, loading = false})
end)
