-- The market: things are set out, sold and paid for, others are asked for and come, and the trading hall sells and buys.
local market, bag, events = MarketDataProxy.inst(), ItemBagProxy.inst(), EventController.inst()
local player = function() return UserDataProxy.inst().playerData end
local function picture(name) shot('build/shots/market_' .. name .. '.png') end
local function both(name) picture_both_ways('market_' .. name) end
local kSword, kFang = 201020, 40101
local function stall(n) return 'MarketUI/boothItems/booth_' .. n .. '/selfButton' end

reach(kGameState.Shop)
wait_for('openBagBtn')
wait(3)
order('level 16', 'gold 60000', 'gem 500', 'equip 201021 12', 'equip 201043 2', 'equip 209025 1', 'item 40202 3', 'equip 201081 1')
events:TriggerEvent_Lua0(GameEventType.MarketCompEvent.SHOWUI_MARKETUI)
wait_for('MarketUI')
wait(2)
both('empty')

-- ---- Five swords are sold
local swords = bag:getEquipNumber(kSword, 1)
tap(stall(1))
wait_for('BoothCreateListUI')
wait(1)
both('new')
tap('BoothCreateListUI/sellBtn')
wait_for('ToMarketByBagUI')
wait(1.5)
check(seen('ToMarketByBagUI/laterTx'), 'nothing tells when the market takes the best sword')
both('pick')
tap('ToMarketByBagUI/levelScreen/screenBtn')
wait(0.6)
picture('levels')
tap('ToMarketByBagUI/levelScreen/level_2')
tap('ToMarketByBagUI/levelScreen/applyBtn')
wait(0.5)
both('filtered')
check(find('ToMarketByBagUI/levelScreen/screenTx'):Get('Text').text == '2', 'the turned window shows all tiers again')
local function pick(id, quality, sells)
  events:TriggerEvent_Lua1(GameEventType.MarketCompEvent.SHOWUI_SUBMITMARKETITEMUI,
                           ToSubmitMarketItemData{marketType = (sells or id > 100000) and kMarketItemType.selfSell or kMarketItemType.selfBuy,
                             itemType = id < 100000 and 1 or 0, itemId = id, itemQuality = quality})
  wait_for('SubmitMarketItemUI')
  wait(1)
end
pick(kSword, 1)
for _ = 1, 4 do
  tap('SubmitMarketItemUI/num/moreBtn')
  wait(0.3)
end
both('submit_number')
for _, page in ipairs{'price', 'time', 'end'} do
  tap('SubmitMarketItemUI/nextBtn')
  wait(0.8)
  both('submit_' .. page)
  if page == 'time' then check(find('timePriceTx'):Get('Text').text == '63', 'that is not what one sword brings') end
