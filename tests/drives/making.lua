-- A new player makes his first things: fifteen swords on three anvils, iron for gems, a drawing learned, a rack for wood
-- and the machete; then his bag is full. Run it twice with one --data: the second time he finds all as it was, and what
-- has grown and got ready meanwhile. It also stands a server that refuses every third change ("refusedOneIn").
local events = EventController.inst()
local crafting, bag = EquipDataProxy.inst(), ItemBagProxy.inst()
local player
local kSword, kMachete = 201020, 201040
local kWood, kIron = 30001, 30002
local kDone = 2
local kept = 'making'  -- says that the first run is over
local pictures = 0
local function picture(name)
  pictures = pictures + 1
  shot(string.format('build/shots/making/%02d_%s.png', pictures, name))
end
local function made(drawing)
  local known = crafting:GetEquipData(drawing)
  return known and known.beenMake or 0
end
local function count(item) return bag:resItemCount(item) end
-- What he holds and what is under way, to be compared with what the server says. Materials grow meanwhile.
local function books()
  local going = crafting:GetAllWorkEquipMakeSlot()
  table.sort(going)
  return string.format('gold %d, gems %d, fragments %d, pieces %d, slots %s', player.gold, player.gem, player.drawing,
                       bag:GetEquipInventory(), table.concat(going, ' '))
end

-- ---- News have to be read before the game goes on
local pictured = {}
local function read_news()
  for _, way in ipairs{'ReceiveAwardUI/okBtn', 'ReceiveAwardUI/btn_continue', 'WorkerUpUI/continueBtn'} do
    if seen(way) then
      local kind = way:match('^Worker%a+') or find(way):Parent():Parent():Parent():Name()
      if not pictured[kind] then
        wait(0.6)
        picture(kind)
      end
      pictured[kind] = true
      if seen(way) then tap(way) end
      wait(0.4)
      return true
    end
  end
end
local function wait_reading(what, seconds)
  wait_for(function()
    read_news()
    return what()
  end, seconds)
end

-- Does it again as long as the server refuses.
local function insist(what, isDone, act)
  for _ = 1, 8 do
    if isDone() then return end
    act()
    for _ = 1, 15 do
      read_news()
      if not isDone() then wait(0.2) end
    end
  end
  check(isDone(), what .. ' does not work')
end

local function enter()
  reach(kGameState.Shop)
  wait_for('mainUI/makeBtn')
  player = UserDataProxy.inst().playerData
  wait_for(function() return crafting:mskeSlotCount() > 0 end)
  wait(3)
