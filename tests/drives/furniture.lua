-- With fingers alone: picks the counter, moves it, looks around in the shop and turns the screen.
local function map() return IndoorMap.inst() end
-- No customer stands between the finger and the furniture.
Replace(IndoorRoleSystem, 'AddShopper', function() end)
enter_shop()
local finger = Node.Create('finger')
local function over(node, up)
  local at = node:WorldPosition()
  finger:SetWorldPosition(Vec3{x = at.x, y = at.y + up, z = 0})
  return finger
end
local function counter() return map():GetFunitures(ShopDataProxy.inst():GetCounter().uid):GetNode() end

tap(over(counter(), 0.4))
wait(1)
tap('btn_edit')
wait(1)
shot('build/shots/furniture_edit.png')
local before = ShopDataProxy.inst():GetCounter().x
drag(over(counter(), 0.4), 240, 0, 0.5)
wait(1)
tap('btn_confirm')
wait(2)
check(ShopDataProxy.inst():GetCounter().x > before, 'the counter has moved')
tap('btn_done')
wait(1)

local camera = D2DragCamera.inst():GetNode()
local seen = camera:WorldPosition().x
drag(over(camera, -4), -300, 0, 0.5)
wait(1)
check(camera:WorldPosition().x > seen + 1, 'the view follows the finger')
turn()
wait(2)
shot('build/shots/furniture_wide.png')

-- What has been built out of his sight comes into view, and goes out of it when he has taken it.
local shop, view = ShopDataProxy.inst().shopData, D2DragCamera.inst().camera
order('level 2', 'gold 500')
NetworkEvent.inst():SendRequest(Request_Design_ShopUpgrade{useGem = 0})
wait_for(function() return shop.currentState == kItemState.Upgrading end, 10)
for _ = 1, 3 do drag(over(camera, -4), 700, 0, 0.5) end
wait(1)
shot('build/shots/furniture_aside.png')
local size = view.size
order('later 62')
wait_for(function() return view.size < size * 0.9 end, 20)
wait(1)
shot('build/shots/furniture_built.png')
tap('UpgradeBubble/bubble')
wait_for('ExtensionFinishPanel/confirmBtn')
wait(0.6)
tap('ExtensionFinishPanel/confirmBtn')
wait_for(function() return view.size > size * 0.95 end, 10)
