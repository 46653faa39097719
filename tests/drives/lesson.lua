-- Who opens the game for the first time and only follows the finger is free after the lesson, and has level 2.
-- server: {"givesCharacters": false}
learn(function(step)
  wait(2)
  shot(('build/shots/lesson_%d.png'):format(step))
end, 240)
shot('build/shots/lesson_over.png')
