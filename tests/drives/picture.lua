-- For the README: a shop as players have it after some weeks, with goods, pets and customers, a deal, the town at night, the
-- market in the evening and a fight.
local network, events, binder = NetworkEvent.inst(), EventController.inst(), ManagerBinder.inst()
local shop, bag, pets = ShopDataProxy.inst(), ItemBagProxy.inst(), PetDataProxy.inst()
local Windows = require 'Windows'
reach(kGameState.Shop)
wait_for(function() return IndoorMap.inst() and IndoorMap.inst().isInit end, 60)
wait(2)
local hour = 12
Replace(Daylight, 'Hour', function() return hour end)
Replace(CharacterAttacher, 'Talk', function() end)
local function ask(class, fields)
  local request = class()
  for name, value in pairs(fields) do request[name] = value end
  network:SendRequest(request)
  wait(0.15)
end
local function order(text) ask(Request_Gm_Command, {command = text}) end
local function close_windows()
  wait(1)
  Windows.Clear(function(window) return window:viewID() == 'mainUI' or window:viewID() == 'TopPlayerInfoPanel' end)
end
for _, gift in ipairs{'level 19', 'gold 900000', 'gem 9000'} do order(gift) end
wait(2)
for _ = 2, 5 do ask(Request_Design_ShopUpgrade, {useGem = 1}) end
wait(4)
close_windows()
check(shop.shopData.shopLevel == 5, 'the shop has not grown')

-- ---- Furniture
local rack, case, boards, counter_table = 16001, 16011, 16021, 16031
for _, piece in ipairs{
  {rack, 2, 26}, {boards, 5, 26}, {case, 8, 26}, {boards, 11, 21, 1}, {rack, 11, 18, 1}, {counter_table, 7, 14}, {counter_table, 8, 21},
  {14005, 11, 24, 1}, {14007, 11, 14, 1}, {14003, 1, 26}, {14001, 4, 27}, {14003, 7, 27}, {14001, 10, 27}, {14003, 11, 16}, {14001, 0, 12},
  {14004, 9, 17}, {14006, 0, 25}, {12002, 6, 17}, {12001, 5, 22}, {13001, 3, 27}, {13002, 11, 20, 1}, {13003, 6, 27}, {13004, 11, 23, 1},
  {21003, 3, 12}, {21004, 4, 30}, {21002, 3, 8}} do
  local id, x, y, turned = table.unpack(piece)
  local row = FurnitureConfigManager.inst():getConfig(id)
  shop:buyItem(id, row.type_1, x, y, turned or 0)
  wait(0.15)
end
wait(3)
-- Shelves and counter in their second look.
for level = 2, 6 do
  for _, piece in pairs(shop.shopData.allIndoorEntity) do
    if piece.type == kTileGroupType.Shelf or piece.type == kTileGroupType.Counter then
      events:TriggerEvent_Lua3(GameEventType.FurnitureUpgradeEvent.SHOPUPGRADE_UPGRADEFRUITURE, piece.type, piece.uid, 1)
      wait(0.15)
    end
  end
  wait(1)
end
close_windows()
local goods = {
  [rack] = {201021, 202022, 203021, 201064, 203043, 202064}, [case] = {204021, 205022, 206023, 207041, 204064, 208042},
  [boards] = {209021, 212022, 210021, 223043, 215042, 209063}, [counter_table] = {218021, 219022, 221022, 222043, 218063, 219041}}
for _, list in pairs(goods) do
  for _, id in ipairs(list) do order('equip ' .. id .. ' 9') end
end
wait(2)
for _, shelf in ipairs(shop.shopData.shelfList) do
  for field, id in ipairs(goods[shelf.id // 10 * 10 + 1] or {}) do  -- each look has an id of its own
    local stack = bag:GetEquipItem(id)
    if stack then ask(Request_Design_OnShelf, {designType = 2, shelfUid = shelf.uid, fieldId = field, equipUid = stack.itemUid}) end
  end
end
network:SendRequest(Request_Design_Data())

-- ---- Pets
for i, name in ipairs{'Mimi', 'Bruno'} do
  ask(Request_User_BuyPetSlot, {costType = FurnitureConfigManager.inst():getConfig(22000 + i).cost_type})
  ask(Request_User_SetPetSlot, {petUid = i, petId = i, petName = name})
end
wait(2)
local Design = GameEventType.ShopDesignEvent
events:TriggerEvent_Lua2(Design.EDITMODE_CHANGE, 0, -9999)
for i, x in ipairs{9, 1} do
  shop:moveItem(kTileGroupType.PetHouse, pets:GetPetDataByPetUid(i).petInfo.furnitureUid, x, i == 1 and 12 or 13, 0)
  ask(Request_User_PetFeed, {petUid = i})
end
close_windows()
events:TriggerEvent_Lua2(Design.EDITMODE_CHANGE, 0, -9999)  -- who moves in has opened it again

-- ---- People
for _ = 1, 5 do order('customer 0') end
order('customer 1')
turn()
wait(14)
close_windows()
wait(4)
-- The whole shop.
local camera = D2DragCamera.inst()
camera:setCameraPositionAndSaveLastPos(IndoorMap.inst():GetFunitures(shop:GetCounter().uid):GetNode():WorldPosition())
camera.camera.size = 5.6
wait(0.5)
shot('build/shots/picture_day.png')
hour = 21
wait(4)
shot('build/shots/picture_evening.png')

-- ---- A deal
hour = 12
for i, record in ipairs(ShopperDataProxy.inst():GetShopperList()) do
  local finger = 'Shopper' .. record.data.shopperUid .. '/mouseListener'
  if seen(finger) then
    tap(finger)
    wait(3)
    shot('build/shots/picture_counter_' .. i .. '.png')
    close_windows()
    wait(1)
  end
end
hour = 21

-- ---- The town and its market
HotfixBridge.inst():ChangeState(StateTransition{state = kGameState.Town, loading = true})
reach(kGameState.Town)
wait(8)  -- what there is to do is said, and folded away
grow_town()
wait(2)
shot('build/shots/picture_town.png')
order('level 38')
wait(3)
close_windows()
local market, Market = MarketDataProxy.inst(), GameEventType.MarketCompEvent
events:TriggerEvent_Lua0(Market.SHOWUI_MARKETUI)
wait_for('MarketUI')
for number = 3, 7 do
  events:TriggerEvent_Lua1(Market.MARKETBOOTH_BUYFIELD, 1)
  wait_for(function() return market.boothNum == number end, 15)
end
for _, id in ipairs{203020, 223040, 218020, 204020, 222040, 210040} do
  order('equip ' .. id + 1 .. ' 4')
  set_out(0, 0, id, 400)
end
wait(3)
shot('build/shots/picture_market.png')
close_windows()

-- ---- A fight; the dragon comes last
order('fight 811 3001 2007 3002 3003 2006')
wait_for(function() return seen('CombatUI/exitBtn') end, 60)
for i = 1, 60 do
  if binder.mGameState ~= kGameState.Battle then break end
  shot('build/shots/picture_fight_' .. i .. '.png')
  wait(1.5)
end
