-- The doors to what is offered for money.
local Events = require 'Events'
local Gifts = require 'Gifts'
local Hints = require 'Hints'
local Windows = require 'Windows'

local function player() return UserDataProxy.inst().playerData end

Events.On('ShowUI_MallUI', function() Windows.Open(MallView) end)
Events.On('ShowUI_BuyVipUI', function() Windows.Open(BuyVipView) end)
Events.On('ShowUI_SevenDayBuyPassUI', function() MallSystem.Buy(SevenDayGoalDataProxy.inst().sevenDayPassPayProduct) end)
Events.On('GetVipRemainTimeFunc', function() return OffersDataProxy.inst().cardEnd:Left() end)

-- What was bought, in its turn among the news.
Events.On('ShowUI_MallBuyVipOtherComUI', function(atlas, icon, name)
  Windows.Open(BoughtView, function(view) view:setData(atlas, icon, name) end)
end)

-- A card that has run out: said once, wherever the player learns of it.
local kTold = 'vipOverDueTold'
local function tellOverdue()
  local store, state = SaveManager.inst(), player().vipState
  if state == 1 then return store:DeleteKey(kTold, true) end
  if state ~= 2 or store:HasKey(kTold, true) then return end
  store:SaveInt(kTold, 1, true)
  Hints.Show('你的贵宾卡到期了')
end
Events.On('ShowUI_VipOverDueUI', tellOverdue)
Events.On('VipCardChanged', function()
  tellOverdue()
  local card = Windows.Get(PlayerInfoPanelView)
  if Windows.IsShowing(card) and card:curUserId() == '' then card:ShowSelfInfo() end
end)

-- ---- In the window of gifts
local events = EventController.inst()
local gifts = GameEventType.ActivityEvent
local function dayBrings() return GiftsDataProxy.inst() end

Gifts.Add{
  page = 4, name = 'money_box', icon = 'icons/money_bag', title = '存钱罐', level = 138,
  waits = function() return MoneyBoxDataProxy.inst():NeedShowRedPoint() end,
  says = function()
    local box = MoneyBoxDataProxy.inst():moneyBoxData()
    return box and box.currState > 0 and box:Percent() .. '%' or ''
  end,
  open = function() events:TriggerEvent(GameEventType.MoneyBoxEvent.MONEYBOX_SHOWUI) end
}
Gifts.Add{
  page = 5, name = 'daily_gift', icon = 'icons/box_1', title = '每日礼物', level = 343,
  waits = function() return dayBrings():HasGift() end,
  isOver = function() return not dayBrings():HasGift() end,
  open = function() events:TriggerEvent(gifts.REQUEST_DAILYGIFTREWARD) end
}
-- With the card it opens by itself.
local kBoxAdvert = 3
local function openBox(kind) NetworkEvent.inst():SendRequest(Request_User_DailyBoxReward{type = kind}) end
local function needsAdvert() return dayBrings().boxes.vipBoxState ~= 1 end
Gifts.Add{
  page = 6, name = 'daily_box', icon = 'icons/box_2', title = '每日宝箱', level = 343,
  waits = function() return dayBrings():HasBox() end,
  isOver = function() return not dayBrings():HasBox() end,
  says = function() return needsAdvert() and Hints.Text('看一段广告就能打开') or '' end,
  open = function()
    if not needsAdvert() then return openBox(kBoxAdvert) end
    events:TriggerEvent_Lua1(GameEventType.GameAdEvent.GAMEAD_START, kBoxAdvert)
  end
}
Events.On('RequestDailyBoxReward', openBox)
Events.On('StateEntered', function(state)
  if state == kGameState.Shop then events:TriggerEvent(gifts.REQUEST_DAILYGIFTLIST) end
end)
