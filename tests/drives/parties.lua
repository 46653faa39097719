-- Heroes leave for the woods: one party is called home with gems and brings what it was sent for, one loses, and one comes
-- home while the game is closed. Run it twice with one --data: the second time that party waits to be collected.
local events, bag = EventController.inst(), ItemBagProxy.inst()
local heroes, store = RoleDataProxy.inst(), ExploreDataProxy.inst()
local Explore = GameEventType.ExploreEvent
local kFangs, kMercenary, kHunter, kBoots = 40101, 181001, 181002, 120001

enter_shop()
local function picture(name, both)
  wait(0.8)
  shot('build/shots/parties_' .. name .. '.png')
  if not both then return end
  turn()
  wait(1)
  shot('build/shots/parties_' .. name .. '_wide.png')
  turn()
  wait(1)
end
local function send(class, fields)
  local request = class()
  for name, value in pairs(fields) do request[name] = value end
  NetworkEvent.inst():SendRequest(request)
  wait(0.5)
end
local function close(window)
  tap(window .. '/closeBtn')
  wait(0.6)
end
local function party(slot) return store:GetSlotDataById(slot or 1) end
-- News and new levels have windows of their own.
local function read_until(path, seconds)
  wait_for(function()
    for _, way in ipairs{'HeroUpgradeComUI/confirmBtn', 'ExploreUpgradeUI/okBtn', 'GetHeroPanel/okBtn',
                         'PlayerUpUI/continueBtn', 'RoleEquipDamagedUI/allIgnoreBtn'} do
      if seen(way) and way ~= path then
        picture('news_' .. way:match('^%a+'))
        if seen(way) then tap(way) end
        wait(0.8)
      end
    end
    return seen(path)
  end, seconds or 20)
end
local function enter_town()
  tap('cityBtn')
  reach(kGameState.Town)
  wait(3)
end
local kOnStrip = 'makeSlotListContent/1'

if #heroes.HeroList > 0 then
  wait_for(function() return party() and party():isFinished() end, 300)
  local fangs, gold = bag:resItemCount(kFangs), UserDataProxy.inst().playerData.gold
  enter_town()
  picture('waiting')
  tap(kOnStrip)
  read_until('ExploreCompleteUI/collectBtn', 60)
  picture('later')
  tap('collectBtn')
  -- What the store has no room for becomes gold.
  wait_for(function() return bag:resItemCount(kFangs) > fangs or UserDataProxy.inst().playerData.gold > gold end, 5)
  check(party():isIdle(), 'the place is still taken')
  return print('they were home')
end

order('level 7', 'gold 900000', 'gem 9000', 'item ' .. kMercenary .. ' 2', 'item ' .. kHunter .. ' 1', 'item ' .. kBoots .. ' 2')
for _ = 1, 2 do send(Request_Hero_FieldUnlock, {useGem = 1}) end
for _, contract in ipairs{kMercenary, kMercenary, kHunter} do
  send(Request_Hero_UseItem, {itemId = contract, heroId = 0})
  wait_for('GetHeroPanel')
  wait(0.8)
  tap('GetHeroPanel/okBtn')
  wait(0.8)
