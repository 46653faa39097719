-- The windows of the shop's design mode. The client says what has happened, and they open, follow and close.
local Events = require 'Events'
local Windows = require 'Windows'

local function shown(class)
  local view = Windows.Get(class)
  return Windows.IsShowing(view) and view
end

-- Opens the view and calls the operation with what came with the news; a view that is open already only gets the call.
local function opens(news, class, operation)
  Events.On(news, function(...)
    local values = table.pack(...)
    local function use(view)
      if operation then view[operation](view, table.unpack(values, 1, values.n)) end
    end
    local view = shown(class)
    if view then Windows.Fill(view, use) else Windows.Open(class, use) end
  end)
end
local function closes(news, class)
  Events.On(news, function() Windows.Close(class) end)
end
local function tells(news, class, operation)
  Events.On(news, function(...)
    local view = shown(class)
    if view then view[operation](view, ...) end
  end)
end

-- A new piece comes to the free cell nearest to what is seen. Where that is one of those in which customers stand, the view
-- first turns to the nearest corner with room.
local function turnToRoom()
  local map, size, taken = IndoorMap.inst(), ShopDataProxy.inst():GetIndoorSize(), {}
  local function key(x, y) return x * 100 + y end
  for _, piece in ipairs(map:IndoorFunituresList()) do
    if piece.type == kTileGroupType.Counter then
      for _, cell in ipairs(piece:GetFreePos()) do taken[key(cell.x - StaticConstants.IndoorOffsetX, cell.y)] = true end
    end
  end
  local seen = map:FindFreeCell(1, 1, true)
  if not taken[key(seen.x, seen.y)] then return end
  local function hasRoom(x, y)
    for i = x - 1, x + 1 do
      for j = y - 1, y + 1 do
        if taken[key(i, j)] or map:GetIndoorGridFlags(i, j) ~= 0 then return false end
      end
    end
    return true
  end
  local best, least
  for x = size.xMin + 1, size.xMax - 1 do
    for y = size.yMin + 1, size.yMax - 1 do
      local way = math.abs(x - seen.x) + math.abs(y - seen.y)
      if (not least or way < least) and hasRoom(x, y) then best, least = MapCell{x = x, y = y, z = 0}, way end
    end
  end
  if best then map:LookAt(best, true, false) end
end
Events.On('ShopDesignUI_Refresh', function()
  if not shown(ShopDesignUIView) and IndoorMapEditSys.inst():currEntityUid() == -1 then turnToRoom() end
end)

-- The main screen makes room while the shop is designed.
for _, news in ipairs{'ShopDesignUI_Refresh', 'ShowUI_PetHouseDesignUI'} do
  Events.On(news, function() EventController.inst():TriggerEvent(GameEventType.MAINUI_SHIFTOUT) end)
end

-- Who puts a new piece back wants to see the others: a pet's house stands among the pets.
local chosen
Events.On('ShopDesignUI_Create_Furniture', function(entry)
  -- The house of a new pet may come when the player has just gone back to his customers.
  local design = IndoorMapEditSys.inst()
  if not design:isDesigning() then design:DesignModeChange(DesignMode.FurnitureEdit, entry.uid) end
  chosen = entry
end)
for _, news in ipairs{'ShopDesignUI_Refresh', 'StateBegins'} do
  Events.On(news, function() chosen = nil end)
end
Events.On('HideUI_ShopDesignUI', function()
  if chosen and chosen.cfg.type_1 == kTileGroupType.PetHouse then
    IndoorMapEditSys.inst():DesignModeChange(DesignMode.modeSelection, IndoorMap.tempItemUid)
    return Events.Send('ShowUI_MainPetUI')
  end
  if chosen then return EventController.inst():TriggerEvent(GameEventType.SHOWUI_FURNITUREUI) end
  Windows.Close(ShopDesignUIView)
  EventController.inst():TriggerEvent(GameEventType.MAINUI_SHIFTIN)
end)

opens('ShopDesignUI_Refresh', ShopDesignUIView, 'Refresh')
tells('ShopDesignUI_OnPickItem', ShopDesignUIView, 'UpdateTitle')
tells('ShopDesignUI_ReSetContentSliderVal', ShopDesignUIView, 'reSetContentSliderVal')
tells('ShopDesignUI_Furniture_CANAPPLY', ShopDesignUIView, 'CanApply')
tells('ShopDesignUI_OnResourceProductionRefreshCom', ShopDesignUIView, 'RefreshStock')
Events.On('ShopDesignUI_Create_Customize', function(id)
  EventController.inst():TriggerEvent_Lua1(GameEventType.ShopDesignEvent.Create_Customize, id)
end)

opens('ShowUI_FurnitureSelectionUI', FurnitureSelectionUIView)
opens('FurnitureSelectionUI_ShowTargetType', FurnitureSelectionUIView, 'showTargetType')
closes('HideUI_FurnitureSelectionUI', FurnitureSelectionUIView)
tells('FurnitureSelectionUI_RefreshListData', FurnitureSelectionUIView, 'refreshData')
opens('ShowUI_CustomizeSelectionUI', CustomizeSelectionUIView)
closes('HideUI_CustomizeSelectionUI', CustomizeSelectionUIView)
tells('CustomizeSelectionUI_RefreshListData', CustomizeSelectionUIView, 'refreshData')

opens('ShowUI_FurnitureUpgradePanel', FurnitureUpgradeView, 'setData')
closes('HideUI_FurnitureUpgradePanel', FurnitureUpgradeView)
tells('FurnitureUpgradePanel_RefreshShelfGridItem', FurnitureUpgradeView, 'RefreshShelfGridItem')
closes('ShowUI_PetHouseDesignUI', ShopDesignUIView)
opens('ShowUI_PetHouseDesignUI', PetHouseDesignView, 'setData')
closes('HideUI_PetHouseDesignUI', PetHouseDesignView)

-- A visit ends in the window in which the player had found his host.
local isAway, reopen = false, nil
Replace(PlayerInfoPanelView, 'Visit', function(card)
  reopen = Windows.Below(card)
  Original(card, 'Visit')
end)
Events.On('StateEntered', function(state)
  if state ~= kGameState.VisitShop then return end
  isAway = true
  Windows.Open(VisitShopView)
end)
Events.OnLeave(function() isAway, reopen = false, nil end)
Events.On('View_OnShow', function(viewId)
  local isHome = isAway and ManagerBinder.inst().mGameState ~= kGameState.VisitShop
  if not isHome or not GUIManager.IsPlace(Windows.Find(viewId)) then return end
  local open = reopen
  isAway, reopen = false, nil
  if open then open() end
end)

-- What has been built shows itself, once the player is back on the main screen and touches nothing.
local kRest = 4
local isBuilt, touched = false, 0
Events.OnLeave(function() isBuilt = false end)
Events.On('HideFingerFromTouch', function() touched = Clock.Now() end)
local function lookAtIt()
  local top = Windows.Top()
  if not isBuilt or not top or top:viewID() ~= 'mainUI' then return end
  local left = touched + kRest - Clock.Now()
  if left > 0 then return GameTimer.inst():AddTimer(left + 0.1, 1, lookAtIt) end
  isBuilt = false
  EventController.inst():TriggerEvent(GameEventType.ShopDesignEvent.CameraMove_CheckExtendUpOrFurnitureUpEnd)
end
Events.On('Design_Levelup_Event', function()
  isBuilt = true
  lookAtIt()
end)
Events.On('View_OnShow', function(viewId) if viewId == 'mainUI' then lookAtIt() end end)

opens('ShowUI_FurnitureUpgradeFinishView', FurnitureUpgradeFinishView, 'SetData')
