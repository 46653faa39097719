-- The tenth piece is sold: a banner says so, the shopkeeper has something to show, and the player takes what he has earned:
-- the reward, a stage of the road, and one that deserves a window of its own.
local goals, customers = AcheivementDataProxy.inst(), ShopperDataProxy.inst()
local Windows = require 'Windows'
local kTenSold, kHundredSold, kFirstStage = 201, 202, 1
local kMake, kSell, kExplore = 1, 4, 20  -- deeds
local function picture(name) shot('build/shots/achievements_' .. name .. '.png') end
local function state(id)
  local goal = goals:GetAcheivementDataById(id)
  return goal and goal.state
end
local function becomes(id, wanted) wait_for(function() return state(id) == wanted end, 10) end
local function gems() return UserDataProxy.inst().playerData.gem end
local function banner()
  local sign = find('AcheivementDoneUI/bgRect')
  return sign and sign:IsActive()
end
local function keeper() return IndoorMapEditSys.inst().shopKeeper end
-- What he has got is shown in its turn.
local function read_news()
  for _ = 1, 12 do
    for _, way in ipairs{'ReceiveAwardUI/okBtn', 'CommonGetReward/confirmBtn'} do
      if seen(way) then tap(way) end
    end
    wait(0.4)
  end
end

enter_shop()
order('did ' .. kSell .. ' 9')
check(state(kTenSold) == EAchievementState.Doing, 'it is done too early')
check(not keeper().isShowingAcheivement, 'there is nothing to show yet')

-- ---- The first customer buys the tenth piece
wait_for(function() return #customers:GetShopperIdList() > 0 end, 20)
wait(2)
tap('Shopper' .. customers:GetShopperIdList()[1] .. '/mouseListener')
wait_for(function() return seen('checkoutBtn') and find('checkoutBtn'):Get('Button').interactable end, 10)
wait(0.5)
tap('checkoutBtn')
wait_for(banner, 10)
wait(0.8)
picture('banner')
check(state(kTenSold) == EAchievementState.Done, 'the sale was not counted')
wait_for(function() return not banner() end, 10)
wait_for(function() return keeper().isShowingAcheivement and seen('Shopkeeper/mouseListener') end, 20)
wait(1)
picture('bubble')

-- ---- His bubble opens the window; the reward comes once
tap('Shopkeeper/mouseListener')
wait_for('AcheivementUI', 5)
wait(1.5)
picture('window')
local before = gems()
tap('AcheivementUI/201/selfBtn')
becomes(kTenSold, EAchievementState.Rewarded)
check(gems() == before + AcheivementConfigManager.inst():GetConfig(kTenSold).reward_num, 'the gems are not his')
read_news()
check(not keeper().isShowingAcheivement, 'he still calls')
check(not find('Shopkeeper/mouseListener'):IsActive(), 'the hidden bubble takes taps meant for customers')

-- ---- Three at once: each banner waits for the one before. Their points open the first stage.
order('level 3', 'did ' .. kMake .. ' 10', 'did ' .. kExplore .. ' 5')
if not Windows.IsShowing(Windows.Get(AcheivementUIView)) then
  EventController.inst():TriggerEvent(GameEventType.AcheivementEvent.SHOWUI_ACHEIVEMENTUI)
  wait_for('AcheivementUI', 5)
  wait(1)
end
for _, id in ipairs{101, 301, 401} do becomes(id, EAchievementState.Done) end
wait(1)  -- the list changes with each of them
for _, id in ipairs{101, 301, 401} do
  tap('AcheivementUI/' .. id .. '/selfBtn')
  becomes(id, EAchievementState.Rewarded)
  read_news()
end
wait_for(function() return seen('AcheivementUI/stage_1/canAwardBtn') end, 5)
picture('stage')
turn()
wait(1)
picture('stage_wide')
tap('AcheivementUI/stage_1/canAwardBtn')
wait_for('CommonGetReward', 5)
wait(1)
check(goals:GetAcheivementRoadDataById(kFirstStage).state == EAchievementRoadRewardState.Rewarded, 'the stage still waits')
read_news()
picture('road')
check(seen('AcheivementUI/leftObj'), 'nothing leads back along the road')
turn()
wait(1)
tap('AcheivementUI/closeBtn')
wait(0.5)

-- ---- The market does not take his gems yet, and says what for
EventController.inst():TriggerEvent_Lua2(GameEventType.AcheivementEvent.SHOWUI_MSGBOX_NEEDACHEIVEMENT, kHundredSold,
                                         LanguageManager.inst():GetValueByKey('在市场使用金条之前，您需要先解锁此成就。', {}))
wait_for('MsgBox_NeedAchievement', 5)
wait(0.8)
picture('needed')
tap('MsgBox_NeedAchievement/closeBtn')
wait(0.5)

-- ---- One that deserves a window
wait_for(function() return not banner() end, 20)
order('did ' .. kSell .. ' 90')
wait_for(function() return seen('AcheivementSpecialDoneUI/specialReceiveBtn') end, 20)
wait(1)
picture('special')
turn()
wait(1)
picture('special_wide')
turn()
wait(0.5)
before = gems()
local beside = Driver.PlaceOf(find('AcheivementSpecialDoneUI/medal'))
for _, phase in ipairs{0, 3} do
  Driver.Touch(phase, beside)
  wait(0.1)
end
wait(1)
check(seen('AcheivementSpecialDoneUI/specialReceiveBtn'), 'a tap beside the button leaves the gems behind')
tap('AcheivementSpecialDoneUI/specialReceiveBtn')
becomes(kHundredSold, EAchievementState.Rewarded)
check(gems() > before, 'it brought nothing')
read_news()

-- ---- A goal of the first days passes the same place: the next banner waits until it has gone
take_news()
Windows.BackToMain()
wait(1)
wait_for(function() return not banner() end, 10)
local goal = SevenDayGoalDataProxy.inst().sevenDayDic[1]:sevenDayList()[1]
EventController.inst():TriggerEvent_Lua1(GameEventType.SevenDayGoalEvent.SEVENDAY_CONTENTCHANGE, goal)
EventController.inst():TriggerEvent_Lua1(GameEventType.AcheivementEvent.SHOWUI_ACHEIVEMENTDONEUI, kTenSold)
wait(1)
check(find('sevenAnim'):IsActive() and not banner(), 'the banner lies on the goal')
wait_for(banner, 5)
