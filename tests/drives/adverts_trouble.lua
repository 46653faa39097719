-- Adverts in a bad place: the server refuses every third change, and the network goes when one has just been watched. What
-- was watched is good until it has brought something: nobody watches twice for one thing.
-- server: {"takesCommands": true, "refusedOneIn": 3}
local store, Events = GiftsDataProxy.inst(), require 'Events'
local turns, adverts, isPlaying = 0, 0, false
Events.On('WelfareLottery_getJackpotDatas', function() turns = turns + 1 end)
local kNews = {'LotteryGetReward/singleConfirmBtn', 'CommonGetReward/confirmBtn', 'activateDrawingUI/okBtn',
  'UnlockWorkerUI/continueBtn', 'ReceiveAwardUI/okBtn', 'networkErrorPanel/msgWindow/okBtn'}
local function look()
  for _, way in ipairs(kNews) do
    if seen(way) then tap(way) end
  end
  local plays = seen('localAdvert') or false
  if plays and not isPlaying then adverts = adverts + 1 end
  isPlaying = plays
end

-- Presses until it is done; `isLost`: nobody is reached for a while once the advert is over.
local function insist_on(what, isDone, press, isLost)
  adverts = 0
  local last = 0
  wait_for(function()
    local played = isPlaying
    look()
    if isLost and played and not isPlaying then
      isLost = false
      lose(function() end)
    end
    if isDone() then return true end
    if not isPlaying and Driver.Now() - last > 2 then
      last = Driver.Now()
      press()
    end
  end, 120)
  check(adverts == 1, what .. ': ' .. adverts .. ' adverts')
end
local function press(button)
  return function()
    if seen('MsgBox_AdSeletUI/AdBtn') then return tap('MsgBox_AdSeletUI/AdBtn') end
    if seen(button) and find(button):Get('Button').interactable then tap(button) end
  end
end
-- The pause between two adverts is over.
local function rest() SaveManager.inst():SaveInt('lastADPlayTime', 0, true) end
local function settle()
  for _ = 1, 12 do
    look()
    wait(0.5)
  end
end

enter_shop()
rise(12)
EventController.inst():TriggerEvent(GameEventType.LotteryEvent.LOTTERY_SHOWVIEW)
wait_for('LotteryPanel')
wait_for(function() return #LotteryDataProxy.inst():GetLotteryDatas() > 0 end, 30)
insist_on('a turn', function() return turns == 1 end, press('LotteryPanel/singleBtn'))
settle()
rest()
insist_on('another turn', function() return turns == 2 end, press('LotteryPanel/singleBtn'), true)
settle()
require('Windows').BackToMain()
wait(1)

-- ---- The box of the day; the wheel has nothing to do with it
rest()
Events.Send('ShowUI_WelfareUI', EGiftPage.None)
wait_for(function() return store:HasBox() and seen('WelfareUI/cards/daily_box') end, 20)
wait(1)
insist_on('the box', function() return not store:HasBox() end, press('WelfareUI/cards/daily_box'))
settle()
require('Windows').BackToMain()
wait(1)
EventController.inst():TriggerEvent(GameEventType.LotteryEvent.LOTTERY_SHOWVIEW)
wait_for(function()
  look()
  return seen('LotteryPanel/singleBtn') and find('LotteryPanel/singleBtn'):Get('Button').interactable
end, 10)
