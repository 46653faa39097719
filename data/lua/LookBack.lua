-- Once a day the player can read what the others have done in his union.
local Events = require 'Events'
local Hints = require 'Hints'
local Windows = require 'Windows'

local function news()
  local lines = {}
  for _, line in ipairs(ChatDataProxy.inst():GetLookBackDataList()) do
    local words = line.isSelf and '' or line:Text(EChatChannel.System)
    if words ~= '' then lines[#lines + 1] = words end
  end
  return lines
end

Events.On('Check_LookBackUI', function()
  local settings, mark = SaveManager.inst(), PlayerSystem.LookBackMark()
  if settings:HasKey(mark, false) or #news() == 0 then return end
  settings:SaveInt(mark, 1, false)
  local turn = PopUIInfoBase()
  turn.type = ReceiveInfoUIType.LookBack
  EventController.inst():TriggerEvent_Lua1(GameEventType.ReceiveEvent.NEWITEM_MSG, turn)
end)

Events.On('Open_LookBackUI', function()
  Windows.Open(NoticeUIView, function(view)
    view:setNoticeData(Notice{noticeTitle = Hints.Text('联盟近况'), noticeContent = table.concat(news(), '\n\n')})
    view.contentPane.contentText.tags = false  -- names are as players wrote them
  end)
end)
