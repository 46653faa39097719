-- Somebody who stands before the shop is hired, learns by what she makes, and the windows about her.
local events, people = EventController.inst(), RoleDataProxy.inst()
local Workers = GameEventType.WorkerCompEvent
local kMartha, kOtto, kHired, kPotion, kHerbs = 104, 103, 2, 218020, 30004
local function picture(name) shot('build/shots/workers_' .. name .. '.png') end
local function both(name)
  wait(1.2)
  picture_both_ways('workers_' .. name)
end

reach(kGameState.Shop)
wait_for('mainUI/makeBtn')
speed(4)
wait(3)
-- ---- Not old enough
wait_for(function() return people:GetWorker(kMartha) end, 10)
events:TriggerEvent_Lua3(Workers.Worker_ClickToRecruit, 108, false, function() end)
wait_for('WorkerRecruitUI')
wait(1.2)
picture('locked')
tap('WorkerRecruitUI/closeBtn')
wait(1)

order('level 4', 'gold 900', 'gem 100')

-- ---- Hired
local function inStreet(id) return 'canlockWorker_' .. id .. '/mouseListener' end
wait_for(function() return find(inStreet(kMartha)) end, 5)
D2DragCamera.inst():LookToPosition(find('canlockWorker_' .. kMartha):WorldPosition(), function() end)
wait(1.5)
both('street')
D2DragCamera.inst():LookToPosition(find('canlockWorker_' .. kMartha):WorldPosition(), function() end)
wait(1.5)
tap(inStreet(kMartha))
wait_for('WorkerRecruitUI')
both('offer')
tap('WorkerRecruitUI/goldBtn')
wait_for(function() return people:GetWorker(kMartha).state == kHired end, 5)
wait_for('UnlockWorkerUI')
both('hired')
tap('UnlockWorkerUI/' .. kPotion)
wait(1)
check(seen('EquipInfoUI/closeBtn'), 'what she makes cannot be looked at')
tap('EquipInfoUI/closeBtn')
wait(0.6)
tap('UnlockWorkerUI/continueBtn')
wait(1.5)
check(not find('WorkerRecruitUI') or not find('WorkerRecruitUI'):IsActive(), 'the offer stays')

wait_for(function() return find(inStreet(kOtto)) end, 5)

-- ---- She learns
local crafting, Making = EquipDataProxy.inst(), GameEventType.ProductionEvent
order('item ' .. kHerbs .. ' 60')
speed(12)
wait_for(function()
  for _, slot in ipairs(crafting.equipSlotList) do
    if slot.makeState == 0 then events:TriggerEvent_Lua1(Making.EQUIP_PRODUCTIONLIST_START, kPotion) end
    if slot.makeState == 2 then events:TriggerEvent_Lua1(Making.EQUIP_PRODUCTIONLIST_MAKED, slot.slotId) end
  end
  wait(2)
  return people:GetWorker(kMartha).level == 2
end, 300)
speed(4)
local function read_news()
  for _, way in ipairs{'ReceiveAwardUI/okBtn', 'ReceiveAwardUI/btn_continue', 'ConfirmUI/closeBtn'} do
    local button = find(way)
    if button and button:IsActive() and not Driver.Above(button) then
      tap(way)
      wait(0.8)
      return true
    end
  end
end
wait(3)
while read_news() do end
check(not find('WorkerUpUI'), 'a window comes for what is told at the edge')

-- ---- A shirt that Lin knows once she has learned more
local kShirt, kLin = 211020, 102
events:TriggerEvent_Lua1(GameEventType.SHOWUI_UNLOCKDRAWINGBYWORKERUI, EquipConfigManager.inst():GetEquipDrawingsCfg(kShirt))
wait_for('UnLockDrawingByWorkerUI')
wait(0.6)
picture('teacher')
tap('UnLockDrawingByWorkerUI/workerInfoBtn')
wait_for('WorkerInfoUI')
wait(0.6)
check(people:GetWorker(kLin).state == kHired and seen('WorkerInfoUI/papers'), 'it does not lead to her')
tap('WorkerInfoUI/closeBtn')
wait(0.6)

