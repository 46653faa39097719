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
