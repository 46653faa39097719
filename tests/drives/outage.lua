-- The network is gone for some seconds while a player designs. He goes on, and the server holds what he sees.
local store, host = ShopDataProxy.inst(), CSGameStart.Inst().gateServerHost .. '/'
local function map() return IndoorMap.inst() end
enter_shop()
local finger = Node.Create('finger')
local function over(uid)
  local at = map():GetFunitures(uid):GetNode():WorldPosition()
  finger:SetWorldPosition(Vec3{x = at.x, y = at.y + 0.4, z = 0})
  return finger
end
local function move(uid, dx, dy)
  drag(over(uid), dx, dy, 0.2)
  wait(0.2)
  tap('btn_confirm')
  wait(0.2)
end
local function places()
  local lines = {}
  for _, item in pairs(store.shopData.allIndoorEntity) do
    lines[#lines + 1] = table.concat({item.uid, item.x, item.y, item.dir, item.state}, ' ')
  end
  table.sort(lines)
  return table.concat(lines, '\n')
end

local counter = store:GetCounter()
local x = counter.x
tap(over(counter.uid))
wait_for('btn_edit', 5)
wait(0.5)
tap('btn_edit')
wait(0.5)
NetworkConfig.SetHost('http://127.0.0.1:1/')
move(counter.uid, 200, 0)
tap(over(counter.uid))
wait(0.5)
if seen('btn_edit') then tap('btn_edit') end
move(counter.uid, -100, 0)
wait(1.5)
shot('build/shots/outage.png')
NetworkConfig.SetHost(host)
wait(6)
check(store:GetCounter().x ~= x, 'the counter is back where it was')
local seen = places()
NetworkEvent.inst():SendRequest(Request_Design_Data())
wait(1.5)
check(places() == seen, 'the server holds something else:\n' .. places() .. '\nthan\n' .. seen)
shot('build/shots/outage_over.png')
