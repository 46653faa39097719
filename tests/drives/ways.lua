-- "Go" at each kind of task of the main line: the player touches only what the finger shows, and gets there. He begins
-- in the shop on a screen that stands, and in the town on one that lies; in the end he turns it before each touch.
local line, jump, events = MainLineDataProxy.inst(), GoOperationManager.inst(), EventController.inst()
local steps, state = GameEventType.MainlineTaskEvent, EMainTaskState
local kBar, kGo = 'MailLineTaskUI/contentCanvas/taskBtn', 'MainlineInfoUI/uiAnimator/panel/content/goBtn'
local kHand = 'MailLineTaskUI/finger/fingerRect'
-- A row of each kind, and the window that its way ends in.
local kWays = {
  {101, 'EquipMakeUI'}, {102, 'ShopperUI'}, {111, 'ShopDesignUI'}, {104, 'ShopDesignUI'}, {127, 'FurnitureUpgradePanel'},
  {112, 'WorkerRecruitUI'}, {139, 'RoleRecruitSubPanel'}, {108, 'ExplorePrepareUI'}, {122, 'CityBuildingInvestUI'},
  {140, 'ExtensionPanel'}, {132, 'OpenTreasureBoxUI'}, {148, 'ExplorePanelUI'}, {107, 'RoleHeroInfoPanel'},
  {119, 'EquipMakeUI'}, {154, 'RoleHeroInfoPanel'}, {157, 'ShopperUI'}, {109, 'ShopperUI'}, {131, 'LotteryPanel'},
  {137, 'ExplorePrepareUI'}, {210, 'RoleHeroInfoPanel'}, {116, 'EquipMakeUI'}, {142, 'ExplorePanelUI'},
  {145, 'EquipMakeUI'}, {151, 'CityBuildingInvestUI'}, {153, 'CityBuildingInvestUI'}, {208, 'UnionFindToolUI'},
  {209, 'BoothCreateListUI'}}

local function top() return GUIManager.GetCurrWindowViewID() end
-- He leaves every window by its own button.
local function go_home(isTown)
  for _ = 1, 12 do
    take_news()
    local here = top()
    if GUIManager.IsMainScreen(here) then break end
    local way
    for _, button in ipairs{'closeBtn', 'btn_cancel', 'btn_back', 'btn_done', 'cityBtn'} do
      if not way and seen(here .. '/' .. button) then way = here .. '/' .. button end
    end
    if way then tap(way) else require('Windows').BackToMain() end
    wait(1)
  end
  local home = isTown and kGameState.Town or kGameState.Shop
  if ManagerBinder.inst().mGameState ~= home then
    tap(isTown and 'mainUI/cityBtn' or 'CityUI/shopBtn')
    reach(home)
    wait(1)
  end
end

-- As often as the finger shows something new.
local function follow(name, isTurning)
  local touched = 0
  for _ = 1, 200 do
    if not jump:CurData() then return touched end
    local hand = find(kHand)
    if hand and hand:IsActive() and not ManagerBinder.inst().stateIsChanging then
      wait(1.2)  -- it flies, cameras turn, windows slide
      touched = touched + 1
      if isTurning then
        turn()
        wait(2)
        check(find(kHand):IsActive(), name .. ' loses its finger when the screen turns')
        hand = find(kHand)
      end
      local at = Driver.PlaceOf(hand)
      Driver.Touch(0, at)
      frames(2)
      Driver.Touch(3, at)
    end
    wait(0.3)
  end
  check(false, name .. ' does not come to an end')
end

local function ride(id, window, isTown, isTurning)
  go_home(isTown)
  order('line ' .. id)
  events:TriggerEvent(steps.REQUESTMAINLINEDATA)
  wait_for(function() return line.Data.cfg.id == id end, 10)
  wait(0.5)
  take_news()
  -- What he has already needs no way; the way is there all the same.
  if line.Data.state == state.CanReward then
    jump:StartMainline(id)
  else
    tap(kBar)
    wait_for(function() return seen(kGo) end, 10)
    wait(0.4)
    tap_twice(kGo)
  end
  local name = id .. (isTown and ' from the town' or ' from the shop')
  local touched = follow(name, isTurning)
  for _ = 1, 20 do
    if top() ~= window then wait(0.5) end
  end
  check(touched > 0 and top() == window, 'task ' .. name .. ' leads to ' .. top() .. ' after ' .. touched .. ' touches')
  local piece = window == 'ShopDesignUI' and IndoorMap.inst():GetFunitures(IndoorMap.tempItemUid)
  check(not piece or piece.id == line.Data.cfg.condition_id, 'task ' .. name .. ' leads to another piece')
