-- Short guides. What has just opened gets a word from somebody who knows it, and a hand that leads to its door. Each
-- comes once, and takes nobody by force: whoever does something else has heard enough.
local Events = require 'Events'
local Windows = require 'Windows'

local kListed = 10127                 -- the answer that names those which he has seen
-- Kinds of a condition. The client tells of the first three; what it tells besides has other numbers below 10.
local kLacksShelf, kReachedLevel, kShelvesAreFull, kCanAskMore, kLacksBin = 2, 6, 10, 11, 12
local kSays, kGives = 1, 3               -- and of a step
local kNoBin = 2  -- a kind of help
local kBuyer = 0  -- a kind of customer
local kGuilds = 5  -- the row that explains them
local kPause, kPatience, kShortPatience = 0.2, 15, 2

local isTold = false  -- which of them he has had
NetworkManager.inst().mHotfixResponseDict[kListed] = true
local running = 0
local later = {}  -- whose turn came while the player was busy
local missed = {}  -- those about customers whose customer had gone by then: they come with the next

local function hasSeen(row) return GuideDataProxy.inst().guideTriggerDic[row.id] ~= nil and not missed[row.id] end
local function markSeen(row)
  missed[row.id] = nil
  GuideDataProxy.inst().guideTriggerDic[row.id] = GuideTriggerData(row.id, 1)
end

local function isMain(view) return view == 'mainUI' or view == 'CityUI' end
local function isFree()
  local top = Windows.Top()
  return not top or isMain(top:viewID())
end
local function isAboutCustomers(row) return row.condition_type == kCanAskMore or row.condition_type == kLacksBin end
-- Whether the player sees what it is about, and nobody else leads him.
local function isInPlace(row)
  if not isAboutCustomers(row) then return isFree() and not GoOperationManager.inst():CurData() end
  local top = Windows.Top()
  return top ~= nil and top:viewID() == 'ShopperUI'
