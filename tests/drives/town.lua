-- A bin has to wait for the mine. The player goes into the town and invests gold and gems until it rises; at home there
-- is more iron, and the bin grows. Also the schools and a locked workshop. Play it twice with one --data: the second time
-- all is as it was left.
local events, town = EventController.inst(), CityDataProxy.inst()
local user, bins = UserDataProxy.inst(), ProductionDataProxy.inst()
local kMine, kTower, kLab, kPotions, kIron, kBin = 1300, 1900, 2300, 3020, 30002, 90001

enter_shop()
wait_for(function() return town.cityIsInit end, 10)
local function picture(name, both)
  wait(0.8)
  shot('build/shots/town_' .. name .. '.png')
  if not both then return end
  turn()
  wait(1.2)
  shot('build/shots/town_' .. name .. '_wide.png')
  turn()
  wait(1.2)
end
local function visit(building)
  for _, house in ipairs(CityMap.inst().houseList) do
    if house.houseID == building then
      D2DragCamera.inst():setCameraPositionAndSaveLastPos(house:GetNode():WorldPosition())
    end
  end
  wait(0.3)
  tap('houses/' .. building)
end
local function close(window)
  tap(window .. '/closeBtn')
  wait(0.6)
end
local function mine() return town:GetBuildingData(kMine) end
local function seconds() return bins:GetResProduction(kIron).duration end

if mine().level > 1 then
  check(mine().level == 2 and mine().oneSelfCostCount == 3, 'the mine is another')
  check(seconds() < 20, 'iron grows as before')
  return print('still the same')
end
check(seconds() == 20, 'iron grows faster from the start')
order('level 7', 'gold 90000', 'gem 500')

-- ---- A bin has to wait for the mine, and leads there
local function bin() return ShopDataProxy.inst():GetFuriture(kBin) end
events:TriggerEvent_Lua1(GameEventType.SHOWUI_UPGRADEPANEL, bin())
wait_for('FurnitureUpgradePanel')
picture('bin_waits')
tap('FurnitureUpgradePanel/buildingBtn')
wait_for('CityBuildingInvestUI')
wait(0.6)
close('CityBuildingInvestUI')
close('FurnitureUpgradePanel')
tap('mainUI/cityBtn')
reach(kGameState.Town)
wait_for('CityUI/shopBtn')
wait(1)

-- ---- The mine rises: one click for gold, two for gems
visit(kMine)
wait_for('CityBuildingInvestUI')
picture('mine', true)
tap('CityBuildingInvestUI/rank')
picture('ranking')
tap('CityBuildingInvestUI/invest')
wait(0.6)
local price = BuildingCostConfigManager.inst():GetConfig(1)
local gold, gems, coins = user.playerData.gold, user.playerData.gem, user.playerData.unionCoin
let_read('CityBuildingInvestUI/goldBtn')
tap_twice('CityBuildingInvestUI/goldBtn')  -- the second tap buys nothing
wait_for(function() return mine().oneSelfCostCount == 1 end, 5)
wait(0.5)
check(user.playerData.gold == gold - price.grade_A_gold, 'it costs something else')
tap('CityBuildingInvestUI/addBtn')
tap('CityBuildingInvestUI/addBtn')  -- the bar is full
picture('two_clicks')
tap('CityBuildingInvestUI/gemBtn')
picture('asked')
tap('CityBuildingInvestUI/gemBtn')
wait_for('CityBuildingUpFinishUI')
picture('risen')
check(user.playerData.gem == gems - 2 * price.grade_A_diamond and user.playerData.unionCoin == coins + 6, 'gems or union coins')
tap('CityBuildingUpFinishUI/continueBtn')
wait(0.8)

-- ---- The other windows
visit(kTower)
wait_for('CityBuildingLockDetailUI')
picture('locked')
close('CityBuildingLockDetailUI')
visit(kLab)
wait_for('ScienceLabUI')
picture('lab', true)
tap(tostring(kPotions))
wait_for('WorkerRecruitUI')
wait(1)
close('WorkerRecruitUI')
wait_for('CityBuildingInvestUI')
picture('school')
tap('CityBuildingInvestUI/rightBtn')
picture('next_school')
events:TriggerEvent(GameEventType.CityBuildingEvent.HIDEUI_CITYBUILDINGINVEST)  -- as a script may
wait(0.6)
close('ScienceLabUI')

-- ---- Boots need leather, and leather a bin at home
local kBoots = 217020
events:TriggerEvent_Lua1(GameEventType.ProductionEvent.EQUIP_PRODUCTIONLIST_START, kBoots)
wait_for('ConfirmUI')
wait(0.6)
tap('ConfirmUI/okBtn')
wait(1)
tap('CityUI/shopBtn')  -- where the finger shows
reach(kGameState.Shop)
wait_for('FurnitureSelectionUI')
picture('catalogue')
close('FurnitureSelectionUI')
tap('btn_done')
wait_for('mainUI/cityBtn')
wait(2)

-- ---- What he has of the mine at home
check(mine().level == 2 and seconds() < 20, 'nothing gained by it')
events:TriggerEvent_Lua1(GameEventType.SHOWUI_UPGRADEPANEL, bin())
wait_for('FurnitureUpgradePanel')
picture('bin_may')
tap('FurnitureUpgradePanel/upgradeBtn')
wait_for(function() return bin().state == kItemState.Upgrading end, 5)
