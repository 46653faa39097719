-- The main screen as a player sees it with seven makings: a finger moves the strip and it comes home, the screen turns, a
-- slot is done by itself, one piece flies onto a shelf and the next into a box; then somebody else logs in. The server
-- takes commands.
local events = EventController.inst()
local crafting = EquipDataProxy.inst()
local Making = GameEventType.ProductionEvent
local kSword, kSlots, kDone = 201020, 7, 2
local function picture(name) shot('build/shots/menu_' .. name .. '.png') end
local function widget(id) return find('makeSlots/makeSlotListContent/' .. id) end
-- The place of each slot that is seen, 0 to 3 from the right.
local function places()
  local groups = {}
  for _, slot in ipairs(crafting.equipSlotList) do
    local node = widget(slot.slotId)
    if node and node:IsActive() then groups[#groups + 1] = node:Get('MakeSlot').slotGroup end
  end
  table.sort(groups)
  return table.concat(groups)
end
local function expect(wanted, when) check(places() == wanted, when .. ' the slots lie at ' .. places()) end
local function pieces() return ItemBagProxy.inst():GetEquipInventory() end

reach(kGameState.Shop)
wait_for('mainUI/makeBtn')
wait_for(function() return crafting:mskeSlotCount() > 0 end)
wait(2)
local me = AccountDataProxy.inst():userId()
order('gem 5000', 'item 30002 200')
wait_for(function() return ItemBagProxy.inst():resItemCount(30002) >= 200 end)
while crafting:mskeSlotCount() < kSlots do
  local before = crafting:mskeSlotCount()
  events:TriggerEvent_Lua1(Making.UIHandle_BuyMakeSlot, 1)
  wait_for(function() return crafting:mskeSlotCount() > before end)
end
picture('idle')
for _ = 1, kSlots do events:TriggerEvent_Lua1(Making.EQUIP_PRODUCTIONLIST_START, kSword) end
wait(1)
expect('0123333', 'at first')
picture('seven')

-- ---- A finger moves the strip to its end; it comes home by itself
drag('makeSlots/makeSlotListContent/' .. crafting.equipSlotList[1].slotId, 800, 0, 0.8)
wait(0.5)
picture('dragged')
expect('0000123', 'after the drag')
wait_for(function() return places() == '0123333' end, 15)

-- ---- The screen turns
turn()
wait(2.5)
picture('turned')
expect('0123333', 'after a turn')
turn()
wait(2.5)

-- ---- They are done by themselves and are taken: onto the shelf while there is room, then into a box
local function first()
  for _, slot in ipairs(crafting.equipSlotList) do
    if slot.makeState == kDone then return slot.slotId end
  end
end
wait_for(first, 60)
picture('done')
-- A place on the shelf becomes free.
local kShelf = 70001
for _, stack in ipairs(ItemBagProxy.inst():GetOnShelfEquipItems()) do
  ShelfSystem():TakeEquipDownByShelf(1, kShelf, stack.itemUid)
end
wait(1.5)
local flown = {}
for _ = 1, kSlots do
  local before = pieces()
  local slot = first()
  tap('makeSlots/makeSlotListContent/' .. slot)
  wait_for(function() return pieces() > before end)
  wait(0.9)
  local where = find('spriteRender') and 'box' or 'shelf'
  if not flown[where] then picture('to_' .. where) end
  flown[where] = true
  wait_for(function() return not find('spriteRender') end, 5)
  wait(1)
  -- News have to be read before the game goes on.
  for _ = 1, 12 do
    for _, way in ipairs{'ReceiveAwardUI/okBtn', 'WorkerUpUI/continueBtn'} do
      if seen(way) then tap(way) end
    end
    wait(0.25)
  end
end
check(flown.box and flown.shelf, 'pieces flew only ' .. (next(flown) or 'nowhere'))
expect('', 'after all have gone')

-- ---- Somebody else on this device
AccountDataProxy.inst():setNewToken('')
events:TriggerEvent(GameEventType.GAME_RESTART)
wait(1.3)
reach(kGameState.Login)
wait(1)
tap('GameLogin/loginBtn')
reach(kGameState.Shop)
wait_for('mainUI/makeBtn')
wait(2)
picture('another')
check(AccountDataProxy.inst():userId() ~= me, 'it is the same player')
check(crafting:mskeSlotCount() == 2, 'he has the slots of the other')
expect('', 'for somebody else')
