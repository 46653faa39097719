-- The stack of windows: who is open, who lies above whom, and what the top bar shows with them.
local Events = require 'Events'
local Windows = {}

-- Room for figures and effects between two windows of a layer.
local kOrderStep = 20
-- What reports of players call it, where the server wants some.
local kWindowOpened = 1
-- So many closed windows keep their layouts for the next time.
local kKept = 12

local byClass = {}
local open = {}   -- from the lowest to the highest
local kept = {}   -- closed ones, the longest closed first
local covered = {}
local fills = {}   -- what writes into an open window
local spoken       -- the language of all their texts

local function indexOf(list, window)
  for i, other in ipairs(list) do
    if other == window then return i end
  end
end

local function remove(list, window)
  local index = indexOf(list, window)
  if index then table.remove(list, index) end
  return index
end

local function isMain(window)
  return window:sortingLayerName() == 'window' and window:showType() >= ShowType.covers
end

-- Every window of the layer hears that another one covers it, also the screens below all windows. Pop-ups do too: what
-- opens out of one, from the top bar say, would lie below it.
local kStepsAside = {window = true, popup = true}
local function refreshCovers()
  local changed, seen = {}, false
  for i = #open, 1, -1 do
    local window = open[i]
    if kStepsAside[window:sortingLayerName()] and seen ~= (covered[window] or false) then
      covered[window] = seen or nil
      changed[#changed + 1] = window
    end
    seen = seen or isMain(window)
  end
  -- One of them may close itself, or another.
  for _, window in ipairs(changed) do
    if covered[window] then window:shiftOut() elseif indexOf(open, window) then window:shiftIn() end
  end
end

-- The bar follows the highest window that asks for it; one that covers the others without asking has none. Above the
-- bare map it shows everything.
local function refreshTopBar()
  local form
  for i = #open, 1, -1 do
    local window = open[i]
    if window.isShowResPanel or isMain(window) then
      if not window.isShowResPanel then
        EventController.inst():TriggerEvent_Lua1(GameEventType.UI_TOPTESPANEL_ShiftOut, true)
      elseif window.topResPanelType ~= TopPlayerShowType.ignore then
        EventController.inst():TriggerEvent_Lua1(GameEventType.MenuEvent.SETTOPBTNSTATE, window.topResPanelType)
      end
      return
    end
    if window:viewID() == 'TopPlayerInfoPanel' then form = TopPlayerShowType.all end
  end
  if form then EventController.inst():TriggerEvent_Lua1(GameEventType.MenuEvent.SETTOPBTNSTATE, form) end
end

local function refresh()
  refreshCovers()
  refreshTopBar()
end

local function nextOrder(layer)
  local highest = 0
  for _, window in ipairs(open) do
    if window:sortingLayerName() == layer then highest = math.max(highest, window.UIorder) end
  end
  return highest + kOrderStep
end

function Windows.Get(class, create)
  local window = byClass[class]
  if not window and create then
    window = class()
    window.viewType = class
    byClass[class] = window
  end
  return window
end

-- A window of the scripts' own, to open as any other. Its layout bears its name; made, shown and hidden are called with it.
--   local Letter = Windows.Make{name = 'LetterUI', shown = function(view) view:GetRootTf():Find('okBtn') ... end}
--   Windows.Open(Letter)
function Windows.Make(what)
  return function()
    local view = ScriptView()
    for field, value in pairs(what) do
      view[field] = type(value) == 'function' and function() value(view) end or value
    end
    view.closed = function() Windows.Hide(view) end
    return view
  end
end

local function present(window)
  if covered[window] then
    covered[window] = nil
    window:shiftIn()
  end
  window:MgrShowView(function(view)
    covered[window] = nil  -- it may have been covered before its layout was there
    view:DefineTextFont()
    refresh()
    if fills[window] then fills[window](view) end
  end)
end

-- Closed windows are made anew when they open again: they hold what one player wrote, in one language.
function Windows.Forget()
  for _, window in ipairs(kept) do window:MgrHideview(false) end
  kept = {}
end

function Windows.Show(window, shown)
  local language = LanguageConfigManager.inst().curType
  if language ~= spoken then Windows.Forget() end
  spoken = language
  remove(kept, window)
  remove(open, window)
  window.UIorder = nextOrder(window:sortingLayerName())
  open[#open + 1] = window
  fills[window] = shown
  ManagerBinder.inst():AddGameEvent(kWindowOpened, window:viewID(), '')
  present(window)
end

function Windows.Open(class, shown)
  local window = Windows.Get(class, true)
  Windows.Show(window, shown)
  return window
end

function Windows.Hide(window)
  if not window or not remove(open, window) then return end
  covered[window], fills[window] = nil, nil
  kept[#kept + 1] = window
  window:MgrHideview(true)
  if #kept > kKept then table.remove(kept, 1):MgrHideview(false) end
  refresh()
  Events.Send('View_OnHide', window:viewID())
end

-- An open window shows something else: after a turn of the screen that comes again.
function Windows.Fill(window, fill)
  fills[window] = fill
  fill(window)
end

-- Shows something else in a window that lies above all others of its layer, or opens it.
function Windows.Refill(class, fill)
  local window = byClass[class]
  if not window or not window.isShowing or covered[window] then return Windows.Open(class, fill) end
  local layer = window:sortingLayerName()
  for i = #open, 1, -1 do
    if open[i] == window then return Windows.Fill(window, fill) end
    if open[i]:sortingLayerName() == layer then break end
  end
  Windows.Open(class, fill)
end

function Windows.Close(class) Windows.Hide(byClass[class]) end

function Windows.Find(viewId)
  for _, window in pairs(byClass) do
    if window:viewID() == viewId then return window end
  end
end

-- One on its way out is not: whoever wants it has to open it again.
function Windows.IsShowing(window)
  return window ~= nil and window.isShowing and indexOf(open, window) ~= nil
end
-- What lies on the layer "top" (tips, the top bar, questions) stands beside the windows, and so does the tutorial.
function Windows.Top()
  for i = #open, 1, -1 do
    local window = open[i]
    if window:sortingLayerName() ~= 'top' and window:viewID() ~= 'GuideUI' then return window end
  end
end

-- Gives what opens the window again that this one covers, as it was; nil on the bare screen of a place.
function Windows.Below(window)
  for i = (indexOf(open, window) or 1) - 1, 1, -1 do
    local below = open[i]
    local class, fill = below.viewType, fills[below]
    if isMain(below) then
      local choices = Choices()
      choices:Note(below.contentObject)
      return function()
        Windows.Open(class, function(view)
          if not view:ShowAgain() and fill then fill(view) end
          choices:Restore(view.contentObject)
        end)
      end
    end
  end
end

-- Each frame.
function Windows.Update()
  for _, window in ipairs(open) do
    if window.isShowing then window:ViewUpdate() end
  end
end

function Windows.All()
  local showing = {}
  for _, window in ipairs(open) do
    if window.isShowing then showing[#showing + 1] = window end
  end
  return showing
end

-- Closes the lowest first, so that nothing comes back in between; `keep` names what stays.
function Windows.Clear(keep)
  for _, window in ipairs{table.unpack(open)} do
    if not (keep and keep(window)) then Windows.Hide(window) end
  end
end

-- The main screen, and what belongs to it, stays.
function Windows.BackToMain()
  Windows.Clear(function(window)
    local layer = window:sortingLayerName()
    return window:showType() == ShowType.stays and layer ~= 'popup' and (layer ~= 'window' or GUIManager.IsPlace(window))
  end)
end

-- The screen was turned: open windows take the form for it and go on.
function Windows.Remake()
  for _, window in ipairs{table.unpack(open)} do
    local fill = fills[window]
    window:MgrTurn(fill and function(view) fill(view) end)
  end
  refresh()
end

return Windows
