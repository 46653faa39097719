-- Two players on one server trade with each other: the friend sets something out and goes away. Who stays buys of it and
-- brings what the friend looks for. The second time the friend comes back and finds what he has earned.
-- friend: trade_friend
local bag, events = ItemBagProxy.inst(), EventController.inst()
local Market, Windows = GameEventType.MarketCompEvent, require 'Windows'
local kSword, kEpic, kLegendary, kAsked, kPaid = 201020, 4, 5, 200, 150
local kWeapons = 2  -- the tab
local function gold() return UserDataProxy.inst().playerData.gold end

-- In the open hall, which asks again and again: until it shows the thing for that money, or not any more.
local function look(side, tab, id, price, isThere)
  events:TriggerEvent_Lua1(Market.SHOWUI_MARKETTRADINGHALLUI, side)
  wait_for('MarketTradingHallUI')
  wait(1)
  tap('MarketTradingHallUI/tab_' .. tab)
  wait(2)
  local found
  wait_for(function()
    found = nil
    for _, item in ipairs(Windows.Get(MarketTradingHallUI).curMarketList) do
      if item.itemId == id and item.goldPrice == price then found = item end
    end
    return (found ~= nil) == isThere
  end, 150)
  return found
end
local function open(item, side)
  events:TriggerEvent_Lua2(Market.SHOWUI_MARKETITEMINFOUI, item, side)
  wait_for('MarketItemInfoUI')
  wait(1)
end
local function deal(change)
  local before = gold()
  tap('MarketItemInfoUI/goldBtn')
  wait_for(function() return gold() == before + change end, 15)
  wait(1)
end

enter_shop()
print('Playing at ' .. CSGameStart.Inst().gateServerHost)
if SaveManager.inst():HasKey('traded') then
  look(kMarketTradingHallType.selfBuy, kWeapons, kSword, kAsked, false)
  return
end
SaveManager.inst():SaveInt('traded', 1)
order('level 8', 'gold 9000', 'equip 201025 1')
local sword = look(kMarketTradingHallType.selfBuy, kWeapons, kSword, kAsked, true)
wait(5)  -- the friend has left
open(sword, kMarketTradingHallType.selfBuy)
shot('build/shots/trade_offer.png')
deal(-kAsked)
check(bag:getEquipNumber(kSword, kEpic) == 1, 'he has no sword')
if seen('MarketItemInfoUI/closeBtn') then tap('MarketItemInfoUI/closeBtn') end
wait(1)
open(look(kMarketTradingHallType.selfSell, kWeapons, kSword, kPaid, true), kMarketTradingHallType.selfSell)
shot('build/shots/trade_request.png')
deal(kPaid)
check(bag:getEquipNumber(kSword, kLegendary) == 0, 'the sword is still there')
wait(6)  -- for the disk
