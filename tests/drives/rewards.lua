-- What a letter brings counts once the player has read it, however the window closes: taken, turned, with the network
-- gone, by a change of the scene, by a new login, and at the second time after the game was ended under it.
-- server: {"takesCommands": true}
local Windows = require 'Windows'
local player, mails, events = UserDataProxy.inst(), EmailDataProxy.inst(), EventController.inst()
local kGold = 1
local kTake = 'CommonGetReward/confirmBtn'
local function shown() return Windows.Get(TopPlayerInfoView):getCurVal(kGold) end
local function gold() return player.playerData.gold end
local function counts(how)
  wait(3)
  check(shown() == gold(), ('%s: he has %d, the bar says %d'):format(how, gold(), shown()))
end
-- Until they are listed; gives what he had.
local function get(how)
  local before = gold()
  counts(how .. ', before')
  order('letter 1', 'letter 6')  -- gems and gold
  wait_for(function()
    local open = 0
    for _, mail in ipairs(mails:GetAllEmailDatas()) do open = open + (mail:IsOpen() and 1 or 0) end
    return open >= 2
  end, 20)
  events:TriggerEvent(GameEventType.EmailEvent.EMAIL_REQUEST_ALLREAD)
  wait_for(function() return seen(kTake) end, 20)
  check(gold() > before and shown() == before, how .. ': it is counted before it has been seen')
  return before
end

enter_shop()
if SaveManager.inst():HasKey('ended') then
  check(gold() == SaveManager.inst():GetInt('ended'), 'what waited is gone')
  counts('ended')
  return
end
get('taken')
wait(1)
picture_both_ways('rewards')
tap(kTake)
wait(0.8)
shot('build/shots/rewards_fly.png')
counts('taken')

get('turned')
turn()
wait(1)
tap(kTake)
wait(0.2)
turn()
counts('turned')

get('lost')
lose(function() tap(kTake) end)
counts('lost')

get('left')
HotfixBridge.inst():ChangeState(StateTransition{state = kGameState.Town, loading = true})
reach(kGameState.Town)
wait(2)
take_news()
counts('left')

get('login')
events:TriggerEvent(GameEventType.GAME_RESTART)
reach(kGameState.Login)
wait(1)
tap('GameLogin/loginBtn')
reach(kGameState.Shop)
counts('login')

get('ended')
SaveManager.inst():SaveInt('ended', gold())
