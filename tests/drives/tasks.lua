-- The main line leads the player, pays him, and small tasks fill his day.
local line = MainLineDataProxy.inst()
local function task() return line.Data.cfg.id end
local kMake, kSell = 101, 102
local kBar, kGo = 'MailLineTaskUI/contentCanvas/taskBtn', 'MainlineInfoUI/uiAnimator/panel/content/goBtn'
local function finger() return find('MailLineTaskUI/finger/fingerRect'):IsActive() end

enter_shop()
wait_for('MailLineTaskUI', 20)
wait(1)
check(task() == kMake, 'the line does not begin with a sword')
tap(kBar)
wait_for('MainlineInfoUI', 5)
wait(1)
shot('build/shots/tasks_info.png')

-- The finger leads to the workbench and to the drawing.
tap(kGo)
wait(1)
check(finger(), 'no finger')
shot('build/shots/tasks_finger.png')
tap('mainUI/makeBtn')
wait(2.5)
check(finger(), 'no finger at the drawing')
tap('EquipMakeUI/201020')
wait(1)
check(not finger(), 'the finger stays')
tap('EquipMakeUI/closeBtn')
wait(1)
speed(8)
wait(30)
speed(1)
wait_for(function() return find('mainUI/makeSlots/1') end, 5)
tap('mainUI/makeSlots/1')
wait(3)
check(line.Data.state == EMainTaskState.CanReward, 'a sword is not counted')
for _ = 1, 6 do
  for _, way in ipairs{'ReceiveAwardUI/okBtn', 'ReceiveAwardUI/btn_continue', 'WorkerUpUI/continueBtn'} do
    if seen(way) then tap(way) end
  end
  wait(1)
end
shot('build/shots/tasks_done.png')

-- A tap takes the reward, a second one does not take the next. The way to what is paid is over.
GoOperationManager.inst():StartMainline(kMake)
wait_for(finger, 5)
tap(kBar)
wait(3)
check(task() == kSell and line.Data.state ~= EMainTaskState.CanReward, 'the next task did not come')
check(not GoOperationManager.inst():CurData(), 'the way to a paid task goes on')
order('level 2')

-- Two rewards rise one below the other.
for _, item in ipairs{10001, 10002} do trigger(GameEventType.MainlineTaskEvent.CREATFLOATPREFAB, item, 5) end
local rewards = find('MailLineTaskUI/prefabTrans'):Children()
check(#rewards == 3 and rewards[2]:Position().y > rewards[3]:Position().y + 50, 'two rewards lie on each other')

-- What does not stand in the shop is told at once.
GoOperationManager.inst():StartJumpOperation(OperationData{operations = {32}, condition_id = 16011, dialog = '别着急。'})
wait_for(function() return seen('MailLineTaskUI/dialog/bgNextBtn') end, 2)
take_news()

-- A short guide takes the finger's turn, and gives it back.
GoOperationManager.inst():StartMainline(kMake)
wait_for(finger, 5)
GuideManager.inst().isInTriggerGuide = true
wait(0.5)
check(not finger(), 'two hands point at once')
GuideManager.inst().isInTriggerGuide = false
wait_for(finger, 5)
GoOperationManager.inst():End()

-- A drawing that he lacks is learned from another one: the finger leads to that.
order('line 119')
GoOperationManager.inst():StartMainline(119)
wait(1)
tap('mainUI/makeBtn')
wait_for(function()
  local list = require('Windows').Get(EquipListUIView)
  return list and list.curHighLightEqiupDrawingId == 201020
end, 5)
shot('build/shots/tasks_teacher.png')
tap('EquipMakeUI/closeBtn')
wait(1)

-- A goal that only counts sales leads to any customer.
local function isServed()
  for _, shopper in ipairs(ShopperDataProxy.inst():GetShopperList()) do
    if shopper.data.shopperState == 99 then return true end
  end
end
order('customer 0')
speed(4)
wait_for(isServed, 60)
wait(4)
speed(1)
GoOperationManager.inst():StartSevenDayTask(102)
wait_for(finger, 5)

-- To finds in the street no button leads: he is told of them.
GoOperationManager.inst():StartSevenDayTask(204)
wait_for(function() return seen('MailLineTaskUI/dialog/bgNextBtn') end, 5)
wait(1)
shot('build/shots/tasks_street.png')
take_news()
check(not GoOperationManager.inst():CurData(), 'a way has begun that leads nowhere')

-- News lie above what the finger shows: it goes, and comes back once they are read.
GoOperationManager.inst():StartSevenDayTask(101)
wait_for(finger, 5)
wait(1)
ItemBagProxy.inst():updateEquipNum('x', 201022, 1, 0, false, 0)
local sword = queueItem{type = ReceiveInfoUIType.AdvacedEquip, equipid = 201022, equipuid = 'x', count = 1, extend = 1}
EventController.inst():TriggerEvent_Lua1(GameEventType.ReceiveEvent.NEWITEM_MSG, sword)
wait_for(function() return seen('ReceiveAwardUI/okBtn') end, 10)
wait(0.8)
check(not finger(), 'the finger lies on the news')
take_news()
wait_for(finger, 5)
wait(1)

-- Who moves on instead is not followed by it, wherever its button stands when the screen turns.
local view, garden = D2DragCamera.inst():GetNode():WorldPosition(), Node.Create('garden')
garden:SetWorldPosition(Vec3{x = view.x + 1.5, y = view.y + 4, z = 0})  -- nobody stands there
drag(garden, 60, 0, 0.3)
check(not GoOperationManager.inst():CurData(), 'the way to the goal goes on')
turn()
wait(2)
check(not finger(), 'the finger comes back')
turn()
wait(1)

-- The day's tasks.
tap('mainUI/taskBtn')
wait(2)
shot('build/shots/tasks_day.png')
turn()
wait(1)
shot('build/shots/tasks_day_wide.png')
turn()
tap('TaskPanel/closeBtn')

-- A way that he leaves is over also when there is no next task.
order('level 50', 'line 207')
EventController.inst():TriggerEvent(GameEventType.MainlineTaskEvent.REQUESTMAINLINEDATA)
wait_for(function() return line.Data.state == EMainTaskState.CanReward end, 10)
tap(kBar)
wait_for(function() return line.MainTaskIsAllOver end, 10)
wait(2)
take_news()
GoOperationManager.inst():StartSevenDayTask(101)
wait_for(finger, 5)
tap('openBagBtn')
wait_for(function()
  if seen('BagUI/closeBtn') then tap('BagUI/closeBtn') end
  wait(1)
  return not GoOperationManager.inst():CurData()
end, 10)
take_news()
GoOperationManager.inst():End()

-- Whoever is in no union is told that he needs one.
order('level 12')
EventController.inst():TriggerEvent_Lua0(GameEventType.SHOWUI_TASKPANEL)
wait_for(function() return seen('TaskPanel/closeBtn') end, 5)
require('Windows').Get(TaskPanelView).contentPane.toggleGroup:OnEnableMethod(1)
wait(1)
tap('TaskPanel/renownBtn')
wait(1)
check(seen('TaskPanel/renownBtn') and not seen('UnionFindToolUI/closeBtn'), 'another window opens')
