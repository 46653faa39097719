-- Letters: the first one with its present, those that came with higher levels, all at once with a full store; deleting
-- one, and writing to us. Upright and lying, in German too.
-- server: {"takesCommands": true}
local mails, bag, player = EmailDataProxy.inst(), ItemBagProxy.inst(), UserDataProxy.inst()
local kSword, kShield, kFirst = 201021, 223040, 1
local function picture(name) shot('build/shots/mail_' .. name .. '.png') end
local function count() return #mails:GetAllEmailDatas() end
local function isOpen(id) return mails:GetEmailByID(id):IsOpen() end
local function rewards()
  wait_for(function() return seen('CommonGetReward/confirmBtn') end, 20)
  wait(1)
end
local function read(id, name)
  local letter = 'letter_' .. id .. '/button'
  -- Rows that have just been made anew take no tap at first.
  wait_for(function()
    if seen(letter) then tap(letter) wait(0.6) end
    return seen('EmailDetailsUI/closeBtn')
  end, 20)
  if name then picture(name) end
end

enter_shop()
LanguageManager.inst():LanguageState(LanguageType.ENGLISH)
wait_for(function() return count() == 1 end, 20)
check(mails.needShowRedPoint, 'the dot does not tell of the letter')
tap('gameSettingBtn')
wait_for(function() return seen('TopSubUI/emailBtn') end)
check(find('TopSubUI/emailRedPoint'):IsActive(), 'there is no dot')
picture('menu')
tap('TopSubUI/emailBtn')
wait_for(function() return seen('EmailUI/closeBtn') end)
wait(1)
picture('first')

-- ---- The first one
local gems = player.playerData.gem
read(kFirst, 'letter')
tap('EmailDetailsUI/readBtn')
rewards()
picture('present')
tap('CommonGetReward/confirmBtn')
check(player.playerData.gem == gems + 10, 'the present did not come')
check(not isOpen(kFirst), 'the letter is still open')
wait(0.6)
tap('EmailUI/closeBtn')

-- ---- Those of higher levels: one brings a shield, for which there is no room
order('level 15', 'equip 201021 ' .. player.playerData.bagLimit)
wait_for(function() return count() == 8 end, 20)
EventController.inst():TriggerEvent(GameEventType.EmailEvent.SHOWUI_EmailMainUI)
wait_for(function() return seen('EmailUI/allReceiveBtn') end)
wait(1)
picture('list')
local plain, shield
for _, mail in ipairs(mails:GetAllEmailDatas()) do
  if not mail.hasAccessories then plain = mail.id end
  for _, thing in ipairs(mail.accessories) do shield = thing.itemType == 26 and mail.id or shield end
end
read(plain, 'plain')
wait_for(function() return not isOpen(plain) end)
tap('EmailDetailsUI/delBtn')
wait_for(function() return count() == 7 end)
wait(1)
tap('EmailUI/allReceiveBtn')
rewards()
picture('all')
tap('CommonGetReward/confirmBtn')
check(isOpen(shield), 'the shield got lost')
check(bag:getEquipNumber(kShield, 3) == 0, 'the store was full')
wait(1)
picture('one_left')
read(shield)
tap('EmailDetailsUI/readBtn')
wait(0.8)
picture('no_room')
check(seen('EmailDetailsUI/readBtn'), 'the letter has closed')

-- ---- With room for it
NetworkEvent.inst():SendRequest(Request_Bag_Del{delType = 2, equipUid = tostring(kSword), delCount = 5})
wait(1)
turn()
wait(1)
picture('letter_wide')
tap('EmailDetailsUI/readBtn')
wait_for(function() return not isOpen(shield) end)
wait_for(function() return seen('ReceiveAwardUI/okBtn') end, 30)  -- the first shield that he has
wait(1)
tap('ReceiveAwardUI/okBtn')
wait_for(function() return seen('EmailUI/closeBtn') end)
check(bag:getEquipNumber(kShield, 3) == 1, 'there is no shield')
check(not mails.needShowRedPoint, 'the dot stays')
wait(0.6)
read(shield)
picture('taken_wide')
tap('EmailDetailsUI/closeBtn')
wait(0.6)
LanguageManager.inst():LanguageState(LanguageType.GERMAN)
wait(0.5)
picture('list_wide')

-- ---- Writing to us
tap('EmailUI/feedbackBtn')
wait_for(function() return seen('FeedbackUI/inputField') end)
wait(0.5)
picture('feedback_wide')
turn()
wait(0.6)
tap('FeedbackUI/inputField')
enter('Mehr')
tap('FeedbackUI/sendBtn')
wait(0.5)
check(seen('FeedbackUI/sendBtn'), 'four letters are too few')
tap('FeedbackUI/inputField')
enter('Mehr Hüte, bitte! Und ein Schwert, das Brot schneidet, aber keine Tische.')
wait(0.3)
picture('feedback')
tap('FeedbackUI/sendBtn')
wait_for(function() return mails.unsentFeedback == '' end)
wait(0.5)
picture('sent')
check(not mails.canSendFeedback, 'one may write without end')
EventController.inst():TriggerEvent(GameEventType.EmailEvent.SHOWUI_FeedbackUI)
wait(0.8)
tap('FeedbackUI/inputField')
enter('Noch etwas!')
tap('FeedbackUI/sendBtn')
wait(0.5)
picture('too_soon')
check(seen('FeedbackUI/sendBtn'), 'there is a pause between two')
tap('FeedbackUI/closeBtn')
wait(0.6)
trigger(GameEventType.EmailEvent.SHOWUI_FeedbackUI)
wait(0.8)
check(find('FeedbackUI/inputField'):Get('InputField'):Value() == 'Noch etwas!', 'what came too soon is forgotten')
tap('FeedbackUI/closeBtn')

-- ---- An empty box
for _, mail in ipairs(mails:GetAllEmailDatas()) do
  wait(0.6)
  read(mail.id)
  tap('EmailDetailsUI/delBtn')
  wait_for(function() return not mails:GetEmailByID(mail.id) end)
end
wait(0.8)
picture('empty')
