-- People walk to a shelf that is moved away; the shelves are emptied before those who want something from them. Everybody finds
-- another way, or something else that can be made for him, or leaves.
enter_shop()
local events, people = EventController.inst(), IndoorRoleSystem.inst()
local shop, customers, bag = ShopDataProxy.inst(), ShopperDataProxy.inst(), ItemBagProxy.inst()
local Shelves = GameEventType.FurnitureDisplayEvent
local States = MachineShopperState
local function shelves()
  local found = {}
  for _, item in pairs(shop.shopData.allIndoorEntity) do
    if item.type == kTileGroupType.Shelf then found[#found + 1] = item end
  end
  return found
end
local function inState(state)
  for _, shopper in ipairs(people:GetAllShopperList()) do
    if shopper:GetCurState() == state then return shopper end
  end
end
order('level 11')
speed(4)

-- ---- A shelf goes while somebody walks to it
local function anyWalksAround()
  for _, shopper in ipairs(people:GetAllShopperList()) do
    if shopper:GetCurState() == States.ramble and shopper:isMoving() then return true end
  end
end
-- Whoever wants something already keeps others from coming for it.
local function letOthersIn()
  for _, shopper in ipairs(people:GetAllShopperList()) do
    if shopper:GetCurState() == States.queuing then
      shopper:ByRefuseBehavior()
      events:TriggerEvent_Lua2(GameEventType.ShopperEvent.SHOPPER_REFUSE, shopper.shopperUid, false)
    end
  end
  wait(1)
  order('customer 0', 'customer 0')
end
-- Until all who are on their way now wait at the counter or leave.
local function settle()
  local uids = {}
  for _, shopper in ipairs(people:GetAllShopperList()) do uids[#uids + 1] = shopper.shopperUid end
  wait_for(function()
    for _, uid in ipairs(uids) do
      local shopper = people:GetShopperByUid(uid)
      if shopper and shopper:GetCurState() < States.queuing then return false end
    end
    return true
  end, 60)
end
local shelf = shelves()[1]
move_piece(shelf.uid, 6, 18)  -- far from the door
letOthersIn()
wait_for(anyWalksAround, 60)
move_piece(shelf.uid, 1, 17)
wait(1)
shot('build/shots/customers_moved.png')
settle()

-- ---- All that is shown goes
letOthersIn()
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
settle()
wait(4)
shot('build/shots/customers_empty.png')
local buyer
for _, shopper in ipairs(people:GetAllShopperList()) do
  local state, record = shopper:GetCurState(), shopper.shopperData.data
  check(state ~= States.queuing or record.targetEquipId + record.targetItemId > 0, 'somebody waits for nothing')
  if state == States.queuing and record.shopperType == 0 then buyer = shopper end
end

-- ---- Somebody wants more than there is: the way leads to the workshop or the market
check(buyer, 'nobody is left')
speed(1)
local kWarrior, warrior = 2, nil
for _ = 1, 8 do
  order('customer ' .. kWarrior)
  for _, record in ipairs(customers:GetShopperList()) do
    if record.data.shopperType == kWarrior and record:IsMissing() then warrior = record.data.shopperUid end
  end
  if warrior then break end
end
check(warrior, 'all that warriors want is there')
wait_for(function()
  local figure = people:GetShopperByUid(warrior)
  return figure and figure:GetCurState() == States.queuing
end, 60)
events:TriggerEvent_Lua1(GameEventType.ShopperEvent.SHOPPER_START_CHECKOUT, warrior)
wait(1)
tap('stockBtn')
wait_for('RequiredEquipUI')
wait(0.6)
picture_both_ways('customers_required')
tap('RequiredEquipUI/closeBtn')
wait(1)
tap('cancelBtn')
wait(1)

-- ---- What lies in the store can still be sold
order('equip ' .. buyer.shopperData.data.targetEquipId .. ' 1')
wait_for(function() return bag:getEquipNumber(buyer.shopperData.data.targetEquipId) > 0 end, 10)
local gold, uid = UserDataProxy.inst().playerData.gold, buyer.shopperUid
speed(1)
events:TriggerEvent_Lua1(GameEventType.ShopperEvent.SHOPPER_START_CHECKOUT, uid)
wait(1)

-- ---- A suggestion says when it brings less than he pays already
local record = buyer.shopperData.data
local price, better = record.price, tostring(record.targetEquipId + 1)
order('equip ' .. better .. ' 1')
wait_for(function() return bag:GetEquipItem(better) end, 10)
bag:GetEquipItem(better).onShelfCount = 1
local function bringsLess(paid)
  record.price = paid
  events:TriggerEvent_Lua1(GameEventType.ShopperEvent.SHOPPER_SHOPPERDATACHANGE, uid)
  wait(0.5)
  check(seen('SuggestBtn'), 'nothing is suggested')
  return find('suggestBringsLess'):IsActive()
end
check(bringsLess(1e6) and not bringsLess(1), 'it does not say what brings more')
record.price = price

tap('checkoutBtn')
wait_for(function() return UserDataProxy.inst().playerData.gold > gold end, 5)
