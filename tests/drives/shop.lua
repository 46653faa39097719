-- Furnished shops of three sizes, as the server would send them: upright, from the side, and designed.
wait_for(function() return IndoorMap and IndoorMap.inst() and IndoorMap.inst().isInit end, 600)
wait(2)
Replace(UserDataProxy, 'requestLayout', function()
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
  add(counter, 5, 20)
  for x = 1, 15, 3 do add(x % 2 == 0 and rack or boards, x, 33) add(picture + x % 3, x + 1, 33) end
  for y = 6, 30, 3 do add(y % 2 == 0 and case or rack, 17, y, true) add(window, 17, y + 2, true) end
  for y = 8, 29, 4 do add(table_, 10, y) add(y % 8 == 0 and books or bench, 13, y) add(y % 8 == 0 and plant or tree, 9, y + 1) end
  for y = 5, 17, 2 do add(18001 + (y - 5) / 2, 0, y) end
  for y = 27, 31, 2 do add(17001, 0, y) end
  add(red, 6, 16) add(red, 6, 22) add(round, 2, 29) add(round, 4, 9) add(22002, 4, 5) add(fire, 7, 30) add(knight, 3, 26) add(lamp, 2, 17) add(lamp, 2, 27)
end

local function show(level)
  local reply = Response_Design_Data()
  reply.shopData = ShopData{shopLevel = level}
  reply.floorData = FloorData{floorList = {}}
  reply.furnitureList = shops[level]
  UserDataProxy.inst():Clear()
  UserDataProxy.inst():Init()
  local player = UserDataProxy.inst().playerData
  player.level, player.gold, player.gem, player.energy, player.energyLimit = 20, 48250, 320, 140, 180
  NetworkEvent.inst():OnSuccess(11111, reply)
  HotfixBridge.inst():ChangeState(StateTransition{state = kGameState.Shop, loading = false})
  wait_for(function() local map = IndoorMap.inst() return map and map.isInit end, 20)
  wait(4)
  shot('build/shots/shop_' .. level .. '.png')
end

for _, level in ipairs{1, 5, 10} do show(level) end
turn()
wait(2)
shot('build/shots/shop_wide.png')
