-- Opens the windows of making as an advanced player sees them, upright and on their side, in three languages, and pictures
-- them. What they show is told to the client's stores here.
local Windows = require 'Windows'
local events, names = EventController.inst(), GameEventType
local Making, Equip, Bag = names.ProductionEvent, names.EquipEvent, names.BagEvent
reach(kGameState.Shop)
wait_for('mainUI/makeBtn')
wait(3)

local player = UserDataProxy.inst().playerData
player.level, player.gold, player.gem, player.energy, player.energyLimit = 25, 1250400, 330, 41, 60
player.drawing, player.bagLimit = 3, 100
GuideDataProxy.inst().CurInfo.isAllOver = true

local crafting, bag, bins = EquipDataProxy.inst(), ItemBagProxy.inst(), ProductionDataProxy.inst()
local rows = EquipConfigManager.inst():GetAllEquipConfigs()
local kSword, kMachete = 201020, 201040
local function people(state, level)
  for id = 101, 125 do
    if WorkerConfigManager.inst():GetConfig(id) then
      RoleDataProxy.inst():SetWorkerInfo({workerId = id, workerState = state, workerLevel = level}, true, -1)
    end
  end
end
people(EWorkerState.Unlock, 30)
for i = 1, #rows do
  local milestones = i % 6
  crafting:updateEquipInfo({
    equipDrawingId = rows[i].id, equipState = i % 7 == 6 and 1 or 2, beenMake = milestones * 12 + 2, starLevel = i % 4,
    progressLevel = milestones, isFavorite = i % 5 == 0 and 1 or 0, makeNeedTime = 25 * i, lastMakeTime = 1000 - i}, i == 3)
end
local materials = bag:GetItemsByType(ItemType.Material)
local now = GameTimer.inst():serverNow()
for i = 1, #materials do
  bag:updateItemNum(materials[i].ID, i == 3 and 240 or i * 7)
  bins:updateProduction(materials[i].ID, now - 3, now, 10, 240, 3600, i % 2)
end
crafting:ClearMakeSlots()
for i, drawing in ipairs{kSword, kMachete, kSword, rows[20].id} do
  crafting:AddMakeSlot(i):StartWork(drawing, 3000 * i, 12000, 1)
end
crafting:AddMakeSlot(5):StartWork(kMachete, 0, 60, 2)
crafting:AddMakeSlot(6)
events:TriggerEvent_Lua1(Making.UPDATEUI_EQUIP_MAKESLOT, ESlotAnimType.Normal)

local function longest(list, of)
  local found, length = nil, -1
  for i = 1, #list do
    local text = LanguageManager.inst():GetValueByKey(of(list[i]), {})
    if #text > length then found, length = list[i], #text end
  end
  return found
end
local function longDrawing() return longest(rows, function(row) return row.name end) end
local function short(needs)
  return function() Windows.Open(LackResUIView, function(view) view:setData(needs) end) end
end
local function list(tab, kind)
  return function()
    Windows.Open(EquipListUIView, function(view)
      if kind then view:setShowListSubtype(kind) else view:setMainToggle() end
      view:SetUIInfo()
    end)
    if tab then
      wait(0.6)
      tap(tab)
    end
  end
end
local function info(drawing, page)
  return function()
    Windows.Open(EquipInfoUIView, function(view) view:ShowInfo(crafting:GetEquipData(drawing()), crafting:GetEquipDatas(0)) end)
    wait(0.5)
    find('EquipInfoUI/tabs'):Get('ToggleGroup'):Select(page, false)
  end
end
local function sword() return kSword end
local function longId() return longDrawing().id end
local shows = {
  {'list', list()},
  {'list_favourites', list('collectToggle')},
  {'list_weapons', list(nil, 1)},
  {'list_others', list(nil, 18)},
  {'info', info(sword, 0)},
  {'info_long', info(longId, 0)},
  {'info_milestones', info(longId, 1)},
  {'info_stars', info(longId, 2)},
  {'making', trigger_later(Making.UIHandle_SHOW_MAKINGSLOTINFO, 4)},
  {'made', trigger_later(Making.UIHandle_SHOW_MAKINGSLOTINFO, 5)},
  {'slot', function() events:TriggerEvent(names.SHOWUI_BuyMakingSlot) end},
  {'lack_material', short{{needId = 30002, needCount = 200, type = 0}, {needId = 30001, needCount = 100, type = 0}}},
  {'lack_bin', short{{needId = 30003, needCount = 300, type = 0}}},
  {'lack_piece', short{{needId = kMachete + 2, needCount = 4, type = 1}}},
  {'refill', trigger_later(Bag.ShopDesign_Resource_BuyProduction, 30002)},
  {'required', function() events:TriggerEvent_Lua4(Equip.EQUIP_Required, longId(), 3, 2, false) end},
  {'activate', function() events:TriggerEvent_Lua1(names.SHOWUI_UNLOCKDRAWINGUI, longId()) end},
  {'teacher', function() events:TriggerEvent_Lua1(names.SHOWUI_UNLOCKDRAWINGBYWORKERUI, longDrawing()) end},
  {'precious', function()
    events:TriggerEvent_Lua3(names.UseAdvancedEquip, function() end, {longId() + 4},
                             LanguageManager.inst():GetValueByKey('会被交出。仍要继续吗？', {}))
  end},
  {'no_bin', function() require('Events').Send('ShowUI_GameHintUI', 12) end},
}

local function stays(window) return window:viewID() == 'mainUI' or window:viewID() == 'TopPlayerInfoPanel' end
local languages = {EN = LanguageType.ENGLISH, GER = LanguageType.GERMAN, CN = LanguageType.SIMPLIFIED_CHINESE}
for _, side in ipairs{'upright', 'wide'} do
  for language, type in pairs(languages) do
    LanguageManager.inst():LanguageState(type)
    for _, show in ipairs(shows) do
      Windows.Clear(stays)
      wait(0.4)
      show[2]()
      wait(1.2)
      shot(string.format('build/shots/making/%s_%s_%s.png', show[1], side, language))
    end
    Windows.Clear(stays)
    wait(0.8)
    shot(string.format('build/shots/making/screen_%s_%s.png', side, language))
  end
  turn()
  wait(1)
end