end
local function putOff(row)
  if isAboutCustomers(row) then
    missed[row.id] = true
  else
    later[#later + 1] = row.id
  end
end

local function guide() return GuideManager.inst() end

-- ---- When

local function announce(id)
  EventController.inst():TriggerEvent_Lua1(GameEventType.ReceiveEvent.NEWITEM_MSG,
                                           Award_AboutVal{type = ReceiveInfoUIType.GuideTrigger, val = id})
end

local function check()
  if not isTold or not GuideDataProxy.inst().CurInfo.isAllOver then return end
  local level = UserDataProxy.inst().playerData.level
  for _, row in ipairs(GuideTriggerConditionConfigManagaer.inst():GetAllConfig()) do
    local isKnown = row.id == kGuilds and UserDataProxy.inst().playerData.hasUnion
    local isDue = row.condition_type == kReachedLevel and level >= row.condition_value and level < row.end_level
    if isDue and not isKnown and not hasSeen(row) then
      markSeen(row)
      announce(row.id)
    end
  end
end

-- The first shelf that a finished piece lacks is a present.
local function shelfGuide(furniture)
  local guide
  for _, row in ipairs(GuideTriggerConditionConfigManagaer.inst():GetAllConfig()) do
    if row.condition_type == kLacksShelf then
      if not isTold or hasSeen(row) then return end
      if row.condition_value == furniture then guide = row end
    end
  end
  return guide
end

-- The first of a kind that he hasn't seen, if it's due.
local function newGuide(kind, isDue)
  if not isTold then return end
  for _, row in ipairs(GuideTriggerConditionConfigManagaer.inst():GetAllConfig()) do
    if row.condition_type == kind and not hasSeen(row) and isDue(row.condition_value) then return row end
  end
end

-- They can be improved, from this level on.
local function fullGuide()
  return newGuide(kShelvesAreFull, function(level) return UserDataProxy.inst().playerData.level >= level end)
end

-- What somebody at the counter wants is made of this, and nothing in the shop holds any.
local function lacksBin(drawing, material)
  local help = GameHelpNavigationConfigManager.inst():GetHelpConfigBytyp(kNoBin, material)
  if not help then return false end
  for _, bin in ipairs(help.triggered_val_2) do
    if ShopDataProxy.inst().shopData:hasFurnitureInShop(bin) then return false end
  end
  for _, needed in ipairs(drawing.material_id) do
    if needed == material then return true end
  end
  return false
end

local function counterGuide(view)
  local record = ShopperDataProxy.inst():GetShopperData(view.currShopperUId)
  local piece = record and EquipConfigManager.inst():GetEquipQualityConfig(record.data.targetEquipId)
  if not piece or record.data.shopperType ~= kBuyer then return end
  local surcharge = view.contentPane.doubleBtn
  if record.data.hasDouble == 1 then  -- he has found it by himself
    local known = newGuide(kCanAskMore, function() return true end)
    if known then markSeen(known) end
  end
  return newGuide(kCanAskMore, function()
    return surcharge:GetNode():ActiveSelf() and surcharge.interactable
      and UserDataProxy.inst().playerData.energy >= piece.double_energy
  end) or newGuide(kLacksBin, function(material)
    return lacksBin(EquipConfigManager.inst():GetEquipDrawingsCfg(piece.equip_id), material)
  end)
end
Replace(ShopperUIView, 'SetShopperData', function(view, uid)
  Original(view, 'SetShopperData', uid)
  local row = GuideDataProxy.inst().CurInfo.isAllOver and counterGuide(view)
  if not row then return end
  markSeen(row)
  announce(row.id)
end)

Events.On('GetTriggerIsTrig', function(furniture) return not shelfGuide(furniture) end)
Events.On('CheckGuideTrigger', function(kind, value)
  if kind == kReachedLevel then return check() end
  local row = kind == kLacksShelf and shelfGuide(value) or kind == kShelvesAreFull and fullGuide()
  if not row then return end
  markSeen(row)
  announce(row.id)
end)
-- What he may take for nothing; it waits for him when he goes another way first.
local kFurniture = 3
Events.On('GetCurTriggerData', function()
  if not isTold or UserDataProxy.inst().playerData.designFreeCount < 1 then return end
  for _, row in ipairs(GuideTriggerConditionConfigManagaer.inst():GetAllConfig()) do
    if row.condition_type == kLacksShelf and hasSeen(row) then
      return {triggerType = kFurniture, triggerCondition = row.condition_value}
    end
  end
end)
Events.On('StateEntered', function(state)
  if state == kGameState.Shop and not isTold then NetworkEvent.inst():SendRequest(Request_User_TriggerGuide()) end
end)
Events.On('OnNetworkSuccess', function(text)
  if isTold or not text:find('^' .. kListed .. '|') then return end
  isTold = true
  for group in text:gmatch('"b":(%d+)') do
    local row = GuideTriggerConditionConfigManagaer.inst():GetConfig(tonumber(group))
    if row then markSeen(row) end
  end
  check()
end)

-- ---- What

local isTalking, told = false, nil  -- about which row

-- What he has heard to its end, or left for something else, does not come again. A game that ends in the middle of a word
-- is neither.
local untold
local function tellSeen()
  if untold then NetworkEvent.inst():SendRequest(Request_User_CheckTriggerGuide{groupId = untold}) end
  untold = nil
end

local function finish()
  if ManagerBinder.inst().stateIsChanging then untold = nil end
  tellSeen()
  running = running + 1
  isTalking = false
  if not guide().isInTriggerGuide then return end
  guide().isInTriggerGuide = false
  EventController.inst():TriggerEvent(GameEventType.GuideEvent.REALHIDEGUIDEUI)
  EventController.inst():TriggerEvent(GameEventType.ReceiveEvent.GO_ON)
end

-- The menu of the top bar opens only while no news is told: a guide whose hand still points is over then.
Replace(GameShopUIMediator, 'showSubTop', function(system)
  if not isTalking then finish() end
  Original(system, 'showSubTop')
end)

-- Only what is seen: lists keep hidden cards under their old names.
local function seenIn(view, name) return GUIHelper.FindShown(FGUI.inst().uiRootTF:Find(view), name) end

-- The hand stays until its button leads somewhere. A door in the town begins with the way there.
local function lead(operation, waited, turn)
  if turn ~= running then return end
  local isOnWay = operation.scene == 'CityScene' and ManagerBinder.inst().mGameState == kGameState.Shop
  local view, button = operation.main_interface, operation.btn
  if isOnWay then view, button = 'mainUI', 'cityBtn' end
  local target = seenIn(view, button)
  if waited > kPatience or not (isFree() or ManagerBinder.inst().stateIsChanging) then return finish() end
  if target and isFree() then
    EventController.inst():TriggerEvent_Lua3(GameEventType.GuideEvent.SETFINGERPOS, target, 140, false)
  else
    EventController.inst():TriggerEvent(GameEventType.GuideEvent.FINGERACTIVEFALSE)
  end
  GameTimer.inst():AddTimer(kPause, 1, function() lead(operation, waited + kPause, turn) end)
end

-- What he is about to place.
local function placed()
  local design, map = IndoorMapEditSys.inst(), IndoorMap.inst()
  local piece = design and map and map:GetFunitures(design:currEntityUid())
  return piece and piece.id
end

-- Through the catalogue to the place where it shall stand, and back into the shop.
local function give(furniture, waited, turn)
  if turn ~= running then return end
  local target
  if Events.Send('GetCurTriggerData') then
    target = placed() == furniture and seenIn('ShopDesignUI', 'btn_confirm') or seenIn('FurnitureSelectionUI', tostring(furniture))
  else
    target = seenIn('ShopDesignUI', 'btn_done')
  end
  if target then
    waited = 0
    EventController.inst():TriggerEvent_Lua3(GameEventType.GuideEvent.SETFINGERPOS, target, 140, false)
  elseif waited > kShortPatience then
    return finish()
  else
    EventController.inst():TriggerEvent(GameEventType.GuideEvent.FINGERACTIVEFALSE)
  end
  GameTimer.inst():AddTimer(kPause, 1, function() give(furniture, waited + kPause, turn) end)
end

-- With its back to the right wall, as a map cell and its side.
local function placeAtWall(furniture)
  local row, room = FurnitureConfigManager.inst():getConfig(furniture), ShopDataProxy.inst():GetIndoorSize()
  local x = room.xMax - row.height + 1
  for y = room.yMax, room.yMin, -1 do
    if IndoorMap.inst():CheckFurnituresOccGrid(row, x, y, 1) then
      local cell = MapUtils.IndoorCellposToMapCellPos(MapCell{x = x, y = y, z = 0})
      return string.format('%d|%d|1', cell.x, cell.y)
    end
  end
  return ''
end

local follow, shelf
local function go(id)
  local step = GuideTriggerResultConfigManager.inst():GetConfig(id)
  if not step then return finish() end
  if step.type == kGives then
    guide().triggerFurnOffset = placeAtWall(shelf)
    EventController.inst():TriggerEvent_Lua2(GameEventType.SHOWUI_TARGETFURN, 0, shelf)
    return give(shelf, 0, running)
  end
  if step.type ~= kSays then
    return lead(GuideTriggerOperationConfigManager.inst():GetConfig(step.operation_id), 0, running)
  end
  follow, isTalking = step.next_id, true
  local words = GuideTriggerDialogConfigManager.inst():GetConfig(step.dialogue_id)
  EventController.inst():TriggerEvent_Lua3(GameEventType.GuideEvent.SETTRIGGERDIALOG, words.artisan_item_id, words.pos,
                                           words.desc)
end

Events.On('StartGuideTrigger', function(id)
  local row = GuideTriggerConditionConfigManagaer.inst():GetConfig(id)
  if not isInPlace(row) then
    putOff(row)
    return EventController.inst():TriggerEvent(GameEventType.ReceiveEvent.GO_ON)
  end
  tellSeen()
  untold, told = id, row
  if row.condition_type == kLacksShelf then tellSeen() end  -- the present comes with it
  guide().isInTriggerGuide = true
  shelf = row.condition_value
  go(row.result_id)
end)
Events.On('GuideDialogRead', function()
  isTalking = false
  EventController.inst():TriggerEvent(GameEventType.GuideEvent.HIDEALLSUBPANEL)
  tellSeen()
  go(follow)
end)
-- Whatever closes its view ends the guide. Only a way from one place to another closes all windows.
Events.On('View_OnHide', function(view)
  if view == 'GuideUI' and (isTalking or not ManagerBinder.inst().stateIsChanging) then finish() end
end)
-- A window may have been on its way when somebody began to speak: he goes on after it.
Events.On('View_OnShow', function(view)
  if isTalking and view ~= 'GuideUI' and not isInPlace(told) then
    putOff(told)
    untold = nil
    finish()
  elseif isMain(view) and #later > 0 then
    announce(table.remove(later, 1))
  end
end)
-- Nor does anybody speak up while the player is led to something else.
Replace(GoOperationManager, 'End', function(ways)
  local wasLed = ways:CurData()
  Original(ways, 'End')
  if wasLed and #later > 0 and isFree() then announce(table.remove(later, 1)) end
end)
Events.OnLeave(function()
  isTold, later, missed = false, {}, {}
  finish()
end)
