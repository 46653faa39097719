-- A player's name, card and level, over the real server. Run it twice with one --data: the second time he is the same.
local user = UserDataProxy.inst()
local events, names = EventController.inst(), GameEventType
reach(kGameState.Shop)
wait_for('shopkeeperBtn')
wait(1)
local player = user.playerData
if player._playeruname == 'Idun' then
  check(player.level > 1 and player.gem > 100, 'his level or his reward was lost')
  print('still the same')
  return
end

local function picture(name)
  wait(0.8)
  shot('build/shots/' .. name .. '.png')
end
local function send(class, fields)
  local request = class()
  for name, value in pairs(fields) do request[name] = value end
  NetworkEvent.inst():SendRequest(request)
end

-- ---- Names that are refused, here and by the server, and one that is taken
tap('shopkeeperBtn')
wait_for('PlayerInfoPanel')
picture('player')
tap('changeNameBtn')
wait_for('ChangeNamePanel')
wait(0.6)
tap('nameInput')
enter('I')
tap('changeBtn')
picture('rename_refused')
send(Request_User_ChangeName, {nickName = 'a/b'})
picture('rename_refused_by_server')
check(player._playeruname ~= 'I' and find('ChangeNamePanel'):IsActive(), 'a refused name was taken')
tap('nameInput')
enter('Idun!?')
check(find('nameInput'):Get('InputField'):Value() == 'Idun', 'refused characters stay')
tap('changeBtn')
wait_for(function() return player._playeruname == 'Idun' end)
wait(1)
check(not find('ChangeNamePanel'):IsActive(), 'the panel stays open')

-- ---- From the second name on there is a price, to be pressed twice
tap('changeNameBtn')
wait_for('ChangeNamePanel')
wait(0.6)
tap('nameInput')
enter('I')
tap('changeBtn')
tap('changeBtn')
check(find('ChangeNamePanel/greenImg'):IsActive(), 'a refused name is asked about again')
tap('nameInput')
enter('Ida')
picture('rename_price')
tap('ChangeNamePanel/closeBtn')
wait(0.5)
check(player._playeruname == 'Idun', 'one press was enough to pay')
tap('PlayerInfoPanel/closeBtn')
wait(0.5)

-- ---- The cards of others
local function card(name, away, union)
  local data = PlayerInfoData()
  data.userData = UserData{nickName = 'Olaf', level = 31, gender = 1, userDress = player.userDress, worth = 1250400,
                           invest = 88000, masterCount = 7}
  data.userUid, data.lastActiveTime, data.unionData = 'u99', away, union
  events:TriggerEvent_Lua1(names.SHOWUI_ROLEINFO, data)
  wait_for('PlayerInfoPanel')
  events:TriggerEvent(names.REFRESH_SELFROLEINFO)  -- news of his own come late
  check(find('PlayerInfoPanel/nameText'):Get('Text').text == 'Olaf', 'his own card took the place of another one')
  picture(name)
  tap('PlayerInfoPanel/closeBtn')
  wait(0.5)
end
card('player_stranger', -1, UnionData())
player.unionId = 'n1'
card('player_president', 300000, UnionData{unionId = 'n1', unionName = 'Northwind', unionLevel = 4, memberJob = 8})
player.unionId = ''

-- ---- The account is bound to the platform's, and that is rewarded
local gems = player.gem
events:TriggerEvent(names.SHOWUI_SETTINGPANEL)
wait_for('SettingPanel')
wait(0.5)
tap('bindingBtn')
wait(0.5)
tap('googleBtn')
wait(1)
picture('binding')
turn()
wait(0.7)
check(seen('bindingUITF/okBtn'), 'a turned screen forgets whom the player was about to connect')
turn()
wait(0.7)
tap('bindingUITF/okBtn')
wait(1)
tap('bindingBtn')
wait_for(function() return player.gem > gems end)
picture('bound')
tap('SettingPanel/closeBtn')
wait(1)

-- ---- Two new levels, and what the second one brings for the shop
send(Request_Gm_Command, {command = 'level 3'})
wait_for('PlayerUpUI', 15)
wait(1)
picture('levelup')
tap('continueBtn')
wait(1)
tap(find('PlayerUpUI/content'):Child(1):Find('selfBtn'))
wait_for('MsgBox_playerUpItem')
picture('levelup_gift')
local icons = find('MsgBox_playerUpItem/icons'):Children()
check(#icons == 4 and icons[1]:Position().x < icons[4]:Position().x, 'the pictures lie on each other')
tap('MsgBox_playerUpItem/closeBtn')
wait_for('PlayerUpUI')
wait(1)
-- One more comes meanwhile: he reads of it once.
send(Request_Gm_Command, {command = 'level 4'})
wait_for(function() return player.level == 4 end)
for _ = 1, 2 do
  tap('continueBtn')
  wait(2)
end
check(not find('PlayerUpUI') or not find('PlayerUpUI'):IsActive(), 'the new level is told of twice')

-- ---- What the platform asks
local platform = PlatformManager.inst()
platform:Receive('ShowPrivacyPanel', '')
picture('privacy')
tap('confimBtn')
wait(0.5)
take_news()
key('back')
wait_for('MsgBox')
picture('quit')
