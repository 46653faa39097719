-- After a sale the window goes to the next customer; the arrows lead to all of them.
enter_shop()
local customers, network, shop = ShopperDataProxy.inst(), NetworkEvent.inst(), ShopDataProxy.inst()
local view = function() return require('Windows').Get(ShopperUIView) end
order('level 6', 'equip 201021 6')
speed(4)
for _ = 1, 3 do order('customer 0') end
local function waits(uid)
  local figure = IndoorRoleSystem.inst():GetShopperByUid(uid)
  return figure and figure:GetCurState() == MachineShopperState.queuing
end
wait_for(function()
  local ids = customers:GetShopperIdList()
  return #ids >= 4 and waits(ids[1]) and waits(ids[2]) and waits(ids[3])
end, 90)
speed(1)
wait(1)

-- The second one wants a helmet that nobody has made, the others swords: he comes next all the same.
local first, second, third = table.unpack(customers:GetShopperIdList())
for uid, wish in pairs{[first] = 201021, [second] = 212021, [third] = 201021} do
  local news = Response_Shopper_Change()
  news.shopper = customers:GetShopperData(uid).data
  news.shopper.targetEquipId = wish
  network:OnSuccess(10704, news)
end
EventController.inst():TriggerEvent_Lua1(GameEventType.ShopperEvent.SHOPPER_START_CHECKOUT, first)
wait_for(function() return seen('checkoutBtn') end, 5)
wait(1)
shot('build/shots/queue.png')
tap('checkoutBtn')
wait_for(function() return view().currShopperUId ~= first end, 5)
check(view().currShopperUId == second, 'somebody is passed over')
wait(1)
shot('build/shots/queue_next.png')
tap('nextShopperBtn')
wait(1)
check(view().currShopperUId == third, 'the arrow leaves somebody out')
shot('build/shots/queue_back.png')
turn()
wait(2)
shot('build/shots/queue_wide.png')
