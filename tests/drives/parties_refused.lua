-- Parties with a server that refuses every third change, and a network that goes away in the middle of it, while the
-- screen turns: whoever tries again gets on, and pays once.
-- server: {"takesCommands": true, "refusedOneIn": 3}
local heroes, store = RoleDataProxy.inst(), ExploreDataProxy.inst()
local player, network = UserDataProxy.inst(), NetworkEvent.inst()
local Explore = GameEventType.ExploreEvent

-- What costs something is pressed twice.
local function buy(button)
  return function()
    for _ = 1, 2 do
      if seen(button) then tap(button) end
      wait(0.6)
    end
  end
end
local function offline(isLost, try)
  if not isLost then return try() end
  lose(try)
  wait(1)
end
local function party(slot) return store:GetSlotDataById(slot) end
local function open(event, window, ...)
  trigger(event, ...)
  wait_for(window)
  wait(0.8)
end

enter_shop()
insist('gems', function() return player.playerData.gem >= 5000 end, command('gem 5000'))
insist('gold', function() return player.playerData.gold >= 90000 end, command('gold 90000'))
rise(7)
hire(2)
tap('cityBtn')
reach(kGameState.Town)
wait(3)

-- ---- One more place, and one more area
local gems = player.playerData.gem
open(Explore.EXPLOREBUYSLOT_SHOWUI, 'BuyExploreSlotUI', 1)
insist('place', function() return party(2) end, buy('BuyExploreSlotUI/gemBtn'))
wait(1)
local price = FieldConfigManager.inst():GetFieldConfig(4, 2).diamond
check(gems - player.playerData.gem == price and not seen('BuyExploreSlotUI'), 'the place has another price')
local function state() return store:GetGroupDataByGroupId(2) and store:GetGroupDataByGroupId(2).groupData.groupState or 0 end
insist('area', function() return state() == 1 end, command('area 1 7'))
open(Explore.EXPLOREUNLOCK_SHOWUI, 'ExploreUnlockUI', 2)
insist('way', function() return state() == 2 end, buy('ExploreUnlockUI/goldBtn'))
wait(1)

-- ---- Away, home for gems, and into the fight; each time the network goes at another step
for lost = 1, 3 do
  open(Explore.EXPLOREPREPARE_SHOWUI, 'ExplorePrepareUI', 1, 0)
  insist('leave', function() return party(1):isExploring() or party(2):isExploring() end, function()
    offline(lost == 1, function()
      if seen('ExplorePrepareUI/exploreBtn') then tap('ExplorePrepareUI/exploreBtn') end
      wait(0.5)
      if seen('MsgBox/okBtn') then tap('MsgBox/okBtn') end  -- something is broken
      wait(2)
    end)
    turn()
    wait(0.3)
    turn()
  end)
  wait(1)
  check(not seen('ExplorePrepareUI'), 'the preparation stays')
  local slot = party(1):isIdle() and 2 or 1
  gems = player.playerData.gem
  price = DiamondCountUtils.GetExploreOrMakeEquipUpgradeDiamonds(party(slot).exploringRemainTime)
  wait_for(function() return seen('makeSlotListContent/' .. slot) end, 60)  -- the client may still look for the server
  tap('makeSlotListContent/' .. slot)
  wait_for('RoleAdventureUI')
  wait(0.8)
  insist('home', function() return not party(slot):isExploring() end, function()
    offline(lost == 2, buy('RoleAdventureUI/gemBtn'))
  end)
  insist('fight', function() return ManagerBinder.inst().mGameState == kGameState.Battle end, function()
    offline(lost == 3, function()
      if seen('makeSlotListContent/' .. slot) then tap('makeSlotListContent/' .. slot) end
    end)
  end)
  check(gems - player.playerData.gem <= price, 'they were called home twice')
  reach(kGameState.Battle)
  wait_for(function() return seen('CombatUI/exitBtn') end, 60)
  tap('CombatUI/exitBtn')
  local way
  wait_for(function()
    for _, button in ipairs{'HeroUpgradeComUI/confirmBtn', 'ExploreUpgradeUI/okBtn', 'RoleEquipDamagedUI/allIgnoreBtn'} do
      if seen(button) then tap(button) end
    end
    way = seen('ExploreCompleteUI/collectBtn') and 'collectBtn' or seen('ExploreCompleteUI/continueBtn') and 'continueBtn'
    return way
  end, 60)
  tap('ExploreCompleteUI/' .. way)
  wait(1)
  reach(kGameState.Town)
  wait(2)
  insist('rest', function() return #heroes:GetRestingStateHeroCount() == 0 end, function()
    network:SendRequest(Request_Hero_Recover{heroUid = 0, costType = 10002})
  end)
end
