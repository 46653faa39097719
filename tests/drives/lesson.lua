-- Who opens the game for the first time and only follows the finger is free after the lesson, and has level 2.
-- server: {"givesCharacters": false}
local kLastWords = 2001  -- they come after the new level
local kWorkbench, kDrawing = 601, 602
learn(function(step)
  -- News wait until the screen is bright again.
  if step == kWorkbench then
    local find = queueItem{type = ReceiveInfoUIType.GetItem, itemid = 100001, count = 1}
    EventController.inst():TriggerEvent_Lua1(GameEventType.ReceiveEvent.NEWITEM_MSG, find)
  end
  wait(2)
  if step == kWorkbench or step == kDrawing then check(not seen('ReceiveAwardUI/okBtn'), 'news lie in the dark') end
  shot(('build/shots/lesson_%d.png'):format(step))
  if step ~= kLastWords then return end
  wait_for('PlayerUpUI', 10)
  wait(1)
  check(seen('PlayerUpUI/continueBtn'), 'the new level takes no finger')
  take_news()
  check(not seen('mainUI/makeBtn'), 'a window can be opened before the last words')
end, 240)
shot('build/shots/lesson_over.png')
