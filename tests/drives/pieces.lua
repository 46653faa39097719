-- One piece of each kind is bought, put away and taken back.
local user, events = UserDataProxy.inst(), EventController.inst()
local store = ShopDataProxy.inst()
local function map() return IndoorMap.inst() end
local function picture(name) shot('build/shots/pieces_' .. name .. '.png') end
enter_shop()
order('level 37', 'gold 20000', 'gem 900')

tap('btn_design')
wait(1.5)
local function take(tab, kind)
  local before = store:getFurnitureNum()
  tap('btn_furniture')
  wait_for('FurnitureSelectionUI')
  wait(1)
  tap('tg_group/' .. tab)
  wait(0.6)
  picture(tab)
  for _ = 1, 20 do
    if seen(kind .. '/pickBtn') then break end
    wait(0.1)
  end
  if not seen(kind .. '/pickBtn') then drag('sr_itemList', 0, 900) end
  for _ = 1, 3 do  -- the list may have been drawn anew below the finger
    if seen(kind .. '/pickBtn') then
      tap(kind .. '/pickBtn')
      wait(1.5)
    end
  end
  check(map().furnitureHandleResults, kind .. ' finds no place')
  picture(kind)
  tap('btn_confirm')
  wait(1.5)
  return store:getFurnitureNum() - before
end
for _, piece in ipairs{{'carpets', 12001}, {'decorations', 13001}, {'decorations', 14001}, {'outdoors', 21001}, {'bins', 18002}} do
  check(take(table.unpack(piece)) == 1, piece[2] .. ' was not bought')
end
picture('all')

-- ---- Away, and back for nothing
local plant
for _, item in pairs(store.shopData.allIndoorEntity) do
  if item.id == 14001 then plant = item end
end
events:TriggerEvent_Lua1(GameEventType.ShopDesignEvent.PICK_ITEM, plant.uid)
wait(1)
picture('selected')
tap('btn_store')
wait_for(function() return plant.state == kItemState.Stored end, 5)
wait(1)
check(not map():GetFunitures(plant.uid), 'the plant still stands there')
local gold = user.playerData.gold
check(take('decorations', 14001) == 0 and plant.state == kItemState.Idle, 'the plant does not come back')
check(user.playerData.gold == gold, 'it was paid twice')
picture('back')

-- ---- For gems as for gold
local gems = user.playerData.gem
check(take('decorations', 13006) == 1 and user.playerData.gem == gems - 90, 'the piece does not cost its gems')

-- ---- The counter gets a new look where it stands, while it is selected
local Upgrade = GameEventType.FurnitureUpgradeEvent
local counter = store:GetCounter()
for level = 2, 5 do
  events:TriggerEvent_Lua3(Upgrade.SHOPUPGRADE_UPGRADEFRUITURE, counter.type, counter.uid, 1)
  wait_for(function() return counter.level == level end, 5)
end
require('Windows').BackToMain()
wait(1)
events:TriggerEvent_Lua1(GameEventType.ShopDesignEvent.PICK_ITEM, counter.uid)
map():GetFunitures(counter.uid):OnSelected()
wait(0.5)
events:TriggerEvent_Lua1(GameEventType.SHOWUI_UPGRADEPANEL, counter)
wait_for('FurnitureUpgradePanel')
wait(1)
for _ = 1, 2 do
  tap('FurnitureUpgradePanel/immediatelyUpgradeBtn')
  wait(0.6)
end
wait_for(function() return counter.level == 6 end, 5)
picture('counter')

-- ---- What is done is taken in its window, which goes on with the next level
local function confirm()
  wait_for(function() return seen('FurnitureUpgradeFinishPanel/confirmBtn') end, 5)
  wait(1)
  tap('FurnitureUpgradeFinishPanel/confirmBtn')
  wait(1)
end
confirm()
local shelf = store:GetFuriture(store:GetOneShelfUid())
events:TriggerEvent_Lua2(Upgrade.SHOPUPGRADE_SAVEDATA, shelf.uid, 0)
events:TriggerEvent_Lua3(Upgrade.SHOPUPGRADE_UPGRADEFRUITURE, shelf.type, shelf.uid, 0)
wait_for(function() return shelf.state == kItemState.Upgrading end, 5)
order('later 3600')
wait_for(function() return shelf.state == kItemState.Upgraded end, 10)
events:TriggerEvent_Lua1(GameEventType.SHOWUI_UPGRADEPANEL, shelf)
wait_for(function() return seen('FurnitureUpgradePanel/completeUpgradeBtn') end, 5)
wait(1)
tap('FurnitureUpgradePanel/completeUpgradeBtn')
confirm()
check(seen('FurnitureUpgradePanel/upgradeBtn'), 'the window still offers the level that he has')
picture('next')

-- ---- What comes onto it while the window closes lies in the shop afterwards, and above no window
order('equip 201021 9')
local goods = #shelf.equipList
for _ = 1, 2 do
  tap('FurnitureUpgradePanel/immediatelyUpgradeBtn')
  wait(0.6)
end
confirm()
check(#shelf.equipList > goods, 'nothing has come')
local rack = map():GetFunitures(shelf.uid).furnitureGO:Find('picture')
for i = 0, rack:ChildCount() - 1 do
  local layer = rack:Child(i):Get('SpriteRenderer'):GetSortingLayer()
  check(layer == rack:Get('SpriteRenderer'):GetSortingLayer(), 'place ' .. i + 1 .. ' lies above the shop')
end
