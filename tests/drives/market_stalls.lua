-- The market place with its eight stalls, each in another state.
local market, events = MarketDataProxy.inst(), EventController.inst()
local Market = GameEventType.MarketCompEvent
local kSword, kFang, kSell, kAsk = 201020, 40101, 0, 1

enter_shop()
order('level 21', 'gold 200000', 'equip 201021 10')
events:TriggerEvent_Lua0(Market.SHOWUI_MARKETUI)
wait_for('MarketUI')
wait(2)
for number = 3, 6 do
  events:TriggerEvent_Lua1(Market.MARKETBOOTH_BUYFIELD, 1)
  wait_for(function() return market.boothNum == number end, 15)
end
set_out(kSell, 0, kSword, 140)  -- runs out
order('later 46800')
set_out(kSell, 0, kSword, 70)  -- is sold
set_out(kAsk, 1, kFang, 90)    -- comes
order('later 3600')
set_out(kSell, 0, kSword, 140)
set_out(kAsk, 1, kFang, 60)
wait(1)
-- The client hears a little late how late it has become.
insist('two stalls with something and one that is over', function()
  local waits, over = 0, 0
  for i = 1, 5 do
    local stall = market.boothList[i]
    if stall.exchangeNum > 0 then waits = waits + 1 elseif stall.remainTime == 0 then over = over + 1 end
  end
  return waits == 2 and over == 1
end, function() events:TriggerEvent_Lua0(Market.MARKETBOOTH_REQUEST_DATA) end)
check(find('booth_1/selfButton/keeperPlace/keeper'), 'the shopkeeper does not stand behind his goods')
shot('build/shots/stalls.png')
turn()
wait(2.5)
shot('build/shots/stalls_lying.png')
Replace(Daylight, 'Hour', function() return 21 end)
wait(0.5)
shot('build/shots/stalls_evening_lying.png')
turn()
wait(2.5)
shot('build/shots/stalls_evening.png')
