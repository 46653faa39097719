-- The window in which people talk, and the lines that run across everybody's screen.
local Events = require 'Events'
local Hints = require 'Hints'
local Windows = require 'Windows'

-- ---- The window, which the system fills
local events = EventController.inst()
Events.On('OpenChatView', function()
  ChatDataProxy.inst().hasRedTip = false
  Windows.Open(ChatMsgView)
  events:TriggerEvent_Lua0(GameEventType.ChatSysEvent.CHAT_REQUEST_DATA)
  events:TriggerEvent_Lua0(GameEventType.REFRESHMAINUIREDPOINT)
  events:TriggerEvent_Lua0(GameEventType.CityUIMediatorEvent.REFRESH_CITYUI_REDPOINT)
end)
Events.On('UpdateChatView', function()
  local chat = Windows.Get(ChatMsgView)
  if Windows.IsShowing(chat) then events:TriggerEvent_Lua1(GameEventType.ChatSysEvent.CHAT_CHANNEL_CHANGE, chat.currTable) end
end)

-- ---- Lines that run: one after the other, in the window or below the top bar, whichever is seen
local kPrize, kNotice = 1, 2
local kMost = 5
local waiting, running, free = {}, nil, 0
local isBelowBar = false

local function words(kind, value, name, text)
  if kind == kNotice then return text end
  local item = kind == kPrize and ItemconfigManager.inst():GetConfig(value)
  if not item then return end
  local prize = Hints.Text(item.name)
  if (tonumber(text) or 1) > 1 then prize = Hints.Text('{0} × {1}', text, prize) end
  return Hints.Text('{0}在转盘上赢得了{1}！', name, prize)
end

-- Below the bar, in shop and town, as long as no window has its title there.
local function hasRoom(bar)
  local state = ManagerBinder.inst().mGameState
  return (state == kGameState.Shop or state == kGameState.Town) and Windows.IsShowing(bar) and bar:HasRoomBelow()
end

local function runNext()
  local now = Clock.Now()
  if #waiting == 0 or now < free or GuideDataProxy.inst().CurInfo:Running() then return end
  local chat, bar = Windows.Get(ChatMsgView), Windows.Get(TopPlayerInfoView)
  local isInChat = Windows.IsShowing(chat)
  if not isInChat and not hasRoom(bar) then return end
  running = table.remove(waiting, 1)
  isBelowBar = not isInChat
  free = now + (isInChat and chat:showRaceLampText(running) or bar:ShowRaceLamp(running))
end

Events.On('AddRaceLampTip', function(kind, value, name, text)
  waiting[#waiting + 1] = words(kind, value, name, text)
  if #waiting > kMost then table.remove(waiting, 1) end
end)
-- They come with a heartbeat.
Events.On('GlobalHeartbeatEvent', runNext)
-- The screen was turned, or another window has come: what had not passed yet begins again, there or later.
Events.On('View_OnShow', function(viewId)
  if Clock.Now() >= free then return end
  local bar = Windows.Get(TopPlayerInfoView)
  local isInTheWay = isBelowBar and not hasRoom(bar)
  if viewId ~= 'TopPlayerInfoPanel' and viewId ~= 'ChatMsgUI' and not isInTheWay then return end
  if isInTheWay then bar:EndRaceLamp() end
  table.insert(waiting, 1, running)
  free = 0
  runNext()
end)
Events.OnLeave(function() waiting, free = {}, 0 end)
