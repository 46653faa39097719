-- The friend of trade.lua: sets out two swords and asks for two teeth, at prices that residents do not take.
local market, bag, events = MarketDataProxy.inst(), ItemBagProxy.inst(), EventController.inst()
local Market = GameEventType.MarketCompEvent
local kSword, kFang = 201020, 40101
local function gold() return UserDataProxy.inst().playerData.gold end

enter_shop()
if not SaveManager.inst():HasKey('listed') then
  SaveManager.inst():SaveInt('listed', 1)
  order('level 8', 'gold 9000', 'equip 201021 5')
  set_out(0, 0, kSword, 130)
  set_out(1, 1, kFang, 60)
  return wait(6)  -- for the disk
end

-- ---- Back again: one sword is sold, and one tooth has come
check(market.redPointShow, 'nobody tells him')
events:TriggerEvent_Lua0(Market.SHOWUI_MARKETUI)
wait_for('MarketUI')
wait(2)
shot('build/shots/trade_back.png')
local before, fangs = gold(), bag:resItemCount(kFang)
check(market.boothList[1].remainNum == 1 and market.boothList[2].remainNum == 1, 'one of each is left')
tap('MarketUI/boothItems/booth_1/selfButton')
wait_for(function() return gold() == before + 117 end, 15)
wait(1)
tap('MarketUI/boothItems/booth_2/selfButton')
wait_for(function() return bag:resItemCount(kFang) == fangs + 1 end, 15)
wait(1)
while #market.boothList > 0 do
  local count = #market.boothList
  events:TriggerEvent_Lua1(Market.MARKET_BOOTHITEMSOLDOUT, market.boothList[1].boothField)
  wait_for(function() return #market.boothList < count end, 15)
end
