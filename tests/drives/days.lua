-- A player's small tasks: what is done pays and brings points, points open boxes, a task that does not please is replaced.
-- At midnight the points begin anew, and the tasks stay.
local day = UserDataProxy.inst()
local kKinds = {1, 4, 1, 4, 11, 12, 2, 15, 20, 23, 9, 8, 25, 26, 27}  -- a Deed for each DailyTaskType
local kDay, kPause, kReplacement = 86400, 600, 14400
local function picture(name) shot('build/shots/days_' .. name .. '.png') end
local function now() return math.floor(GameTimer.inst():serverNow()) end
local function ids()
  local all = {}
  for _, task in ipairs(day.taskList) do all[#all + 1] = task.taskId end
  table.sort(all)
  return table.concat(all, ' ')
end

local function open()
  take_news()
  tap('mainUI/taskBtn')
  wait_for(function() return seen('TaskPanel/closeBtn') end, 10)
  wait(0.8)
end
-- The clock of the server, until the client has heard of it.
local function later(seconds, isTrue)
  order('later ' .. seconds)
  EventController.inst():TriggerEvent(GameEventType.TaskEvent.TASK_GET_DATALIST)
  wait_for(isTrue, 20)
  wait(0.5)
end
local function finish_all()
  for _, task in ipairs(day.taskList) do
    local target = task.taskTargetId > 0 and ' ' .. task.taskTargetId or ''
    if task.taskState == 0 then order('did ' .. kKinds[task.taskType] .. ' ' .. task.parameter_2 .. target) end
  end
  wait_for(function()
    for _, task in ipairs(day.taskList) do if task.taskState == 0 then return false end end
    return true
  end, 10)
  wait(2)
end
-- A second tap takes no other one, and a turn while the task leaves keeps nobody from the next.
local function claim(isTurning)
  local points, count = day.task_activePoint, #day.taskList
  local button
  wait_for(function()
    for i = 4, 1, -1 do
      local one = 'TaskPanel/task_' .. i .. '/getAwardBtn'
      if seen(one) then button = one end
    end
    return button and not day.task_isUiAnimShow
  end, 10)
  tap(button)
  if seen(button) then tap(button) end
  wait(1)
  if #day.taskList == count then tap(button) end  -- a banner that opened just then has held the finger off
  wait_for(function() return #day.taskList == count - 1 end, 10)
  for _ = 1, isTurning and 2 or 0 do
    turn()
    wait(0.8)
  end
  wait(2.5)
  take_news()
  check(day.task_activePoint == points + 20 and #day.taskList == count - 1, 'a claim brings ' .. day.task_activePoint - points)
end
local function box(id)
  for _, node in ipairs(find('TaskPanel/activeSlider'):Children()) do
    local item = node:Get('DailyTaskLivenessItem')
    if item and node:IsActive() and item._data and item._data.active_task_id == id then return item end
  end
end
local function take_box(id)
  wait_for(function() return box(id) and box(id)._data.state == 1 end, 10)
  tap(box(id).boxBtn:GetNode())
  wait_for(function() return box(id)._data.state == 2 end, 10)
  wait(1.5)
  take_news()
end
local function replace(count)
  local before = ids()
  tap('TaskPanel/task_1/refreshBtn')
  wait_for(function() return seen('MsgBox_Task/refresh_OK_Btn') end, 10)
  wait(0.5)
  tap('MsgBox_Task/refresh_OK_Btn')
  wait_for(function() return day.task_refreshNumber == count end, 10)
  wait(0.8)
  check(ids() ~= before and #day.taskList == 3, 'the task has stayed')
end

local told = 0
Replace(TopPlayerInfoView, 'ShowDailyTaskTip', function(bar)
  told = told + 1
  Original(bar, 'ShowDailyTaskTip')
end)
enter_shop()
order('level 8', 'gold 50000')
take_news()
-- So that the hours below lie in one day.
later(kDay - now() % kDay + 60, function() return now() % kDay < 3600 end)

-- ---- Two are replaced, more are after some hours
open()
tap(box(4).boxBtn:GetNode())
wait_for('CommonTips')
wait(0.8)
picture('box')
tap('CommonTips/bgBtn')
wait(0.8)
check(#day.taskList == 3 and day.task_refreshNumber == 2, 'the day does not begin with three tasks')
replace(1)
picture('begin')
replace(0)
tap('TaskPanel/task_1/refreshBtn')
wait_for(function() return seen('MsgBox_Task/cd_OK_Btn') end, 10)
wait(0.5)
picture('wait')
tap('MsgBox_Task/cd_OK_Btn')
later(kReplacement, function() return day.task_refreshNumber == 2 end)

-- ---- Three claims, three boxes
finish_all()
wait_for(function() return told == 3 end, 20)
picture('done')
for i = 1, 3 do claim(i == 1) end
check(day.task_nextTime > 0, 'nothing tells of the next task')
picture('boxes')
for id = 1, 3 do take_box(id) end
later(kPause, function() return #day.taskList == 3 end)
finish_all()
-- Two taps in a row: the second answer comes while the first task still leaves.
for i = 1, 2 do
  EventController.inst():TriggerEvent_Lua1(GameEventType.TaskEvent.TASK_REWARD_DATALIST, day.taskList[i].taskId)
end
wait_for(function() return #day.taskList == 1 end, 10)
wait(2.5)
take_news()
local above
for _, row in ipairs(require('Windows').Get(TaskPanelView).contentPane.taskItems) do
  local place = row:GetNode():Position()
  check(not above or place.y < above.y - 1 and math.abs(place.x - above.x) < 1, 'two tasks lie on each other')
  above = place
end
take_box(4)
picture('all')

-- ---- Midnight
local left = ids()
later(kDay - now() % kDay + 60, function() return day.task_activePoint == 0 end)
check(#day.taskList == 3 and ids():find(left, 1, true), left .. ' has become ' .. ids())
check(box(1)._data.state == 0 and box(4)._data.state == 0, 'a box is open already')
picture('midnight')
