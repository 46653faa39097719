-- What a letter brings counts at once, while its window is read; however that closes, the next one can come: taken,
-- turned, with the network gone, by a change of the scene, by a new login.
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
local function get(how)
  local before = gold()
  order('letter 1', 'letter 6')  -- gems and gold
  wait_for(function()
    local open = 0
    for _, mail in ipairs(mails:GetAllEmailDatas()) do open = open + (mail:IsOpen() and 1 or 0) end
    return open >= 2
  end, 20)
  events:TriggerEvent(GameEventType.EmailEvent.EMAIL_REQUEST_ALLREAD)
  wait_for(function() return seen(kTake) end, 20)
  check(gold() > before, how .. ': the letters brought nothing')
  counts(how)
end

enter_shop()
get('taken')
picture_both_ways('rewards')
tap(kTake)

get('turned')
turn()
wait(1)
tap(kTake)
wait(0.2)
turn()

get('lost')
lose(function() tap(kTake) end)

get('left')
HotfixBridge.inst():ChangeState(StateTransition{state = kGameState.Town, loading = true})
reach(kGameState.Town)
wait(2)
take_news()

get('login')
events:TriggerEvent(GameEventType.GAME_RESTART)
reach(kGameState.Login)
wait(1)
tap('GameLogin/loginBtn')
reach(kGameState.Shop)
get('after it')
