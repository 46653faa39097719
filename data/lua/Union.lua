-- What the union leaves to the scripts: its windows for aid, tasks and research, the hall's notice, and the vote against a
-- president who stays away.
local Events = require 'Events'
local Hints = require 'Hints'
local Windows = require 'Windows'

local network, events = NetworkEvent.inst(), EventController.inst()
local union = GameEventType.UnionEvent
local function user() return UserDataProxy.inst() end

-- ---- Windows, and what they show anew
local function opens(door, class)
  Events.On(door, function() Windows.Open(class) end)
end
local function redraws(news, class)
  Events.On(news, function()
    local view = Windows.Get(class)
    if Windows.IsShowing(view) then view:Refresh() end
  end)
end
opens('ShowUI_UnionAidUIView', UnionAidUIView)
opens('ShowUI_UnionTaskUIView', UnionTaskUIView)
opens('ShowUI_UnionWealUIView', UnionWealUI)
Events.On('ShowUI_UnionRenown', function()
  Windows.Get(UnionTaskUIView, true):LookAtRenown()
  Windows.Open(UnionTaskUIView)
end)
redraws('UNION_MEMBERHELPLISTREFRESH', UnionAidUIView)
redraws('onUnionTaskDataChanged', UnionTaskUIView)
redraws('getUnionStartUnionTaskData', UnionTaskUIView)
redraws('RefreshUnionTaskCheckView', UnionTaskUIView)
redraws('onUnionScienceDataChanged', UnionWealUI)
Events.On('getUnionRenownRankList', function(list)
  local view = Windows.Get(UnionTaskUIView)
  if Windows.IsShowing(view) then view:ShowRenown(list) end
end)

-- ---- The player's task is done: said once, at the edge
local function checkTask()
  local task, store, key = user().selfUnionTask, SaveManager.inst(), 'told union task'
  if not task or task.data.state ~= 3 then return end
  local id = user().playerData.unionId .. '/' .. task.data.taskUid  -- each union numbers its tasks anew
  if store:GetString(key, true) == id then return end
  store:SaveString(key, id, true)
  local news = PopUIInfoBase()
  news.type = ReceiveInfoUIType.UnionTaskTip
  events:TriggerEvent_Lua1(GameEventType.ReceiveEvent.NEWITEM_MSG, news)
end
Events.On('Check_UnionTaskTip', checkTask)
Events.On('onUnionTaskDataChanged', checkTask)

-- ---- What the week has come to: after a login the client asks, and here when a new one begins before his eyes
local renown = 0
Events.On('onUnionTaskDataChanged', function()
  local before = renown
  renown = user().unionTaskPoint
  if renown < before then events:TriggerEvent(union.UNION_REQUEST_TASKRESULT) end
end)

-- ---- What the server has refused
local kReasons = {[105] = '您的账号已被禁止发送聊天信息，请联系官方运营团队！', [1004] = '发送内容中包含敏感内容',
                  [1005] = '数量不足'}
local function refuses(reply)
  if reply.errorCode ~= 0 then Hints.Show(kReasons[reply.errorCode] or '没有成功，请重试') end
  return reply.errorCode ~= 0
end
local function failed() Hints.Show('没有成功，请重试') end
-- Another tap changes nothing until the answer is here.
local function sendOnce(request)
  if network:StartWaiting(request:GetCMD(), '', events) then network:SendRequest(request) end
end

-- ---- The hall's notice: a mark tells that it is another one than the player has read
local kRead = 'unionNotice'
local notice = ''
local function markNotice()
  local hall = Windows.Get(UnionMainUI)
  if not Windows.IsShowing(hall) then return end
  hall.contentPane.noticeRedPoint:SetActive(notice ~= '' and notice ~= SaveManager.inst():GetString(kRead, true))
