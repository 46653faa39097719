-- The doors to what is offered for money.
local Events = require 'Events'
local Gifts = require 'Gifts'
local Hints = require 'Hints'
local Windows = require 'Windows'

local events = EventController.inst()
local function player() return UserDataProxy.inst().playerData end

Events.On('ShowUI_MallUI', function() Windows.Open(MallView) end)
Events.On('ShowUI_BuyVipUI', function() Windows.Open(BuyVipView) end)
Events.On('GetVipRemainTimeFunc', function() return OffersDataProxy.inst().cardEnd:Left() end)

-- What was bought, in its turn among the news.
Events.On('ShowUI_MallBuyVipOtherComUI', function(atlas, icon, name)
  Windows.Open(BoughtView, function(view) view:setData(atlas, icon, name) end)
end)

-- A card that has run out: said once, wherever the player learns of it.
local kTold = 'vipOverDueTold'
local function tellOverdue()
  local store, state = SaveManager.inst(), player().vipState
  if state == EVIPState.Buy then return store:DeleteKey(kTold, true) end
  if state ~= EVIPState.Done or store:HasKey(kTold, true) then return end
  store:SaveInt(kTold, 1, true)
  Hints.Show('您的贵宾卡到期了')
end
Events.On('ShowUI_VipOverDueUI', tellOverdue)
Events.On('VipCardChanged', function()
  tellOverdue()
  -- Boxes and turns of the wheel need no advert now, or one again.
  events:TriggerEvent(GameEventType.ActivityEvent.REQUEST_DAILYGIFTLIST)
  local card = Windows.Get(PlayerInfoPanelView)
  if Windows.IsShowing(card) and card:curUserId() == '' then card:ShowSelfInfo() end
end)

-- ---- Cards in the window of gifts
local gift, adverts = GameEventType.ActivityEvent, GameEventType.GameAdEvent
local function today() return GiftsDataProxy.inst() end

Gifts.Add{
  page = EGiftPage.MoneyBox, name = 'money_box', icon = 'offers/pig', title = '存钱罐',
  level = Par.MoneyBoxLevel,
  waits = function() return MoneyBoxDataProxy.inst().NeedShowRedPoint end,
  says = function()
    local box = MoneyBoxDataProxy.inst().moneyBoxData
    return box and box.currState > 0 and Hints.Text('已存{0}%', tostring(box:Percent())) or Hints.Text('明天再来')
  end,
  open = function() events:TriggerEvent(GameEventType.MoneyBoxEvent.MONEYBOX_SHOWUI) end
}

-- A new level may have brought it.
Events.On('ShowUI_WelfareUI', function() events:TriggerEvent(GameEventType.MoneyBoxEvent.MONEYBOX_REQUEST_DATA) end)

local function nameOf(itemId)
  local item = ItemconfigManager.inst():GetConfig(itemId)
  return item and Hints.Text(item.name) or ''
end

Gifts.Add{
  page = EGiftPage.DailyGift, name = 'daily_gift', icon = 'icons/gift', title = '每日礼物',
  waits = function() return today():HasGift() end,
  says = function()
    if not today():HasGift() then return Hints.Text('明天再来') end
    return Hints.Text('{0} x{1}', nameOf(today().gift.itemId), tostring(today().gift.count))
  end,
  open = function()
    if today():HasGift() then events:TriggerEvent(gift.REQUEST_DAILYGIFTREWARD) end
  end
}

-- With the card it needs no advert, and none again after one that brought nothing.
local function openBox() today():AskForBox() end
local function isPaid()
  return today().boxes.vipBoxState ~= 0 or RewardedVideoDataProxy.inst():IsWatched(EAdType.DailyBox)
end
Events.On('RequestDailyBoxReward', openBox)
Gifts.Add{
  page = EGiftPage.DailyBox, name = 'daily_box', icon = 'icons/box_2', title = '每日宝箱',
  isOver = function() return not today():HasBox() end,
  waits = function() return today():HasBox() end,
  says = function()
    local boxes = today().boxes
    local prize = nameOf(boxes.dailyBoxState ~= 0 and boxes.dailyBoxState or boxes.vipBoxState)
    return isPaid() and prize or Hints.Text('看一段广告得{0}', prize)
  end,
  open = function()
    if today().boxes.vipBoxState ~= 0 then return openBox() end
    events:TriggerEvent_Lua1(adverts.GAMEAD_START, EAdType.DailyBox)
  end
}

Events.On('ShowUI_SevenDayBuyPassUI', function()
  MallSystem.Buy(SevenDayGoalDataProxy.inst().sevenDayPassPayProduct)
end)