end
tap('SubmitMarketItemUI/nextBtn')
wait_for(function() return #market.boothList == 1 end, 10)
wait(1.5)
check(bag:getEquipNumber(kSword, 1) == swords - 5, 'the swords are still in the bag')
picture('offer')
order('later 3600')
events:TriggerEvent_Lua0(GameEventType.MarketCompEvent.MARKETBOOTH_REQUEST_DATA)
wait_for(function() return market.boothList[1] and market.boothList[1].remainNum == 0 end, 10)
wait(1)
picture('sold')
local gold = player().gold
tap(stall(1))
wait_for(function() return player().gold == gold + 5 * 63 end, 10)
wait(0.3)
picture('paid')
wait(2)
check(#market.boothList == 0, 'the stall is not free')

-- ---- Ten teeth come
local teeth = bag:resItemCount(kFang)
pick(kFang, 1)
for _ = 1, 2 do tap('SubmitMarketItemUI/num/muchMoreBtn') wait(0.3) end
tap('SubmitMarketItemUI/num/lessBtn')
wait(0.3)
tap('SubmitMarketItemUI/nextBtn')
wait(0.8)
tap('SubmitMarketItemUI/price/muchMoreBtn')
wait(0.5)
for _ = 1, 3 do tap('SubmitMarketItemUI/nextBtn') wait(0.8) end
wait_for(function() return #market.boothList == 1 end, 10)
wait(1)
picture('request')
order('later 12600')
events:TriggerEvent_Lua0(GameEventType.MarketCompEvent.MARKETBOOTH_REQUEST_DATA)
wait_for(function() return market.boothList[1] and market.boothList[1].exchangeNum == 10 end, 10)
wait(1)
picture('brought')
tap(stall(1))
-- There is room for eight; the rest waits until some are gone.
local room = player().pileLimit
wait_for(function() return bag:resItemCount(kFang) == room end, 10)
wait(1.5)
check(market.boothList[1].exchangeNum == teeth + 10 - room, 'the rest of the teeth is gone')
pick(kFang, 1, true)
for _ = 1, 4 do tap('SubmitMarketItemUI/nextBtn') wait(0.8) end
wait(1)
picture('two_stalls')

-- ---- The trading hall, on both sides
tap('MarketUI/buyMarketBtn')
wait_for('MarketTradingHallUI')
wait(1.5)
both('hall')
for tab, name in pairs{[2] = 'weapons', [5] = 'things'} do
  tap('MarketTradingHallUI/tab_' .. tab)
  wait(1.2)
  picture('hall_' .. name)
end
local Windows = require 'Windows'
local function first() return Windows.Get(MarketTradingHallUI).curMarketList[1] end
local function look(side)
  events:TriggerEvent_Lua2(GameEventType.MarketCompEvent.SHOWUI_MARKETITEMINFOUI, first(), side)
  wait_for('MarketItemInfoUI')
  wait(1)
end
-- Whoever has looked at something far down is still there afterwards.
tap('MarketTradingHallUI/tab_1')
wait(1.2)
local rows = find('MarketTradingHallUI/superList'):Get('ListView')
rows:ScrollTo(99)
wait(0.5)
check(not rows:RowAt(0), 'the hall has too little to scroll')
look(kMarketTradingHallType.selfBuy)
tap('MarketItemInfoUI/closeBtn')
wait(1.5)
check(not rows:RowAt(0), 'the list begins anew')
turn()
wait(1.5)
check(not find('MarketTradingHallUI/superList'):Get('ListView'):RowAt(0), 'the turned list begins anew')
turn()
wait(1.5)
tap('MarketTradingHallUI/tab_3')
wait(0.8)
tap('kinds/allTypeToggle')
turn()
wait(1.5)
check(find('kinds/allTypeToggle'):Get('Toggle'):IsOn(), 'the turned hall shows one class alone')
turn()
wait(1.5)
tap('MarketTradingHallUI/tab_5')
wait(1.2)
gold = player().gold
local offer = first()
local price, held = offer.goldPrice, math.max(bag:resItemCount(offer.itemId), 0)
look(kMarketTradingHallType.selfBuy)
both('buy')
tap('MarketItemInfoUI/goldBtn')
wait_for(function() return bag:resItemCount(offer.itemId) == held + 1 end, 10)
check(player().gold == gold - price, 'it has cost ' .. gold - player().gold)
wait(1)
if seen('MarketItemInfoUI/closeBtn') then tap('MarketItemInfoUI/closeBtn') end
wait(1)
NetworkEvent.inst():OnSuccess(11011, Response_Market_OneItemList{errorCode = 203})
check(find('MarketTradingHallUI/tx_nothingTip'):IsActive(), 'nothing tells that the market is under maintenance')
tap('MarketTradingHallUI/closeBtn')
wait(1)
tap('MarketUI/sellMarketBtn')
wait_for('MarketTradingHallUI')
wait(1.5)
picture('hall_requests')
tap('MarketTradingHallUI/tab_2')
wait(1.5)
for _ = 1, 12 do  -- something that he has
  local list = Windows.Get(MarketTradingHallUI).curMarketList
  for i = 1, #list do if list[i].itemId == kSword and list[i].itemQuality == 1 then held = list[i] end end
  if type(held) ~= 'number' then break end
  order('later 10800')
  tap('MarketTradingHallUI/tab_1')
  wait(0.6)
  tap('MarketTradingHallUI/tab_2')
  wait(1.2)
end
check(type(held) ~= 'number', 'nobody ever wants a sword')
gold, price, swords = player().gold, held.goldPrice, bag:getEquipNumber(kSword, 1)
events:TriggerEvent_Lua2(GameEventType.MarketCompEvent.SHOWUI_MARKETITEMINFOUI, held, kMarketTradingHallType.selfSell)
wait_for('MarketItemInfoUI')
wait(1)
picture('sell')
tap('MarketItemInfoUI/goldBtn')
wait_for(function() return player().gold == gold + price end, 10)
check(bag:getEquipNumber(kSword, 1) == swords - 1, 'the sword is still there')
wait(1)
require('Windows').BackToMain()
wait(1)

-- ---- A piece for a hero, who wears it at once
order('item 181001 1')
NetworkEvent.inst():SendRequest(Request_Hero_UseItem{itemId = 181001})
wait_for('GetHeroPanel')
wait(1)
tap('GetHeroPanel/okBtn')
wait(1)
local hero = RoleDataProxy.inst().HeroList[1]
local worn = hero:GetEquipByField(2).equipId
events:TriggerEvent_Lua4(GameEventType.RoleEvent.ROLEWEAREQUIP_SHOWUI,
                         HeroProfessionConfigManager.inst():GetTargetFieldEquipList(hero.id, 2), hero.uid, 2, 0)
wait_for('HeroWearEquipUI')
wait(1)
tap('HeroWearEquipUI/market/selfBtn')
wait_for('MarketInventoryUI')
wait(1.5)
both('for_hero')
local function list() return Windows.Get(MarketInventoryUIView).curMarketList end
for _ = 1, 12 do  -- what residents offer changes with the hours
  if #list() > 0 then break end
  order('later 10800')
  events:TriggerEvent(GameEventType.MarketCompEvent.MARKETUI_MARKETHALLREFRESH)
  wait(1.2)
end
check(#list() > 0, 'the market has nothing for heroes')
local ware = list()[1]
events:TriggerEvent_Lua2(GameEventType.MarketCompEvent.SHOWUI_MARKETITEMINFOUI, ware, kMarketTradingHallType.selfBuy)
wait_for('MarketItemInfoUI')
wait(1)
-- Somebody has just raised the price: the second try is still for him.
local asked = Request_marketItemData{buyOrSell = 0, itemType = ware.itemType, itemId = ware.itemId, itemQuality = ware.itemQuality}
events:TriggerEvent_Lua3(GameEventType.MarketCompEvent.MARKET_MARKETITEM_DEALWITH, asked, 0, ware.goldPrice - 1)
wait(2)
tap('MarketItemInfoUI/goldBtn')
wait_for(function() return hero:GetEquipByField(2).equipId ~= worn end, 10)
wait(1.5)
check(not seen('MarketInventoryUI') and not seen('HeroWearEquipUI'), 'the windows on the way are still there')
picture('worn')