end

enter_shop()
order('level 15', 'gold 900000', 'gem 500', 'item 10004 500', 'item 50001 1', 'item 70001 1', 'area 1 12')
take_news()
NetworkEvent.inst():SendRequest(Request_Hero_BuyListRefresh())
wait(1)
NetworkEvent.inst():SendRequest(Request_Hero_Buy{heroIndex = 0})
wait_for(function() return #RoleDataProxy.inst().HeroList > 0 end, 10)
-- The next one has a place.
NetworkEvent.inst():SendRequest(Request_Hero_FieldUnlock{useGem = 1})
NetworkEvent.inst():SendRequest(Request_Equip_BuySlot())  -- the way to a sword ends with one in the making
wait(1)
speed(4)
for _, isTown in ipairs{false, true} do
  if isTown then
    go_home(false)
    turn()
    wait(1)
  end
  for _, way in ipairs(kWays) do ride(way[1], way[2], isTown) end
end
for id, window in pairs{[108] = 'ExplorePrepareUI', [111] = 'ShopDesignUI', [122] = 'CityBuildingInvestUI'} do
  ride(id, window, true, true)
end

-- What lies over the main screen without covering it makes room.
local names = GameEventType
for place, open in pairs{
  ['a tapped piece'] = trigger_later(names.ShopDesignEvent.PICK_ITEM, ShopDataProxy.inst():GetCounter().uid),
  ['what lies on a shelf'] = function()
    local shelf = ShopDataProxy.inst().shopData.shelfList[1].uid
    trigger(names.ShopDesignEvent.PICK_ITEM, shelf)
    IndoorMap.inst():GetFunitures(shelf):OnSelected()
    wait(1)
    tap('btn_content')
  end,
  ['the design'] = function() tap('btn_design') end, ['the wardrobe'] = trigger_later(names.SHOWUI_SHOPKEEPERPANEL)} do
  for id, window in pairs{[102] = 'ShopperUI', [140] = 'ExtensionPanel'} do
    go_home(false)
    wait_for(function() return #ShopperDataProxy.inst():GetShopperIdList() > 0 end, 60)
    open()
    wait(1)
    jump:StartMainline(id)
    follow(id .. ' from ' .. place)
    wait(1)
    check(top() == window, 'from ' .. place .. ' task ' .. id .. ' leads to ' .. top())
    for _, piece in ipairs(IndoorMap.inst():IndoorFunituresList()) do
      check(not piece.isSelected, 'a piece stays marked on the way from ' .. place)
    end
  end
end
-- A shop that is full sends him from the catalogue to where it grows.
go_home(false)
tap('btn_design')
wait(1)
trigger(names.SHOWUI_FURNITUREUI)
wait(1)
require('Events').Send('ShowUI_GameHintUI', 25)
follow('a full shop')
wait(1)
check(top() == 'ExtensionPanel', 'a full shop leads to ' .. top())

-- The last of many heroes: his card is brought into view, and the hand stays with him, not with the card.
order('level 44', 'gem 9000')
hire(12)
local heroes = RoleDataProxy.inst().HeroListSort
local name = tostring(heroes[#heroes].uid)
go_home(false)
tap('mainUI/heroBtn')
wait(1)
events:TriggerEvent_Lua1(steps.FINDTARGETTRANSFORM, MainLineData{panelName = 'RolePanelUIView', btnName = name})
local function isPointedAt()
  local hand, card = find(kHand), find('RolePanelUIView/' .. name)
  if not hand:IsActive() or not card or not card:IsActive() then return false end
  local at, of = Driver.PlaceOf(hand), Driver.PlaceOf(card)
  return math.abs(at.x - of.x) + math.abs(at.y - of.y) < 5
end
wait_for(isPointedAt, 10)
check(seen('RolePanelUIView/' .. name), 'his card is hidden')
local list = require('Windows').Get(RolePanelUIView).contentPane.list
list:ScrollToStart()
wait(0.5)
check(not find(kHand):IsActive(), 'the hand shows somebody else')
list:SetPosition(Vec2{x = 0, y = 0})
wait_for(isPointedAt, 5)
