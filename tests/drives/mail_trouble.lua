-- Letters in a bad place: the server refuses every third change, and at each step a request or its answer gets lost.
-- Nothing is given twice, nothing is gone, and what the player has written waits for the next try.
-- server: {"takesCommands": true, "refusedOneIn": 3}
local mails, player = EmailDataProxy.inst(), UserDataProxy.inst()
local events, Mail = EventController.inst(), GameEventType.EmailEvent
local host = CSGameStart.Inst().gateServerHost .. '/'

local lost  -- the command of an answer that does not arrive
Replace(NetworkEvent, 'OnSuccess', function(network, command, reply)
  if command ~= lost then return Original(network, 'OnSuccess', command, reply) end
  lost = nil
  network:OnFailed(command)
end)

-- Tries until it has worked. The first time nothing reaches the server, the second time its answer gets lost.
local function steady(what, answer, isDone, try)
  for i = 1, 14 do
    if isDone() then return end
    if i == 1 then NetworkConfig.SetHost('http://127.0.0.1:1/') end
    lost = i == 2 and answer.wCmd or nil
    try()
    if i == 1 then
      wait(2)
      NetworkConfig.SetHost(host)
      wait_for(function()
        if seen('networkErrorPanel/msgWindow/okBtn') then tap('networkErrorPanel/msgWindow/okBtn') end
        return NetworkManager.inst().isOnline and not seen('networkErrorPanel/awaitTF')
      end, 60)
    end
    for _ = 1, 25 do
      if isDone() then return end
      wait(0.1)
    end
  end
  check(false, 'in vain: ' .. what)
end
local function presses(button)
  return function()
    if seen('CommonGetReward/confirmBtn') then tap('CommonGetReward/confirmBtn') end
    wait(0.3)
    if seen(button) then tap(button) end
  end
end
local function mail(id) return mails:GetEmailByID(id) end
local function opens(id)
  return function()
    if seen('CommonGetReward/confirmBtn') then tap('CommonGetReward/confirmBtn') end
    if not seen('EmailDetailsUI/closeBtn') then events:TriggerEvent_Lua1(Mail.SHOWUI_EmailDetailsUI, mail(id)) end
    wait(0.8)
  end
end

enter_shop()
steady('the first letter', Response_Mail_List, function() return mail(1) end, function() events:TriggerEvent(Mail.EMAIL_REQUEST_DATA) end)
events:TriggerEvent(Mail.SHOWUI_EmailMainUI)
wait_for(function() return seen('EmailUI/closeBtn') end)

-- ---- One letter's things
local gems = player.playerData.gem
opens(1)()
steady('the present', Response_Mail_Claimed, function() return not mail(1):IsOpen() end, presses('EmailDetailsUI/readBtn'))
wait(1)
check(player.playerData.gem == gems + 10, 'it came ' .. (player.playerData.gem - gems) / 10 .. ' times')

-- ---- Plain ones are read as they are opened, and deleted
insist('a plain letter', function() return mail(2) end, command('letter 4'))
steady('reading', Response_Mail_Read, function() return not mail(2):IsOpen() end, function()
  if seen('EmailDetailsUI/closeBtn') then tap('EmailDetailsUI/closeBtn') end
  wait(0.6)
  opens(2)()
end)
steady('deleting', Response_Mail_Delete, function() return not mail(2) end, function()
  opens(2)()
  presses('EmailDetailsUI/delBtn')()
end)

-- ---- All at once
insist('two presents', function() return #mails:GetAllEmailDatas() >= 3 end, command('letter 13'))
gems = player.playerData.gem
local presents = 0
for _, one in ipairs(mails:GetAllEmailDatas()) do presents = presents + (one:IsOpen() and 1 or 0) end
steady('all', Response_Mail_Claimed, function() return not mails.needShowRedPoint end, function()
  events:TriggerEvent(Mail.EMAIL_REQUEST_ALLREAD)
end)
wait(1)
check(player.playerData.gem == gems + 30 * presents, 'they are worth ' .. player.playerData.gem - gems)

-- ---- Writing to us
mails.unsentFeedback = ''
local isSent = false
Replace(EmailSystem, 'getFeedbackResp', function(system, reply)
  Original(system, 'getFeedbackResp', reply)
  isSent = isSent or mails.unsentFeedback == ''
end)
steady('feedback', Response_Mail_Feedback, function() return isSent end, function()
  if seen('CommonGetReward/confirmBtn') then tap('CommonGetReward/confirmBtn') end
  if not seen('FeedbackUI/sendBtn') then events:TriggerEvent(Mail.SHOWUI_FeedbackUI) end
  wait(0.8)
  if seen('FeedbackUI/inputField') and find('FeedbackUI/inputField'):Get('InputField'):Value() == '' then
    tap('FeedbackUI/inputField')
    enter('More hats, please!')
  end
  if seen('FeedbackUI/sendBtn') then tap('FeedbackUI/sendBtn') end
  wait(0.5)
end)
check(mails.unsentFeedback == '', 'it is to be sent again')
