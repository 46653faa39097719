-- What the tasks leave to the scripts.
local Events = require 'Events'

-- The bar of the main line comes with the screens that it belongs to.
Events.On('View_OnShow', function(viewId)
  if viewId == 'mainUI' or viewId == 'CityUI' then
    EventController.inst():TriggerEvent(GameEventType.MainlineTaskEvent.SHOWMAINLINEUI)
  end
end)

-- These keep their turn among the pop-ups until they have gone.
local events = EventController.inst()
for name, tip in pairs{Show_UnionTaskTip = GameEventType.TaskEvent.SHOWTIP_UNIONTASK,
                       Show_DailyTaskTip = GameEventType.TaskEvent.SHOWTIP_DAILYTASK} do
  Events.On(name, function()
    events:TriggerEvent(events:ContainsEvent(tip) and tip or GameEventType.ReceiveEvent.GO_ON)
  end)
end

-- A task of the day is done: said once, also when the player comes back before he has taken its reward.
local function checkDay()
  local tasks, store = UserDataProxy.inst().taskList, SaveManager.inst()
  for i = 1, #tasks do
    local key, isDone = 'told task ' .. tasks[i].taskId, tasks[i].taskState == 1
    local isTold = store:HasKey(key, true)
    if isDone and not isTold then
      store:SaveInt(key, 1, true)
      local news = PopUIInfoBase()
      news.type = ReceiveInfoUIType.DailyTaskTip
      events:TriggerEvent_Lua1(GameEventType.ReceiveEvent.NEWITEM_MSG, news)
    elseif isTold and not isDone then
      store:DeleteKey(key, true)
    end
  end
end
Events.On('Check_DailyTaskTip', checkDay)
Replace(TopPlayerInfoView, 'TaskContentChange', checkDay)
