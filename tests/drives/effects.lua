-- Every effect, at four moments.
scene('tests/gallery/effects.json')
for i = 1, 4 do
  wait(0.17 * i - 0.07)
  shot('build/shots/effects_' .. i .. '.png')
end
