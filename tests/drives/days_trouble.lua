-- Small tasks in a bad place: the server refuses every third change, and answers get lost. Whoever tries again is paid once,
-- and the next day comes all the same.
-- server: {"takesCommands": true, "refusedOneIn": 3}
local day, events = UserDataProxy.inst(), EventController.inst()
local Task = GameEventType.TaskEvent
local kKinds = {1, 4, 1, 4, 11, 12, 2, 15, 20, 23, 9, 8, 25, 26, 27}  -- a Deed for each DailyTaskType
local kDay, kPause = 86400, 600
local function now() return math.floor(GameTimer.inst():serverNow()) end
local function ask(event, id)
  return function() events:TriggerEvent_Lua1(event, id) end
end
local function known(id)
  for _, task in ipairs(day.taskList) do if task.taskId == id then return task end end
end
-- Nobody asks for the day here: the client has to do so by itself.
local function later(what, seconds, isTrue)
  insist(what, isTrue, function()
    command('later ' .. seconds)()
    wait(12)
  end)
end
local function finish(task)
  local id, target = task.taskId, task.taskTargetId > 0 and ' ' .. task.taskTargetId or ''
  insist('done', function() return known(id).taskState == 1 end,
    command('did ' .. kKinds[task.taskType] .. ' ' .. task.parameter_2 .. target))
end
local function claim(isLost)
  local points, task = day.task_activePoint, day.taskList[1]
  finish(task)
  insist('claim', function() return not known(task.taskId) end, ask(Task.TASK_REWARD_DATALIST, task.taskId), isLost)
  check(day.task_activePoint == points + 20, 'a task brings ' .. day.task_activePoint - points)
end
local function box(id) return day:GetActiveRewardBoxData(id) end

enter_shop()
rise(3)
wait_for(function() return #day.taskList == 3 end, 30)
later('the day', kDay - now() % kDay + 60, function() return now() % kDay < 7200 and day.task_refreshNumber == 2 end)

-- ---- A replacement is used up once
local first = day.taskList[1].taskId
insist('replaced', function() return not known(first) end, ask(Task.TASK_REPLACE_DATALIST, first), true)
check(day.task_refreshNumber == 1, 'two replacements are gone')

-- ---- Claims, and a box
for i = 1, 3 do claim(i == 2) end
local gems = day.playerData.gem
insist('box', function() return box(3).state == 2 end, ask(Task.TASK_GETLIVENESSBOXAWARD, 3), true)
wait(1)
check(day.playerData.gem == gems + 15, 'the box brings ' .. day.playerData.gem - gems)
later('next tasks', kPause, function() return #day.taskList == 3 end)
later('midnight', kDay - now() % kDay + 60, function() return day.task_activePoint == 0 and box(3).state == 0 end)
