-- The first seven days: a page of the window of gifts, and the chests above the days.
local Events = require 'Events'
local Gifts = require 'Gifts'
local Hints = require 'Hints'

local events = EventController.inst()
local days = GameEventType.SevenDayGoalEvent
local kDays = 7
local function store() return SevenDayGoalDataProxy.inst() end

Gifts.Add{
  page = EGiftPage.SevenDays, name = 'toggle_sevenDay', icon = 'icons/gift', title = '七日目标',
  level = Par.SevenDaysLevel,
  isOver = function() return store().isAllOver end,
  waits = function() return store().isShowRedPoint end,
  says = function()
    local day = store().curDay
    return day > 0 and Hints.Text('第{0}天，共{1}天', tostring(day), tostring(kDays)) or ''
  end,
  -- What has moved since the last announcement comes while the window opens.
  open = function(goal)
    events:TriggerEvent(days.REQUEST_SEVENDAYCHECK)
    if goal then return events:TriggerEvent_Lua1(days.SEVENDAY_JUMP, goal) end
    events:TriggerEvent(days.SHOWUI_SEVENDAYUI)
  end
}

-- ---- The chests
local function fill(view)
  for i, chest in ipairs(view.contentPane.awardItemList) do
    chest:setData(store().sevenDayDic[i])
    chest:setSelectObj(i == view.curIndex + 1)
  end
end
Replace(SevenDayGoalView, 'setCurDateData', function(view)
  Original(view, 'setCurDateData')
  fill(view)
end)
-- Whoever has come through the first lesson hears how far he is.
local kNoBeginner = 9999
Events.On('REQUEST_GuideTask', function() UserDataProxy.inst().currMainTaskGroup = kNoBeginner end)
