-- The first seven days, one after the other, on a server that refuses every third change and with lost answers: the way
-- from the main screen, from each goal to where it is reached, all rewards and chests, until they are over. After the first
-- day the player buys the pass.
-- server: {"takesCommands": true, "refusedOneIn": 3}
local store, jump = SevenDayGoalDataProxy.inst(), GoOperationManager.inst()
local State = ESevenDayTaskState
local kDays, kDay = 7, 86400
local kRows = 'SevenDayGoalUI/uiAnimator/panel/content/board/scrollView/rows'
local function picture(name) shot('build/shots/sevendays_' .. name .. '.png') end
local function player() return UserDataProxy.inst().playerData end
local function state(day) return store.sevenDayDic[day].listState end
local function date() return math.floor(GameTimer.inst():serverNow() / kDay) end
local function goals(day) return store.sevenDayDic[day]:sevenDayList() end

local function open(goal)
  take_news()
  require('Events').Send('ShowUI_WelfareUI', EGiftPage.SevenDays, goal)
  wait_for(function() return seen('SevenDayGoalUI/closeBtn') end, 20)
  wait(0.7)
end
local function row(goal)
  for _, node in ipairs(find(kRows):Children()) do
    local item = node:Child(0) and node:Child(0):Get('SevenDayTaskItem')
    if node:ActiveSelf() and item and item.data and item.data.id == goal then return item end
  end
end
local function isOn(button)
  local node = button:GetNode()
  return node:IsActive() and button.interactable and not Driver.Above(node)
end
-- With the pass it pays its third reward too.
local function take(goal, isLost)
  local taken = store.SevenDayFlag and State.VIPRewarded or State.Rewarded
  insist('goal ' .. goal.id, function() return goal.state == taken end, function()
    take_news()
    if row(goal.id) and isOn(row(goal.id).getBtn) then tap(row(goal.id).getBtn:GetNode()) end
  end, isLost)
  wait(1)
  take_news()
end
local function buy_pass(goal)
  insist('pass', function() return store.SevenDayFlag end, function()
    take_news()
    if row(goal.id) and isOn(row(goal.id).vipBtn) then tap(row(goal.id).vipBtn:GetNode()) end
    wait(2)
    if not seen('localTill/payBtn') then return end
    picture('till')
    tap('localTill/payBtn')
    wait(3)
  end)
  wait(2)
  picture('pass_bought')
  take_news()
  wait(1)
  picture('pass')
end
local function move_clock()
  local today = store.curDay
  insist('midnight', function() return store.curDay > today or store.isAllOver end, function()
    command('later ' .. kDay)()
    wait_for(function() return store.curDay > today or store.isAllOver or true end, 8)
    wait(6)
  end)
end

enter_shop()
rise(3)
wait_for(function() return store.curDay == 1 end, 20)

-- ---- The window of gifts
wait_for(function() take_news() return seen('btn_welfare') end, 20)
tap('btn_welfare')
wait_for('WelfareUI')
wait(1)
picture('gifts')
turn()
wait(1)
picture('gifts_wide')
turn()
wait(1)
tap('WelfareUI/toggle_sevenDay')
wait_for(function() return seen('SevenDayGoalUI/closeBtn') end, 10)
wait(1)
picture('window')
local window = require('Windows').Get(SevenDayGoalView)
window.contentPane.group:SetselectedIndex(1)
turn()
wait(1)
picture('window_wide')
check(window.curIndex == 1, 'the turned window shows another day')
turn()
wait(1)
tap('SevenDayGoalUI/closeBtn')
wait(1)
check(seen('WelfareUI'), 'the window of gifts is not back')
tap('WelfareUI/closeBtn')
wait(1)

-- ---- Each day
for day = 1, kDays do
  wait_for(function() return store.curDay == day end, 20)
  local today = date()
  for _, goal in ipairs(goals(day)) do
    if goal.state == State.Doing then
      open(goal.id)
      check(row(goal.id) and isOn(row(goal.id).goBtn), 'no way to goal ' .. goal.id)
      tap(row(goal.id).goBtn:GetNode())
      wait(1)
      check(not seen('SevenDayGoalUI/closeBtn'), 'the window stays open for goal ' .. goal.id)
      local way = SevenDayTaskListConfigManager.inst():GetConfig(goal.cfg.type)
      local kCustomer, dialog = 22, 'MailLineTaskUI/dialog/bgNextBtn'
      wait_for(function()  -- now and then nobody queues, and the guide says so
        return way.task_guide_1 == 0 or find('MailLineTaskUI/finger/fingerRect'):IsActive()
               or way.task_guide_1 == kCustomer and seen(dialog)
      end, 8)
      while seen(dialog) do tap(dialog) wait(0.6) end
    end
  end

  -- Only goals of the past are left without news.
  insist('goals', function()
    for _, goal in ipairs(goals(day)) do
      if goal.state == State.Doing then return false end
    end
    return true
  end, command('goals ' .. day))
  if day == 1 then
    wait(0.5)
    check(find('sevenAnim'):IsActive(), 'nothing tells of the goal')
    picture('news')
  end
  open()
  check(state(day) == State.Doing, 'the chest is open before the goals are taken')
  if day == 1 then
    picture('reached')
    check(not Driver.Above(find('SevenDayGoalUI/header')), "the news stays on the window's name")
  end
  for i, goal in ipairs(goals(day)) do
    local gold = player().gold
    take(goal, i == 1)
    check(player().gold == gold + goal.cfg.reward1_number, 'goal ' .. goal.id .. ' was paid twice')
  end
  wait_for(function() return state(day) == State.CanReward end, 10)
  if day == 2 then picture('chest') end
  wait(0.5)
  check(find('SevenDayGoalUI/day/effectObj'):ActiveSelf(), 'the great reward does not shine')
  insist('chest ' .. day, function() return state(day) ~= State.CanReward end, function()
    take_news()
    if seen('SevenDayGoalUI/rewardTrans') then tap('SevenDayGoalUI/rewardTrans') end
  end, true)
  wait(1.5)
  if day == 1 then picture('prize') end
  take_news()
  if day == 1 then
    local gems, owed = player().gem, 0
    for _, goal in ipairs(goals(day)) do owed = owed + goal.cfg.reward3_number end
    buy_pass(goals(day)[1])
    check(player().gem == gems + owed, 'the pass brought something else')
    for _, goal in ipairs(goals(day)) do
      check(goal.state == State.VIPRewarded, 'what the pass has paid for can be taken again')
      if row(goal.id) then check(row(goal.id).grayImg:ActiveSelf(), 'a goal that is over looks like the others') end
    end
  end
  if seen('SevenDayGoalUI/closeBtn') then tap('SevenDayGoalUI/closeBtn') end
  wait(1)
  if date() == today then  -- the real midnight may have passed meanwhile
    check(not store.isAllOver, 'they end too early')
    move_clock()
  end
end

-- ---- Afterwards
wait_for(function() return store.isAllOver end, 20)
take_news()
tap('btn_welfare')
wait_for('WelfareUI')
wait(1)
check(not find('WelfareUI/toggle_sevenDay'):IsActive(), 'the days that are over have a card')
picture('over')
tap('WelfareUI/closeBtn')
trigger(GameEventType.SevenDayGoalEvent.SHOWUI_SEVENDAYUI)
wait_for(function() return seen('SevenDayGoalUI/closeBtn') end, 10)
wait(1)
for _, chest in ipairs(require('Windows').Get(SevenDayGoalView).contentPane.awardItemList) do
  check(chest.gouObj:GetNode():ActiveSelf(), 'a chest looks as if it were still to be taken')
end
