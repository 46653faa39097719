-- Furnished shops of three sizes with people in them, as the server would send them: upright and lying, by day and in the
-- evening.
reach(kGameState.Shop)
wait_for(function() return IndoorMap.inst() and IndoorMap.inst().isInit end, 60)
wait(2)
Replace(ShopDataProxy, 'requestLayout', function()
  EventController.inst():TriggerEvent(GameEventType.ShopDesignEvent.ServerData_Ready)
end)

local counter, rack, case, boards, table_ = 15001, 16001, 16011, 16021, 16031
-- What stands on the shelves; the last digit is the quality.
local goods = {
  [rack] = {201021, 202043, 203022, 201064}, [case] = {204021, 205042, 206023, 204064},
  [boards] = {209021, 223043, 212022, 210062}, [table_] = {218021, 219042, 222083, 221022}}
local uid = 0
local function piece(id, x, y, turned)
  uid = uid + 1
  local list = {}
  for i, equip in ipairs(goods[id] or {}) do
    list[i] = ShelfEquip{fieldId = i, equipUid = 'g' .. uid .. i, equipId = equip, equipQuality = equip % 10}
  end
  return OneFurniture{furnitureUid = uid, furnitureId = id, level = 1, x = x, y = y, rotate = turned and 1 or 0, equipList = list}
end

local plant, tree, barrel, bench, books, knight, fire, lamp = 14001, 14003, 14002, 14004, 14005, 14006, 14007, 14008
local red, round, picture, clock, window, shield, garland = 12001, 12002, 13001, 13002, 13003, 13004, 13005

local shops = {
  [1] = {
    piece(counter, 3, 20), piece(rack, 0, 24), piece(boards, 3, 24), piece(17001, 7, 16),
    piece(18001, 6, 24), piece(18002, 7, 22), piece(red, 4, 17), piece(plant, 7, 25), piece(picture, 2, 25),
    piece(clock, 7, 19, true), piece(barrel, 0, 17), piece(bench, 2, 16), piece(21003, 3, 12), piece(21001, 4, 29)},
  [5] = {
    piece(counter, 4, 18), piece(rack, 1, 26), piece(rack, 4, 26),
    piece(case, 7, 26), piece(boards, 11, 21, true), piece(boards, 11, 18, true), piece(table_, 1, 14), piece(table_, 5, 13, true),
    piece(17001, 11, 26), piece(17001, 10, 27), piece(18001, 11, 12), piece(18002, 10, 12), piece(18003, 9, 12), piece(18004, 8, 12),
    piece(red, 6, 18), piece(red, 6, 21), piece(round, 1, 21), piece(fire, 11, 14, true), piece(books, 9, 27), piece(knight, 0, 27),
    piece(lamp, 0, 13), piece(plant, 0, 18), piece(tree, 11, 24), piece(picture, 3, 27), piece(window, 6, 27), piece(shield, 11, 16, true),
    piece(garland, 11, 20, true), piece(22001, 7, 15), piece(21004, 3, 13), piece(21002, 4, 15), piece(21003, 3, 30)},
  [10] = {}}
do
  local big = shops[10]
  local function add(...) big[#big + 1] = piece(...) end
  -- Along the walls.
  for x, id in pairs{[2] = rack, [4] = boards, [6] = case, [9] = fire, [12] = books, [14] = boards, [16] = rack} do add(id, x, 33) end
  for x, id in pairs{[1] = picture, [8] = shield, [11] = clock, [17] = garland} do add(tree, x, 33) add(id, x, 33) end
  for i = 0, 8 do
    add(({case, rack, boards})[i % 3 + 1], 17, 5 + 3 * i, true)
    add(i % 2 == 0 and plant or tree, 17, 7 + 3 * i)
    add(window, 17, 7 + 3 * i, true)
  end
  -- A way of carpets from the counter to the back, tables on both sides.
  add(counter, 4, 21)
  for x = 6, 12, 3 do add(red, x, 21) end
  for x = 6, 14, 4 do
    add(table_, x, 17) add(table_, x, 26)
    add(tree, x + 3, 18) add(plant, x + 3, 25)
  end
  for _, y in ipairs{19, 25} do add(knight, 1, y) add(lamp, 5, y) end
  -- Corners to rest in, and one for what the workers need.
  add(round, 9, 29) add(bench, 7, 31) add(bench, 12, 31)
  add(22002, 12, 6) add(12004, 9, 8) add(bench, 9, 11) add(lamp, 14, 10) add(plant, 8, 5) add(books, 12, 13)
  for i = 0, 8 do add(18001 + i, i % 2 * 2, 5 + i // 2 * 2) end
  for y = 27, 31, 2 do add(17001, 0, y) end
  add(21002, 4, 30) add(21003, 3, 12) add(21003, 3, 6)
end

-- The server knows none of these customers.
Replace(ShopperSystem, 'UpdateShopper', function() end)
local hour = 12
Replace(Daylight, 'Hour', function() return hour end)

-- Six at the counter; the others look around.
local function customers(count)
  local wishes, people = {201021, 204021, 209021, 218021, 202021}, Response_Shopper_Data()
  for i = 1, count do
    local look = CharacterModelConfigManager.inst():GetConfig(30101 + i % 9)
    local customer = OneShopper{
      shopperUid = 900000 + i, shopperState = i <= 6 and 99 or 1, shopperId = 1001 + i % 5, shopperLevel = 5,
      targetEquipId = wishes[i % 5 + 1], targetCount = i == 3 and 4 or 1, gender = look:GetGender(), energyTimes = 2,
      roleDress = look:ToRoleDress(), equips = {HeroEquip{equipId = wishes[i % 5 + 1], equipPosId = 1}}, isGuide = 1}
    if i <= 6 then
      people.shopperList[i] = customer
    else
      local change = Response_Shopper_Change()
      change.shopper = customer
      wait(0.5)
      NetworkEvent.inst():OnSuccess(10704, change)
    end
    if i == 6 then NetworkEvent.inst():OnSuccess(10701, people) end
  end
end

local function show(level)
  local reply = Response_Design_Data()
  reply.shopData = ShopData{shopLevel = level}
  reply.floorData = FloorData{floorList = {}}
  reply.furnitureList = shops[level]
  ShopDataProxy.inst():Clear()
  ShopDataProxy.inst():Init()
  local player = UserDataProxy.inst().playerData
  player.level, player.gold, player.gem, player.energy, player.energyLimit = 20, 48250, 320, 140, 180
  for kind = 1, 10 do
    ItemBagProxy.inst():updateItemNum(ResourceBinUpgradeConfigManager.inst():getConfigByType(kind, 1).item_id, 6 * kind)
  end
  NetworkEvent.inst():OnSuccess(11111, reply)
  HotfixBridge.inst():ChangeState(StateTransition{state = kGameState.Shop, loading = false})
  wait_for(function() local map = IndoorMap.inst() return map and map.isInit end, 20)
  wait(4)
  customers(3 + 2 * level)
  wait(6)
  shot('build/shots/shop_' .. level .. '.png')
end

for _, level in ipairs{1, 5, 10} do show(level) end
turn()
wait(2)
shot('build/shots/shop_wide.png')
hour = 21
wait(0.5)
shot('build/shots/shop_evening.png')

-- A tap on a piece chooses it.
GuideDataProxy.inst().CurInfo.isAllOver = true
local house = ShopDataProxy.inst().shopData.petHouseList[1].uid
IndoorMap.inst():GetFunitures(house).PopUIRoot:SetName('middle of the house')
tap('middle of the house')
wait(0.5)
check(IndoorMapEditSys.inst():currEntityUid() == house, 'the house is not chosen')