-- ---- All about her
events:TriggerEvent_Lua1(Workers.SHOWUI_WORKERINFOUI, people:GetWorker(kMartha))
wait_for('WorkerInfoUI')
both('about')
tap('WorkerInfoUI/papers')
both('drawings')
tap('WorkerInfoUI/rightBtn')
wait(1)
local function shown() return find('WorkerInfoUI/nameText'):Get('Text').text end
local name = shown()
both('next')
check(shown() == name, 'a turned screen shows another worker')
tap('WorkerInfoUI/closeBtn')
wait(1)

-- ---- With the others; one of them comes with a pack
local kBruno, kPack, Events = 105, 7, require 'Events'
local bruno = people:GetWorker(kBruno).config
bruno.locked, bruno.sale_id = 1, kPack
Events.On('HasDirectPurchaseDataFunc', function(id) return id == kPack end)
Events.On('GetDirectPurchaseDataFunc', function()
  return {bgIconAtlas = 'ui', bgIcon = 'circle', iconAtlas = 'icons', icon = 'gift'}
end)
events:TriggerEvent(GameEventType.RoleEvent.ROLE_SHOWUI)
wait_for('RolePanelUIView', 5)
wait(1.5)
tap('workerTab')
wait(1)
check(find('RolePanelUIView/' .. kOtto .. '/redPoint'):IsActive(), 'nothing points at who can be hired now')
both('list')
check(find('RolePanelUIView/' .. kOtto .. '/redPoint'):IsActive(), 'a turn of the screen counts as a look at him')
local function has_badge(id) return find(id .. '/giftIcon'):Get('Image'):Enabled() end
check(has_badge(kBruno) and not has_badge(kOtto), 'the sign of the pack is not his alone')
tap(tostring(kMartha))
wait_for('WorkerInfoUI')
wait(1)
tap('WorkerInfoUI/closeBtn')
wait(0.6)
tap('RolePanelUIView/closeBtn')
wait(0.6)

-- ---- Who is hired from the list of drawings has taught his own by the time it is seen again
local kBow = 203020
order('gold 900')
events:TriggerEvent_Lua2(GameEventType.EquipEvent.EQUIP_SHOWMAKELIST, kBow, true)
wait_for(function() return seen('EquipMakeUI/' .. kBow) end)
wait(0.6)
picture('unknown')
tap('EquipMakeUI/' .. kBow)
wait_for('UnLockDrawingByWorkerUI')
wait(0.6)
tap('UnLockDrawingByWorkerUI/workerInfoBtn')
wait_for('WorkerRecruitUI')
wait(0.6)
tap('WorkerRecruitUI/goldBtn')
wait_for(function() return people:GetWorker(kOtto).state == kHired and seen('UnlockWorkerUI/continueBtn') end, 10)
tap('UnlockWorkerUI/continueBtn')
wait(1.5)
picture('taught')
check(seen('EquipMakeUI/' .. kBow .. '/equipInfoBtn'), 'the list does not know what he teaches')

-- ---- The question before gems are paid is about the one who is seen
order('level 6', 'gem 100')
tap('EquipMakeUI/closeBtn')
wait(1)
events:TriggerEvent_Lua3(Workers.Worker_ClickToRecruit, 109, true, function() end)
wait_for('WorkerRecruitUI')
wait(1)
local function asks() return find('WorkerRecruitUI/gemBtn/asking'):ActiveSelf() end
tap('WorkerRecruitUI/gemBtn')
wait(0.4)
check(asks(), 'nobody asks')
tap('WorkerRecruitUI/rightPageBtn')
wait(0.4)
check(not asks(), 'he was asked about another one')
