-- A player leaves his shop for the town, taps every building, walks about, turns the screen and comes home; the town by
-- day and in the evening, for a beginner and fully grown. The server takes commands.
local binder, camera = ManagerBinder.inst(), function() return D2DragCamera.inst() end
local Windows = require 'Windows'
local function top() return Windows.Top():viewID() end
local function picture(name) shot('build/shots/townscene_' .. name .. '.png') end
local hour = 12
Replace(Daylight, 'Hour', function() return hour end)

enter_shop()
wait_for('mainUI/cityBtn')
order('level 4')  -- the door to the town opens

-- ---- There and back, and how long it takes until the player can do something again
local function go(button, screen, state)
  local begun = Driver.Now()
  tap(button)
  wait_for(function() return binder.mGameState == state end, 20)
  wait_for(screen, 20)
  wait_for(function() return not FGUI.inst().sceneExcess:GetNode():IsActive() end, 20)
  local seconds = Driver.Now() - begun
  print(screen, string.format('%.2f s', seconds))
  check(seconds < 3, screen .. ' comes after ' .. seconds .. ' s')
  wait(1.5)
end
go('mainUI/cityBtn', 'CityUI/shopBtn', kGameState.Town)
go('CityUI/shopBtn', 'mainUI/cityBtn', kGameState.Shop)
go('mainUI/cityBtn', 'CityUI/shopBtn', kGameState.Town)
wait_for(function() return CityDataProxy.inst().cityIsInit end, 5)

-- ---- A finger moves the town, and no farther than its edge
local before = camera():GetNode():WorldPosition()
drag('CityUI', 300, 0, 0.4)
wait(0.3)
local after = camera():GetNode():WorldPosition()
check(after.x < before.x - 1, 'the town does not follow the finger')

-- ---- Every building answers
for _, house in ipairs(CityMap.inst().houseList) do
  local place = house:GetNode():WorldPosition()
  camera():setCameraPositionAndSaveLastPos(place)
  wait(0.2)
  tap('houses/' .. house.houseID)
  wait_for(function() return top() ~= 'CityUI' end, 5)
  wait(0.4)
  Windows.Hide(Windows.Top())
  wait_for(function() return top() == 'CityUI' end, 5)
  wait(0.6)
end

-- ---- Somebody who looks for work waits in the square
RoleDataProxy.inst():GetWorker(104).state = 1
EventController.inst():TriggerEvent(GameEventType.WorkerCompEvent.Worker_DataChg)
camera():setCameraPositionAndSaveLastPos(Vec3(1, -1, 0))
wait(0.5)
tap('recruit')
wait_for(function() return top() == 'WorkerRecruitUI' end, 5)
Windows.Hide(Windows.Top())
wait(1)

-- ---- Pictures
local function views(name)
  camera():setCameraPositionAndSaveLastPos(Vec3(1, -1, 0))
  wait(1)
  picture(name)
  turn()
  wait(1.5)
  picture(name .. '_lying')
  turn()
  wait(1.5)
end
views('beginner')
hour = 21
views('evening')
hour = 12
grow_town()
LanguageManager.inst():SetLanguage(LanguageType.GERMAN)
views('grown')
go('CityUI/shopBtn', 'mainUI/cityBtn', kGameState.Shop)
check(find('cityHudCanvas'):ChildCount() == 0, 'plates of the town stay behind')