end
check(#heroes.HeroList == 3, 'somebody is missing')
local function hero(place) return heroes.HeroList[place] end

-- ---- The first party
enter_town()
tap('exploreBtn')
wait_for('ExplorePanelUI')
picture('areas', true)
local function show_boss(state, left)
  store:AddExploreData(ExploreGroupData{groupId = 1, level = 12, bossExploreState = state, bossRemainTime = left,
                                        groupState = 2}, false)
  events:TriggerEvent(Explore.EXPLORE_SHOWUI)
  wait(0.5)
end
show_boss(3, 5000)
check(seen('stateTime'), 'nothing says how long the boss rests')
show_boss(1, 0)
check(not seen('stateTime'), 'the boss is back, and still says how long he rests')
events:TriggerEvent(Explore.REQUEST_EXPLOREGROUPDATA)
wait(1)
tap('area/upgradeBtn')
wait_for('ExploreInfoUI')
picture('levels', true)
close('ExploreInfoUI')
tap(tostring(kFangs) .. '/selfBtn')
wait_for('ExplorePrepareUI')
picture('party', true)
local function help_of_guild(seconds)
  local guild, kFasterWays = UserDataProxy.inst(), 13
  guild:setUnionSciendceSkillData(OneUnionScienceSkillData{type = kFasterWays, level = 5, time = seconds})
  guild:onScienceSkillDataChanged()
  return find('ExplorePrepareUI/timeText'):Get('Text').text
end
check(help_of_guild(3600) ~= help_of_guild(0), 'they seem as fast as before the help of their guild was over')
tap('place1/selfBtn')  -- he stays at home after all
wait(0.5)
picture('party_less')
tap('place1/selfBtn')
wait_for('ExploreSelectHeroUI')
picture('choice', true)
local chosen = heroes:GetNotFightingStateHeroList()[1].uid
tap(chosen .. '/infoBtn')
wait_for('RoleHeroInfoPanel')
wait(0.8)
events:TriggerEvent(GameEventType.RoleEvent.RESPONSE_EXPLORESHIFTIN)  -- somebody has rested
check(not find('ExploreSelectHeroUI'):IsActive(), 'the choice comes back behind the window over it')
close('RoleHeroInfoPanel')
tap(chosen .. '/selfBtn')
wait(1)
tap('useItemBtn')
wait_for('ExploreUseItemUI')
picture('boosts', true)
tap(tostring(kBoots) .. '/selfBtn')
wait(0.8)
tap('rightBtn')
picture('closed')
tap('leftBtn')
wait(0.8)
turn()  -- who has been chosen stays chosen
wait(1)
turn()
wait(1)
tap('ExplorePrepareUI/exploreBtn')
wait(0.6)
picture('off')
wait_for(function() return party():isExploring() end, 10)
check(not hero(1):isIdle(), 'he is still at home')

-- ---- On the way, and home for gems
wait(1)
picture('strip', true)
tap(kOnStrip)
wait_for('RoleAdventureUI')
picture('away', true)
events:TriggerEvent_Lua1(Explore.RESPONSE_SETADVENTUREDATA, 9)  -- others are home
check(seen('RoleAdventureUI/gemBtn'), 'their return takes this party away')
local gems, fangs = UserDataProxy.inst().playerData.gem, bag:resItemCount(kFangs)
tap('RoleAdventureUI/gemBtn')
wait(0.6)
tap('RoleAdventureUI/gemBtn')
read_until('ExploreCompleteUI/panel', 60)
picture('home')
read_until('ExploreCompleteUI/awardsObj')
turn()  -- in the middle of it
wait(1)
turn()
read_until('ExploreCompleteUI/collectBtn')
picture('finds', true)
tap('ExploreCompleteUI/collectBtn')
wait(1)
reach(kGameState.Town)
wait(3)
check(UserDataProxy.inst().playerData.gem < gems, 'that was free')
check(bag:resItemCount(kFangs) > fangs, 'they have brought nothing')

-- ---- Another one dares too much
local function leave(difficulty, asks)
  send(Request_Hero_Recover, {heroUid = 0, costType = 10002})
  events:TriggerEvent_Lua2(Explore.EXPLOREPREPARE_SHOWUI, 1, 0)
  wait_for('ExplorePrepareUI')
  wait(1)
  for _ = 2, difficulty do tap('rightBtn') end
  if difficulty > 1 then picture('hard') end
  tap('ExplorePrepareUI/exploreBtn')
  wait(0.8)
  if asks then
    picture('asks')
    check(seen('MsgBox/okBtn'), 'nobody speaks of the broken sword')
    tap('MsgBox/cancleBtn')  -- the way to its repair
    wait_for('RoleEquipDamagedInfoUI')
    wait(0.8)
    while seen('RoleEquipDamagedInfoUI/discardBtn') do
      tap('RoleEquipDamagedInfoUI/discardBtn')
      wait(0.8)
    end
    tap('ExplorePrepareUI/exploreBtn')
    wait(0.8)
  end
  for _ = 1, 2 do  -- the store may be full, too
    if seen('MsgBox/okBtn') then tap('MsgBox/okBtn') end
    wait(0.8)
  end
  wait_for(function() return party():isExploring() end, 10)
  wait(0.8)
end
order('area 1 12')
leave(3)
order('home 1')
wait_for(function() return party():isFinished() end, 10)
picture('ready')
events:TriggerEvent_Lua2(Explore.EXPLOREPREPARE_SHOWUI, 1, 0)  -- whoever is back is not free before his finds are seen
wait_for('ExplorePrepareUI')
wait(1)
tap('place1/selfBtn')
wait_for('ExploreSelectHeroUI')
picture('back', true)
tap('ExploreSelectHeroUI/homeBtn')
wait_for(function() return party():isIdle() end, 10)
if seen('shopBtn') then tap('shopBtn') end  -- too late: what came of it is shown first
read_until('ExploreCompleteUI/continueBtn', 60)
picture('lost', true)
tap('continueBtn')
wait(1)
reach(kGameState.Town)
wait(3)
check(party():isIdle() and #heroes:GetRestingStateHeroCount() > 0, 'nobody rests')

-- ---- The last one comes home while nobody looks
for _, one in ipairs(heroes.HeroList) do order('break ' .. one.uid) end
leave(1, true)
order('home 6')
