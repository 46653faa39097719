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

-- A task of the day is done: said once.
local told = {}
local function checkDay()
  local tasks, done = UserDataProxy.inst():taskList(), {}
  for i = 1, #tasks do
    local id = tasks[i].taskId
    if tasks[i].taskState == 1 then
      done[id] = true
      if not told[id] then
        local news = PopUIInfoBase()
        news.type = ReceiveInfoUIType.DailyTaskTip
        events:TriggerEvent_Lua1(GameEventType.ReceiveEvent.NEWITEM_MSG, news)
      end
    end
  end
  told = done
end
Events.On('Check_DailyTaskTip', checkDay)
Replace(TopPlayerInfoView, 'TaskContentChange', checkDay)
Events.OnLeave(function() told = {} end)
