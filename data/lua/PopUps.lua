-- Gives pop-ups their turn. The client asks for one by the name of an event and hears that event, with what it gave
-- along, as soon as no change of the game's state is under way and no fight is shown. Rewards keep their turn until all
-- have been seen.
local Events = require 'Events'
local Windows = require 'Windows'
local isSmall = require 'News'

local kRewards = GameEventType.ReceiveEvent.NEWITEM_MSG_REALY
local waiting = {}
local isTaken = false

-- Rewards come so many seconds after the last news, the longer time while more finished pieces wait: who takes four is not
-- stopped after the first.
local kCalm, kTaking = 1, 3
local kDone = 2  -- state of a making slot
local calm = 0
local function isCalm()
  -- After a fight the player wants to know how it went; there are no pieces to take.
  if ManagerBinder.inst().mGameState == kGameState.Battle then return true end
  if calm < kCalm then return false end
  -- The lesson has an order of its own.
  if calm >= kTaking or not GuideDataProxy.inst().CurInfo.isAllOver then return true end
  for _, slot in ipairs(EquipDataProxy.inst().equipSlotList) do
    if slot.makeState == kDone then return false end
  end
  return true
end
local isPiece = false
Replace(EquipSystem, 'AnnouncePiece', function(system, made)
  calm, isPiece = 0, true
  Original(system, 'AnnouncePiece', made)
  isPiece = false
end)

-- That comes at once, whatever waits in the workshop. Pieces that he takes on the main screen bring rewards and drawings
-- too.
local function isPressedFor(item)
  local kinds = ReceiveInfoUIType
  if item.type == kinds.GetItem or item.type == kinds.CommonReward then return not isPiece end
  return item.type == kinds.ActivateDrawing and not GUIManager.IsMainScreen(GUIManager.GetCurrWindowViewID())
end

-- Few news deserve a window; the others are told at the edge, where a tap opens the window after all.
Replace(ReceiveAwardUIMediator, 'AddReceive', function(queue, item)
  calm = isPressedFor(item) and kTaking or 0
  local function open()
    calm = kTaking
    Original(queue, 'AddReceive', item)
  end
  if isSmall(item, open) then return end
  Original(queue, 'AddReceive', item)
end)

Events.On('EventSystem_AddEvent', function(name, values)
  -- They only ask when they have no turn, even if the end of the last one was never told.
  if name == kRewards then isTaken = false end
  waiting[#waiting + 1] = {name = name, values = values}
end)
Events.On('EventSystem_EventEnd', function() isTaken = false end)
-- What waits belongs to the player who leaves.
Events.OnLeave(function() waiting, isTaken = {}, false end)

-- The lesson talks, or points at something in the dark: what opened now would lie below that.
local function isDark()
  local lesson, step = Windows.Get(GuideView), GuideDataProxy.inst().CurInfo:Running()
  if step and step:RestrictsClicks() then return true end
  if not Windows.IsShowing(lesson) then return false end
  local pane = lesson.contentPane
  return pane.gMask.color.a > 0 or pane.gFullDialog:GetNode():IsActive()
end

return function()
  local binder = ManagerBinder.inst()
  calm = calm + Clock.Delta()
  if #waiting == 0 or isTaken or binder.stateIsChanging then return end
  if binder.mGameState == kGameState.Battle and CombatSystem.IsPlaying() then return end
  if waiting[1].name == kRewards and (not isCalm() or isDark()) then return end
  local turn = table.remove(waiting, 1)
  if turn.name == kRewards then
    isTaken = true
    EventController.inst():TriggerEvent_Lua1(turn.name, turn.values)
  else
    Events.Tell(turn.name, turn.values)
  end
end
