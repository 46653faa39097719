-- Fingers are quicker than eyes: no tap pays for what has just come, none answers a question that came up under it, and
-- two of them open what one does.
local events, user, heroes, bag = EventController.inst(), UserDataProxy.inst(), RoleDataProxy.inst(), ItemBagProxy.inst()
local crafting, shop, customers = EquipDataProxy.inst(), ShopDataProxy.inst(), ShopperDataProxy.inst()
local names, Windows = GameEventType, require 'Windows'
local Role, Making, Market, Shopper = names.RoleEvent, names.ProductionEvent, names.MarketCompEvent, names.ShopperEvent
local kCard, kSeed, kSoup, kSword, kFang, kWood = 100003, 160001, 150002, 201020, 40101, 30002

enter_shop()
order('level 30', 'gold 900000', 'gem 90000', 'energy 500', 'town 2000 20', 'item ' .. kCard .. ' 9', 'item ' .. kSeed .. ' 9',
      'item ' .. kSoup .. ' 2', 'equip 201021 9', 'equip 202021 9')

-- ---- Two quick taps do what one does: they press nothing in the window that has come, nor what lies below one that has gone
local function leads(button, window)
  wait(0.8)
  let_read(button)
  tap_twice(button)
  wait(1.2)
  local now = GUIManager.GetCurrWindowViewID()
  check(now == window, ('two taps on %s lead to %s'):format(button, now))
end
local function try_doors(main, doors)
  for _, door in ipairs(doors) do
    for i = 1, #door, 2 do leads(door[i], door[i + 1]) end
    take_news()
    Windows.BackToMain()
    check(GUIManager.GetCurrWindowViewID() == main, 'the way back from ' .. door[2])
  end
end
try_doors('mainUI', {
  {'shopkeeperBtn', 'PlayerInfoPanel'}, {'mailBtn', 'EmailUI', 'feedbackBtn', 'FeedbackUI', 'FeedbackUI/closeBtn', 'EmailUI'},
  {'btn_mall', 'MallUIView'}, {'mainUI/heroBtn', 'RolePanelUIView'}, {'mainUI/taskBtn', 'TaskPanel', 'TaskPanel/closeBtn', 'mainUI'},
  {'openBagBtn', 'BagUI'}, {'MailLineTaskUI/taskBtn', 'MainlineInfoUI'}, {'makeBtn', 'EquipMakeUI', 'EquipMakeUI/closeBtn', 'mainUI'},
  {'btn_design', 'ShopDesignUI', 'btn_furniture', 'FurnitureSelectionUI', 'FurnitureSelectionUI/closeBtn', 'ShopDesignUI',
   'btn_customize', 'CustomizeSelectionUI', 'CustomizeSelectionUI/closeBtn', 'ShopDesignUI', 'btn_expand', 'ExtensionPanel',
   'ExtensionPanel/closeBtn', 'ShopDesignUI', 'btn_done', 'mainUI'}})
tap('cityBtn')
reach(kGameState.Town)
wait(2)
try_doors('CityUI', {
  {'CityUI/heroBtn', 'RolePanelUIView'}, {'unionBtn', 'UnionFindToolUI'}, {'exploreBtn', 'ExplorePanelUI'},
  {'marketBtn', 'MarketUI', 'booth_1/selfButton', 'BoothCreateListUI', 'BoothCreateListUI/closeBtn', 'MarketUI',
   'MarketUI/closeBtn', 'CityUI'}})
tap('shopBtn')
reach(kGameState.Shop)
wait(2)

hire(1)
local hero = heroes.HeroList[1]
order('tire ' .. hero.uid .. ' 9000', 'break ' .. hero.uid)

