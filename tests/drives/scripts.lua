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

-- Of each system a script can replace one operation alone, and the event that leads there finds it.
local News = GameEventType
local kOperations = {
  {GameMsgTipSystem, 'ShowMsgBox', News.SHOWUI_MSGBOX, ''},
  {CommonSystem, 'setCommonTipsInfo', News.CommonEvent.COMMONTIPS_SETINFO, CommonRewardData(), Node.Create('beside')},
  {AccountSystem, 'HideUI', News.HIDEUI_LOGIN},
  {PlayerSystem, 'showSelfRoleInfoPanel', News.SHOWUI_SELFROLEINFO},
  {WardrobeSystem, 'InitRoleClothe', News.ShopkeeperComEvent.INITCLOTHE},
  {ItemBagSystem, 'openBagUI', News.SHOWUI_BAGUI},
  {EquipItemDataUIMediator, 'closeUI', News.HIDEUI_EQUIPITEMUI},
  {ReceiveAwardUIMediator, 'nextmsg', News.ReceiveEvent.GO_ON},
  {GameShopUIMediator, 'ShowMainUI', News.SHOWUI_SHOPSCENE},
  {GameCityUIMediator, 'refreshCityUIRedPoint', News.CityUIMediatorEvent.REFRESH_CITYUI_REDPOINT},
  {UIUnlockManager, 'onShopLevelUp', News.UIUnlock.SHOP_ONLVUP},
  {SettingSystem, 'ShowSettingPanel', News.SHOWUI_SETTINGPANEL},
  {ShopDesignSystem, 'onShowFurnitureSelectionUI', News.SHOWUI_FURNITUREUI},
  {ExtensionSystem, 'ShowExtensionPanel', News.SHOWUI_EXTENSIONPANEL},
  {FurnitureUpgradeSystem, 'Furniture_Refresh', News.ShopDesignEvent.Furniture_Upgrading, 1},
  {ShelfSystem, 'onShowShelfContentUI', News.SHOWUI_SHELFCONTENTUI},
  {PetSystem, 'request_getPetInfo', News.PetCompEvent.REQUEST_PET_INFO},
  {RoleSystem, 'requestRoleData', News.RoleEvent.REQUEST_ROLEDATA},
  {ExploreSystem, 'requestExploreGroupData', News.ExploreEvent.REQUEST_EXPLOREGROUPDATA},
  {VisitShopSystem, 'EnterShop', News.VisitShopEvent.VISIT_ENTER_SHOP, 'somebody'},
  {EquipSystem, 'openEquipListUI', News.SHOWUI_EQUIPLIST},
  {UnLockEquipUIMediator, 'showLockDrawingUI', News.SHOWUI_UNLOCKDRAWINGUI, 1},
  {BuyMakingSlotUIMediator, 'openUI', News.SHOWUI_BuyMakingSlot},
  {UseAdvancedEquipTipsMediator, 'onUseAdvancedEquip', News.UseAdvancedEquip, function() end, {}, ''},
  {ResProductionSystem, 'GetResourceProductionList', News.ProductionEvent.GET_RES_PRODUCTIONLIST},
  {ShopperSystem, 'GetShopperData', News.ShopperEvent.SHOPPER_GETSHOPPERLIST},
  {WorkerSystem, 'OnWorkerChange', News.WorkerCompEvent.Worker_DataChg},
  {CityBuildingSystem, 'hideCityBuildingInvestUI', News.CityBuildingEvent.HIDEUI_CITYBUILDINGINVEST},
  {CombatSystem, 'StartComBat', News.CombatEvent.COMBAT_PLAY_REPORT},
  {TreasureBoxSystem, 'hideOpenBoxUI', News.TreasureBoxEvent.OPENBOX_HIDEUI},
  {LotterySystem, 'showLotteryUI', News.LotteryEvent.LOTTERY_SHOWVIEW},
  {MarketSystem, 'showMarketUI', News.MarketCompEvent.SHOWUI_MARKETUI},
  {UnionSystem, 'enterUnionScene', News.UnionEvent.ENTER_UNIONSCENE},
  {ChatSystem, 'showChatView', News.ChatSysEvent.CHAT_SHOWVIEW},
  {MainlineTaskSystem, 'scienceBuildInvest', News.MainlineTaskEvent.SCIENCEBUILDINVEST},
  {DailyTaskSystem, 'ShowTaskPanel', News.SHOWUI_TASKPANEL},
  {SevenDayGoalSystem, 'showSevenDayUI', News.SevenDayGoalEvent.SHOWUI_SEVENDAYUI},
  {AcheivementSystem, 'showAcheivementUI', News.AcheivementEvent.SHOWUI_ACHEIVEMENTUI},
  {EmailSystem, 'showEmailMainUI', News.EmailEvent.SHOWUI_EmailMainUI},
  {GlobalBuffSystem, 'refreshMainUIBuffItems', News.GlobalBuffEvent.GLOBALBUFF_REFRESHUI_BUFFITEM},
  {GuideSystem, 'realHideGuide', News.GuideEvent.REALHIDEGUIDEUI},
  {MallSystem, 'checkOrders', News.NETWORK_RELINK},
  {AdRewardedVideoSystem, 'RequestAdOrder', News.GameAdEvent.GAMEAD_START, 1},
  {MoneyBoxSys, 'ShowMoneyBoxView', News.MoneyBoxEvent.MONEYBOX_SHOWUI},
  {ActivitySystem, 'requestDailyGiftList', News.ActivityEvent.REQUEST_DAILYGIFTLIST},
}
for i, row in ipairs(kOperations) do
  local system, operation = row[1], row[2]
  local called = 0
  Replace(system, operation, function() called = called + 1 end)
  trigger(table.unpack(row, 3))
  Replace(system, operation, nil)
  check(called == 1, i .. ': ' .. operation .. ' is called ' .. called .. ' times')
end
