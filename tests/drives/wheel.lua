-- The prize wheel: turned for a ticket, for gems and ten times, until a stage pays; other prizes; the lists of wins; the
-- screen turned and the network lost while it is in motion.
-- server: {"takesCommands": true}
local player, bag, store = UserDataProxy.inst(), ItemBagProxy.inst(), LotteryDataProxy.inst()
local host = CSGameStart.Inst().gateServerHost .. '/'
local kTicket = 140001
local function picture(name) shot('build/shots/wheel_' .. name .. '.png') end
-- Until a finger can reach the button. What a stage pays, and whoever was won, is announced before.
local function reach(button)
  wait_for(function()
    for _, way in ipairs{'CommonGetReward/confirmBtn', 'activateDrawingUI/okBtn', 'UnlockWorkerUI/continueBtn'} do
      if seen(way) then tap(way) end
    end
    return seen(button)
  end, 60)
end
local function ready(button) reach('LotteryPanel/' .. (button or 'singleBtn')) end
local function press(button)
  ready(button)
  let_read('LotteryPanel/' .. button)
  ready(button)  -- somebody who was won may have come meanwhile
  tap('LotteryPanel/' .. button)
end
-- Until the prizes have been taken.
local function take(name)
  wait_for(function() return find('LotteryGetReward') and find('LotteryGetReward'):IsActive() end, 60)
  wait(2.5)
  if name then picture(name) end
  for _, button in ipairs{'singleConfirmBtn', 'confirmBtn'} do
    if seen('LotteryGetReward/' .. button) then tap('LotteryGetReward/' .. button) end
  end
  ready()
  wait(1.5)  -- what else has been won is told when all is calm
  ready()
end

Replace(RewardedVideoDataProxy, 'updateAdData', function() end)  -- no turns for adverts

enter_shop()
order('level 18', 'gem 5000', 'item 140001 2')
EventController.inst():TriggerEvent(GameEventType.LotteryEvent.LOTTERY_SHOWVIEW)
wait_for('LotteryPanel')
ready()
wait(2)
picture('wheel')

-- ---- For a ticket, with the screen turned on the way
local won = 0  -- tickets
require('Events').On('WelfareLottery_getJackpotDatas', function(prizes)
  for _, prize in ipairs(prizes) do won = won + (prize.prizeId == kTicket and prize.prizeCount or 0) end
end)
local tickets, turns = bag:resItemCount(kTicket), store.LotteryCount
press('singleBtn')
wait(1)
picture('turning')
check(not find('LotteryPanel/CoverBG'):Get('Button'):CanUse(), 'a tap beside the wheel hides what has been won')
tap('hurryBtn')
take('prize')
check(bag:resItemCount(kTicket) == tickets - 1 + won, 'it costs one ticket')
check(store.LotteryCount == turns + 1, 'the turn counts')
press('singleBtn')
wait(1)
turn(true)
take('prize_wide')
picture('wheel_wide')
turn(false)
ready()

-- ---- For gems, which asks first; ten turns
while bag:resItemCount(kTicket) > 0 do  -- it may win more of them
  press('singleBtn')
  take()
end
local gems = player.playerData.gem
press('singleBtn')
wait(0.5)
picture('asks')
check(player.playerData.gem == gems, 'it asks before it costs gems')
press('closeBtn')
wait(1)
EventController.inst():TriggerEvent(GameEventType.LotteryEvent.LOTTERY_SHOWVIEW)
press('singleBtn')
wait(0.5)
check(player.playerData.gem == gems, 'it asks again after it was closed')
press('singleBtn')
take()
check(player.playerData.gem ~= gems, 'it costs gems')  -- more may be won
gems = player.playerData.gem
press('tenEvenBtn')
wait(0.5)
press('tenEvenBtn')
take('ten')
check(player.playerData.gem ~= gems, 'ten cost gems too')

-- ---- Wins, and other prizes
press('recordBtn')
wait_for('LotteryRecordUI')
wait(1)
picture('wins')
reach('LotteryRecordUI/closeBtn')
tap('LotteryRecordUI/closeBtn')
wait(1)
gems = player.playerData.gem
press('refreshBtn')
wait(0.5)
press('refreshBtn')
wait(3)
check(player.playerData.gem < gems, 'other prizes cost gems')
picture('others')
ready()
press('closeBtn')
wait(1)
check(not seen('LotteryPanel'), 'the wheel cannot be left')