end
Events.On('View_OnShow', function(viewId)
  if viewId == 'UnionMainUI' then markNotice() end
end)
local function showNotice()
  SaveManager.inst():SaveString(kRead, notice, true)
  markNotice()
  Windows.Refill(UnionNoticeUI, function(view)
    view.onSave = function(text) sendOnce(Request_Union_SetNotice{unionNotice = text}) end
    view:SetData(notice, user():mayRuleUnion())
  end)
end
-- Somebody may have written another one since he came.
local function askForNotice() network:SendRequest(Request_Union_Notice()) end
Events.On('ShowUI_UnionNotice', function()
  showNotice()
  askForNotice()
end)
Events.On('onUnionDetailChanged', function()
  if Windows.IsShowing(Windows.Get(UnionMainUI)) then askForNotice() end
end)
network:SetCallback(Response_Union_Notice.wCmd, function(reply)
  if reply.errorCode ~= 0 or reply.unionNotice == notice then return markNotice() end
  notice = reply.unionNotice
  local view = Windows.Get(UnionNoticeUI)
  if Windows.IsShowing(view) and not view:IsWritten() then showNotice() else markNotice() end
end)
network:SetCallback(Response_Union_SetNotice.wCmd, function(reply)
  if refuses(reply) then return end
  notice = reply.unionNotice
  SaveManager.inst():SaveString(kRead, notice, true)
  Windows.Close(UnionNoticeUI)
  Hints.Show('公告已公布')
end, failed)

-- ---- A president who stays away is voted out; who does it takes his place
local president
Events.On('Request_ImpeachPresident', function(userId)
  president = userId
  sendOnce(Request_Union_Impeach{userId = userId})
end)
local function refreshCard()
  local card = Windows.Get(PlayerInfoPanelView)
  if not Windows.IsShowing(card) or card:curUserId() ~= president then return end  -- he reads another one
  events:TriggerEvent_Lua1(GameEventType.SocialEvent.REQUEST_OTHERUSERDATA, president)
end
network:SetCallback(Response_Union_Impeach.wCmd, function(reply)
  local wait = tonumber(reply.message)  -- for who has not been a member for long
  if wait then return Hints.Show('您还要等{0}才能弹劾会长。', TimeUtils.timeSpanStrip(wait, false)) end
  if refuses(reply) then return refreshCard() end  -- he may be back
  Hints.Show('您现在是会长了')
  events:TriggerEvent_Lua1(union.UNION_REQUEST_DATA, '')
  refreshCard()
end, failed)

-- ---- Who would lose a task's progress, or points of an event by leaving his union, is asked once more
local goOn
local Question = Windows.Make{name = 'TipsAgainAffirmUI', layer = 'popup', made = function(view)
  local function wire(name, action)
    DoTweenUtil.ButtonClickTween(view:GetRootTf():Find(name):Get('Button'), function()
      view:hide()
      if action then action() end
    end)
  end
  wire('cancelBtn')
  wire('okBtn', function() goOn() end)
end}
Events.On('ShowTipsAgainAffirmUI', function(title, text, action)
  goOn = action
  Windows.Open(Question, function(view)
    view:GetRootTf():Find('titleTxt'):Get('Text').text = title
    view:GetRootTf():Find('contentTx'):Get('Text').text = text
  end)
end)

-- ---- In the hall the player reads what has happened since he was last there
Events.On('StateEntered', function(state)
  if state ~= kGameState.Union then return end
  notice = ''  -- it may be another hall
  events:TriggerEvent(union.UNION_REQUEST_MSGINFOREFRESH)
  askForNotice()
end)
Events.OnLeave(function() renown, notice = 0, '' end)

-- ---- What a skill does, beside the icon that shows how long it still runs
Events.On('ShowUI_UnionBuffDesPanel', function(icon, skill)
  local row = skill and skill.config
  if not row then return end
  local left = TimeUtils.timeSpanStrip(skill.remainTime, true)
  Windows.Open(CommonTipsView, function(view)
    view:showTitleContent(Hints.Text(row.name), Hints.Text(row.skill_desc, tostring(row.add2_num)) .. '\n' .. left, icon)
  end)
end)
