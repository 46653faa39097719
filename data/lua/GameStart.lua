-- The first script. It makes what the client leaves to scripts: the states of the game, the stores and the feature
-- systems. A feature adds itself to the lists below.
local runPopUps = require 'PopUps'

-- Filled before the login, emptied when another player may follow.
local stores = {'AccountDataProxy', 'UserDataProxy', 'UserDetailDataProy', 'GuideDataProxy'}
local systems = {'LoadingSystem', 'AccountSystem', 'PlayerSystem', 'ReceiveAwardUIMediator', 'ShopSceneUIMediator',
                 'CommonTipsSystem', 'MsgBoxSystem', 'SettingSystem'}
-- Tables that the client's own list leaves out.
local tables = {'NameConfigManager', 'heroOccupationConfigManager', 'GuideTriggerConditionConfigManagaer',
                'GuideTriggerDialogConfigManager', 'GuideTriggerResultConfigManager'}

local entered = {}

-- Classes of features that do not exist yet are passed over.
local function each(names, action)
  for _, name in ipairs(names) do
    local class = _G[name]
    if class then action(class) end
  end
end

local function loadTables(done)
  ManagerBinder.inst():InitCfgManagerAsync(function()
    each(tables, function(class) class.inst():InitCSVConfig() end)
    done()
  end)
end

local function enterSystems()
  each(stores, function(class) class.inst():Init() end)
  each(systems, function(class)
    local system = class()
    system:OnEnter()
    entered[#entered + 1] = system
  end)
end

states = GameStateManager()
GameTimer.inst():AddTimerFrame(0, 0, function()
  LuaManager.Update()
  for _, system in ipairs(entered) do system:OnUpdate() end
  runPopUps()
end)

-- The tables are read while the loading bar shows; then the player logs in.
Replace(ManagerBinder, 'StartGame', function(self)
  loadTables(function()
    enterSystems()
    HotfixBridge.inst():ChangeState(StateTransition{state = kGameState.Login, loading = false})
  end)
end)

-- The bridge is bound right after this script.
GameTimer.inst():AddTimerFrame(1, 1, function() ManagerBinder.inst():StartGame() end)
