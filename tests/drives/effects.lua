-- Every effect, at four moments.
wait(3)  -- the game has opened its own windows
scene('tests/gallery/effects.json')
for i = 1, 4 do
  wait(0.17 * i - 0.07)
  shot('build/shots/effects_' .. i .. '.png')
end
