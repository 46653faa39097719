-- Gives pop-ups their turn. The client asks for one by the name of an event and hears that event, with what it gave
-- along, as soon as no change of the game's state is under way and no fight is shown. Rewards keep their turn until all
-- have been seen.
local Events = require 'Events'

local kRewards = GameEventType.ReceiveEvent.NEWITEM_MSG_REALY
local waiting = {}
local isTaken = false

Events.On('EventSystem_AddEvent', function(name, values)
  -- They only ask when they have no turn, even if the end of the last one was never told.
  if name == kRewards then isTaken = false end
  waiting[#waiting + 1] = {name = name, values = values}
end)
Events.On('EventSystem_EventEnd', function() isTaken = false end)
-- What waits belongs to the player who leaves.
Events.On('StateBegins', function(_, wanted)
  if wanted == kGameState.Login then waiting, isTaken = {}, false end
end)

return function()
  local binder = ManagerBinder.inst()
  if #waiting == 0 or isTaken or binder.stateIsChanging then return end
  if binder.mGameState == kGameState.Battle and CombatSystem.IsPlaying() then return end
  local turn = table.remove(waiting, 1)
  if turn.name == kRewards then
    isTaken = true
    EventController.inst():TriggerEvent_Lua1(turn.name, turn.values)
  else
    Events.Send(turn.name, turn.values)
  end
end
