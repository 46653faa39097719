-- Once a day a sign at the edge tells that others have done something in the player's union. A tap opens the news.
local function picture(name) shot('build/shots/look_back_' .. name .. '.png') end
local function sign()
  for _, place in ipairs(require('Windows').Get(TopPlayerInfoView).contentPane.expAniTf:Children()) do
    local one = place:Child(0)
    if one and one:IsActive() and not Driver.Above(one) then return one end
  end
end
local function come_back()
  require('Events').Send('Check_LookBackUI')
  wait(1)
end
local function read_news()
  tap(wait_for(sign, 20))
  wait_for(function() return seen('ProclamationUI/closeBtn') end, 10)
end

enter_shop()
LanguageManager.inst():LanguageState(LanguageType.ENGLISH)
come_back()
check(not sign(), 'there is nothing to tell')
order('level 12')
NetworkEvent.inst():SendRequest(Request_Union_Enter{unionId = '1'})
reach(kGameState.Union)
local chat = ChatDataProxy.inst()
EventController.inst():TriggerEvent_Lua0(GameEventType.ChatSysEvent.CHAT_REQUEST_DATA)
wait_for(function() return #chat:GetLookBackDataList() > 0 end, 20)
come_back()
picture('sign')
read_news()
wait(1)
picture('news')
local text = find('ProclamationUI/contentText'):Get('Text')
check(text.text ~= '' and not text.tags, 'names are not as players wrote them')
turn()
wait(1)
picture('news_wide')
check(find('ProclamationUI/contentText'):Get('Text').text ~= '', 'the turn has emptied it')
turn()
wait(1)
tap('ProclamationUI/closeBtn')
wait(1)
come_back()
check(not sign(), 'it comes more than once a day')
SaveManager.inst():DeleteKey(PlayerSystem.LookBackMark(), false)
come_back()
read_news()  -- the first one has given its turn back
