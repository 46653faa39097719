-- The ruins: from the map into a house, into the fight, and back to the map.
local Events = require 'Events'
local Windows = require 'Windows'

local store = RuinsDataProxy.inst

Events.On('ClickEvent_House', function(house)
  if house ~= store().house then return end
  NetworkEvent.inst():SendRequest(Request_Activity_Data())  -- somebody may have rested meanwhile
  Windows.Open(RuinsHouseView)
end)
Events.On('Ruins_RemoveHeroCom', function(_, place) Windows.Get(RuinsHouseView, true):Remove(place) end)
Events.On('Ruins_SortAllHero', function() Windows.Get(RuinsHouseView, true):PartyChanged() end)
Events.On('OpenUI_RuinsFinishUI', function() Windows.Open(RuinsFinishView) end)

-- What the fight's screen shows of the house: its boss, all its monsters, those that are left before the fight, and the
-- way through its waves.
Events.On('GetRuinsBattleData', function()
  local fight, journey = store().fight, store().fightJourney
  if not fight or not journey then return end
  return {triggerType = journey.boss_id, triggerCondition = fight.totalCount, triggerVal = store().monstersBefore,
          position = table.concat({fight.startWaveId, store().kWaves, fight.enemyWaveId, fight.remainCount}, '/')}
end)