end
enter()
if SaveManager.inst():HasKey(kept) then
  -- The first run hurried: the clock has to pass its end before it is really later.
  local over, wood, gems = SaveManager.inst():GetString(kept):match('(%d+) (%d+) (%d+)')
  speed(100)
  wait_for(function() return GameTimer.inst():serverNow() > tonumber(over) + 90 end, 2000)
  speed(1)
  events:TriggerEvent(GameEventType.GAME_RESTART)
  wait(1.3)
  reach(kGameState.Login)
  wait(1)
  tap('GameLogin/loginBtn')
  enter()
  picture('again')
  for _, id in ipairs(crafting:GetAllWorkEquipMakeSlot()) do
    check(crafting:GetMakeSlot(id).makeState == kDone, 'the piece in slot ' .. id .. ' is not ready')
  end
  check(#crafting:GetAllWorkEquipMakeSlot() == 2, 'pieces have gone')
  check(count(kWood) >= tonumber(wood) + 5, 'no wood has grown: ' .. wood .. ', ' .. count(kWood))
  check(player.gem == tonumber(gems) and made(kSword) == 15 and made(kMachete) == 1, 'he has something else')
  return
end

-- ---- At the anvil
local function open_list()
  wait_reading(function() return seen('EquipMakeUI/' .. kSword) or seen('makeBtn') end, 30)
  if seen('EquipMakeUI/' .. kSword) then return end
  tap('makeBtn')
  wait_reading(function() return seen('EquipMakeUI/' .. kSword) end, 20)
  wait(0.5)
end
local function close_list()
  if seen('EquipMakeUI/closeBtn') then tap('EquipMakeUI/closeBtn') end
  wait(0.6)
end
-- Takes what is done.
local function collect()
  for _, slot in ipairs(crafting.equipSlotList) do
    local way = 'makeSlots/makeSlotListContent/' .. slot.slotId
    if slot.makeState == kDone and seen(way) then
      tap(way)
      wait(0.8)
      read_news()
      return true
    end
  end
end
local function fill_up()
  picture('no_iron')
  local gems = player.gem
  -- While the server refuses, enough may grow by itself: then the window closes.
  insist('filling up', function() return player.gem < gems or not seen('LackResUI/gemBuyButton') end, function()
    for _ = 1, 2 do
      if seen('LackResUI/gemBuyButton') then tap('LackResUI/gemBuyButton') end
      wait(0.6)
    end
  end)
  local paid = gems - player.gem
  check(paid <= 11 and count(kIron) >= (paid > 0 and 30 or 5), 'paid ' .. paid .. ' for ' .. count(kIron))
  wait(1)
end
local function start(drawing)
  open_list()
  wait(1.2)  -- news come when nothing new has happened for a second
  while read_news() do wait(0.3) end
  if not seen('EquipMakeUI/' .. drawing) then return end  -- more news; the next round tries again
  tap('EquipMakeUI/' .. drawing)
  wait(0.4)
  if seen('LackResUI/gemBuyButton') then
    fill_up()
    if seen('LackResUI/closeBtn') then tap('LackResUI/closeBtn') end
  end
end

picture('begin')
insist('the first sword', function() return #crafting:GetAllWorkEquipMakeSlot() > 0 and not seen('EquipMakeUI') end, function()
  start(kSword)
  picture('first')
  close_list()
  wait(2)
end)
tap('makeSlots/makeSlotListContent/1')
wait(0.8)
picture('window')
tap('MakingUI/closeBtn')
wait(0.6)
local slots = 2
while made(kSword) < 15 do
  read_news()
  if not collect() then
    local free = crafting:GetIdleEquipMakeSlotNum()
    local going = #crafting:GetAllWorkEquipMakeSlot()
    if free > 0 and made(kSword) + going < 15 then
      start(kSword)
    elseif slots == 2 and made(kSword) > 2 then
      close_list()
      tap('makeBtn')
      wait(0.8)
      if seen('BuyMakingSlotUI/gem_BuyBtn') then
        picture('third')
        tap('BuyMakingSlotUI/gem_BuyBtn')
        wait(0.6)
        tap('BuyMakingSlotUI/gem_BuyBtn')
        wait(1.5)
      end
      slots = crafting:mskeSlotCount()
    else
      close_list()
      speed(4)
      wait(2)
      speed(1)
    end
  end
end

-- ---- He learns the machete
wait_reading(function() return crafting:GetEquipData(kMachete) end, 10)
for _ = 1, 4 do
  wait(1)
  read_news()
end
check(player.drawing == 5, 'fragments: ' .. player.drawing)
open_list()
picture('to_learn')
insist('learning', function() return crafting:GetEquipData(kMachete):IsActive() end, function()
  open_list()
  tap('EquipMakeUI/' .. kMachete)
  wait(0.8)
  picture('price')
  tap('UnLockDrawingUI/unLockBtn')
end)
wait(1)
read_news()
wait(0.5)

-- ---- It needs wood, and wood a rack
open_list()
tap('EquipMakeUI/' .. kMachete .. '/equipInfoBtn')
wait(0.8)
tap('EquipInfoUI/makeBtn')
wait(0.8)
picture('no_rack')
tap('ConfirmUI/okBtn')
wait(1.2)
picture('catalogue')
tap('18001/pickBtn')
wait(1.5)
tap('btn_confirm')
wait(1.5)
picture('rack')
for _, way in ipairs{'btn_cancel', 'btn_back', 'btn_done'} do
  if seen(way) then
    tap(way)
    wait(1)
  end
end
wait_reading(function() return seen('makeBtn') end)
speed(8)
wait_for(function() return count(kWood) >= 4 end, 100)
speed(1)
insist('the machete', function() return #crafting:GetAllWorkEquipMakeSlot() > 0 end, function()
  start(kMachete)
  close_list()
  wait(2)
end)
speed(8)
insist('taking it', function() return made(kMachete) == 1 end, function() wait_reading(collect, 80) end)
speed(1)
wait(1)
read_news()
check(made(kMachete) == 1 and bag:GetEquipInventory() == 20, 'pieces: ' .. bag:GetEquipInventory())
picture('machete')

-- ---- No room for another one
speed(8)
wait_for(function() return count(kIron) >= 6 end, 100)
speed(1)
start(kSword)
close_list()
speed(8)
local last = crafting:GetAllWorkEquipMakeSlot()[1]
local function is_done() return crafting:GetMakeSlot(last).makeState == kDone end
wait_for(is_done, 60)
speed(1)
tap('makeSlots/makeSlotListContent/' .. last)
wait(0.5)
picture('full')
check(is_done(), 'the sword is gone')

-- ---- What he sees is what the server holds. He leaves while two things are under way.
insist('the last sword', function() return #crafting:GetAllWorkEquipMakeSlot() == 2 end, function()
  start(kSword)
  close_list()
end)
wait(2)
local before, wood, iron = books(), count(kWood), count(kIron)
events:TriggerEvent(GameEventType.BagEvent.BAG_GET_DATA)
events:TriggerEvent(GameEventType.EquipEvent.EQUIP_UPDATEINFO)
wait(2)
check(books() == before, before .. ' is ' .. books() .. ' on the server')
check(count(kWood) - wood <= 1 and count(kIron) - iron <= 1, 'materials jump')
picture('end')
SaveManager.inst():SaveString(kept, string.format('%d %d %d', GameTimer.inst():serverNow() // 1, count(kWood), player.gem))
