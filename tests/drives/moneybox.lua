-- The money box: it fills with what the shop sells and is emptied seven times a day; then the next day comes. The server
-- refuses every third change.
-- server: {"takesCommands": true, "refusedOneIn": 3}
local player, store = UserDataProxy.inst(), MoneyBoxDataProxy.inst()
local function picture(name) shot('build/shots/moneybox_' .. name .. '.png') end
local function box() return store.moneyBoxData end
local function take()
  for _, way in ipairs{'ReceiveAwardUI/okBtn', 'CommonGetReward/confirmBtn'} do
    if seen(way) then tap(way) end
  end
end
local function show()
  EventController.inst():TriggerEvent(GameEventType.MoneyBoxEvent.MONEYBOX_SHOWUI)
  wait(1)
end

enter_shop()
rise(9)
EventController.inst():TriggerEvent(GameEventType.MoneyBoxEvent.MONEYBOX_REQUEST_DATA)
wait_for(function() return box() and box().targetGoldCount > 0 end, 20)
show()
wait_for('MoneyBoxUI')
wait(1)
check(box().currState == 1 and box().currOrderIndex == 1, 'it is being filled')
picture('empty')
insist('half', function() return box().hasBeenStored > 0 end, command('save ' .. box().targetGoldCount // 2))
wait(0.5)
picture('half')
for stage = 1, 7 do
  check(box().currOrderIndex == stage, 'stage ' .. stage)
  insist('full', function() return box().currState == 2 end, command('save ' .. box().targetGoldCount))
  wait(0.5)
  if stage == 1 or stage == 7 then picture('full_' .. stage) end
  local gold, worth = player.playerData.gold, box().targetGoldCount
  insist('opened', function() return player.playerData.gold > gold end, function()
    take()
    if not seen('MoneyBoxUI/okBtn') then return wait(1) end
    tap('MoneyBoxUI/okBtn')
    if stage == 1 then wait(1.2) picture('opens') end
    wait(1.5)
  end)
  check(player.playerData.gold == gold + worth, 'it brought ' .. player.playerData.gold - gold .. ' of ' .. worth)
  wait(2)
  take()
  wait(0.5)
end
check(box().currState == 0, 'seven a day')
take()
wait(1)
picture('tomorrow')
command('later 86400')()
wait_for(function() return box().currState == 1 and box().currOrderIndex == 1 end, 40)

-- ---- A full box is told of at once, over any window, and the news go by themselves
tap('MoneyBoxUI/closeBtn')
wait(1)
EventController.inst():TriggerEvent_Lua0(GameEventType.SHOWUI_TASKPANEL)
wait_for('TaskPanel/closeBtn')
insist('full again', function() return box().currState == 2 end, command('save ' .. box().targetGoldCount))
wait_for('moneyBoxTip', 5)
picture('news')
wait_for(function() return not seen('moneyBoxTip') end, 5)
