-- Treasure boxes and the prize wheel.
local Events = require 'Events'
local Gifts = require 'Gifts'
local Hints = require 'Hints'
local Windows = require 'Windows'

local events = EventController.inst()
local lottery = GameEventType.LotteryEvent

local text = Hints.Text

-- Both belong to the player's data: they are asked for when he first comes into his shop.
Events.On('StateEntered', function(state)
  if state ~= kGameState.Shop or TreasureBoxDataProxy.inst().boxIsInit then return end
  events:TriggerEvent(GameEventType.TreasureBoxEvent.REQUEST_TREASUREBOXDATA)
  events:TriggerEvent(lottery.LOTTERY_REQUESTDATA)
end)

local function claimStage()
  local store = LotteryDataProxy.inst()
  local stage = store.curCumulativeData
  if stage.uid == 0 or store.LotteryCount < stage.cumulative_times then return end
  local claim = Request_Cumulative_Reward()
  claim.rewardId = stage.uid
  NetworkEvent.inst():SendRequest(claim)
end
-- The turn that fills a stage: its rewards are there before the player has taken his prize.
Events.On('WelfareLottery_getJackpotDatas', claimStage)
-- The first claim may have been refused, and ten turns can fill two stages.
Events.On('WelfareLottery_refreshCumulativeData', claimStage)

local kTicket = 140001
local function freeTurns()
  local turns = RewardedVideoDataProxy.inst():GetAdData('1')
  return turns and turns:Left() or 0
end

-- What others have won is fetched anew.
Gifts.Add{
  page = EGiftPage.Wheel, name = 'toggle_lottery', icon = 'icons/ticket', title = '幸运转盘',
  level = Par.WheelLevel,
  -- With the card, or each after an advert.
  says = function()
    local left, tickets = freeTurns(), ItemBagProxy.inst():resItemCount(kTicket)
    if left > 0 then return text('今天免费转动：{0}', tostring(left)) end
    return tickets > 0 and text('{0} x{1}', text('转盘券'), tostring(tickets)) or text('明天再来')
  end,
  waits = function() return freeTurns() > 0 or ItemBagProxy.inst():resItemCount(kTicket) > 0 end,
  open = function()
    events:TriggerEvent(lottery.LOTTERY_REQUESTDATA)
    events:TriggerEvent(lottery.LOTTERY_SHOWVIEW)
    claimStage()
  end
}

-- Other prizes for an advert: with their animation where the wheel is open.
Events.On('Lottery_JackpotJumpAnim', function()
  local wheel = Windows.Get(LotteryUIView)
  if Windows.IsShowing(wheel) then return wheel:RefreshLottery(EWheelPay.Advert) end
  events:TriggerEvent_Lua2(lottery.JACKPOT_REFRESH, 0, EWheelPay.Advert)
end)

-- How likely a prize of each kind is.
local kWheel = 1
local kRarities = {'普通', '稀有', '超稀有'}
Events.On('ShowProbabilityPublic', function(kind)
  if kind ~= kWheel then return end
  local lines = {text('转盘概率')}
  for i, rarity in ipairs(kRarities) do
    local chance = WorldParConfigManager.inst():Get(Par.WheelChance + i - 1)
    lines[#lines + 1] = text(rarity) .. '  ' .. AbbreviationUtility.PercentText(chance / 10)
  end
  lines[#lines + 1] = text('打勾的奖品，要等同样稀有的都中过才会再出现。')
  events:TriggerEvent_Lua1(GameEventType.SHOWUI_MSGBOX, table.concat(lines, '\n'))
end)
