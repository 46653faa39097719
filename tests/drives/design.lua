-- A player designs his shop. Run it twice with one --data: the second time he finds all as he left it. It also stands a
-- server that refuses every third change ("refusedOneIn" in its server.json).
local user, network = UserDataProxy.inst(), NetworkEvent.inst()
local store = ShopDataProxy.inst()
local kept = 'design'  -- names what the shop looked like at the end of the first run
local kNew = -9999
local function map() return IndoorMap.inst() end
local function shop() return store.shopData end
local function picture(name) shot('build/shots/design_' .. name .. '.png') end

-- No customer stands between the finger and the furniture, and the shopkeeper has no news over his head to tap at.
Replace(IndoorRoleSystem, 'AddShopper', function() end)
Replace(Shopkeeper, 'ShowAcheivementBubble', function() end)
enter_shop()

-- ---- What the player sees, and what the server holds
local function look()
  local lines = {'size ' .. shop().shopLevel}
  local function add(...) lines[#lines + 1] = table.concat({...}, ' ') end
  for _, item in pairs(shop().allIndoorEntity) do
    local goods = {}
    for _, equip in ipairs(item.equipList) do goods[#goods + 1] = equip.fieldId .. ':' .. equip.equipUid end
    table.sort(goods)
    add(item.uid, item.id, item.level, item.state, item.x, item.y, item.dir, table.unpack(goods))
    local piece = map():GetFunitures(item.uid)
    check(not piece == (item.state == kItemState.Stored), item.uid .. ' is not where it belongs')
    -- What hangs on a wall moves with it when the shop grows.
    if piece and item.type ~= kTileGroupType.WallFurniture then
      check(piece.cellpos.x == item.x and piece.cellpos.y == item.y, item.uid .. ' stands elsewhere')
    end
  end
  for _, tile in ipairs(shop().floorList) do add('floor', tile.x, tile.y, tile.id) end
  for _, part in ipairs(shop().wallPaperList) do add('wall', part.index, part.id) end
  table.sort(lines)
  return table.concat(lines, '\n')
end
local function compare()
  local before = look()
  network:SendRequest(Request_Design_Data())
  wait(1)
  check(look() == before, 'the shop shows what the server does not hold')
end
-- Does it again as long as the server refuses.
local function insist(what, isDone, act)
  for _ = 1, 6 do
    act()
    for _ = 1, 15 do
      if not isDone() then wait(0.2) end
    end
    wait(0.5)
    compare()
    if isDone() then return end
    order('gold 1')  -- or it might be the same change each time
  end
  check(false, what .. ' does not work')
end

if SaveManager.inst():HasKey(kept) then
  check(look() == SaveManager.inst():GetString(kept), 'the shop is another one than before')
  compare()
  picture('again')
  return print('still the same')
end

-- ---- Fingers on the map
local finger = Node.Create('finger')
local function over(uid, up)
  local piece = map():GetFunitures(uid)
  local at, middle = piece:GetNode():WorldPosition(), piece:GetMiddlePos()
  finger:SetWorldPosition(Vec3{x = at.x + middle.x, y = at.y + middle.y + (up or 0.4), z = 0})
  return finger
end
-- Pulls a piece by so many cells.
local function pull(uid, x, y)
  local from = Driver.PlaceOf(over(uid))
  local at = finger:WorldPosition()
  finger:SetWorldPosition(Vec3{x = at.x + (x - y) * 0.5, y = at.y + (x + y) * 0.25, z = 0})
  local to, unit = Driver.PlaceOf(finger), Driver.Unit()
  drag(over(uid), (to.x - from.x) / unit, (to.y - from.y) / unit, 0.6)
  wait(0.5)
end
local function openMenu()
  if seen('btn_design') then tap('btn_design') end
  wait_for('btn_done', 5)
  wait(0.8)
end
local function closeMenu()
  if seen('btn_done') then tap('btn_done') elseif seen('btn_cancel') then tap('btn_cancel') end
  wait(1.2)
end
local function pick(uid)
  tap(over(uid))
  wait_for('btn_edit', 5)
  wait(0.6)
end

-- Money and experience of some weeks.
local player = user.playerData
for what, isEnough in pairs{
  ['level 7'] = function() return player.level >= 5 end, ['gold 20000'] = function() return player.gold >= 20000 end,
  ['gem 900'] = function() return player.gem >= 900 end} do
  while not isEnough() do order(what) end
end

-- ---- Buys a shelf, turns it, tries a blocked place and puts it down
local counter, number = store:GetCounter().uid, store:getFurnitureNum()
openMenu()
picture('menu')
check(seen('mapCountLimit'), 'nobody says how much furniture there may be')
EventController.inst():TriggerEvent_Lua0(GameEventType.SHOWUI_BAGUI)
wait(1)
check(find('mapCountLimit'):IsActive(), 'the bag hides how much furniture there may be')
picture('bag')
require('Windows').Close(BagUIView)
wait(0.5)
-- Who puts a new piece back goes on with the others, and nobody comes in meanwhile.
tap('btn_furniture')
wait_for('FurnitureSelectionUI')
wait(1)
tap('16001/pickBtn')
wait(1.5)
tap('btn_cancel')
wait(1.5)
check(seen('FurnitureSelectionUI'), 'the other pieces are not offered again')
check(not IndoorMapEditSys.inst().isRoleVisible, 'people walk through the shop while he designs it')
tap('FurnitureSelectionUI/closeBtn')
wait(1)
insist('buying', function() return store:getFurnitureNum() == number + 1 end, function()
  tap('btn_furniture')
  wait_for('FurnitureSelectionUI')
  wait(1)
  picture('shelves')
  tap('16001/pickBtn')
  wait(1.5)
  tap('btn_rotate')
  wait(0.5)
  picture('place')
  local piece, there = map():GetFunitures(kNew), map():GetFunitures(counter)
  pull(kNew, there.cellpos.x - piece.cellpos.x - 1, there.cellpos.y - piece.cellpos.y - 1)
  picture('blocked')
  check(not map().furnitureHandleResults, 'a shelf may stand on the counter')
  tap('btn_confirm')
  wait(0.5)
  check(map():GetFunitures(kNew), 'the button works on a blocked place')
  pull(kNew, 1 - piece.cellpos.x, 16 - piece.cellpos.y)
  check(map().furnitureHandleResults, 'there is no room beside the door')
  tap('btn_confirm')
end)
picture('bought')
closeMenu()
local shelf = shop().shelfList[2].uid

-- ---- Stocks it
-- What fits from the store is there already: he takes a sword away and puts it back.
local function shown() return #store:GetFuriture(shelf).equipList end
check(shown() == 2, 'a new shelf stays empty')
insist('stocking', function() return shown() == 2 end, function()
  pick(shelf)
  picture('pick')
  tap('btn_content')
  wait_for('ShelfContentUI')
  wait(1)
  if shown() == 2 then
    tap('ShelfContentUI/p1/equipBtn')
    wait(1)
  end
  tap('ShelfContentUI/p1/equipBtn')
  wait_for('ShelfInventoryUI')
  wait(1)
  picture('inventory')
  find('ShelfInventoryUI/row'):Child(1):SetName('sword')
  tap('sword/pickBtn')
  wait(1)
  if seen('ShelfInventoryUI') then tap('ShelfInventoryUI/closeBtn') end
  wait(1)
  picture('shelf')
  tap('ShelfContentUI/closeBtn')
  wait(1)
  closeMenu()
end)

-- ---- Moves the counter
local x = store:GetCounter().x
insist('moving', function() return store:GetCounter().x == x + 1 end, function()
  pick(counter)
  tap('btn_edit')
  wait(1)
  picture('edit')
  pull(counter, 0, -1)
  tap('btn_confirm')
  wait(1)
  closeMenu()
end)

-- ---- A floor and a wallpaper
local function paint(tab, style, ownedTest, name)
  insist(name, ownedTest, function()
    openMenu()
    tap('btn_customize')
    wait_for('CustomizeSelectionUI')
    wait(0.8)
    tap('tg_group/' .. tab)
    wait(0.6)
    picture(tab)
    tap(style .. '/pickBtn')
    wait(1.5)
    picture(name)
    tap('btn_apply')
    wait(0.8)
    if seen('FurniturePaperUnlockUI') then
      picture('unlock_' .. name)
      tap('FurniturePaperUnlockUI/goldBtn')
    end
    wait(1.5)
    if seen('btn_back') then
      picture('painted')
      tap('btn_back')
      wait_for('CustomizeSelectionUI')
      wait(0.8)
      tap('CustomizeSelectionUI/closeBtn')
    end
    wait(1)
    closeMenu()
  end)
end
local function has_stone()
  for _, tile in ipairs(shop().floorList) do
    if tile.id == 10002 then return true end
  end
end
paint('floors', 10002, has_stone, 'floor')
paint('walls', 11002, function() return shop().wallPaperList[1].id == 11002 end, 'wall')

-- ---- Upgrades the shelf for gold, and does not wait
local function level() return store:GetFuriture(shelf).level end
insist('upgrading', function() return store:GetFuriture(shelf).state == kItemState.Upgrading end, function()
  pick(shelf)
  tap('btn_upgrade')
  wait_for('FurnitureUpgradePanel')
  wait(1)
  picture('upgrade')
  tap('topBtnsAndLinesObj/content')
  wait(0.5)
  picture('upgrade_content')
  tap('topBtnsAndLinesObj/upgrade')
  wait(0.5)
  tap('FurnitureUpgradePanel/upgradeBtn')
  wait(1)
  if seen('FurnitureUpgradePanel') then tap('FurnitureUpgradePanel/closeBtn') end
  wait(1)
  closeMenu()
end)
insist('finishing', function() return level() == 2 end, function()
  pick(shelf)
  tap('btn_upgrade')
  wait_for('FurnitureUpgradingPanel')
  wait(1)
  picture('upgrading')
  tap('FurnitureUpgradingPanel/immediatelyBtn')
  wait(0.6)
  tap('FurnitureUpgradingPanel/immediatelyBtn')
  wait(1.5)
  if seen('FurnitureUpgradeFinishPanel') then
    picture('finished')
    tap('FurnitureUpgradeFinishPanel/confirmBtn')
    wait(1)
  end
  closeMenu()
end)

-- ---- A larger shop
insist('extending', function() return shop().shopLevel == 2 end, function()
  openMenu()
  tap('btn_expand')
  wait_for('ExtensionPanel')
  wait(1)
  check(find('ExtensionPanel/room/light'):ChildCount() == 2 * 5, 'the new strip of floor does not glow')
  picture('extension')
  tap('ExtensionPanel/upgradeImmediatelyBtn')
  wait(0.6)
  tap('ExtensionPanel/upgradeImmediatelyBtn')
  wait(2)
  if seen('ExtensionFinishPanel') then
    picture('extended')
    tap('ExtensionFinishPanel/confirmBtn')
  else
    tap('ExtensionPanel/closeBtn')
  end
  wait(2)
  closeMenu()
end)
picture('larger')

SaveManager.inst():SaveString(kept, look())
