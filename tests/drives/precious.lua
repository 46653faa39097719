-- Before a good piece is handed over the player is asked, right above the button; the next press there is his yes.
-- server: {"takesCommands": true}
local kFlawless, kBuyer, kWarrior, kAtCounter = 201023, 0, 2, 99
local customers, Windows, Events = ShopperDataProxy.inst(), require 'Windows', require 'Events'
enter_shop()
order('level 19', 'equip 201021 9', 'customer ' .. kBuyer, 'customer ' .. kWarrior)
wait(4)
take_news()
local asked = {}
for _, record in ipairs(customers:GetShopperList()) do
  local kind, figure = record.data.shopperType, 'Shopper' .. record.data.shopperUid .. '/mouseListener'
  if not asked[kind] and (kind == kBuyer or kind == kWarrior) and record.data.shopperState == kAtCounter and seen(figure) then
    tap(figure)
    wait_for(function()
      local deal = Windows.Get(ShopperUIView)
      return Windows.IsShowing(deal) and deal.currShopperUId == record.data.shopperUid
    end, 10)
    wait(1)
    local warning, agreed = UseAdvancedOrLockEquipTipsData(), 0
    warning.type, warning.equipId, warning.content = 1, kFlawless, 'Continue?'
    local function press()
      Events.Send('UseAdvancedOrLockEquipTipsEvent.UseAdvancedOrLockEquipFromCS', {warning}, function() agreed = agreed + 1 end)
      wait(0.2)
    end
    press()
    asked[kind] = seen('preciousBtn')
    if kind == kBuyer then picture_both_ways('precious') end
    check(agreed == 0, 'nobody has said yes')
    if not seen('preciousBtn') then press() end  -- the screen has been turned
    press()
    check(agreed == 1 and not seen('preciousBtn'), 'his yes is not heard')
    press()
    tap('preciousBtn')
    if kind == kBuyer then check(not find('ShopperUI/doubleBtn'):Get('Button'):CanUse(), 'a second tap raises the price') end
    press()
    check(agreed == 1, 'his no is not heard')
    tap('ShopperUI/cancelBtn')
    wait(1)
  end
end
check(asked[kBuyer] and asked[kWarrior], 'precious things go without a question')

-- In the workshop too: a piece that is locked as well brings both questions.
local both = {}
for i, question in ipairs{'此物品当前已锁定。任要使用？', '会被交出。仍要继续吗？'} do
  both[i] = UseAdvancedOrLockEquipTipsData()
  both[i].type, both[i].equipId, both[i].content = i - 1, kFlawless, LanguageManager.inst():GetValueByKey(question, {})
end
Events.Send('UseAdvancedOrLockEquipTipsEvent.UseAdvancedOrLockEquipFromCS', both, function() end)
wait(1)
local asks = find('UseAdvancedEquipTips/itemIntroduce'):Get('Text').text
check(asks == both[1].content .. '\n' .. both[2].content, 'it only asks ' .. asks)
picture_both_ways('precious_workshop')
