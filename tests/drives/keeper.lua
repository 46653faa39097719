-- The shopkeeper goes about in his shop. Customers call him to the counter, and he finds it even when it is moved.
local events, news = EventController.inst(), require 'Events'
enter_shop()
local map = IndoorMap.inst()
local keeper = IndoorMapEditSys.inst().shopKeeper
local function picture(name) shot('build/shots/keeper_' .. name .. '.png') end
local function isThere()
  return keeper:GetCurState() == MachineShopkeeperState.onCounterRound and keeper:CheckIsRoundCounter()
end
picture('free')
keeper:SetCellPos(MapUtils.IndoorCellposToMapCellPos(MapCell{x = 1, y = 18}))
news.Send('ADDROUNDCOUNTERNUM')
wait(0.5)
check(keeper:isMoving(), 'he does not come')
wait_for(isThere, 20)
wait(3)
picture('counter')

-- It is turned and moved while he walks.
local counter = ShopDataProxy.inst():GetCounter()
local x, y = counter.x, counter.y
news.Send('SUBTRACTROUNDCOUNTERNUM')
keeper:SetCellPos(MapUtils.IndoorCellposToMapCellPos(MapCell{x = 6, y = 24}))
news.Send('ADDROUNDCOUNTERNUM')
wait(0.3)
events:TriggerEvent_Lua4(GameEventType.ShopDesignEvent.Furniture_Move_Rotate, counter.uid, 1, 20, 1)
map:GetFunitures(counter.uid):ResetState()
wait_for(isThere, 20)
wait(3)
picture('turned')
turn()
wait(1)
picture('wide')
events:TriggerEvent_Lua4(GameEventType.ShopDesignEvent.Furniture_Move_Rotate, counter.uid, x, y, 0)
wait(1)
