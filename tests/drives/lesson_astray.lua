-- Who does anything but what the finger says arrives all the same.
-- server: {"givesCharacters": false}
local guide = GuideDataProxy.inst():CurInfo()
local size = Vec2{x = 1080, y = 1920}
math.randomseed(7)
learn(function()
  for _ = 1, 12 do
    local place = Vec2{x = math.random(20, size.x - 20), y = math.random(20, size.y - 20)}
    Driver.Touch(0, place)
    frames(2)
    Driver.Touch(3, place)
    wait(0.3)
    if guide.isAllOver then return end
  end
end, 600)
