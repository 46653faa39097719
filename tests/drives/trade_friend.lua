-- The friend of trade.lua: sets out two epic swords and asks for two legendary ones. Residents trade neither.
local market, bag, events = MarketDataProxy.inst(), ItemBagProxy.inst(), EventController.inst()
local Market = GameEventType.MarketCompEvent
local kSword, kEpic, kLegendary = 201020, 4, 5
local function gold() return UserDataProxy.inst().playerData.gold end

enter_shop()
if not SaveManager.inst():HasKey('listed') then
  SaveManager.inst():SaveInt('listed', 1)
  order('level 8', 'gold 9000', 'equip 201024 5')
  set_out(0, 0, kSword, 200, kEpic)
  set_out(1, 0, kSword, 150, kLegendary)
  return wait(6)  -- for the disk
end

-- ---- Back again: one sword is sold, and one has come
check(market.redPointShow, 'nobody tells him')
events:TriggerEvent_Lua0(Market.SHOWUI_MARKETUI)
wait_for('MarketUI')
wait(2)
shot('build/shots/trade_back.png')
local before = gold()
check(market.boothList[1].remainNum == 1 and market.boothList[2].remainNum == 1, 'one of each is left')
tap('MarketUI/boothItems/booth_1/selfButton')
wait_for(function() return gold() == before + 180 end, 15)
wait(1)
tap('MarketUI/boothItems/booth_2/selfButton')
wait_for(function() return bag:getEquipNumber(kSword, kLegendary) == 1 end, 15)
wait(1)
while #market.boothList > 0 do
  local count = #market.boothList
  events:TriggerEvent_Lua1(Market.MARKET_BOOTHITEMSOLDOUT, market.boothList[1].boothField)
  wait_for(function() return #market.boothList < count end, 15)
end
