-- Gives pop-ups their turn: rewards, level-ups, news. The client asks for one by the name of an event and hears
-- that event, with what it gave along, as soon as no change of the game's state is under way.
local Events = require 'Events'

local waiting = {}

Events.On('EventSystem_AddEvent', function(name, values)
  waiting[#waiting + 1] = {name = name, values = values}
end)

return function()
  if #waiting == 0 or ManagerBinder.inst().stateIsChanging then return end
  local turn = table.remove(waiting, 1)
  Events.Send(turn.name, turn.values)
  if turn.name == GameEventType.ReceiveEvent.NEWITEM_MSG_REALY then
    EventController.inst():TriggerEvent_Lua1(turn.name, turn.values)
  end
end