-- ---- A price that comes back under his finger buys nothing: after "One moment…" on its button, and after that on the panel
-- above all windows
local host, kBuy = CSGameStart.Inst().gateServerHost .. '/', 'MarketItemInfoUI/goldBtn'
local function can_buy() return find(kBuy):Get('Button').interactable end
local function is_covered() return find('networkErrorPanel/awaitTF'):IsActive() end
trigger(Market.MARKETUI_REQUIREDITEM, 1, kFang, 9, false)
wait_for(function() return seen(kBuy) and can_buy() end, 10)
local fangs = bag:resItemCount(kFang)
NetworkConfig.SetHost('http://127.0.0.1:1/')
tap(kBuy)
wait(0.8)
NetworkConfig.SetHost(host)
wait_for(can_buy, 20)
tap_twice(kBuy)
wait(2)
check(bag:resItemCount(kFang) == fangs + 1, 'on a slow line he buys ' .. bag:resItemCount(kFang) - fangs .. ' in place of one')
NetworkConfig.SetHost('http://127.0.0.1:1/')
wait_for(is_covered, 30)
NetworkConfig.SetHost(host)
wait_for(function() return not is_covered() end, 30)
tap_twice(kBuy)
wait(2)
check(bag:resItemCount(kFang) == fangs + 1, 'he buys what lies below the panel')
Windows.BackToMain()

-- Requests that pay for something are counted. None reaches the server, so that nothing changes, and the network does not
-- keep a second one back.
local sent = {}
Replace(NetworkEvent, 'SendRequest', function(network, request)
  local command = request:GetCMD()
  if not sent[command] then return Original(network, 'SendRequest', request) end
  sent[command] = sent[command] + 1
end)
Replace(NetworkEvent, 'StartWaiting', function() return true end)
local function paid(request)
  sent[request.wCmd] = 0
  return function() return sent[request.wCmd] end
end

local function close_all()
  take_news()
  Windows.BackToMain()
  wait(1)
end
-- Two taps as the button comes pay nothing; later they pay so many `times`.
local failures = {}
local function try(button, count, times, open)
  close_all()
  open()
  wait_for(function() return seen(button) end, 10)
  local before = count()
  tap_twice(button)
  local early = count() - before
  wait(1)
  before = count()
  if seen(button) then tap_twice(button) end
  local late = count() - before
  print(button, early, late)
  if early ~= 0 or late ~= times then table.insert(failures, ('%s pays %d times as it comes, then %d'):format(button, early, late)) end
end

local at = trigger_later
local function write(path, text, open)
  return function()
    open()
    wait_for(path)
    find(path):Get('InputField'):SetValue(text, true)
  end
end
local function choose_card() trigger(Role.ROLEUSEEXPITEM_SHOWUI, hero.uid) heroes.curSelectItemId = kCard end
local function seeds() require('Events').Send('ShowUI_UseGeneItem', hero.uid, 1) end
local function worker()
  for _, one in ipairs(heroes.WorkerList) do
    if one.state == 1 and one.config.get_type == 3 then return trigger(names.WorkerCompEvent.Worker_ClickToRecruit, one.id, false, function() end) end
  end
end
-- Somebody who buys (0) or sells (1) stands at the counter.
local function meets(kind)
  return function()
    local function waits()
      for _, record in ipairs(customers:GetShopperList()) do
        local figure = IndoorRoleSystem.inst():GetShopperByUid(record.data.shopperUid)
        if record.data.shopperType == kind and figure and figure:GetCurState() == MachineShopperState.queuing then
          return record.data.shopperUid
        end
      end
    end
    speed(8)
    if not waits() then order('customer ' .. kind) end
    local uid = wait_for(waits, 120)
    speed(1)
    if kind == 0 then  -- a shelf holds something better
      local wish = customers:GetShopperData(uid).data.targetEquipId
      local better = tostring(wish + 1)
      order('equip ' .. wish .. ' 1', 'equip ' .. better .. ' 1')
      wait_for(function() return bag:GetEquipItem(better) end, 10)
      bag:GetEquipItem(better).onShelfCount = 1
    end
    trigger(Shopper.SHOPPER_START_CHECKOUT, uid)
  end
