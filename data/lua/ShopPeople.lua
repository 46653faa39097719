-- Those who walk in and before the shop come and go with it.
local Events = require 'Events'
local people, isEntered = IndoorRoleSystem(), false

Events.On('StateBegins', function(state)
  local isShop = state == kGameState.Shop
  if isShop == isEntered then return end
  isEntered = isShop
  if isShop then people:EnterSystem() else people:ExitSystem() end
end)
