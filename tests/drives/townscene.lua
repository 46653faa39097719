-- A player leaves his shop for the town, taps every building, walks about, turns the screen and comes home. The server takes
-- commands.
local binder, events = ManagerBinder.inst(), EventController.inst()
local City = GameEventType.CityBuildingEvent
local function reach(state)
  wait_for(function() return binder.mGameState == state and not binder.stateIsChanging end, 200)
end
local function picture(name) shot('build/shots/townscene_' .. name .. '.png') end
local hour = 12
Replace(Daylight, 'Hour', function() return hour end)

reach(kGameState.Shop)
wait_for('mainUI/makeBtn')
wait(2)
UserDataProxy.inst().playerData.level = 2
picture('shop')
tap('mainUI/cityBtn')
reach(kGameState.Town)
wait_for('CityUI/shopBtn')
wait(1)
CityDataProxy.inst():Init()
local function town(beginner)
  local reply = Response_City_BuildData()
  local list = {}
  for i, id in ipairs{1200, 1300, 1400, 1500, 1600, 1700, 1800, 1900, 1950, 1980, 2000, 2100, 2200, 2300, 3000, 3010} do
    local open = not beginner or id < 1600 or id == 2000 or id >= 2300
    local level = beginner and 1 or 14 - i % 3
    local row = BuildingUpgradeConfigManager.inst():GetConfig(id, level)
    list[i] = BuildData{buildId = id, buildState = open and 1 or 0, buildLevel = level, oneSelfCostCount = 0,
      buildCostCount = open and row and row.click_num * 2 // 3 or 0}
  end
  reply.buildData = list
  NetworkEvent.inst():OnSuccess(11302, reply)
end
town(true)
wait(2)
picture('upright')
print('PEOPLE', #find('people'):Children())
turn()
wait(2)
picture('lying')
hour = 21
wait(1)
picture('lying_evening')
turn()
wait(2)
picture('evening')
town(false)
hour = 12
wait(1)
picture('grown')
turn()
wait(2)
picture('grown_lying')
