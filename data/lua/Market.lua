-- What was bought for a hero is put on at once: the windows on the way there have done their work.
local Events = require 'Events'
local Windows = require 'Windows'

Events.On('Market_BuyOrSellOneSuccessed', function(payload)
  if payload == '' then return end
  for _, class in ipairs{MarketItemInfoUI, MarketInventoryUIView, HeroWearEquipView} do Windows.Close(class) end
end)
