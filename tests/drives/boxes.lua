-- Treasure boxes: from the bag into the dragon's nest, opened with a key and for gems, told that a key is missing; the
-- screen turned and the network lost in the middle of the show; what each box holds, and the way back.
local binder, bag, player = ManagerBinder.inst(), ItemBagProxy.inst(), UserDataProxy.inst()
local store, events = TreasureBoxDataProxy.inst(), EventController.inst()
local host = CSGameStart.Inst().gateServerHost .. '/'
local kGerman = false

local function picture(name) shot('build/shots/boxes_' .. name .. '.png') end
local function seen(path)
  local node = find(path)
  return node and node:IsActive()
end
-- A server that refuses now and then is asked again.
local function order(text, isDone)
  for _ = 1, 8 do
    local request = Request_Gm_Command()
    request.command = text
    NetworkEvent.inst():SendRequest(request)
    wait(0.5)
    if isDone() then return end
  end
  check(false, 'nothing came of ' .. text)
end
local function give(id, count)
  local before = math.max(0, bag:resItemCount(id))
  order(('item %d %d'):format(id, count), function() return bag:resItemCount(id) >= before + count end)
end

reach(kGameState.Shop)
GuideDataProxy.inst():setGuideData(GuideDataProxy.kFinished)
wait_for('openBagBtn')
wait(3)
order('gem 2000', function() return player.playerData.gem >= 2000 end)
for box = 50001, 50005 do give(box, 2) end
give(60001, 2)
give(60005, 3)
wait(1)
if kGerman then LanguageManager.inst():LanguageState(LanguageType.GERMAN) end

-- ---- From the bag
tap('openBagBtn')
wait_for('BagUI')
wait(1)
tap('BagUI/exceptionToggle')
wait(0.6)
picture('bag')
events:TriggerEvent(GameEventType.HIDEUI_BAGUI)
Windows = require 'Windows'
Windows.Get(BagUIView):OpenBox(50001)
reach(kGameState.TBox)
wait_for('OpenTreasureBoxUI', 20)
wait(0.15)
picture('dragon')
wait(0.35)
picture('falls')
wait(2.5)
picture('wooden')
check(store:GetDataByBoxId(50001).count == 2, 'the store does not know of the boxes')

local function ready()
  wait_for(function()
    return seen('OpenTreasureBoxUI') and not seen('TreasureBoxComplete') and find('OpenTreasureBoxUI/useByKeyBtn'):Get('Button').interactable
  end, 20)
  wait(0.3)
end
local function count(id) return store:GetDataByBoxId(id).count end
-- Presses until the box is gone: the answer may be a refusal.
local function open(button, id)
  local before = count(id)
  for _ = 1, 6 do
    ready()
    tap('OpenTreasureBoxUI/' .. button)
    if button == 'useByGemBtn' then
      wait(0.7)
      tap('OpenTreasureBoxUI/' .. button)
    end
    wait(0.6)
    if count(id) < before then return end
    check(not store.isOpening or count(id) == before, 'locked')
  end
  check(false, 'the box does not open')
end
local function collect()
  wait_for('TreasureBoxComplete/collectBtn', 20)
  wait(1.2)
end
local function take()
  tap('TreasureBoxComplete/collectBtn')
  wait_for(function() return not seen('TreasureBoxComplete') end, 5)
  -- A drawing is announced, when no other news come any more.
  wait(1.6)
  while seen('ReceiveAwardUI') do
    wait(1)
    picture('drawing')
    tap('activateDrawingUI/okBtn')
    wait(0.6)
  end
end

-- ---- With a key: every moment of the show
open('useByKeyBtn', 50001)
for i = 1, 16 do
  picture(('show_%02d'):format(i))
  wait(0.3)
end
collect()
picture('prizes')
take()
picture('after')
check(count(50001) == 1 and store:GetDataByBoxId(50001).keyCount == 1, 'a box and a key are gone')

-- ---- The other boxes
for i, name in ipairs{'iron', 'silver', 'gold', 'dragon_box'} do
  ready()
  tap('OpenTreasureBoxUI/rightBtn')
  wait(1.6)
  picture(name)
end
ready()
tap('OpenTreasureBoxUI/infoBtn')
wait_for('TreasureBoxInfoUI')
wait(1)
picture('own')
tap('TreasureBoxInfoUI/chances')
wait(0.5)
picture('chances')
tap('TreasureBoxInfoUI/closeBtn')
wait(0.8)
tap('OpenTreasureBoxUI/selectBoxBtn')
wait_for('SelectTreasureBoxUI')
wait(1)
picture('select')
tap('SelectTreasureBoxUI/closeBtn')
wait(0.8)

-- ---- Without a key, then for gems
tap('OpenTreasureBoxUI/leftBtn')
ready()
tap('OpenTreasureBoxUI/useByKeyBtn')
wait(0.4)
picture('no_key')
check(count(50004) == 2 and not store.isOpening, 'opened without a key')
local gems = player.playerData.gem
open('useByGemBtn', 50004)
collect()
picture('for_gems')
take()

-- ---- The screen is turned at every moment
tap('OpenTreasureBoxUI/rightBtn')
ready()
turn()
wait(2)
picture('lying')
for i, moment in ipairs{0.5, 1.9, 3.2} do
  open('useByKeyBtn', 50005)
  wait(moment)
  picture('lying_show_' .. i)
  for _, box in ipairs(i == 1 and store.boxList or {}) do box.count = 0 end  -- as if it were his last one
  turn()
  wait(0.3)
  if i == 1 then
    NetworkEvent.inst():SendRequest(Request_TreasureBox_Data())
    check(find('boxes/box_5'):IsActive(), 'the prizes come out of nothing')
  end
  collect()
  picture('turned_' .. i)
  take()
  if i < 3 then give(50005, 1) end
  ready()
  if i == 1 then turn() wait(1.5) end
end

-- ---- The network is lost while the server is asked
tap('OpenTreasureBoxUI/leftBtn')
ready()
NetworkConfig.SetHost('http://127.0.0.1:1/')
tap('OpenTreasureBoxUI/useByGemBtn')
wait(0.7)
tap('OpenTreasureBoxUI/useByGemBtn')
wait(1)
check(store.isOpening, 'nobody asks')
NetworkConfig.SetHost(host)
wait_for(function() return not store.isOpening end, 90)
wait(1)
if seen('TreasureBoxComplete') then
  collect()
  take()
end
ready()

-- ---- Home
tap('OpenTreasureBoxUI/cityBtn')
wait(0.2)
reach(kGameState.Shop)
wait(2)
check(store.isBackToTown, 'the next way leads back to the town')
for box = 50001, 50005 do check(count(box) == bag:resItemCount(box), 'bag and boxes differ: ' .. box) end
