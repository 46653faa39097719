-- What a level opens gets a word, and a hand that leads to its door; once, and never by force.
-- server: {"givesCharacters": false, "takesCommands": true}
skip_lesson()
local kHand = 'GuideUI/fingerTrans/fingerRect'
local function isRunning() return GuideManager.inst().isInTriggerGuide end
local function listen(picture)
  wait_for(function() return seen('GuideUI/gFullDialog/bgNextBtn') end, 60)
  wait(1.5)
  shot('build/shots/guides_' .. picture .. '.png')
  for _ = 1, 4 do
    if seen('GuideUI/gFullDialog/bgNextBtn') then tap('GuideUI/gFullDialog/bgNextBtn') end
    wait(0.5)
  end
  wait_for(function() return find(kHand):IsActive() end, 5)
  shot('build/shots/guides_' .. picture .. '_door.png')
end
local function over()
  wait(1)
  check(not isRunning() and not find(kHand):IsActive(), 'the guide does not end')
end

order('level 5')
listen('wheel')
tap('mainUI/btn_welfare')
over()
require('Windows').BackToMain()

-- To the market the way leads through the town. The other one of that level is not wanted.
order('level 6')
listen('market')
tap('mainUI/cityBtn')
reach(kGameState.Town)
wait_for(function() return isRunning() and find(kHand):IsActive() end, 20)
wait(1.5)
shot('build/shots/guides_market_town.png')
tap('CityUI/marketBtn')
over()
require('Windows').BackToMain()
listen('clothes')
wait(16)
over()

-- Who comes back has heard them.
EventController.inst():TriggerEvent(GameEventType.GAME_RESTART)
reach(kGameState.Login)
wait(1)
tap('GameLogin/loginBtn')
reach(kGameState.Shop)
wait(8)
check(not isRunning(), 'he hears it again')
