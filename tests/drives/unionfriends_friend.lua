-- The friend of unionfriends.lua.
local events, union = EventController.inst(), GameEventType.UnionEvent
local user, binder = UserDataProxy.inst(), ManagerBinder.inst()
local function picture(name) shot('build/shots/union_friends_' .. name .. '.png') end
local function join()
  events:TriggerEvent_Lua0(union.SHOWUI_UNIONFINDTOOL)
  wait_for(function() return seen('UnionFindToolUI/toggleGroup/unions') end, 10)
  wait(0.6)
  tap('UnionFindToolUI/toggleGroup/unions')
  wait(0.5)
  find('UnionFindToolUI/union_IF'):Get('InputField'):SetValue('anvil')
  wait_for(function() return seen('UnionFindToolUI/union_superList/rows/row') end, 10)
  tap('UnionFindToolUI/union_superList/rows/row')
  wait_for(function() return seen('UnionInfoUI/joinUnionBtn') end, 10)
  wait(0.6)
  tap('UnionInfoUI/joinUnionBtn')
  wait_for(function() return seen('MsgBox_EnterUnion/okBtn') end, 10)
  wait(0.6)
  tap('MsgBox_EnterUnion/okBtn')
  reach(kGameState.Union)
end

enter_shop()
order('level 20', 'gold 900000', 'gem 5000')
join()
help_friend()
extend_with_help()
wait_for(function()
  for _, work in ipairs(user.union_helpList) do
    if work.severData.userId == user.playerData.userUid then return #work.severData.memberList > 0 end
  end
end, 60)
HotfixBridge.inst():ChangeState(StateTransition{state = kGameState.Union, loading = true})
reach(kGameState.Union)

-- ---- A manager now
wait_for(function() return seen('UnionMsgUpdateUI/nextBtn') end, 60)
wait(0.6)
picture('promoted')
close_union_news()
check(user.playerData.memberJob == 1, 'he is no manager')
require('Events').Send('ShowUI_UnionTaskUIView')
wait_for('UnionTaskUIView')
events:TriggerEvent_Lua4(union.UNION_REQUEST_SETINFO, '', 0, 5, 0)

-- ---- Thrown out
wait_for(function() return not user.playerData.hasUnion end, 60)
wait_for(function() return not seen('UnionTaskUIView') end, 5)
reach(kGameState.Town)
check(#user.unionTaskList == 0 and #user.unionDetailInfo.memberList == 0, 'he keeps what belongs to the union')
wait(3)
picture('thrown_out')
order('later 14400')
join()
wait(60)
