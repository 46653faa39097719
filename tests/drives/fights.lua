-- Fights as the server reports them: one is watched to its end while the screen turns, one is left early. Both lead
-- back.
local binder, network = ManagerBinder.inst(), NetworkEvent.inst()

local function isIn(state) return binder.mGameState == state and not binder.stateIsChanging end
local function seen(path)
  local node = find(path)
  return node and node:IsActive()
end
local function fight(command)
  local request = Request_Gm_Command()
  request.command = 'fight ' .. command
  network:SendRequest(request)
  wait_for(function() return isIn(kGameState.Battle) end, 60)
  wait_for(function() return seen('CombatUI/exitBtn') end, 60)
  wait(0.5)
end
local function shots(name)
  shot('build/shots/fight_' .. name .. '.png')
  turn()
  wait(0.3)
  shot('build/shots/fight_' .. name .. '_wide.png')
  turn()
end

reach(kGameState.Shop)
GuideDataProxy.inst():setGuideData(GuideDataProxy.kFinished)
wait_for(function() return IndoorMap.inst() and IndoorMap.inst().isInit end, 60)
wait(2)

-- ---- To the end, with a turn in the middle
fight('823 3001 2007 3002 3003 2006')
check(not seen('TopPlayerInfoPanel/counters'), 'the counters lie over the fight')
local round = find('CombatUI/roundText'):Get('Text')
wait_for(function() return round.text:match('^3/') end, 60)
shots('tower')
check(round.text:match('^[3-9]/'), 'the fight began anew when the screen turned')
wait_for(function() return isIn(kGameState.Shop) end, 240)
wait_for(function() return IndoorMap.inst() and IndoorMap.inst().isInit end, 60)
check(not seen('CombatUI'), 'the fight is over, its screen is not')

-- ---- Out of it early
fight('613 1001 1004 1002 1003 1006')
tap('CombatUI/speedUpBtn')
check(seen('CombatUI/speed_x1_Obj'), 'the pace does not change')
tap('CombatUI/speedUpBtn')
wait(3)
shots('volcano')
-- A script's error holds nobody there.
Replace(CombatSystem, 'updateUICard', function() error('a mistake') end)
wait(3)
tap('CombatUI/exitBtn')
wait_for(function() return isIn(kGameState.Shop) end, 60)
wait_for(function() return IndoorMap.inst() and IndoorMap.inst().isInit end, 60)