end
local function piece() trigger(names.SHOWUI_EQUIPRESOLVEUI, bag:GetEquipItem(201021)) end
local slots, parties = at(Role.BUYSLOT_SHOWUI, heroes.heroFieldCount), at(names.ExploreEvent.EXPLOREBUYSLOT_SHOWUI, 1)
local counter = at(names.SHOWUI_UPGRADEPANEL, shop:GetCounter())
local rest = at(Role.SINGLEROLERESTING_SHOWUI, hero, 0)
local offer = at(Market.MARKETUI_REQUIREDITEM, 1, kFang, 9, false)
local union = write('UnionCreateUI/nameField', 'Schmiede', at(names.UnionEvent.SHOWUI_CREATEUNION))
-- What a window is to do once it is paid for.
local done = 0
local function did() return done end
local function counts() done = done + 1 end
local function paper() Windows.Open(FurniturePaperUnlockUI, function(view) view:setbuyInfo(11002, counts) end) end
local function advert()
  Windows.Open(AdSeletUIView, function(view)
    view:updateUI(admsgboxInfo{adtype = 1, resid = 10002, rescount = 5, useResCall = counts, lookAdCall = counts})
  end)
end
local wardrobe = ShopkeeperDataProxy.inst()
local function hat()
  for _, piece in ipairs(wardrobe:GetSexListData(wardrobe.curGender, PanelType.fashion)) do
    if not piece:IsOwned() then return Windows.Open(ShopkeeperSingleBuyView, function(view) view:setData(piece) end) end
  end
end
local box = at(names.TreasureBoxEvent.OPENBOX_SHOWUI, 50001)
local function unknown()
  for _, drawing in ipairs(crafting.EquipDataList) do
    if not drawing:IsActive() then return trigger(names.SHOWUI_UNLOCKDRAWINGUI, drawing.equipDrawingId) end
  end
end
local function sells()
  trigger(Market.SHOWUI_SUBMITMARKETITEMUI, ToSubmitMarketItemData{marketType = kMarketItemType.selfSell, itemType = 0, itemId = kSword, itemQuality = 1})
  tap('SubmitMarketItemUI/num/moreBtn')
  for _ = 1, 3 do wait(1) tap('SubmitMarketItemUI/nextBtn') end
end
user.playerData.freeNameCount = 0
user.playerData.drawing = 900
order('heroes 30', 'item 50001 3', 'item 60001 3')
for _, need in ipairs(HeroProfessionConfigManager.inst():GetTransferData(hero.id, 100)[1]:GetHeroProfessionNeedMatDatas()) do
  order('item ' .. need.itemId .. ' ' .. need.needItemCount)
