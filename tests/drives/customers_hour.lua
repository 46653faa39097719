-- An hour of play at eight times the speed. Customers of all kinds come, buy, sell and are turned away, and furniture is put
-- in their way. In the end nobody is stuck and no place is taken by nobody.
enter_shop()
local events = EventController.inst()
local store, customers, people = ShopDataProxy.inst(), ShopperDataProxy.inst(), IndoorRoleSystem.inst()
local Shoppers = GameEventType.ShopperEvent
order('level 11', 'gold 500000')

-- All that there is in the shop and its windows.
local function count(node)
  local all = 1
  for _, child in ipairs(node:Children()) do all = all + count(child) end
  return all
end
local function weight()
  collectgarbage()
  local root = IndoorMap.inst():GetNode()
  while root:Parent() do root = root:Parent() end
  return count(root), collectgarbage('count')
end
local nodes, kilobytes

speed(8)
local served, refused, kinds, start = 0, 0, {}, GameTimer.inst():serverNow()
local plant = store:GetOneDecorUid()
local function minutes() return (GameTimer.inst():serverNow() - start) / 60 end
local function serve(chance)
  for _, shopper in ipairs(people:GetAllShopperList()) do
    local uid, record = shopper.shopperUid, shopper.shopperData.data
    if shopper:GetCurState() == MachineShopperState.queuing and record.shopperState == 99 and math.random() < chance then
      kinds[record.shopperType] = (kinds[record.shopperType] or 0) + 1
      if math.random(3) == 1 then
        refused = refused + 1
        shopper:ByRefuseBehavior()
        events:TriggerEvent_Lua2(Shoppers.SHOPPER_REFUSE, uid, false)
      else
        served = served + 1
        events:TriggerEvent_Lua1(Shoppers.SHOPPER_CHECKOUT, uid)
      end
    end
  end
end
local next = 0
while minutes() < 60 do
  wait(8)
  serve(0.5)
  if minutes() > next then
    next = next + 1
    order('equip 201021 3', 'customer ' .. next % 7)
    if plant > 0 then move_piece(plant, 1 + next % 6, 17 + next % 8) end
    if next == 10 then nodes, kilobytes = weight() end
    if next % 10 == 0 then print(next, 'minutes: ', served, 'sales asked for,', refused, 'refused,', customers:ShopperCount(), 'here') end
  end
end

-- ---- The last ones leave
Replace(ShopperSystem, 'UpdateShopper', function() end)
for _ = 1, 40 do
  wait(8)
  for _, shopper in ipairs(people:GetAllShopperList()) do
    if shopper:GetCurState() == MachineShopperState.queuing then
      shopper:ByRefuseBehavior()
      events:TriggerEvent_Lua2(Shoppers.SHOPPER_REFUSE, shopper.shopperUid, false)
    end
  end
end
for kind, count in pairs(kinds) do print('of kind', kind, count) end
for _, shopper in ipairs(people:GetAllShopperList()) do
  print('still here:', shopper.shopperUid, shopper:GetCurState(), shopper.shopperData.data.shopperState)
end
check(#people:GetAllShopperList() == 0, 'somebody is stuck')
check(served > 50, 'hardly anybody came')
local map, taken = IndoorMap.inst(), 0
for x = 0, 17 do
  for y = 0, 33 do
    if map:GetIndoorGridFlags(x, y) == 99999999 then taken = taken + 1 end
  end
end
check(taken == 0, taken .. ' places are taken by nobody')
local nodesNow, kilobytesNow = weight()
print(nodes, 'nodes after ten minutes,', nodesNow, 'in the end;', kilobytes, 'and', kilobytesNow, 'KB of scripts')
check(nodesNow <= nodes and kilobytesNow < kilobytes + 500, 'something grows')
