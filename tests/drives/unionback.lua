-- Who leaves the union that he has founded is told what that costs, finds it first in the list and leads it again; founding
-- another one would end it. Coins, fame and stars say what they are for, and lead there. Among
-- residents he rises to a manager, who has no say about members, door and notice.
local union, binder = GameEventType.UnionEvent, ManagerBinder.inst()
local user, Windows = UserDataProxy.inst(), require 'Windows'
local function picture(name) shot('build/shots/unionback_' .. name .. '.png') end
local function both(name)
  wait(0.8)
  picture_both_ways('unionback_' .. name)
end
local function arrive()
  wait(1.5)
  wait_for(function() return not binder.stateIsChanging end, 60)
  close_union_news()
end
local function leave()
  trigger(union.SHOWUI_UNIONINFO)
  wait_for(function() return seen('UnionInfoUI/exitUnionBtn') end, 10)
  wait(0.6)
  tap('UnionInfoUI/exitUnionBtn')
  wait_for('MsgBox_ExitUnion')
end
local function look_around()
  trigger(union.SHOWUI_UNIONFINDTOOL)
  wait_for(function() return seen('UnionFindToolUI/unionHotItems/card_2/joinBtn') end, 10)
end
local function enter(card)
  tap('UnionFindToolUI/unionHotItems/' .. card .. '/joinBtn')
  wait_for(function() return seen('MsgBox_EnterUnion/okBtn') end, 10)
  wait(0.6)
  tap('MsgBox_EnterUnion/okBtn')
  wait_for(function() return user.playerData.hasUnion end, 15)
  arrive()
end

enter_shop()
order('level 20', 'gold 90000', 'gem 2000')
trigger(union.SHOWUI_UNIONFINDTOOL)  -- what it finds now is old when he comes back
wait_for(function() return seen('UnionFindToolUI/unionHotItems/card_1/joinBtn') end, 10)
tap('UnionFindToolUI/closeBtn')
wait(0.8)
trigger(union.SHOWUI_CREATEUNION)
wait_for('UnionCreateUI')
wait(2)
check(not seen('UnionCreateUI/earlier'), 'who has never had a union hears of his earlier one')
NetworkEvent.inst():OnFailed(10953)  -- no list: nobody knows whether he has
check(seen('UnionCreateUI/earlier'), 'who may have left a union does not hear what becomes of it')
tap('UnionCreateUI/closeBtn')
wait(0.8)
trigger(union.UNION_REQUEST_CREATE, Request_createUnionClientData{unionName = 'The Anvil', enterSetting = 1, enterLevel = 1})
reach(kGameState.Union)
arrive()
order('funds 5000')

-- ---- What union coins, fame and stars are for
wait_for(function() return seen('UnionMainUI/selfUnionTokenBtn') end, 10)
tap('UnionMainUI/selfUnionTokenBtn')
both('coins')
if not seen('UnionMainUI/spendBtn') then tap('UnionMainUI/selfUnionTokenBtn') end
wait(0.5)
tap('UnionMainUI/spendBtn')
wait_for('ResourceBuyProductionUI')
both('spend')
tap('ResourceBuyProductionUI/closeButton')
wait(0.6)
require('Events').Send('ShowUI_UnionTaskUIView')
wait_for(function() return seen('UnionTaskUIView/taskList/takeBtn') end, 10)
wait(0.8)
tap('UnionTaskUIView/taskList/starsBtn')
wait_for('CommonTips')
wait(0.8)
picture('stars')
tap('CommonTips/wayBtn')
wait(1)
picture('ranking')
tap('UnionTaskUIView/renownBtn')
wait_for(function() return seen('CommonTips/wayBtn') end, 5)
wait(0.5)
picture('fame')
tap('CommonTips/wayBtn')
wait_for('UnionWealUI')
both('research')
Windows.BackToMain()
wait(0.6)

-- ---- He looks at others
leave()
both('leave')
tap('MsgBox_ExitUnion/okBtn')
wait_for(function() return not user.playerData.hasUnion end, 10)
arrive()
look_around()
check(find('UnionFindToolUI/unionHotItems/card_1/unionNameTx'):Get('Text').text == 'The Anvil', 'his own is not the first')
both('find')
tap('UnionFindToolUI/createBtn')
wait_for('UnionCreateUI')
wait_for(function() return seen('UnionCreateUI/earlier') end, 5)
both('create')
tap('UnionCreateUI/closeBtn')
wait(0.8)
enter('card_1')
check(user.playerData.memberJob == 8, 'he does not lead it again')
trigger(union.UNION_REQUEST_SCIENCELIST)
wait_for(function() return user.Union_uCoin >= 5000 end, 10)

-- ---- Among residents
leave()
wait(0.6)
tap('MsgBox_ExitUnion/okBtn')
wait_for(function() return not user.playerData.hasUnion end, 10)
arrive()
look_around()
enter('card_2')
trigger(union.UNION_REQUEST_TASKLIST)
local function open_task()
  for _, task in ipairs(user.UnionTaskList) do
    if task.data.state == 1 then return task.data.taskUid end
  end
end
insist('a job', function() return user.playerData.memberJob == 1 end, function()
  if not open_task() then  -- tomorrow there are more
    order('later ' .. user.unionTaskRefreshTime)
    wait_for(open_task, 20)
  end
  trigger(union.UNION_REQUEST_STARTUNIONTASK, open_task())
  wait_for(function() return user.selfUnionTask end, 10)
  trigger(union.UNION_REQUEST_GEMREWARDUNIONTASK, user.selfUnionTask.data.taskUid)
  wait_for(function() return not user.selfUnionTask end, 10)
end)
close_union_news()
Windows.BackToMain()
wait(1)
trigger(union.SHOWUI_UNIONINFO)
wait_for('UnionInfoUI')
wait(0.6)
check(not find('UnionInfoUI/setUnionBtn'):Get('Button').interactable, 'the door is his')
both('residents')
tap('UnionInfoUI/toggleGroup/members')
wait(0.6)
for _, member in ipairs(user.unionDetailInfo.memberList) do
  if member.memberJob == 0 then
    trigger(GameEventType.SocialEvent.REQUEST_OTHERUSERDATA, member.userId)
    break
  end
end
wait_for(function() return seen('PlayerInfoPanel/setMemberJobBtn') end, 10)
both('member')
tap('PlayerInfoPanel/setMemberJobBtn')
wait(0.8)
check(not seen('UnionMemberSettingUI'), 'the members are his')
Windows.BackToMain()
wait(0.6)
require('Events').Send('ShowUI_UnionNotice')
wait_for('UnionNoticeUI')
wait(0.6)
check(not find('UnionNoticeUI/saveBtn'):Get('Button').interactable, 'the notice is his')
both('notice')
