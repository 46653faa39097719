-- What is on the market says what it costs: what is asked for at
-- the proposed price comes, and gems that residents have saved buy what is offered in the evening.
local market, bag, events = MarketDataProxy.inst(), ItemBagProxy.inst(), EventController.inst()
local Market, Windows = GameEventType.MarketCompEvent, require 'Windows'
local kMusket, kFang, kThings, kSold = 205020, 40101, 5, 4
local function gold() return UserDataProxy.inst().playerData.gold end
local function picture(name) picture_both_ways('market_fair_' .. name) end
local function text(path) return find(path):Get('Text').text end

enter_shop()
order('level 18', 'gold 900000', 'gem 500', 'equip 205021 3', 'did ' .. kSold .. ' 1000')

-- ---- The hall: its window closes with the last piece
events:TriggerEvent_Lua1(Market.SHOWUI_MARKETTRADINGHALLUI, kMarketTradingHallType.selfBuy)
wait_for('MarketTradingHallUI')
wait(1)
tap('MarketTradingHallUI/tab_' .. kThings)
wait(2)
local found = {}
for _, item in ipairs(Windows.Get(MarketTradingHallUI).curMarketList) do
  local usual = ItemconfigManager.inst():GetConfig(item.itemId).low_price_m
  if item.marketNum > 1 and item.goldPrice < 2 * usual then
    table.insert(found, {itemId = item.itemId, marketNum = item.marketNum, goldPrice = item.goldPrice})
  end
end
check(#found > 1, 'the hall has too little')
local function buy(item)
  local held = bag:resItemCount(item.itemId)
  tap('MarketItemInfoUI/goldBtn')
  wait_for(function() return bag:resItemCount(item.itemId) == math.max(held, 0) + 1 end, 10)
  wait(1)
end
local item, before = found[1], gold()
for _, offer in ipairs(Windows.Get(MarketTradingHallUI).curMarketList) do
  if offer.itemId == item.itemId then
    events:TriggerEvent_Lua2(Market.SHOWUI_MARKETITEMINFOUI, offer, kMarketTradingHallType.selfBuy)
    break
  end
end
wait_for('MarketItemInfoUI')
wait(1)
for _ = 1, item.marketNum do buy(item) end
wait(1)
check(not seen('MarketItemInfoUI'), 'the window sells more than there is')
check(gold() == before - item.marketNum * item.goldPrice, 'it has cost ' .. before - gold())
Windows.BackToMain()
wait(1)

-- ---- Somebody needs one thing after the other: the window stays, whichever way the screen lies
for turned, item in ipairs{found[2], found[3] or found[2]} do
  if turned == 2 and item == found[2] then break end
  if turned == 2 then turn() wait(2.5) end
  events:TriggerEvent_Lua4(Market.MARKETUI_REQUIREDITEM, 1, item.itemId, 9, false)
  wait_for('MarketItemInfoUI')
  wait(1.5)
  for _ = 1, item.marketNum do buy(item) end
  local before = gold()
  buy(item)
  check(gold() < before - item.goldPrice, 'the next one is no dearer')
  tap('MarketItemInfoUI/closeBtn')
  wait(1)
  if turned == 2 then turn() wait(2.5) end
end

-- ---- In the evening: two muskets for gems at their market price, and two teeth at the price that is proposed
local function set_out(kind, type, id, change)
  local count = #market.boothList
  events:TriggerEvent_Lua1(Market.SHOWUI_SUBMITMARKETITEMUI,
                           ToSubmitMarketItemData{marketType = kind, itemType = type, itemId = id, itemQuality = 1})
  wait_for('SubmitMarketItemUI')
  wait(1.5)
  tap('SubmitMarketItemUI/num/moreBtn')
  tap('SubmitMarketItemUI/nextBtn')
  wait(1)
  if change then change() end
  for _ = 1, 3 do tap('SubmitMarketItemUI/nextBtn') wait(0.8) end
  wait_for(function() return #market.boothList > count end, 10)
  wait(1)
end
set_out(kMarketItemType.selfSell, 0, kMusket, function()
  picture('gold')
  tap('SubmitMarketItemUI/moneyBtn')
  wait(0.6)
  for _ = 1, 3 do tap('SubmitMarketItemUI/price/muchMoreBtn') wait(0.3) end
  picture('gems')
end)
set_out(kMarketItemType.selfBuy, 1, kFang)
check(market.boothList[1].unitPrice > 30, 'the muskets are too cheap')
order('later 42000')
events:TriggerEvent_Lua0(Market.SHOWUI_MARKETUI)
wait_for(function() return #market.boothList == 2 and market.boothList[1].exchangeNum > 0 end, 15)
wait(1.5)
picture('morning')
check(market.boothList[2].exchangeNum == 2, 'nobody brings teeth')
