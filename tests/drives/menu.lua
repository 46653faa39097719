-- The main screen: a strip of seven makings that a finger moves, pieces that fly onto a shelf and into a box, and then
-- another player. What is made stands only in the client's store here.
local binder, events = ManagerBinder.inst(), EventController.inst()
local crafting = EquipDataProxy.inst()
local Making, Equip = GameEventType.ProductionEvent, GameEventType.EquipEvent
local kDrawings = {201020, 202020, 209020, 211020, 213020, 201020, 202020}
local kBow, kDone, kIdle = 203022, 2, 0
local function reach(state)
  wait_for(function() return binder.mGameState == state and not binder.stateIsChanging end, 200)
end
local function picture(name) shot('build/shots/menu_' .. name .. '.png') end
local function lay(way) events:TriggerEvent_Lua1(Making.UPDATEUI_EQUIP_MAKESLOT, way) end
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

reach(kGameState.Shop)
wait_for('mainUI/makeBtn')
wait(3)
local me = AccountDataProxy.inst():userId()
crafting:ClearMakeSlots()
for i, drawing in ipairs(kDrawings) do crafting:AddMakeSlot(i):StartWork(drawing, i * 40 - 10, 600, 1) end
lay(ESlotAnimType.Normal)
wait(1)
expect('0123333', 'at first')
picture('seven')

-- ---- A finger moves the strip to its end; it comes home by itself
drag('makeSlots', 800, 0, 0.8)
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

-- ---- The first is done by itself and is taken
local taken = {}
Replace(EquipSystem, 'Equipmaked', function(_, slotId) taken[#taken + 1] = slotId end)
wait_for(function() return widget(1):Get('MakeSlot').makeState == kDone end, 60)
picture('done')
tap('makeSlots/makeSlotListContent/1')
wait_for(function() return taken[1] == 1 end, 2)

-- ---- One piece flies to the shelf, the next one into a box
local order = Request_Gm_Command()
order.command = 'equip ' .. kBow .. ' 2'
NetworkEvent.inst():SendRequest(order)
local bow
wait_for(function()
  bow = ItemBagProxy.inst():GetEquipItem(kBow)
  return bow
end, 10)
local function leave(slotId, toBox)
  events:TriggerEvent_Lua3(Equip.SET_EQUIPFLY, slotId, bow.itemUid, toBox)
  crafting:GetMakeSlot(slotId):EndMake()
  lay(ESlotAnimType.MakeEnd)
end
local shelf
for _, item in ipairs(ShopDataProxy.inst().shopData.allIndoorEntity) do
  if item.type == kTileGroupType.Shelf then shelf = IndoorMap.inst():GetFunitures(item.uid).shelfDisplay end
end
local piece = ShelfEquip()
piece.fieldId, piece.equipUid, piece.equipId, piece.equipQuality = 3, bow.itemUid, kBow, bow.quality
leave(1, 0)
shelf:TakeEquipOnOrOff(piece, 1, true, 0)
wait(0.9)
picture('to_shelf')
expect('012333', 'after one has gone')
wait(1.5)
check(shelf:GetNode():Find('3'):Get('SpriteRenderer'):Enabled(), 'the shelf is empty')
leave(2, 1)
wait(0.9)
picture('to_box')
check(find('spriteRender'), 'nothing flies')
wait(1.5)
check(not find('spriteRender'), 'the piece never arrived')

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
expect('', 'for somebody else')
