-- Heroes free a house of the ruins and lose in the next, with a server that refuses every third change; the game ends in
-- the middle of a fight. Play it twice with one --data: the second time all is as that fight has left it.
-- server: {"takesCommands": true, "refusedOneIn": 3}
local heroes, bag, network = RoleDataProxy.inst(), ItemBagProxy.inst(), NetworkEvent.inst()
local player, ruins = UserDataProxy.inst(), RuinsDataProxy.inst()
local kKey = 60002

local function picture(name, both)
  wait(0.8)
  shot('build/shots/ruins_' .. name .. '.png')
  if not both then return end
  turn()
  wait(1.2)
  shot('build/shots/ruins_' .. name .. '_wide.png')
  turn()
  wait(1.2)
end
local function on_map(house)
  reach(kGameState.Ruins)
  wait_for(function() return seen('RuinsUI/homeBtn') and ruins.house == (house or ruins.house) and ruins.house > 0 end)
  wait(1)
end
local function to_ruins(house, hasNews)
  reach(kGameState.Town)
  wait_for(function() return seen('CityUI/ruinsBtn') end)
  wait(1)
  tap('CityUI/ruinsBtn')
  if hasNews then
    wait_for(function() return seen('RuinsFinishUI/continueBtn') end)
    wait(0.8)
    tap('RuinsFinishUI/continueBtn')
  end
  on_map(house)
end
local function fallen()
  local count = 0
  for _, hero in ipairs(ruins.heroes) do count = count + (hero:isIdle() and 0 or 1) end
  return count
end
-- Opens the house and chooses so many of those who can go.
local function prepare(count)
  tap('houses/' .. ruins.house)
  wait_for('RuinsHouseUI')
  wait(0.8)
  for place, hero in ipairs(ruins.heroes) do
    if hero:isIdle() and find('RuinsHouseUI/' .. hero.uid .. '/chosenObj'):IsActive() ~= (place <= count) then
      tap('RuinsHouseUI/' .. hero.uid)
      wait(0.2)
    end
  end
  wait(1)
end
local function fight(isTurning)
  insist('fight', function() return ruins.isFightNews end, function()
    for _ = 1, 2 do  -- a second tap sends nobody twice
      if seen('RuinsHouseUI/fightBtn') then tap('RuinsHouseUI/fightBtn') end
    end
  end)
  if isTurning then turn() end
  reach(kGameState.Battle)
  wait_for(function() return seen('CombatUI/exitBtn') end, 60)
end
local function to_the_end()
  tap('CombatUI/exitBtn')
  wait_for(function() return seen('RuinsFinishUI/continueBtn') end, 60)
end
local function set_heroes(level)
  insist('heroes', function()
    for _, hero in ipairs(heroes.HeroList) do
      if hero.level ~= level then return false end
    end
    return true
  end, command('heroes ' .. level))
end

enter_shop()
if bag:resItemCount(kKey) > 0 then
  tap('mainUI/cityBtn')
  to_ruins(2)
  picture('again')
  check(fallen() == #ruins.heroes, 'somebody has been healed')
  check(bag:resItemCount(kKey) == 1, 'the prize is another')
  return print('still the same')
end

insist('gems', function() return player.playerData.gem >= 9000 end, command('gem 9000'))
rise(15)
hire(5)
set_heroes(40)
check(not seen('mainUI/refugeBtn'), 'a button leads to nowhere')
tap('mainUI/cityBtn')
to_ruins(1)
picture('map', true)
check(not find('houses/2'):IsActive(), 'a house beyond the next one is shown')
wait_for(function() return not find('mist/1'):IsActive() end, 5)
check(find('mist/2'):IsActive(), 'no mist hides what is closed')
for _, place in ipairs(find('houses/1/held/places'):Children()) do
  check(#place:Children() == 1, 'the house has a guard too few or too many')
end

-- ---- The first house
prepare(5)
picture('house', true)
local first = ruins.party[1]
drag('RuinsHouseUI/place1/selfBtn', -232, -410, 0.5)
picture('dragged')
check(ruins.party[1] ~= first and ruins.party[3] == first, 'nobody changes places')
fight()
wait(4)
picture('fight', true)
to_the_end()
picture('won', true)
check(bag:resItemCount(kKey) == 1, 'there is no prize')
tap('RuinsFinishUI/continueBtn')
on_map(2)
picture('second')

-- ---- The second one is too strong
tap('RuinsUI/homeBtn')
reach(kGameState.Town)
network:OnSuccess(11720, ruins.fight)  -- an answer that comes late starts no fight here
set_heroes(3)
check(ManagerBinder.inst().mGameState == kGameState.Town, 'the fight begins in the town')
turn()  -- what comes from the server meets a window on its way to its other layout
to_ruins(2, true)
turn()
wait(1.2)
local monsters = ruins.monsters
prepare(4)
fight(true)
to_the_end()
turn()
picture('lost', true)
tap('RuinsFinishUI/continueBtn')
on_map(2)
check(fallen() == 4 and ruins.monsters <= monsters, 'nobody has fallen')
picture('wounded')

-- ---- The last one goes alone, and the game ends
prepare(5)
picture('alone')
fight()
wait(2)
