-- The friend of talk.lua: says what he is expected to say.
local chat = ChatDataProxy.inst()
local function plain(text) return (text:gsub('\u{a0}', ' ')) end
local function heard(text)
  return function()
    for _, line in ipairs(chat.worldChannelList) do
      if plain(line.content) == text then return true end
    end
  end
end
local function say(text)
  SaveManager.inst():SaveInt('ChatSpace', 0, true)
  order('later 15')
  tap('ChatMsgUI/inputField')
  enter(text)
  tap('ChatMsgUI/sendBtn')
  wait_for(heard(text), 20)
end

enter_shop()
order('level 8')
tap('btn_Chat')
wait_for(function() return seen('ChatMsgUI/closeBtn') end)
wait(1)
say('Hello! I am here now, and this is a rather long line, because I have a lot to tell.')
for _, step in ipairs{{'Welcome', 'How are you?'}, {'Silence', 'Can you hear me?'}, {'Surprise', 'Here I am again'}} do
  wait_for(heard(step[1]), 200)
  say(step[2])
end

-- The union of his friend.
talk_in_union('1')
EventController.inst():TriggerEvent_Lua0(GameEventType.ChatSysEvent.CHAT_REQUEST_DATA)
wait_for(function()
  for _, line in ipairs(chat.unionChannelList) do
    if plain(line.content) == 'Union 3' then return true end
  end
end, 200)
tap('ChatMsgUI/inputField')
enter('Welcome to our union')
tap('ChatMsgUI/sendBtn')
wait_for(heard('Goodbye'), 200)
