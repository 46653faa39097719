-- Who does anything but what the finger says, and does not want to skip it either, arrives all the same.
-- server: {"givesCharacters": false}
local guide = GuideDataProxy.inst().CurInfo
local size = Vec2{x = 1080, y = 1920}
math.randomseed(7)
local function skips(place)
  if not seen('GuideUI/skipBtn') then return false end
  local button = Driver.PlaceOf(find('GuideUI/skipBtn'))
  return math.abs(place.x - button.x) < 130 and math.abs(place.y - button.y) < 60
end
local kArrives = 101
local kServes = 1901  -- nobody keeps him from furnishing his shop instead
learn(function(step)
  if step == kArrives then  -- the camera still comes from the street
    wait(3)
    turn()
    wait(1)
    turn()
  end
  if step == kServes then
    wait_for(function()
      take_news()  -- a sword that came out better than usual
      return seen('mainUI/btn_design')
    end, 20)
    tap('mainUI/btn_design')
    return wait(2)
  end
  for _ = 1, 12 do
    local place = Vec2{x = math.random(20, size.x - 20), y = math.random(20, size.y - 20)}
    if not skips(place) then
      Driver.Touch(0, place)
      frames(2)
      Driver.Touch(3, place)
    end
    wait(0.6)  -- ten quick taps skip it too
    if guide.isAllOver then return end
  end
end, 600)
