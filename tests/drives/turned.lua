-- Turns the screen in every mode and window of the shop: what the player sees and does there goes on.
local Windows = require 'Windows'
local events = EventController.inst()
local names, store = GameEventType, ShopDataProxy.inst()
local kSword, kTaskBar = 201020, 'MailLineTaskUI'

local function map() return IndoorMap.inst() end

enter_shop()
order('level 7', 'gold 90000', 'gem 5000', 'equip 201021 3')
LanguageManager.inst():LanguageState(LanguageType.ENGLISH)

-- ---- What is seen: open windows in their order, and the words, tabs and marks in them. Numbers may run, and lists show
-- as many rows as they have room for.
local function read(node, words)
  local text, tabs = node:Get('Text'), node:Get('ToggleGroup')
  if text and text.text ~= '' then words[#words + 1] = node:Name() .. '=' .. text.text:gsub('%s*%d+%a*', '') end
  if tabs and node:Name() ~= 'screenGroup' then words[#words + 1] = node:Name() .. ' ' .. tabs:Selected() end
  if node:Get('ListView') then return end
  for i = 0, node:ChildCount() - 1 do
    local child = node:Child(i)
    local passes = child:Name() == 'words' or child:Name() == 'tipsTx'  -- what somebody says, and news of others
    if child:ActiveSelf() and not passes then read(child, words) end
  end
end
local function look()
  local windows = {}
  for _, window in ipairs(Windows.All()) do
    local root, words = window:GetRootTf(), {}
    -- The top bar slides out as a whole where nobody asks for it.
    local isAway = window:viewID() == 'TopPlayerInfoPanel' and not Driver.IsOnScreen(find('addGemBtn'))
    if root:IsActive() and window:viewID() ~= 'TextTip' and not isAway then read(root, words) end
    table.sort(words)
    -- The bar of tasks has a layer of its own, so that its place among the windows says nothing.
    local place = window:viewID() == kTaskBar and 1 or #windows + 1
    table.insert(windows, place, window:viewID() .. ': ' .. table.concat(words, ', '))
  end
  local piece = map():CurrSelectEntity()
  if piece then windows[#windows + 1] = ('piece %d at %d %d'):format(piece.uid, piece.cellpos.x, piece.cellpos.y) end
  return windows
end
local function difference(before, after)
  for i = 1, math.max(#before, #after) do
    if before[i] ~= after[i] then return (before[i] or 'nothing') .. '\n  became ' .. (after[i] or 'nothing') end
  end
end

local lost = {}
local function turned(name)
  wait(1.2)
  local upright = look()
  shot('build/shots/turned/' .. name .. '.png')
  for _, side in ipairs{'wide', 'back'} do
    turn()
    wait(1)
    if side == 'wide' then shot('build/shots/turned/' .. name .. '_wide.png') end
    local change = difference(upright, look())
    if change then lost[#lost + 1] = name .. ' ' .. side .. ': ' .. change end
  end
end

-- ---- The main screen and the design mode
turned('shop')
local function design()
  tap('btn_design')
  wait_for('btn_done', 5)
  wait(0.8)
end
local function leave()
  if seen('btn_done') then tap('btn_done') elseif seen('btn_cancel') then tap('btn_cancel') end
  wait(1.2)
end
design()
turned('design')
tap('btn_furniture')
wait_for('FurnitureSelectionUI')
wait(1)
tap('FurnitureSelectionUI/tg_group/decorations')
turned('catalogue')
tap('FurnitureSelectionUI/tg_group/shelves')
wait(1)
local pieces = store:getFurnitureNum()
tap('16001/pickBtn')
wait(1.5)
tap('btn_rotate')
turned('new_piece')
tap('btn_confirm')
wait(2)
check(store:getFurnitureNum() == pieces + 1, 'the new shelf cannot be bought after a turn')
for tab, style in pairs{floors = 10002, walls = 11002} do
  tap('btn_customize')
  wait_for('CustomizeSelectionUI')
  wait(0.8)
  tap('tg_group/' .. tab)
  wait(0.6)
  tap(style .. '/pickBtn')
  wait(0.5)
  turned('painting_' .. tab)
  tap('btn_apply')
  wait(1)
  turned('price_of_' .. tab)
  tap('FurniturePaperUnlockUI/closeBtn')
  wait(0.6)
  tap('btn_back')
  wait_for('CustomizeSelectionUI')
  wait(0.8)
  tap('CustomizeSelectionUI/closeBtn')
  wait(0.8)
end
tap('btn_expand')
wait_for('ExtensionPanel')
turned('extension')
tap('ExtensionPanel/closeBtn')
wait(0.8)
leave()

-- ---- A shelf, another one, and a window over the other
local function pick(uid)
  trigger(names.ShopDesignEvent.PICK_ITEM, uid)
  map():GetFunitures(uid):OnSelected()
  wait(1)
end
local first, second = store.shopData.shelfList[1].uid, store.shopData.shelfList[2].uid
pick(first)
turned('picked')
tap('btn_content')
wait_for('ShelfContentUI')
wait(0.8)
tap('ShelfContentUI/btn_right')
turned('shelf')
check(IndoorMapEditSys.inst():currEntityUid() == second, 'the buttons act on another shelf than the marked one')
tap('ShelfContentUI/p1/equipBtn')  -- takes away what the new shelf was filled with
wait(1)
tap('ShelfContentUI/p1/equipBtn')
wait_for('ShelfInventoryUI')
turned('inventory')
tap('ShelfInventoryUI/closeBtn')
wait(0.6)
tap('ShelfContentUI/closeBtn')
wait(1)
local function isHome(uid)
  local piece, item = map():GetFunitures(uid), store:GetFuriture(uid)
  return piece:GetNode():Parent() == map().indoorFlootNode and piece.cellpos.x == item.x and piece.cellpos.y == item.y
end
check(isHome(first) and isHome(second), 'a shelf has not come back from its window')
tap('btn_upgrade')
wait_for('FurnitureUpgradePanel')
wait(0.8)
tap('FurnitureUpgradePanel/rightBtn')
wait(0.6)
tap('topBtnsAndLinesObj/content')
turned('upgrade')
tap('FurnitureUpgradePanel/closeBtn')
wait(1)
check(isHome(first) and isHome(second), 'a shelf has not come back from its upgrade')
leave()

-- ---- The other windows of the shop; each by what opens it, and what the player does there
local function type(path, text) find(path):Get('InputField'):SetValue(text, false) end
local function reward(id, count, itemType) return {rewardId = id, count = count, rarity = 1, itemType = itemType or 0} end
local function open(event, ...)
  local values = {...}
  return function() trigger(event, table.unpack(values)) end
end
local shows = {
  {'settings', open(names.SHOWUI_SETTINGPANEL)},
  {'player', open(names.SHOWUI_SELFROLEINFO)},
  {'name', open(names.SHOWUI_CHANGENAME), function() type('ChangeNamePanel/nameInput', 'Ida') end},
  {'level', open(names.SHOWUI_PLAYERUPUI)},
  {'drawings', open(names.SHOWUI_EQUIPLIST), function() tap('EquipMakeUI/mainTypeTF/weapons') end},
  {'drawing', open(names.SHOWUI_EQUIPINFOUIBYDRAWINGID, kSword), function() tap('EquipInfoUI/tabs/stars') end},
  {'slot', open(names.SHOWUI_BuyMakingSlot)},
  {'wardrobe', open(names.SHOWUI_SHOPKEEPERPANEL), function()
    tap('fashionBtn')
    wait(1)
    tap('fashionGroup/hat')
  end},
  {'rewards', open(names.CommonEvent.COMMONREWARD_SETINFO, {reward(10001, 500), reward(10002, 5)})},
  {'item', announces(ReceiveInfoUIType.GetItem, {itemid = 10002, count = 50})},
  {'question', function() events:TriggerEvent_Lua2(names.SHOWUI_OKCANCLE_MSGBOX, '是否退出游戏?', function() end) end},
}
local kStay = {mainUI = true, TopPlayerInfoPanel = true, [kTaskBar] = true}
local function stays(window) return kStay[window:viewID()] end
for _, show in ipairs(shows) do
  local name, opening, act = table.unpack(show)
  opening()
  wait(1)
  if act then act() end
  turned(name)
  Windows.Clear(stays)
  wait(0.8)
end

-- ---- Three that cover each other
trigger(names.SHOWUI_SETTINGPANEL)
wait(0.5)
trigger(names.SHOWUI_EQUIPLIST)
wait(0.5)
trigger(names.SHOWUI_PLAYERUPUI)
turned('three')
Windows.Clear(stays)
wait(1)
check(seen('mainUI/makeBtn'), 'the main screen has not come back')
turned('end')
check(#lost == 0, 'lost by turning:\n' .. table.concat(lost, '\n'))
