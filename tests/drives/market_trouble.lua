-- The market in a bad place: the server refuses every third change, and the network goes at each step. Whoever tries again
-- gets on; nothing is lost or paid twice.
-- server: {"takesCommands": true, "refusedOneIn": 3}
local market, bag = MarketDataProxy.inst(), ItemBagProxy.inst()
local events, Market = EventController.inst(), GameEventType.MarketCompEvent
local kSword, kFang, kPrice = 201020, 40101, 140
local function player() return UserDataProxy.inst().playerData end
local function swords() return bag:getEquipNumber(kSword, 1) end
local function fangs() return bag:resItemCount(kFang) end

-- What the server has for him; the answer may be lost too.
local function look()
  events:TriggerEvent_Lua0(Market.MARKETBOOTH_REQUEST_DATA)
  wait(1)
end
local function booth(n) return market.boothList[n] end
local function list(kind, type, id, count, price)
  return function()
    events:TriggerEvent_Lua1(Market.MARKET_BOOTHITEMSUBMIT, Request_submitBoothItemData{
      itemType = type, itemId = id, itemQuality = 1, itemNum = count, buyOrSell = kind, unitPrice = price})
  end
end

enter_shop()
insist('gold', function() return player().gold >= 90000 end, command('gold 90000'))
rise(8)
insist('swords', function() return swords() >= 10 end, command('equip 201021 10'))
events:TriggerEvent_Lua0(Market.SHOWUI_MARKETUI)
wait_for('MarketUI')
wait(1.5)
look()

-- ---- One more stall
local gold = player().gold
insist('stall', function() return market.boothNum == 3 end, trigger_later(Market.MARKETBOOTH_BUYFIELD, 1), true)
check(gold - player().gold == MarketBoothConfigManger.inst():GetConfig(3).coin_demand, 'the stall was paid twice')

-- ---- An offer that nobody wants: it comes, runs out, is listed again and taken back
local held = swords()
insist('offer', function() return #market.boothList == 1 end, list(0, 0, kSword, 3, kPrice), true)
check(swords() == held - 3, 'there are ' .. held .. ' swords, then ' .. swords())
insist('later', function() return booth(1).remainTime == 0 end, function()
  command('later 50000')()
  wait(0.5)
  look()
end)
insist('again', function() return booth(1).remainTime > 0 end, trigger_later(Market.MARKET_BOOTHITEMRESUBMIT, booth(1).boothField), true)
insist('back', function() return #market.boothList == 0 end, function()
  if booth(1) then trigger(Market.MARKET_BOOTHITEMSOLDOUT, booth(1).boothField) end
end, true)
check(swords() == held, 'not all swords have come back')

-- ---- A fair one is sold, and paid once
gold = player().gold
insist('offer', function() return #market.boothList == 1 end, list(0, 0, kSword, 2, 70))
insist('buyers', function() return booth(1) and booth(1).exchangeNum == 2 * 63 end, function()
  command('later 1200')()
  wait(0.5)
  look()
end)
insist('money', function() return #market.boothList == 0 end, function()
  if booth(1) then trigger(Market.MARKET_BOOTHITEMDEALWITH, booth(1).boothField) end
end, true)
check(player().gold == gold + 2 * 63, 'he has ' .. player().gold - gold .. ' gold for two swords')

-- ---- A thing that is needed
local teeth = fangs()
gold = player().gold
events:TriggerEvent_Lua4(Market.MARKETUI_REQUIREDITEM, 1, kFang, 1, false)
wait_for('MarketItemInfoUI')
wait(1)
local button = 'MarketItemInfoUI/goldBtn'
local price
insist('tooth', function() return fangs() > teeth end, function()
  wait_for(function() return find(button).Get == nil or seen(button .. '/goldCanClickObj') end, 10)
  wait(0.3)
  if seen(button) then tap(button) end
end, true)
wait(1)
price = gold - player().gold
local got = fangs() - teeth  -- on a slow machine he has pressed once more before the first one came
check(got <= 2 and price > 0 and price <= 120 * got, 'teeth: ' .. got .. ' for ' .. price)
