-- Somebody looks for work: he is hired, learns, and the windows about him.
local events, people = EventController.inst(), RoleDataProxy.inst()
local Workers = GameEventType.WorkerCompEvent
local kMartha, kHired = 104, 2
local function picture(name) shot('build/shots/workers_' .. name .. '.png') end
local function both(name)
  wait(1.2)
  picture(name)
  turn()
  wait(2.5)
  picture(name .. '_lying')
  turn()
  wait(2.5)
end

reach(kGameState.Shop)
wait_for('mainUI/makeBtn')
wait(3)
-- ---- Not old enough
wait_for(function() return people:GetWorker(kMartha) end, 10)
events:TriggerEvent_Lua3(Workers.Worker_ClickToRecruit, 108, false, function() end)
wait_for('WorkerRecruitUI')
wait(1.2)
picture('locked')
tap('WorkerRecruitUI/closeBtn')
wait(1)

order('exp 300', 'gold 900', 'gem 100')

-- ---- Hired
events:TriggerEvent_Lua3(Workers.Worker_ClickToRecruit, kMartha, true, function() end)
wait_for('WorkerRecruitUI')
both('offer')
tap('WorkerRecruitUI/goldBtn')
wait_for(function() return people:GetWorker(kMartha).state == kHired end, 5)
wait_for('UnlockWorkerUI')
both('hired')
tap('UnlockWorkerUI/continueBtn')
wait(1.5)
check(not find('WorkerRecruitUI') or not find('WorkerRecruitUI'):IsActive(), 'the offer stays')

-- ---- All about her
events:TriggerEvent_Lua1(Workers.SHOWUI_WORKERINFOUI, people:GetWorker(kMartha))
wait_for('WorkerInfoUI')
both('about')
tap('WorkerInfoUI/papers')
both('drawings')
tap('WorkerInfoUI/rightBtn')
wait(1)
picture('next')
tap('WorkerInfoUI/closeBtn')
wait(1)

events:TriggerEvent_Lua1(Workers.Worker_LevelChange, kMartha)
wait_for('WorkerUpUI')
both('level')
tap('WorkerUpUI/continueBtn')
wait(1)
