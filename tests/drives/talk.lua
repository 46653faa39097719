-- Somebody alone reads in German what the town says. Then a friend comes to his server: they talk in the town, one does not
-- want to hear the other any more, and changes his mind. What does not arrive comes back to who has written it.
-- friend: talk_friend
-- server: {"takesCommands": true, "announcement": "The summer fair begins on Saturday: come to the market square!"}
local chat, events, network = ChatDataProxy.inst(), EventController.inst(), NetworkEvent.inst()
local Windows, host = require 'Windows', CSGameStart.Inst().gateServerHost
local kWorld, kUnion, kNews = 0, 2, 3
local function picture(name) shot('build/shots/talk_' .. name .. '.png') end
local function both(name) picture_both_ways('talk_' .. name) end
local function plain(text) return (text:gsub('\u{a0}', ' ')) end
local function said(text, channel)
  for _, line in ipairs(chat:GetChatList(channel or kWorld)) do
    if plain(line.content) == text then return line end
  end
end
-- The text of a line as it stands in the window.
local function row(line, channel)
  local node = find('ChatMsgUI/' .. line.index .. '_' .. (channel or kWorld))
  for _, name in ipairs{'selfItem', 'OtherItem', 'sysMsgTem'} do
    local item = node and node:Get('ChatItem')[name]
    if item and item:GetNode():IsActive() then return item end
  end
end
local function input() return find('ChatMsgUI/inputField'):Get('InputField') end
local function write(text)
  tap('ChatMsgUI/inputField')
  enter(text)
  tap('ChatMsgUI/sendBtn')
end
local function open_chat()
  tap('btn_Chat')
  wait_for(function() return seen('ChatMsgUI/closeBtn') end)
  wait(0.8)
end
local function close_chat()
  tap('ChatMsgUI/closeBtn')
  wait_for(function() return not seen('ChatMsgUI') end)
  wait(0.5)
end
-- The pause between two lines is over.
local function rest() SaveManager.inst():SaveInt('ChatSpace', 0, true) order('later 15') end

-- ---- What the house announces runs by
enter_shop()
local function passes() return seen('TopPlayerInfoPanel/raceLamp') end
wait_for(passes, 20)
tap('openBagBtn')
wait_for('BagUI')
wait(1)
check(not passes(), 'it lies over the title of a window')
tap('BagUI/closeBtn')
wait_for(passes, 20)
wait(3)
picture('announcement')
turn()
wait(2.5)
picture('announcement_lying')
turn()
wait(2.5)

-- ---- Alone, in German
order('level 8')
LanguageManager.inst():LanguageState(LanguageType.GERMAN)
open_chat()
wait_for(function() return #chat.worldChannelList > 20 end)
wait(0.5)
local newest = chat.worldChannelList[1]
local function isGerman(text) return not text:find('[\xe4-\xe9{|]') end  -- those bytes begin Chinese characters
local words = row(newest).msgText.text
check(isGerman(words), 'nobody understands "' .. words .. '"')
for _, line in ipairs(chat.worldChannelList) do
  local text = line:Text(EChatChannel.World)
  check(isGerman(text), 'in German? ' .. text)
end
both('town')
local lines = find('ChatMsgUI/scrollView'):Get('ListView')
for place = 0, 4 do
  lines:SetPosition(Vec2{x = 0, y = place / 4})
  wait(0.4)
  for _, line in ipairs(chat.worldChannelList) do
    check(not row(line) or row(line).headGraphicSystem, 'after a turn somebody has no face')
  end
end
tap('ChatMsgUI/UnionTogle')
wait(0.5)
picture('no_union')
tap('ChatMsgUI/worldToggle')
wait(0.3)

-- ---- A line too early comes back; one that is lost and one that is refused, too
write('Guten Tag!')
wait_for(function() return said('Guten Tag!') end, 10)
write('Ist hier jemand?')
wait(0.3)
check(input():Value() == 'Ist hier jemand?', 'the line is gone')
check(not said('Ist hier jemand?'), 'two lines at once')
picture('too_early')
rest()
NetworkConfig.SetHost('http://127.0.0.1:1/')
tap('ChatMsgUI/sendBtn')
wait_for(function() return input():Value() == 'Ist hier jemand?' end, 60)
NetworkConfig.SetHost(host .. '/')
wait_for(function()
  if seen('networkErrorPanel/msgWindow/okBtn') then tap('networkErrorPanel/msgWindow/okBtn') end
  return NetworkManager.inst().isOnline and not seen('networkErrorPanel/awaitTF')
end, 60)
rest()
tap('ChatMsgUI/sendBtn')
wait_for(function() return said('Ist hier jemand?') end, 10)
check(input():Value() == '', 'the line stands there twice')

-- ---- The friend comes
print('Playing at ' .. host)
wait_for(function() return said('Hello! I am here now, and this is a rather long line, because I have a lot to tell.') end, 120)
local hello = said('Hello! I am here now, and this is a rather long line, because I have a lot to tell.')
check(GameTimer.inst():serverNow() - hello.chatTime <= 5, 'it has taken too long')
wait(0.5)
both('friend')
rest()
write('Welcome')
wait_for(function() return said('How are you?') end, 60)

-- ---- He is blocked, and heard again
tap(row(said('How are you?')).button:GetNode())
wait_for(function() return seen('PlayerInfoPanel/blockBtn') end)
wait(0.8)
picture('card')
tap('PlayerInfoPanel/blockBtn')
wait(0.3)
check(not said('How are you?'), 'his lines are still there')
picture('blocked')
tap('PlayerInfoPanel/closeBtn')
wait(1)
rest()
write('Silence')
wait(20)
check(not said('Can you hear me?'), 'he is heard')
local stranger = hello.userId
events:TriggerEvent_Lua1(GameEventType.SocialEvent.REQUEST_OTHERUSERDATA, stranger)
wait_for(function() return seen('PlayerInfoPanel/blockBtn') end)
wait(0.8)
tap('PlayerInfoPanel/blockBtn')
wait_for(function() return said('Can you hear me?') and said('How are you?') end, 10)
tap('PlayerInfoPanel/closeBtn')
wait(1)

-- ---- The dot, while the window is closed
close_chat()
check(not seen('chatBtnRedPoint'), 'nobody has written')
rest()
network:SendRequest(Request_Chat_Send{content = 'Surprise'})
wait_for(function() return seen('chatBtnRedPoint') end, 60)
picture('dot')
open_chat()
check(not chat.hasRedTip, 'the dot still burns')
wait_for(function() return said('Here I am again') end, 10)

-- ---- In a union of residents, where nobody else listens
talk_in_union('1')
events:TriggerEvent_Lua0(GameEventType.ChatSysEvent.CHAT_REQUEST_DATA)
wait_for(function() return #chat.unionChannelList > 0 and #chat.sysMsgChannelList > 0 end, 10)
for i = 1, 3 do
  write('Union ' .. i)
  wait(0.3)
end
wait_for(function() return said('Welcome to our union', kUnion) end, 100)
check(said('Union 3', kUnion) and not said('Union 3'), 'the town hears the union')
check(GameTimer.inst():serverNow() - said('Welcome to our union', kUnion).chatTime <= 5, 'it has taken too long')
wait(0.5)
both('union')
tap('ChatMsgUI/SysTogle')
wait(0.8)
check(row(chat.sysMsgChannelList[1], kNews), 'the news are not there')
both('news')
tap('ChatMsgUI/worldToggle')
rest()
write('Goodbye')
wait(1)
