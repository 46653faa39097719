-- Fingers are quicker than eyes: no tap pays for what has just come, and none answers a question that came up under it.
local events, network = EventController.inst(), NetworkEvent.inst()
local user, heroes, bag = UserDataProxy.inst(), RoleDataProxy.inst(), ItemBagProxy.inst()
local Role, Windows = GameEventType.RoleEvent, require 'Windows'
enter_shop()
order('level 30', 'gold 900000', 'gem 90000', 'energy 500', 'town 2000 20', 'item 100003 9', 'item 160001 9', 'item 100501 20',
      'equip 201021 3', 'item 150002 2')
hire(1)
local hero = heroes.HeroList[1].uid

-- Each request that pays for something, and how many there were. None reaches the server, so that nothing changes; the
-- network keeps no second one back either.
local paid = {}
Replace(NetworkEvent, 'SendRequest', function(self, request)
  local count = paid[request:GetCMD()]
  if not count then return Original(self, 'SendRequest', request) end
  paid[request:GetCMD()] = count + 1
end)
Replace(NetworkEvent, 'StartWaiting', function() return true end)

-- Opens a window and taps twice at once, later twice again: then `times` are paid.
local function try(button, request, times, open)
  Windows.BackToMain()
  wait(1)
  paid[request.wCmd] = 0
  open()
  wait_for(function() return seen(button) end, 10)
  tap_twice(button)
  check(paid[request.wCmd] == 0, button .. ' pays as it comes')
  wait(1)
  if not seen(button) then open() wait(1) end
  tap_twice(button)
  check(paid[request.wCmd] == times, button .. ' pays ' .. paid[request.wCmd] .. ' times')
  paid[request.wCmd] = nil
end

local function at(event, ...) return trigger_later(event, ...) end
local kCard, kSword = 100003, 201020
for _, case in ipairs{
  {'RoleBuySlotUI/goldBtn', Request_Hero_FieldUnlock, 1, at(Role.BUYSLOT_SHOWUI, heroes.heroFieldCount)},
  {'RoleBuySlotUI/gemBtn', Request_Hero_FieldUnlock, 0, at(Role.BUYSLOT_SHOWUI, heroes.heroFieldCount)},
} do try(table.unpack(case)) end
