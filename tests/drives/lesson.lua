-- Who opens the game for the first time and only follows the finger is free after the lesson, and has level 2.
-- server: {"givesCharacters": false}
local kLastWords = 2001  -- they come after the new level
learn(function(step)
  wait(2)
  shot(('build/shots/lesson_%d.png'):format(step))
  if step ~= kLastWords then return end
  wait_for('PlayerUpUI', 10)
  wait(1)
  check(seen('PlayerUpUI/continueBtn'), 'the new level takes no finger')
  take_news()
  check(not seen('mainUI/makeBtn'), 'a window can be opened before the last words')
end, 240)
shot('build/shots/lesson_over.png')
