-- A union whose server refuses every third change, and answers that get lost: whoever tries again gets on, nothing is paid
-- twice, and what was refused neither closes nor empties a window.
-- server: {"takesCommands": true, "refusedOneIn": 3}
local union, binder = GameEventType.UnionEvent, ManagerBinder.inst()
local function user() return UserDataProxy.inst() end
local function player() return user().playerData end
local function arrive()
  wait(1)
  wait_for(function() return not binder.stateIsChanging end, 60)
  wait(1)
end
local function taps(path, reopen)
  return function()
    if seen(path) then tap(path) elseif reopen then reopen() end
  end
end

enter_shop()
rise(20)
insist('gold', function() return player().gold >= 50000 end, command('gold 50000'))
insist('gems', function() return player().gem >= 1000 end, command('gem 1000'))

-- ---- Founding: the window stays as long as there is no union
trigger_later(union.SHOWUI_CREATEUNION)()
wait_for('UnionCreateUI')
wait(0.8)
find('UnionCreateUI/nameField'):Get('InputField'):SetValue('The Anvil')
local gold = player().gold
insist('union', function() return player().hasUnion end, function()
  wait(1)  -- what was lost is sent again
  wait_for(function() return player().hasUnion or seen('UnionCreateUI/goldBtn') end, 10)
  if not player().hasUnion then tap('UnionCreateUI/goldBtn') end
end, true)
check(gold - player().gold == 20000, 'a union for ' .. gold - player().gold)
arrive()
insist('members', function() return #user().unionDetailInfo.memberList == 1 end, trigger_later(union.UNION_REQUEST_DATA, ''))

-- ---- Rules and notice
trigger_later(union.SHOWUI_UNIONSETSETTING)()
wait_for('UnionSetSettingUI')
wait(0.6)
tap('UnionSetSettingUI/lvRightBtn')
insist('rules', function() return user().unionDetailInfo.enterLevel == 2 end, taps('UnionSetSettingUI/confirmBtn'), true)
check(#user().unionDetailInfo.memberList == 1, 'the members are gone')
require('Windows').BackToMain()
require('Events').Send('ShowUI_UnionNotice')
wait_for('UnionNoticeUI')
wait(0.6)
find('UnionNoticeUI/noticeField'):Get('InputField'):SetValue('Three times a day!')
insist('notice', function() return not seen('UnionNoticeUI') end, taps('UnionNoticeUI/saveBtn'), true)

-- ---- Science is paid once
local Science = EUnionScienceType
local function level()
  local science = user():getUnionScienceDataByType(Science.UnionLevelUp)
  return science and science.serverData.level or 0
end
insist('funds', function() return user().Union_uCoin >= 50000 end, function()
  command('funds 50000')()
  wait(0.5)
  trigger_later(union.UNION_REQUEST_SCIENCELIST)()
end)
require('Events').Send('ShowUI_UnionWealUIView')
wait_for('UnionWealUI')
wait(0.8)
local from, funds = level(), user().Union_uCoin
local price = user():getUnionScienceDataByType(Science.UnionLevelUp).nextLvCfg.need_point
insist('science', function() return level() == from + 1 end, taps('UnionWealUI/scienceList/riseBtn'), true)
wait(0.5)
check(funds - user().Union_uCoin == price, 'the step cost ' .. funds - user().Union_uCoin)
-- A skill needs its science, and the union its second level for that.
insist('a skill known', function()
  local skill = user():getUnionScienceDataByType(Science.AccelSkill)
  return skill.serverData.level > 0
end, function()
  command('funds 90000')()
  trigger_later(union.UNION_REQUEST_SCIENCEUPGRADE, level() < 6 and Science.UnionLevelUp or Science.AccelSkill)()
  wait(0.5)
end)
trigger_later(union.UNION_REQUEST_SCIENCELIST)()
wait(1)
tap('UnionWealUI/toggleGroup/skills')
wait(0.6)
funds = user().Union_uCoin
price = user():getUnionScienceDataByType(Science.AccelSkill).config.need_point // 10
insist('a skill', function() return user():GetUnionBuffData(Science.AccelSkill) end, taps('UnionWealUI/skillList/useBtn'), true)
wait(0.5)
check(funds - user().Union_uCoin == price, 'the skill cost ' .. funds - user().Union_uCoin)
require('Windows').BackToMain()

-- ---- A task is taken, done and paid once
insist('board', function() return #user().UnionTaskList > 0 end, trigger_later(union.UNION_REQUEST_TASKLIST))
require('Events').Send('ShowUI_UnionTaskUIView')
wait_for('UnionTaskUIView')
wait(0.8)
insist('task', function() return user().selfUnionTask end, taps('UnionTaskUIView/taskList/takeBtn'), true)
local reward = user().selfUnionTask.config.reward_number
insist('work', function() return user().selfUnionTask.data.state == 3 end, function()
  command('task')()
  wait(0.5)
  trigger_later(union.UNION_REQUEST_TASKLIST)()
end)
local coins = player().unionCoin
insist('pay', function() return not user().selfUnionTask end, taps('UnionTaskUIView/taskList/claimBtn'), true)
wait(1)
check(player().unionCoin - coins == reward, 'he got ' .. player().unionCoin - coins .. ' for ' .. reward)
require('Windows').BackToMain()

-- ---- Thrown out, he sees nothing of it any more; if the client was wrong, the server knows better
require('Events').Send('ShowUI_UnionTaskUIView')
wait_for('UnionTaskUIView')
wait(0.8)
user():SetUnion(UnionData())
wait(1)
check(not seen('UnionTaskUIView'), 'the board of a union that he is not in')
arrive()
insist('home', function() return player().hasUnion end, trigger_later(union.UNION_REQUEST_DATA, ''))
check(player().unionName == 'The Anvil' and player().memberJob == 8, 'it is another union')
check(not seen('UnionInfoUI'), 'his own union is shown like that of others')

-- ---- Leaving: what was refused is still his
insist('leaving', function() return not player().hasUnion end, function()
  -- The sign of a slow network may hide it.
  if not seen('MsgBox_ExitUnion/okBtn') then trigger_later(union.SHOWUI_EXITUNIONMSGBOX)() end
  wait_for(function() return seen('MsgBox_ExitUnion/okBtn') end, 20)
  wait(0.6)
  tap('MsgBox_ExitUnion/okBtn')
  wait(0.8)
end, true)
arrive()
check(#user().unionTaskList == 0 and user().Union_uCoin == 0, 'he keeps what belongs to the union')

-- ---- Residents take him in some hours later, and are helped once each
insist('residents', function() return player().hasUnion end, function()
  command('later 14400')()
  wait(0.5)
  trigger_later(union.UNION_REQUEST_ENTER, '1')()
end, true)
arrive()
insist('somebody who wants help', function() return #user().union_canAidList > 0 end, function()
  command('later 7200')()
  wait(0.5)
  trigger_later(union.UNION_REQUEST_MEMBERHELPLIST)()
end)
require('Events').Send('ShowUI_UnionAidUIView')
wait_for('UnionAidUIView')
wait(0.8)
coins = player().unionCoin
local waiting = #user().union_canAidList
insist('help', function() return #user().union_canAidList == 0 end, taps('UnionAidUIView/allBtn'), true)
wait(1)
check(player().unionCoin - coins == 2 * waiting, 'he got ' .. player().unionCoin - coins .. ' for helping ' .. waiting)
