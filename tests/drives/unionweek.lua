-- A player alone in his union: midnight brings new tasks and leaves him his own, Monday the week's result, funds and a crown.
local events, union = EventController.inst(), GameEventType.UnionEvent
local user = UserDataProxy.inst()
local function picture(name) shot('build/shots/union_week_' .. name .. '.png') end
local function uids()
  local open = {}
  for _, task in ipairs(user.UnionTaskList) do
    if task.data.state == 1 then open[task.data.taskUid] = true end
  end
  return open
end
local function take()
  events:TriggerEvent_Lua1(union.UNION_REQUEST_STARTUNIONTASK, (next(uids())))
  wait_for(function() return user.selfUnionTask end, 10)
end
local function do_task()
  local points = user.unionTaskPoint
  if not user.selfUnionTask then take() end
  order('task')
  events:TriggerEvent(union.UNION_REQUEST_TASKLIST)
  wait_for(function() return user.selfUnionTask.data.state == 3 end, 10)
  check(find('UnionMainUI/taskRedPoint'):IsActive(), 'nothing in the hall says that his task is done')
  events:TriggerEvent_Lua1(union.UNION_REQUEST_REWARDUNIONTASK, user.selfUnionTask.data.taskUid)
  wait_for(function() return user.unionTaskPoint > points and not user.selfUnionTask end, 10)
end

enter_shop()
order('level 20', 'gold 90000')
local kPrivate = 1
events:TriggerEvent_Lua1(union.UNION_REQUEST_CREATE, Request_createUnionClientData{
  unionName = 'The Hermit', enterSetting = kPrivate, enterLevel = 1})
reach(kGameState.Union)
wait_for(function() return #user.UnionTaskList > 0 end, 10)
wait_for(function() return seen('UnionMainUI/taskBtn') end, 20)
tap('UnionMainUI/taskBtn')
wait_for(function() return seen('UnionTaskUIView/taskList/takeBtn') end, 10)
wait(0.8)
picture('board')
for _ = 1, 3 do do_task() end
picture('renown')

-- ---- Midnight
take()
local old, own = uids(), user.selfUnionTask.data.taskUid
order('later ' .. user.unionTaskRefreshTime)
wait_for(function()
  local kept = false
  for uid in pairs(uids()) do kept = kept or old[uid] end
  return next(uids()) and not kept
end, 20)
check(user.selfUnionTask and user.selfUnionTask.data.taskUid == own, 'midnight has taken his task')
picture('midnight')
do_task()

-- ---- Monday
local kDay = 86400
events:TriggerEvent(union.UNION_REQUEST_SCIENCELIST)
wait(1)
local funds, crowns, now = user.Union_uCoin, user.playerData.unionTaskCrownCount, GameTimer.inst():serverNow()
local days = 7 - (now // kDay + 3) % 7
require('Windows').BackToMain()  -- the news wait until he has time for them
order(('later %d'):format((now // kDay + days) * kDay - now))
wait_for('UnionTaskResultUI', 30)
wait(0.8)
picture('result')
tap('UnionTaskResultUI/continueBtn')
wait_for(function() return seen('UnionTaskResetUI/closeBtn') end, 10)
wait(0.6)
tap('UnionTaskResetUI/closeBtn')
wait_for(function() return user.playerData.unionTaskCrownCount == crowns + 1 end, 10)
events:TriggerEvent(union.UNION_REQUEST_SCIENCELIST)
wait_for(function() return user.Union_uCoin > funds end, 10)
check(user.unionTaskPoint == 0, 'the old week goes on')
