-- Fights are replayed quickly, but for the very first one: there everything is new.
local Events = require 'Events'

local kSeen, kPlain, kQuick = 'seen a fight', 1, 3
local isFirst = false

Replace(CombatSystem, 'ToBattle', function(fight)
  Original(fight, 'ToBattle')
  isFirst = not SaveManager.inst():HasKey(kSeen, true)
  if not isFirst then return end
  fight:setPlaySpeed(kPlain)
  if fight.combatView then fight.combatView:ShowSpeed(false) end
end)

Events.On('StateBegins', function(state)
  if not isFirst or state == kGameState.Battle then return end
  isFirst = false
  -- Only now: whoever closed the game in the middle would stay at that pace.
  SaveManager.inst():SaveInt(kSeen, 1, true)
  EventController.inst():TriggerEvent_Lua1(GameEventType.CombatEvent.COMBAT_PLAYSPEED_CHANGE, kQuick)
end)
