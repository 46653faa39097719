-- Before a good piece is handed over: a buyer has asked for it, a warrior would get something better than he wants.
-- server: {"takesCommands": true}
local kFlawless, kBuyer, kWarrior, kAtCounter = 201023, 0, 2, 99
local customers, Windows = ShopperDataProxy.inst(), require 'Windows'
enter_shop()
order('level 19', 'equip 201021 9', 'customer ' .. kBuyer, 'customer ' .. kWarrior)
wait(4)
take_news()
local asked = {}
for _, record in ipairs(customers:GetShopperList()) do
  local kind, figure = record.data.shopperType, 'Shopper' .. record.data.shopperUid .. '/mouseListener'
  if asked[kind] == nil and (kind == kBuyer or kind == kWarrior) and record.data.shopperState == kAtCounter and seen(figure) then
    tap(figure)
    wait_for(function()
      local deal = Windows.Get(ShopperUIView)
      return Windows.IsShowing(deal) and deal.currShopperUId == record.data.shopperUid
    end, 10)
    wait(1)
    local warning, agreed = UseAdvancedOrLockEquipTipsData(), false
    warning.type, warning.equipId = 1, kFlawless
    require('Events').Send('UseAdvancedOrLockEquipTipsEvent.UseAdvancedOrLockEquipFromCS', {warning}, function() agreed = true end)
    wait(0.7)
    asked[kind] = not agreed
    if not agreed then tap('UseAdvancedEquipTips/okBtn') end
    wait(0.7)
    tap('ShopperUI/cancelBtn')
    wait(1)
  end
end
check(asked[kBuyer] == false, 'who buys a good piece is asked about it')
check(asked[kWarrior] == true, 'something better than was wanted goes without a question')
