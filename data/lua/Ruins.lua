-- The ruins: from the map into a house, into the fight, and back to the map.
local Events = require 'Events'
local Windows = require 'Windows'

local store = RuinsDataProxy.inst

-- Other activities have houses, parties and fights of the same kind.
local function isHere() return ManagerBinder.inst().mGameState == kGameState.Ruins end

Events.On('ClickEvent_House', function(house)
  if not isHere() or house ~= store().house then return end
  NetworkEvent.inst():SendRequest(Request_Activity_Data())  -- somebody may have rested meanwhile
  Windows.Open(RuinsHouseView)
end)
Events.On('Ruins_RemoveHeroCom', function(_, place)
  if isHere() then Windows.Get(RuinsHouseView, true):Remove(place) end
end)
Events.On('Ruins_SortAllHero', function()
  if isHere() then Windows.Get(RuinsHouseView, true):PartyChanged() end
end)
Events.On('OpenUI_RuinsFinishUI', function()
  -- The map asks too, also when it is turned on the way into the fight.
  if store().isFightNews and not CombatSystem.IsPlaying() then Windows.Open(RuinsFinishView) end
end)

-- What the fight's screen shows of the house: its boss, all its monsters, those that are left before the fight, and the
-- way through its waves.
Events.On('GetRuinsBattleData', function()
  local fight, journey = store().fight, store().fightJourney
  if not store().isFightNews or not fight or not journey then return end
  return {triggerType = journey.boss_id, triggerCondition = fight.totalCount, triggerVal = store().monstersBefore,
          position = table.concat({fight.startWaveId, store().kWaves, fight.enemyWaveId, fight.remainCount}, '/')}
end)
