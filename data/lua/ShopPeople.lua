-- Those who walk in and before the shop come and go with it: customers, pets, passers-by, and the shopkeeper himself.
local Events = require 'Events'
local people, isEntered = IndoorRoleSystem(), false

Events.On('StateBegins', function(state)
  local isShop = state == kGameState.Shop
  if isShop == isEntered then return end
  isEntered = isShop
  if isShop then people:EnterSystem() else people:ExitSystem() end
end)

-- ---- After each login the pets are asked for before the shop stands
local isNewPlayer = true
Events.OnLeave(function() isNewPlayer = true end)
Events.On('StateBegins', function(_, wanted)
  if wanted ~= kGameState.Shop or not isNewPlayer then return end
  isNewPlayer = false
  EventController.inst():TriggerEvent(GameEventType.PetCompEvent.REQUEST_PET_INFO)
end)

-- ---- The shopkeeper
local function keeper()
  local design = IndoorMapEditSys.inst()
  return design and design.shopKeeper
end

-- He begins at his place. When nobody waits for him there, he hears of it and goes about.
Events.On('SPAWNSHOPKEEPER', function()
  local map, design = IndoorMap.inst(), IndoorMapEditSys.inst()
  local mine = keeper() or map:CreateShopkeeper()
  design.shopKeeper = mine
  mine:SetCellPos(map:GetCounterOperationPos())
  mine:UpdateSortingOrder()
  mine:SetState(MachineShopkeeperState.onCounterRound)
  design:SpawnShopkeeper()
end)

local function tells(news, operation)
  Events.On(news, function(...)
    local mine = keeper()
    if mine then mine[operation](mine, ...) end
  end)
end
tells('SETVISIBLE', 'SetVisible')
tells('REFRESHSHOPKEEPERCURCELLPOS', 'RefreshCurCellPos')
tells('FACETOSHOPPER', 'FaceToShopper')
Events.On('SETSHOPKEEPERACHEIVEMENTSTATE', function(isFree)
  local mine = keeper()
  if not mine then return end
  if isFree then mine:ShowAcheivementBubble() else mine:HideAcheivementBubble() end
end)

-- What the client tells scripts, for those who listen on its bus.
for _, news in ipairs{'ADDROUNDCOUNTERNUM', 'SUBTRACTROUNDCOUNTERNUM', 'SHOPPEALLNEW', 'CHANGECLOTHE',
                      'SHOPKEEPER_ACHEIVEMENTREFRESH'} do
  Events.On(news, function() EventController.inst():TriggerEvent(GameEventType.ShopkeeperComEvent[news]) end)
end

-- His card may lie open below the wardrobe.
Events.On('CHANGECLOTHE', function() EventController.inst():TriggerEvent(GameEventType.REFRESH_SELFROLEINFO) end)

Events.On('GetShopkeeperExist', function() return keeper() ~= nil end)
Events.On('GetShopkeeperCanMoveToCounter', function() return keeper() ~= nil and keeper().isCanMoveToCounter end)
Events.On('GetShopkeeperIsMoving', function() return keeper() ~= nil and keeper():isMoving() end)

-- ---- The tutorial moves him; afterwards he is his own master again
local function moveInGuide(cell)
  local mine = keeper()
  if not mine then return end
  mine:SetState(MachineShopkeeperState.inGuide)
  mine.onMoveEndCompleteHandler = function()
    mine.onMoveEndCompleteHandler = nil
    mine:SetState(MachineShopkeeperState.toCounter)
  end
  local way = IndoorMap.inst():FindPath(mine.currCellPos, cell)
  if #way > 0 then mine:move(way) else mine.onMoveEndCompleteHandler() end
end
Events.On('Guide_SetShopkeeperMove', moveInGuide)
Events.On('Guide_SetShopkeeperObjActive', function(isSeen)
  if keeper() then keeper():SetVisible(isSeen) end
end)
Events.On('GuideSystem_CreateShopkeeper', function(x, y, direction)
  local mine = keeper()
  if not mine then return end
  mine:SetState(MachineShopkeeperState.inGuide)
  mine:stopMove()
  mine:SetCellPos(MapCell{x = x, y = y, z = 0})
  mine:UpdateSortingOrder()
  if mine:Character() then mine:Character():SetDirection(direction) end
end)
Events.On('Guide_SetShopkeeperDirection', function(direction)
  if keeper() and keeper():Character() then keeper():Character():SetDirection(direction) end
end)
Events.On('Guide_SetShopkeeperMachineState', function(state)
  if keeper() then keeper():SetState(state) end
end)
Events.On('GuideManager_ShopkeeperMoveToCounter', function()
  if keeper() then keeper():SetState(MachineShopkeeperState.toCounter) end
end)
