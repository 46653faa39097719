-- Who only follows the finger is free after the first lesson, and has level 2.
local guide = GuideDataProxy.inst():CurInfo()
local kHand = 'GuideUI/fingerTrans/fingerRect'

-- Drives begin behind the lesson.
enter_shop()
order('lesson')
EventController.inst():TriggerEvent(GameEventType.GAME_RESTART)
reach(kGameState.Login)
wait(1)
tap('GameLogin/loginBtn')
reach(kGameState.Shop)
check(not guide.isAllOver, 'there is no lesson')

-- Where the hand points, a finger goes; texts and cards have a button of their own.
local function follow()
  for _, way in ipairs{'GuideUI/gFullDialog/bgNextBtn', 'GuideUI/gUnlockWorker/panel/content/continueBtn', 'PlayerUpUI/continueBtn'} do
    if seen(way) then return tap(way) end
  end
  local hand = find(kHand)
  if not hand or not hand:IsActive() then return end
  local place = Driver.PlaceOf(hand)
  Driver.Touch(0, place)
  frames(2)
  Driver.Touch(3, place)
end

local shown, begun = 0, Driver.Now()
wait_for(function() return find('GuideUI') end, 30)
while not guide.isAllOver do
  local step = guide.m_curCfg and guide.m_curCfg.id or 0
  if step ~= shown then
    shown = step
    wait(2)
    shot(('build/shots/lesson_%d.png'):format(step))
  end
  follow()
  wait(1)
  check(Driver.Now() - begun < 200, 'the lesson takes too long; it is at ' .. step)
end
wait(3)
shot('build/shots/lesson_over.png')
check(UserDataProxy.inst().playerData.level >= 2, 'he has no level')
check(not find('GuideUI') or not find('GuideUI'):IsActive(), 'the lesson stays')
check(not IndoorMap.inst().indoorMask:ActiveSelf(), 'the shop takes no finger')
