-- The player founds a union, researches and has a skill running, and leaves. Residents take him in: he meets them in their
-- hall, they help with his extension and he with theirs.
local union = GameEventType.UnionEvent
local user, network = UserDataProxy.inst(), NetworkEvent.inst()
local Science = EUnionScienceType
local function picture(name, both)
  wait(0.8)
  shot('build/shots/union_' .. name .. '.png')
  if not both then return end
  turn()
  wait(1.5)
  shot('build/shots/union_' .. name .. '_wide.png')
  turn()
  wait(1.2)
end
local function members() return #user.unionDetailInfo.memberList end
local function closeNews()
  wait(1.5)
  if seen('UnionMsgUpdateUI/ignoreBtn') then tap('UnionMsgUpdateUI/ignoreBtn') end
end
local function go(state)
  HotfixBridge.inst():ChangeState(StateTransition{state = state, loading = true})
  reach(state)
  wait(2)
end

enter_shop()
order('level 20', 'gold 90000', 'gem 500')
check(not user.playerData.hasUnion and user.UnionLevel == 1, 'he belongs to a union already')

-- ---- His own
trigger(union.UNION_REQUEST_CREATE, Request_createUnionClientData{unionName = 'The Anvil', enterLevel = 1})
wait_for(function() return user.playerData.hasUnion end, 10)
reach(kGameState.Union)
wait_for(function() return members() == 1 end, 10)
closeNews()
picture('alone')

order('funds 900000')
trigger(union.UNION_REQUEST_SCIENCELIST)
wait_for(function() return user.Union_uCoin >= 900000 end, 10)
local function level(kind)
  local science = user:getUnionScienceDataByType(kind)
  return science and science.serverData.level or 0
end
local function research(kind, wanted)
  insist('research', function() return level(kind) >= wanted end,
         function() trigger(union.UNION_REQUEST_SCIENCEUPGRADE, kind) end)
end
for step = 2, 7 do research(Science.UnionLevelUp, step) end
for _, skill in ipairs{Science.AccelSkill, Science.ExploreSkill} do
  research(skill, 1)
  insist('a skill', function() return user:GetUnionBuffData(skill) end,
         function() trigger(union.UNION_REQUEST_USESKILL, skill) end)
end
go(kGameState.Shop)
check(seen('unionBuffs/making') and seen('unionBuffs/journeys') and not seen('unionBuffs/harvest'), 'other skills are seen')
picture('skills', true)
tap('unionBuffs/journeys')
wait_for('CommonTips')
picture('skill')
require('Windows').BackToMain()
wait(0.6)
order('later 6000')
wait_for(function() return not user:GetUnionBuffData(Science.ExploreSkill) end, 20)
wait_for(function() return not seen('unionBuffs/journeys') end, 5)

-- ---- He leaves from the hall, and keeps nothing
go(kGameState.Union)
closeNews()
trigger(union.UNION_REQUEST_EXIT)
reach(kGameState.Town)
check(not user.playerData.hasUnion and members() == 0 and level(Science.UnionLevelUp) == 0, 'he keeps something')

-- ---- Residents, once he may enter another one
order('later 14400')
trigger(union.UNION_REQUEST_ENTER, '1')
reach(kGameState.Union)
wait_for(function() return members() == 9 end, 10)
closeNews()
picture('hall', true)
Replace(Daylight, 'Hour', function() return 21 end)
picture('hall_evening', true)
-- Whoever turns the screen there still meets all of them.
turn()
wait(1)
for i, member in ipairs(UnionMap.inst().roles) do
  check(not Driver.Above(member:GetNode()), 'member ' .. i .. ' stands behind a window')
end
turn()
wait(1)
tap(UnionMap.inst().roles[1]:GetNode())
wait_for('PlayerInfoPanel')
picture('member')
tap('PlayerInfoPanel/closeBtn')
wait(0.6)

-- ---- Aid for him ...
go(kGameState.Shop)
network:SendRequest(Request_Design_ShopUpgrade())
local shop = ShopDataProxy.inst().shopData
wait_for('UpgradeBubble/bubble/help')
wait_for(function() return seen('UpgradeBubble/bubble/help') end, 10)
D2DragCamera.inst():setCameraPositionAndSaveLastPos(find('UpgradeBubble'):WorldPosition())
picture('ask')
tap('UpgradeBubble/bubble/help')
wait_for(function() return user.helpShopExtenFlag == 1 end, 10)
wait_for(function() return not seen('UpgradeBubble/bubble/help') end, 5)

-- ---- ... and from him
go(kGameState.Town)
wait_for_pleas()
D2DragCamera.inst():setCameraPositionAndSaveLastPos(find('aid'):WorldPosition())
picture('aid_wanted')
local waiting, coins = #user.union_canAidList, user.playerData.unionCoin
trigger(union.UNION_REQUEST_HELPMEMBER, 0, '', 0, 1)
wait_for(function() return #user.union_canAidList == 0 end, 10)
wait_for(function() return user.playerData.unionCoin == coins + 2 * waiting end, 10)
picture('aid_given')
