-- Two players in one union: one founds it, the other finds it by its name. They help each other with their shops; he makes
-- his friend a manager, and in the end throws him out of the hall.
-- friend: unionfriends_friend
local events, union = EventController.inst(), GameEventType.UnionEvent
local user, host = UserDataProxy.inst(), CSGameStart.Inst().gateServerHost
local function picture(name) shot('build/shots/union_friends_' .. name .. '.png') end
local function friend()
  for _, member in ipairs(user.unionDetailInfo.memberList) do
    if tonumber(member.userId) > 100000 and member.userId ~= user.playerData.userUid then return member end
  end
end

enter_shop()
order('level 20', 'gold 900000', 'gem 5000')
events:TriggerEvent_Lua1(union.UNION_REQUEST_CREATE, Request_createUnionClientData{unionName = 'The Anvil', enterLevel = 1})
reach(kGameState.Union)
print('Playing at ' .. host)
wait_for(friend, 120)
close_union_news()
picture('hall')

-- ---- Both extend their shops, and help each other
extend_with_help()
wait_for(function()
  for _, work in ipairs(user.union_helpList) do
    if work.severData.userId == user.playerData.userUid then return work:IsHelpedBy(friend().userId) end
  end
end, 60)
HotfixBridge.inst():ChangeState(StateTransition{state = kGameState.Union, loading = true})
reach(kGameState.Union)
close_union_news()
help_friend()

-- ---- His friend rises, and hears of it
local figure
wait_for(function()
  for i, member in ipairs(user.unionDetailInfo.memberList) do
    local role = UnionMap.inst().roles[i]
    if member.userId == friend().userId and role and role._attacher:GetNode():IsActive() then figure = role end
  end
  return figure
end, 10)
close_union_news()
tap(figure:GetNode())
wait_for(function() return seen('PlayerInfoPanel/setMemberJobBtn') end, 10)
wait(0.6)
tap('PlayerInfoPanel/setMemberJobBtn')
wait_for(function() return seen('UnionMemberSettingUI/rightBtn') end, 10)
wait(0.6)
tap('UnionMemberSettingUI/rightBtn')
tap('UnionMemberSettingUI/confirmBtn')
wait_for(function() return friend().memberJob == 1 end, 10)
wait_for(function() return user.unionDetailInfo.enterLevel == 5 end, 60)  -- managers may do that

-- ---- He is thrown out while he looks at the board, and may come back
wait(0.6)
tap('PlayerInfoPanel/setMemberJobBtn')
wait_for(function() return seen('UnionMemberSettingUI/kickoutBtn') end, 10)
wait(0.6)
tap('UnionMemberSettingUI/kickoutBtn')
wait_for(function() return seen('KickOutUnionMemberAffirmUI/confirmBtn') end, 10)
wait(0.6)
tap('KickOutUnionMemberAffirmUI/confirmBtn')
wait_for(function() return not friend() end, 10)
check(not seen('PlayerInfoPanel'), 'the card of who is gone')
wait_for(friend, 120)
