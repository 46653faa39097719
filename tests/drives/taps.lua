-- A player's way through what all features share: coins fly, rewards come one by one, tips explain, settings are changed.
local events, names = EventController.inst(), GameEventType
reach(kGameState.Shop)
wait_for('TopPlayerInfoPanel', 20)
wait(1)
local player = UserDataProxy.inst().playerData
player._playeruname, player.level, player.CurrExp, player.MaxExp = 'Ida vom Felsen', 12, 3400, 9000
player.gold, player.gem, player.energy, player.energyLimit = 850, 330, 41, 60
GuideDataProxy.inst().CurInfo.isAllOver = true
require('Windows').Get(TopPlayerInfoView):UpdateShow()
local function picture(name) shot('build/shots/windows/taps_' .. name .. '.png') end

-- Gold comes in.
events:TriggerEvent(names.SHOWUI_SHOWTOPINFOUI)
wait_for('TopPlayerInfoPanel')
events:TriggerEvent_Lua1(names.MenuEvent.SETTOPBTNSTATE, TopPlayerShowType.all)
wait(1)
player.gold = 1250
events:TriggerEvent_Lua3(names.GOLD_FLY, 400, 850, 1250)
wait(0.8)
picture('coins')
wait(2)
check(find('glodText'):Get('Text').text == '1,250', 'the gold is not counted')
tap('goldTipBtn')
wait(0.3)
picture('gold')
tap('tipMaskBtn')
wait(0.2)

-- Two rewards; the second one waits.
local function award(...)
  local item = Award_AboutCommon()
  item.allRewardList = {...}
  events:TriggerEvent_Lua1(names.ReceiveEvent.NEWITEM_MSG, item)
end
tap('goldTipBtn')  -- this explanation goes when they come
wait(0.3)
award({rewardId = 10002, count = 50, rarity = 5}, {rewardId = 201024, count = 1, rarity = 4, itemType = 26})
award({rewardId = 10001, count = 900, rarity = 1})
wait_for('CommonGetReward')
wait(1.5)
tap('CommonGetReward/cell_1/selfBtn')
wait_for('CommonTips')
wait(0.3)
picture('tip')
tap('CommonTips/bgBtn')
wait(0.3)
tap('CommonGetReward/confirmBtn')
wait(1.5)
check(find('CommonGetReward/cell_1/numText'):Get('Text').text == '900', 'the second reward does not come')
tap('CommonGetReward/confirmBtn')
wait(0.5)

-- Settings: louder, wider, and back.
tap('gameSettingBtn')
wait_for('TopSubUI')
wait(0.5)
tap('TopSubUI/settingBtn')
wait_for('SettingPanel')
wait(0.5)
tap('soundEffectTog')
check(AudioManager.inst().soundVolume == 0, 'the sounds stay on')
tap('soundEffectTog')
tap('dropdown')
wait(0.2)
picture('languages')
tap('list/Deutsch')
wait(0.3)
tap('hToggle')
wait(1)
picture('wide')
tap('dropdown')
wait(0.2)
picture('languages_wide')
tap('list/Deutsch')
wait(0.2)
check(FGUI.inst().isLandscape and GUIManager.inst(), 'the screen does not turn')
tap('vToggle')
wait(1)
picture('upright')
tap('SettingPanel/closeBtn')
wait(0.5)
check(not find('SettingPanel'):IsActive(), 'the settings stay')
check(find('glodText'):Get('Text').text == '1.250', 'the bar has lost its values')

-- A question stays while the screen is turned, and what was asked for is done.
local isSure = false
events:TriggerEvent_Lua2(names.SHOWUI_OKCANCLE_MSGBOX, 'Sure?', function() isSure = true end)
wait_for('MsgBox')
turn()
wait(1)
check(find('msgText'):Get('Text').text == 'Sure?', 'the question is lost')
tap('MsgBox/okBtn')
wait(0.5)
check(isSure and not find('MsgBox'):IsActive(), 'the answer is lost')
turn()
wait(0.5)
events:TriggerEvent_Lua2(names.SHOWUI_TEXTMSGTIP, 'Sven wants to buy a very long and very sharp sword, but there is none in any of your shelves', Color())
wait(0.5)
picture('message')
