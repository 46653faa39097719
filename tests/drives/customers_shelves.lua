-- People walk to a shelf that is moved away; the shelves are emptied before those who want something from them. Everybody finds
-- another way, or something else that can be made for him, or leaves.
enter_shop()
local events, people = EventController.inst(), IndoorRoleSystem.inst()
local shop, customers, bag = ShopDataProxy.inst(), ShopperDataProxy.inst(), ItemBagProxy.inst()
local Shelves, Design = GameEventType.FurnitureDisplayEvent, GameEventType.ShopDesignEvent
local States = MachineShopperState
local function shelves()
  local found = {}
  for _, item in ipairs(shop.shopData.allIndoorEntity) do
    if item.type == kTileGroupType.Shelf then found[#found + 1] = item end
  end
  return found
end
local function inState(state)
  for _, shopper in ipairs(people:GetAllShopperList()) do
    if shopper:GetCurState() == state then return shopper end
  end
end
order('exp 3000')
speed(4)

-- ---- A shelf goes while somebody walks to it
local function anyWalksAround()
  for _, shopper in ipairs(people:GetAllShopperList()) do
    if shopper:GetCurState() == States.ramble and shopper:isMoving() then return true end
  end
end
order('customer 0', 'customer 0')
wait_for(anyWalksAround, 60)
local shelf = shelves()[1]
events:TriggerEvent_Lua4(Design.Furniture_Move_Rotate, shelf.uid, shelf.x == 1 and 4 or 1, 15, 0)
people:AllMovedShopperRefreshPos()
wait(1)
shot('build/shots/customers_moved.png')
wait_for(function() return not inState(States.ramble) and not inState(States.toCounter) end, 60)

-- ---- All that is shown goes
order('customer 0', 'customer 0')
wait_for(function() return inState(States.ramble) end, 40)
for _, one in ipairs(shelves()) do
  for _, piece in ipairs(one.equipList) do
    events:TriggerEvent_Lua3(Shelves.SHELFUPGRADE_TAKEDOWNEQUIP, piece.fieldId, one.uid, piece.equipUid)
  end
end
wait_for(function()
  for _, one in ipairs(shelves()) do
    if #one.equipList > 0 then return false end
  end
  return true
end, 20)
wait_for(function() return not inState(States.ramble) and not inState(States.toCounter) end, 60)
wait(4)
shot('build/shots/customers_empty.png')
for _, shopper in ipairs(people:GetAllShopperList()) do
  local state = shopper:GetCurState()
  check(state ~= States.queuing or shopper.shopperData.data.targetEquipId > 0, 'somebody waits for nothing')
  check(shopper.Attacher == nil or state ~= States.none, 'somebody stands without a figure')
end

-- ---- He still buys what lies in the store
local buyer = inState(States.queuing)
check(buyer, 'nobody is left')
order('equip ' .. buyer.shopperData.data.targetEquipId .. ' 1')
wait_for(function() return bag:getEquipNumber(buyer.shopperData.data.targetEquipId) > 0 end, 10)
local gold, uid = UserDataProxy.inst().playerData.gold, buyer.shopperUid
speed(1)
events:TriggerEvent_Lua1(GameEventType.ShopperEvent.SHOPPER_START_CHECKOUT, uid)
wait(1)
tap('checkoutBtn')
wait_for(function() return UserDataProxy.inst().playerData.gold > gold end, 5)
