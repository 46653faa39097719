-- The windows of the union, upright and lying: the player looks around, joins others, helps them, does a task, leaves, founds
-- a union of his own, researches, and looks after his members.
local Windows = require 'Windows'
local events, union, binder = EventController.inst(), GameEventType.UnionEvent, ManagerBinder.inst()
local function user() return UserDataProxy.inst() end
local function player() return user().playerData end
local function picture(name) shot('build/shots/union_' .. name .. '.png') end
local function both(name)
  wait(0.8)
  picture_both_ways('union_' .. name)
end
local function tell(name, ...) require('Events').Send(name, ...) end
local function close(view)
  tap(view .. '/closeBtn')
  wait(0.6)
end
-- Joining and leaving may lead into the hall and out again.
local function arrive()
  wait(1.5)
  wait_for(function() return not binder.stateIsChanging end, 60)
  wait(1.5)
  if seen('UnionMsgUpdateUI/ignoreBtn') then
    tap('UnionMsgUpdateUI/ignoreBtn')
    wait(0.8)
  end
end

enter_shop()
order('level 20', 'gold 90000', 'gem 2000')

-- ---- Who takes him in
trigger(union.SHOWUI_UNIONINFO)
wait_for(function() return seen('UnionFindToolUI/unionHotItems/card_1/joinBtn') end, 10)
both('find')
local name = find('UnionFindToolUI/unionHotItems/card_1/unionNameTx'):Get('Text').text
tap('UnionFindToolUI/toggleGroup/unions')
wait(0.5)
find('UnionFindToolUI/union_IF'):Get('InputField'):SetValue(name:match(utf8.charpattern))
wait_for(function() return seen('UnionFindToolUI/union_superList/rows/row') end, 10)
both('find_unions')
tap('UnionFindToolUI/toggleGroup/players')
wait(0.5)
find('UnionFindToolUI/player_IF'):Get('InputField'):SetValue('a')
wait_for(function() return seen('UnionFindToolUI/player_superList/rows/row') end, 10)
both('find_players')
tap('UnionFindToolUI/toggleGroup/hot')
wait(0.6)
tap('UnionFindToolUI/unionHotItems/card_1/joinBtn')
wait_for('MsgBox_EnterUnion')
both('enter')
tap('MsgBox_EnterUnion/okBtn')
wait_for(function() return player().hasUnion end, 15)
arrive()
wait_for(function() return #user().unionDetailInfo.memberList == 9 end, 10)
local function isNoticeNew() return find('UnionMainUI/noticeRedPoint'):IsActive() end
wait_for(isNoticeNew, 10)
both('notice_new')
check(isNoticeNew(), 'the notice is still unread')

-- ---- What explains his coins goes first, by Back or by a tap anywhere
tap('UnionMainUI/unionCoinBtn')
wait_for(function() return seen('UnionMainUI/unionCoinTipObj') end, 5)
check(not seen('UnionMainUI/aidBtn'), 'a window can open above the explanation')
key('back')
wait(0.8)
check(seen('UnionMainUI/aidBtn') and not binder.stateIsChanging, 'Back leads out of the hall')

-- ---- A vote against the president is refused while he reads somebody else's card
local president, other = user().unionDetailInfo.memberList[1].userId, user().unionDetailInfo.memberList[2].userId
local function card() return Windows.Get(PlayerInfoPanelView) end
events:TriggerEvent_Lua1(GameEventType.SocialEvent.REQUEST_OTHERUSERDATA, other)
wait_for(function() return Windows.IsShowing(card()) end, 10)
wait(0.6)
tell('Request_ImpeachPresident', president)
wait(1.5)
check(card():curUserId() == other, 'it is the card of another one now')
Windows.BackToMain()
wait(0.6)

-- ---- He helps one, one more for gems, and all others
wait_for_pleas()
trigger(union.UNION_REQUEST_MEMBERHELPLIST)
wait(1)
tell('ShowUI_UnionAidUIView')
wait_for('UnionAidUIView')
both('aid')
check(not Driver.IsOnScreen(find('UnionMainUI/cityBtn')), 'turning the screen brings the hall\'s bar back')
local function waiting() return #user().union_canAidList end
local coins, helped = player().unionCoin, 0
for _, button in ipairs{'helpBtn', 'gemBtn'} do
  local before = waiting()
  if before > 0 then
    -- Gems are asked about first, and again if the list has changed meanwhile.
    for _ = 1, 5 do
      if waiting() == before then tap('UnionAidUIView/list/' .. button) end
      wait(0.9)
    end
    check(waiting() == before - 1, button .. ' helps nobody')
    helped = helped + 1
    wait(0.6)
  end
end
if seen('UnionAidUIView/allBtn') then
  helped = helped + waiting()
  tap('UnionAidUIView/allBtn')
  wait_for(function() return waiting() == 0 end, 10)
end
check(helped > 0, 'nobody wants help')
wait_for(function() return player().unionCoin == coins + 2 * helped end, 10)
picture('aid_given')
close('UnionAidUIView')

-- ---- A task: taken, done and paid; the next one is given up
tell('ShowUI_UnionTaskUIView')
wait_for(function() return seen('UnionTaskUIView/taskList/takeBtn') end, 10)
wait(1)
-- Others may be faster.
local function take()
  insist('a task', function() return user().selfUnionTask end, function() tap('UnionTaskUIView/taskList/takeBtn') end)
  wait(0.8)
end
take()
both('tasks')
tap('UnionTaskUIView/toggleGroup/ranks')
wait(0.8)
both('renown')
close('UnionTaskUIView')
events:TriggerEvent(GameEventType.SHOWUI_TASKPANEL)
wait_for('TaskPanel')
wait(0.8)
tap('TaskPanel/toggleGroup/union')
both('panel')
order('task')
trigger(union.UNION_REQUEST_TASKLIST)
wait_for(function() return seen('TaskPanel/unionTaskAwardBtn') end, 10)
picture('panel_done')
coins = player().unionCoin
tap('TaskPanel/unionTaskAwardBtn')
wait_for(function() return player().unionCoin > coins and not user().selfUnionTask end, 10)
wait(0.8)
picture('panel_none')
tap('TaskPanel/renownBtn')
wait_for('UnionTaskUIView')
wait(0.8)
tap('UnionTaskUIView/toggleGroup/tasks')
wait(0.6)
take()
-- The list may just have changed below the finger.
insist('given up', function() return not user().selfUnionTask end,
       function() tap('UnionTaskUIView/taskList/cancelBtn') end)
wait(0.6)
take()
tap('UnionTaskUIView/taskList/cancelBtn')
wait(1)
check(user().selfUnionTask, 'he may give up one after the other')
Windows.BackToMain()
wait(0.8)

-- ---- The week is over
order('later 604800')
trigger(union.UNION_REQUEST_TASKRESULT)
wait_for('UnionTaskResultUI', 15)
both('result')
tap('UnionTaskResultUI/continueBtn')
wait_for('UnionTaskResetUI')
both('reset')
close('UnionTaskResetUI')

-- ---- He leaves, and founds one himself
trigger(union.SHOWUI_UNIONINFO)
wait_for('UnionInfoUI')
both('info')
tap('UnionInfoUI/toggleGroup/members')
wait(0.6)
both('members')
-- As if he had points in an event, he is asked twice.
require('Events').On('HaveTimeLimitActivitySelfScore', function() return true end)
tap('UnionInfoUI/exitUnionBtn')
wait_for('TipsAgainAffirmUI')
both('points')
tap('TipsAgainAffirmUI/okBtn')
wait_for('MsgBox_ExitUnion')
both('leave')
tap('MsgBox_ExitUnion/okBtn')
wait_for(function() return not player().hasUnion end, 10)
arrive()
check(not seen('UnionInfoUI'), 'what he has left is still shown')
trigger(union.SHOWUI_CREATEUNION)
wait_for('UnionCreateUI')
wait(0.6)
tap('UnionCreateUI/goldBtn')
wait(1)
check(seen('UnionCreateUI'), 'a union without a name')
find('UnionCreateUI/nameField'):Get('InputField'):SetValue('<b>Anvil</b>')
find('UnionCreateUI/nameField'):Get('InputField'):SetValue('The Anvil')
tap('UnionCreateUI/lvLeftBtn')
wait(0.3)
tap('UnionCreateUI/lvRightBtn')
both('create')
local gold = player().gold
tap('UnionCreateUI/goldBtn')
wait_for(function() return player().hasUnion end, 10)
check(player().gold == gold - 20000, 'founding cost ' .. gold - player().gold)
arrive()
wait_for(function() return #user().unionDetailInfo.memberList == 1 end, 10)

-- ---- Science, and a skill that runs
order('funds 900000')
local Science = EUnionScienceType
local function level(kind)
  local science = user():getUnionScienceDataByType(kind)
  return science and science.serverData.level or 0
end
trigger(union.UNION_REQUEST_SCIENCELIST)
wait_for(function() return user().Union_uCoin >= 900000 end, 10)
tell('ShowUI_UnionWealUIView')
wait_for('UnionWealUI')
wait(0.8)
local before = level(Science.UnionLevelUp)
tap('UnionWealUI/scienceList/riseBtn')
wait_for(function() return level(Science.UnionLevelUp) == before + 1 end, 10)
tap_twice('UnionWealUI/scienceList/riseBtn')
wait(1)
check(level(Science.UnionLevelUp) == before + 1, 'a second tap has bought the next level')
for _ = 1, 8 do
  if level(Science.UnionLevelUp) >= 6 then break end
  trigger(union.UNION_REQUEST_SCIENCEUPGRADE, Science.UnionLevelUp)
  wait(0.8)
end
trigger(union.UNION_REQUEST_SCIENCEUPGRADE, Science.AccelSkill)
wait_for(function() return level(Science.AccelSkill) == 1 end, 10)
both('science')
tap('UnionWealUI/toggleGroup/skills')
wait(0.6)
tap('UnionWealUI/skillList/useBtn')
wait_for(function() return user():GetUnionBuffData(Science.AccelSkill) end, 10)
both('skills')
close('UnionWealUI')

-- ---- The notice, the rules and the members
tell('ShowUI_UnionNotice')
wait_for('UnionNoticeUI')
wait(0.6)
find('UnionNoticeUI/noticeField'):Get('InputField'):SetValue('Help <b>three</b> times a day!')
both('notice')
tap('UnionNoticeUI/saveBtn')
wait_for(function() return not seen('UnionNoticeUI') end, 10)
order('later 90000')
trigger(union.UNION_REQUEST_DATA, '')
wait_for(function() return #user().unionDetailInfo.memberList > 1 end, 10)
trigger(union.SHOWUI_UNIONINFO)
wait_for('UnionInfoUI')
wait(0.6)
tap('UnionInfoUI/setUnionBtn')
wait_for('UnionSetSettingUI')
wait(0.6)
tap('UnionSetSettingUI/enterRightBtn')
both('settings')
tap('UnionSetSettingUI/confirmBtn')
wait_for(function() return user().unionDetailInfo.enterSetting == 1 end, 10)
wait(0.8)
local guest = user().unionDetailInfo.memberList[2].userId
local function job()
  local member = user().unionDetailInfo:Member(guest)
  return member and member.memberJob
end
trigger(union.SHOWUI_UNIONMEMBERSETTING, guest, job())
wait_for('UnionMemberSettingUI')
wait(0.6)
if job() == 0 then
  tap('UnionMemberSettingUI/rightBtn')
  both('job')
  tap('UnionMemberSettingUI/confirmBtn')
  wait_for(function() return job() == 1 end, 10)
  wait(1)
  trigger(union.SHOWUI_UNIONMEMBERSETTING, guest, job())
  wait(1)
end
tap('UnionMemberSettingUI/kickoutBtn')
wait_for('KickOutUnionMemberAffirmUI')
both('kickout')
tap('KickOutUnionMemberAffirmUI/confirmBtn')
wait_for(function() return not job() end, 10)
wait(1)
check(not seen('UnionMemberSettingUI'), 'who is gone can still be given a job')
Windows.BackToMain()
wait(0.6)
trigger(union.UNION_REQUEST_MSGINFOREFRESH)
wait_for('UnionMsgUpdateUI', 10)
both('news')
tap('UnionMsgUpdateUI/nextBtn')
wait(0.8)
picture('news_next')
Windows.BackToMain()
wait(0.6)

-- ---- The screen of the hall, and what a running skill gives
trigger(union.UNION_REQUEST_USESKILL, Science.AccelSkill)
wait_for(function() return user():GetUnionBuffData(Science.AccelSkill) end, 10)
if binder.mGameState ~= kGameState.Union then
  Windows.Clear()
  events:TriggerEvent(GameEventType.SHOWUI_SHOWTOPINFOUI)
  events:TriggerEvent(union.SHOWUI_UNIONMAIN)
end
wait_for(function() return seen('UnionMainUI/aidBtn') end, 10)
both('hall')
tap('UnionMainUI/unionCoinBtn')
wait(0.5)
picture('hall_tip')
tap('UnionMainUI/tipMaskBtn')
wait(0.3)
tap('UnionMainUI/buff_12/button')
wait_for('UnionMainUI/unionBuffDetailTf')
both('hall_skill')
