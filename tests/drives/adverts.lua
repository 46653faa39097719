-- Adverts: one for a turn of the wheel, one broken off, one for other prizes; then what is left costs gems. With the card
-- nobody has to watch any.
local store = LotteryDataProxy.inst()
local Events = require 'Events'
local function picture(name) shot('build/shots/adverts_' .. name .. '.png') end
local function left(type)
  local data = RewardedVideoDataProxy.inst():GetAdData(tostring(type))
  return data and data.useableCount or -1
end
local turns = 0
Events.On('WelfareLottery_getJackpotDatas', function() turns = turns + 1 end)
-- Until a finger can reach the wheel; what has been won is taken.
local function ready()
  repeat
    wait_for(function()
      for _, way in ipairs{'LotteryGetReward/singleConfirmBtn', 'CommonGetReward/confirmBtn', 'activateDrawingUI/okBtn',
        'UnlockWorkerUI/continueBtn', 'ReceiveAwardUI/okBtn'} do
        if seen(way) then tap(way) end
      end
      return seen('LotteryPanel/singleBtn') and find('LotteryPanel/singleBtn'):Get('Button').interactable
    end, 60)
    wait(2.5)  -- for the bar below; what was won may introduce itself
  until seen('LotteryPanel/singleBtn')
end
local function choose(button)
  wait_for(function() return seen('MsgBox_AdSeletUI/' .. button) end, 20)
  wait(0.5)
  tap('MsgBox_AdSeletUI/' .. button)
end
-- The pause between two adverts is over.
local function rest() SaveManager.inst():SaveInt('lastADPlayTime', 0, true) end

enter_shop()
order('level 12', 'gem 500')
EventController.inst():TriggerEvent(GameEventType.LotteryEvent.LOTTERY_SHOWVIEW)
wait_for('LotteryPanel')
ready()
wait_for(function() return left(1) == 2 and left(2) == 1 end, 20)
wait(1)
picture('wheel')

-- ---- Broken off: nothing has been used up
tap('LotteryPanel/singleBtn')
wait_for('MsgBox_AdSeletUI')
wait(0.7)
picture('choice')
choose('AdBtn')
wait_for('localAdvert')
wait(2)
picture('advert')
tap('localAdvert/closeBtn')
wait(0.3)
check(seen('LotteryPanel/singleBtn'), 'nothing can be pressed after it')
wait(1.7)
check(turns == 0 and left(1) == 2, 'an advert that was broken off brings nothing and costs nothing')

-- ---- Watched to the end, for a turn; until that comes nobody can press anything else
tap('LotteryPanel/singleBtn')
choose('AdBtn')
wait_for('localAdvert')
wait_for(function() return not seen('localAdvert') end, 15)
check(not seen('LotteryPanel/refreshBtn') or not find('LotteryPanel/refreshBtn'):Get('Button').interactable,
  'something else can be pressed')
wait_for(function() return turns == 1 end, 15)
ready()
wait_for(function() return left(1) == 1 end, 10)
tap('LotteryPanel/singleBtn')
wait_for('MsgBox_AdSeletUI')
wait(0.5)
check(not find('MsgBox_AdSeletUI/AdBtn'):Get('Button').interactable, 'there is a pause between two adverts')
picture('pause')
tap('MsgBox_AdSeletUI/closebtn')
wait(1)

-- ---- For other prizes
rest()
local function prizes()
  local names = ''
  for _, prize in ipairs(store:GetLotteryDatas()) do names = names .. ' ' .. prize.itemId .. 'x' .. prize.itemNum end
  return names
end
local before = prizes()
tap('LotteryPanel/refreshBtn')
choose('AdBtn')
wait_for('localAdvert')
wait_for(function() return prizes() ~= before end, 30)
ready()
picture('left')

-- ---- Or for what it costs, also when the screen is turned before he chooses
tap('LotteryPanel/singleBtn')
wait_for('MsgBox_AdSeletUI')
turn()
wait(1.5)
choose('okBtn')
wait(0.3)
tap('MsgBox_AdSeletUI/okBtn')
wait_for(function() return turns == 2 end, 15)
ready()
turn()
ready()
check(left(1) == 1, 'that uses up no advert')

-- ---- One that begins when he has closed the wheel: he finds it as usual
rest()
tap('LotteryPanel/closeBtn')
order('later 86400')
wait(3)
take_news()
EventController.inst():TriggerEvent_Lua1(GameEventType.GameAdEvent.GAMEAD_START, EAdType.Prize)
wait_for('localAdvert')
wait_for(function() return turns == 3 end, 30)
take_news()
EventController.inst():TriggerEvent(GameEventType.LotteryEvent.LOTTERY_SHOWVIEW)
ready()

-- ---- With the card
Events.Send('ShowUI_BuyVipUI', 0)
wait_for(function() return seen('BuyVipUI/buyBtn') end, 20)
wait(0.5)
tap('BuyVipUI/buyBtn')
wait_for(function() return seen('localTill/payBtn') end, 20)
wait(0.5)
tap('localTill/payBtn')
wait_for(function() return seen('MallBuyVipOtherComUI/okBtn') end, 20)
wait(0.5)
tap('MallBuyVipOtherComUI/okBtn')
wait(1)
tap('BuyVipUI/closeBtn')
ready()
picture('card')
tap('LotteryPanel/singleBtn')
wait_for(function() return turns == 4 end, 15)
ready()
check(not seen('MsgBox_AdSeletUI') and left(1) == 0, 'the card needs no advert')
