-- The first shelf that a finished piece lacks is a present: a short guide leads through the catalogue to its place.
-- server: {"givesCharacters": false, "takesCommands": true}
skip_lesson()
local kLeatherBin, kVest, kArmourShelf, kDone = 18003, 209020, 16021, 2
local shop, player = ShopDataProxy.inst(), UserDataProxy.inst().playerData
local function picture(name) shot(('build/shots/present_%s.png'):format(name)) end
order('level 2')
shop:buyItem(kLeatherBin, FurnitureConfigManager.inst():getConfig(kLeatherBin).type_1, 4, 16, 0)
wait(2)
tap('mainUI/makeBtn')
wait(1)  -- no tap counts on what has just come
tap('EquipMakeUI/' .. kVest)
wait(1)
tap('EquipMakeUI/closeBtn')
order('later 600')
local crafting = EquipDataProxy.inst()
wait_for(function() return crafting:GetMakeSlot(crafting:GetAllWorkEquipMakeSlot()[1]).makeState == kDone end, 30)
tap('makeSlots/makeSlotListContent/1')

local before = player.gold
wait_for(function()
  for _, way in ipairs{'ReceiveAwardUI/okBtn', 'ReceiveAwardUI/btn_continue'} do
    if seen(way) then tap(way) end
  end
  return seen('GuideUI/gFullDialog/bgNextBtn')
end, 30)
wait(1.5)
picture('words')
for _ = 1, 4 do
  if seen('GuideUI/gFullDialog/bgNextBtn') then tap('GuideUI/gFullDialog/bgNextBtn') end
  wait(0.5)
end
wait_for('FurnitureSelectionUI/' .. kArmourShelf)
wait(1)
picture('catalogue')
turn()
wait(1)
picture('lying')
turn()
local kRack = 16001
tap('FurnitureSelectionUI/' .. kRack)
wait_for('ShopDesignUI/btn_confirm')
wait(1)
check(not find('GuideUI/fingerTrans/fingerRect'):IsActive(), 'its hand leads him to pay for something else')
tap('ShopDesignUI/btn_cancel')
wait(0.5)
if not seen('FurnitureSelectionUI/' .. kArmourShelf) then tap('ShopDesignUI/btn_furniture') end
wait_for('FurnitureSelectionUI/' .. kArmourShelf)
wait(1)
tap('FurnitureSelectionUI/' .. kArmourShelf)
wait_for('ShopDesignUI/btn_confirm')
wait(1)
picture('place')
tap('ShopDesignUI/btn_confirm')
wait_for(function() return shop:GetFuritureCount(kArmourShelf) == 1 end)
wait(1)
picture('stands')
check(player.gold == before, 'it was no present')
tap('ShopDesignUI/btn_furniture')
wait_for('FurnitureSelectionUI/closeBtn')
wait(0.7)
check(not find('GuideUI/fingerTrans/fingerRect'):IsActive(), 'its hand leads to a second one, which is none')
tap('FurnitureSelectionUI/closeBtn')
wait(0.7)
tap('ShopDesignUI/btn_done')
wait_for(function() return not GuideManager.inst().isInTriggerGuide end)
check(not find('GuideUI/fingerTrans/fingerRect'):IsActive(), 'its hand stays')
