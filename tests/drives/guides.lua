-- What a level opens gets a word, and a hand that leads to its door; once, and never by force. Whatever ends it, the next
-- news comes.
-- server: {"givesCharacters": false, "takesCommands": true}
skip_lesson()
-- From his second session on there is no lesson that has opened its view before.
local function come_back()
  EventController.inst():TriggerEvent(GameEventType.GAME_RESTART)
  reach(kGameState.Login)
  wait(1)
  tap('GameLogin/loginBtn')
  reach(kGameState.Shop)
end
come_back()
wait(3)
local kHand = 'GuideUI/fingerTrans/fingerRect'
local function isRunning() return GuideManager.inst().isInTriggerGuide end
local function listen(picture)
  wait_for(function() return seen('GuideUI/gFullDialog/bgNextBtn') end, 60)
  wait(1.5)
  shot('build/shots/guides_' .. picture .. '.png')
  check(not seen('GuideUI/skipBtn'), 'a short guide cannot be skipped')
  check(not find(kHand):IsActive(), 'the hand shows something while somebody speaks')
  for _ = 1, 4 do
    if seen('GuideUI/gFullDialog/bgNextBtn') then tap('GuideUI/gFullDialog/bgNextBtn') end
    wait(0.5)
  end
  wait_for(function() return find(kHand):IsActive() end, 5)
  shot('build/shots/guides_' .. picture .. '_door.png')
end
local function over()
  wait(1)
  check(not isRunning() and not find(kHand):IsActive(), 'the guide does not end')
end

-- What looks as if it cost something does not.
order('level 3')
listen('free')
tap('mainUI/btn_mall')
over()
require('Windows').BackToMain()
wait(1)

-- Whoever leaves in the middle of a word hears it when he comes back.
order('level 5')
wait_for(function() return seen('GuideUI/gFullDialog/bgNextBtn') end, 60)
come_back()
listen('wheel')
tap('gameSettingBtn')
over()
check(seen('TopSubUI/settingBtn'), 'the menu of the top bar does not open meanwhile')
key('back')
require('Windows').BackToMain()
wait(1)

-- To the market the way leads through the town. The other one of that level is not wanted.
order('level 6')
listen('market')
tap('mainUI/cityBtn')
reach(kGameState.Town)
wait_for(function() return isRunning() and find(kHand):IsActive() end, 20)
wait(1.5)
shot('build/shots/guides_market_town.png')
tap('CityUI/marketBtn')
over()
require('Windows').BackToMain()
listen('clothes')
wait(16)
over()

-- "Go" leads away while he is still being told, and news of the next level comes all the same.
order('level 8')
wait_for(function() return seen('GuideUI/gFullDialog/bgNextBtn') end, 60)
GoOperationManager.inst():StartSevenDayTask(101)
wait_for(function() return find('MailLineTaskUI/finger/fingerRect'):IsActive() end, 5)
over()
NetworkEvent.inst():SendRequest(Request_Gm_Command{command = 'level 9'})
wait_for(function() return seen('PlayerUpUI/continueBtn') end, 30)
order()
wait(5)
check(not isRunning(), 'two lead him at once')
GoOperationManager.inst():End()
wait_for(function() return seen('GuideUI/gFullDialog/bgNextBtn') end, 60)
EventController.inst():TriggerEvent(GameEventType.GuideEvent.REALHIDEGUIDEUI)
over()

-- Who comes back has heard them.
come_back()
wait(8)
check(not isRunning(), 'he hears it again')

-- The first piece that no shelf has room for brings the word that shelves can grow.
local network = NetworkEvent.inst()
local slot = EquipDataProxy.inst():GetMakeSlot(1)
local isHeard = false
for _ = 1, 4 do
  if isHeard then break end
  network:SendRequest(Request_Equip_MakeStart{makeStartList = {MakeStartSlot{slotId = 1, equipDrawingId = 201020}}})
  wait(1)
  order('later 60')
  wait_for(function() return slot.makeState == 2 end, 20)
  network:SendRequest(Request_Equip_MakeEnd{slotId = 1})
  for _ = 1, 8 do
    take_news()  -- now and then it is a better one
    wait(0.5)
    isHeard = isHeard or seen('GuideUI/gFullDialog/bgNextBtn')
  end
end
check(isHeard, 'full shelves are no news')
wait(1.5)
shot('build/shots/guides_shelves.png')
for _ = 1, 4 do
  if seen('GuideUI/gFullDialog/bgNextBtn') then tap('GuideUI/gFullDialog/bgNextBtn') end
  wait(0.5)
end
over()

-- At the counter he hears of the surcharge when he has the energy for it, and of leather when somebody wants some and the
-- shop has no place for it.
local events, customers = EventController.inst(), ShopperDataProxy.inst()
local kVest = 209021
local function waiting()
  for _, record in ipairs(customers:GetShopperList()) do
    local figure = IndoorRoleSystem.inst():GetShopperByUid(record.data.shopperUid)
    if record.data.shopperState == 99 and figure and figure:GetCurState() == MachineShopperState.queuing then return record end
  end
end
local function hear(picture)
  wait_for(function() return seen('GuideUI/gFullDialog/bgNextBtn') end, 30)
  wait(1.5)
  shot('build/shots/guides_' .. picture .. '.png')
  for _ = 1, 4 do
    if seen('GuideUI/gFullDialog/bgNextBtn') then tap('GuideUI/gFullDialog/bgNextBtn') end
    wait(0.5)
  end
  over()
  check(seen('ShopperUI/cancelBtn'), 'the customer is left alone')
end
order('equip 201021 9', 'energy 60', 'customer 0')
take_news()
wait_for(waiting, 60)
local customer = waiting()
customer.data.targetEquipId = 201021
events:TriggerEvent_Lua1(GameEventType.ShopperEvent.SHOPPER_START_CHECKOUT, customer.data.shopperUid)
hear('surcharge')
customer.data.targetEquipId = kVest
events:TriggerEvent_Lua1(GameEventType.ShopperEvent.SHOPPER_START_CHECKOUT, customer.data.shopperUid)
hear('leather')
