-- The doors to what is offered for money.
local Events = require 'Events'
local Hints = require 'Hints'
local Windows = require 'Windows'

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