end
for _, case in ipairs{
  {'RoleBuySlotUI/goldBtn', paid(Request_Hero_FieldUnlock), 1, slots},
  {'RoleBuySlotUI/gemBtn', paid(Request_Hero_FieldUnlock), 0, slots},
  {'BuyMakingSlotUI/goldBtn', paid(Request_Equip_BuySlot), 1, at(names.SHOWUI_BuyMakingSlot)},
  {'BuyMakingSlotUI/gem_BuyBtn', paid(Request_Equip_BuySlot), 0, at(names.SHOWUI_BuyMakingSlot)},
  {'BuyExploreSlotUI/goldBtn', paid(Request_Explore_BuySlot), 1, parties},
  {'MarketBuyBoothUI/goldBtn', paid(Request_Market_BoothCount), 1, at(Market.SHOWUI_MARKETBUYBOOTHUI)},
  {'WorkerRecruitUI/goldBtn', paid(Request_Hero_WorkerUnlock), 1, worker},
  {'WorkerRecruitUI/gemBtn', paid(Request_Hero_WorkerUnlock), 0, worker},
  {'FurnitureUpgradePanel/upgradeBtn', paid(Request_Design_Upgrade), 1, counter},
  {'FurnitureUpgradePanel/immediatelyUpgradeBtn', paid(Request_Design_Upgrade), 0, counter},
  {'ExtensionPanel/upgradeBtn', paid(Request_Design_ShopUpgrade), 1, at(names.SHOWUI_EXTENSIONPANEL)},
  {'ExtensionPanel/upgradeImmediatelyBtn', paid(Request_Design_ShopUpgrade), 0, at(names.SHOWUI_EXTENSIONPANEL)},
  {'UnionCreateUI/goldBtn', paid(Request_Union_Create), 1, union},
  {'UnionCreateUI/gemBtn', paid(Request_Union_Create), 0, union},
  {'ChangeNamePanel/changeBtn', paid(Request_User_ChangeName), 0, write('ChangeNamePanel/nameInput', 'Oswin', at(names.SHOWUI_CHANGENAME))},
  -- Cards and seeds are used one after the other.
  {'RoleUseExpItemUI/useBtn', paid(Request_Hero_UseItem), 2, choose_card},
  {'UseGeneItemUI/useBtn', paid(Request_Hero_UseHeroStatusItem), 2, seeds},
  {'RoleRestingUI/itemBtn', paid(Request_Hero_Recover), 1, rest},
  {'RoleRestingUI/gemBtn', paid(Request_Hero_Recover), 0, rest},
  {'RoleEquipDamagedInfoUI/repairByGem', paid(Request_Hero_FixBrokenEquip), 1, at(Role.SHOWUI_EQUIPDAMAGEDINFO)},
  {'ResolveEquipUI/resolveBtn', paid(Request_Bag_Del), 1, piece},
  {'MarketItemInfoUI/goldBtn', paid(Request_Market_BuyOrSellOne), 1, offer},
  {'EquipInfoUI/makeBtn', function() return #crafting:GetAllWorkEquipMakeSlot() end, 1, at(names.SHOWUI_EQUIPINFOUI, kSword, {})},
  {'ResourceBuyProductionUI/gemBuyButton', paid(Request_Resource_BuyProduction), 0, at(names.BagEvent.ShopDesign_Resource_BuyProduction, kWood)},
  {'ShopperUI/discountBtn', paid(Request_Shopper_Discount), 0, meets(0)},  -- his energy is full: that is asked first
  {'ShopperUI/SuggestBtn', paid(Request_Shopper_Recommend), 1, meets(0)},
  {'ShopperUI/doubleBtn', paid(Request_Shopper_Double), 1, meets(0)},
  {'ShopperUI/checkoutBtn', paid(Request_Shopper_Checkout), 1, meets(1)},
  {'ShopperUI/chatBtn', paid(Request_Shopper_Chat), 1, meets(0)},
  {'ShopperUI/refuseBtn', paid(Request_Shopper_Refuse), 1, meets(0)},
  {'CityBuildingInvestUI/goldBtn', paid(Request_City_BuildCost), 1, at(names.CityBuildingEvent.BUILDING_ONCLICK, 1200)},
  {'CityBuildingInvestUI/gemBtn', paid(Request_City_BuildCost), 0, at(names.CityBuildingEvent.BUILDING_ONCLICK, 1200)},
  {'RoleRecruitBarPanel/freeRefreshBtn', paid(Request_Hero_BuyListRefresh), 1, at(Role.ROLERECRUIT_SHOWUI)},
  {'RoleTransferPanel/transferBtn', paid(Request_Hero_Transfer), 1, at(Role.ROLETRANSFER_SHOWUI, hero.uid)},
  {'ExploreUnlockUI/goldBtn', paid(Request_Explore_Unlock), 1, at(names.ExploreEvent.EXPLOREUNLOCK_SHOWUI, 2)},
  {'UnLockDrawingUI/unLockBtn', paid(Request_Equip_Activate), 1, unknown},
  {'SubmitMarketItemUI/nextBtn', paid(Request_Market_ListedItems), 1, sells},
  {'OpenTreasureBoxUI/useByKeyBtn', paid(Request_TreasureBox_Open), 1, box},
  {'OpenTreasureBoxUI/useByGemBtn', paid(Request_TreasureBox_Open), 0, box},
  {'ShopkeeperBuySingleUI/buyBtn', paid(Request_User_BuyDress), 0, hat},
  {'FurniturePaperUnlockUI/goldBtn', did, 1, paper},
  {'MsgBox_AdSeletUI/okBtn', did, 0, advert},
  {'LotteryPanel/singleBtn', paid(Request_User_Lottery), 0, at(names.LotteryEvent.LOTTERY_SHOWVIEW)},
  {'LotteryPanel/tenEvenBtn', paid(Request_User_LotteryTenth), 0, at(names.LotteryEvent.LOTTERY_SHOWVIEW)},
} do
  local good, problem = pcall(try, table.unpack(case))
  if not good then table.insert(failures, case[1] .. ': ' .. problem) end
end
check(#failures == 0, table.concat(failures, '\n'))
