-- How large news are. Most slide in below the top bar, which keeps nobody from anything.
local Events = require 'Events'
local Windows = require 'Windows'

local kinds = ReceiveInfoUIType
local kEpic, kMastered = 4, 5

-- What comes for the first time deserves a window.
local function isFirst(name)
  local store, key = SaveManager.inst(), 'seen ' .. name
  if store:HasKey(key, true) then return false end
  store:SaveInt(key, 1, true)
  return true
end

-- A better piece is new as the first weapon, the first armour, the first of the others.
local function isUsual(equip)
  local rows = EquipConfigManager.inst()
  local row = rows:GetEquipQualityConfig(equip)
  local drawing = row and rows:GetEquipDrawingsCfg(row.equip_id)
  return drawing and not isFirst('kind ' .. drawing.type) and row.quality < kEpic
end

-- Studied by the player himself: he has just read what it is.
local studied = {}
Replace(UnLockEquipUIMediator, 'UnLockEquipHandle', function(system, drawing)
  studied[drawing] = true
  Original(system, 'UnLockEquipHandle', drawing)
end)

-- What a customer sells: the player has just read what it is.
local function isBought() return Windows.IsShowing(Windows.Get(ShopperUIView)) end

-- Gold, gems and energy fly to their counters, materials are in their bins.
local kCounted = {[1] = true, [2] = true, [3] = true, [5] = true}
local function isCounted(item)
  local row = ItemconfigManager.inst():GetConfig(item)
  return row and kCounted[row.type]
end

-- Kinds that are not named always have a window. An improved piece has been paid for.
local small = {
  [kinds.AdvacedEquip] = function(news) return news.extend == 0 and isUsual(news.equipid) end,
  [kinds.GetItem] = function(news)
    if news.equipid > 0 then return isUsual(news.equipid) or isBought() end
    return isCounted(news.itemid) or not isFirst('item ' .. news.itemid) or isBought()
  end,
  [kinds.DrawingUpLv] = function(news)
    local drawing = EquipDataProxy.inst():GetEquipData(news.equipid)
    return drawing and drawing.progressLevel < kMastered
  end,
  [kinds.ActivateDrawing] = function(news) return studied[news.equipid] end,
  [kinds.WorkerUp] = function() return true end,
  -- What is told once a day; a blessing explains itself when it runs for the first time.
  [kinds.LookBack] = function() return true end,
  [kinds.GlobalBuff] = function(news) return not isFirst('blessing ' .. news.buffType) end,
  [kinds.UnionTaskTip] = function() return true end,
  [kinds.DailyTaskTip] = function() return true end,
}

-- The tutorial points at some windows.
local function isPointedAt(news)
  local step = GuideDataProxy.inst().CurInfo:Running()
  return step and (news.type == kinds.GetItem and step.guide_type == K_Guide_Type.GetItemPanel or
                   news.type == kinds.ActivateDrawing and step.guide_type == K_Guide_Type.ResearchEquip)
end

-- Those that wait until the bar is there: the player is in a fight, or on his way.
local waiting = {}
local kToasts = {
  [kinds.UnionTaskTip] = {show = 'ShowUnionTaskTip', sign = 'unionTaskAnim'},
  [kinds.DailyTaskTip] = {show = 'ShowDailyTaskTip', sign = 'dailyTaskAnim'},
}
local function tell(bar, news)
  local toast = kToasts[news.item.type]
  if toast then
    bar[toast.show](bar)
    bar.contentPane[toast.sign].needNextMsg = false  -- it has no turn to end
    return
  end
  if news.item.type == kinds.ActivateDrawing then return bar:FlyToWorkbench(news.item.equipid) end
  bar:ShowNews(news.item, news.open)
end
Events.On('View_OnShow', function(viewId)
  if viewId ~= 'TopPlayerInfoPanel' then return end
  for _, news in ipairs(waiting) do tell(Windows.Get(TopPlayerInfoView), news) end
  waiting = {}
end)
Events.OnLeave(function() waiting, studied = {}, {} end)

-- Tells it where that is enough. `open` shows its window.
return function(item, open)
  local rule = small[item.type]
  if not rule or isPointedAt(item) or not rule(item) then return false end
  local bar, news = Windows.Get(TopPlayerInfoView), {item = item, open = item.type ~= kinds.GetItem and open or nil}
  if Windows.IsShowing(bar) then tell(bar, news) else waiting[#waiting + 1] = news end
  return true
end
