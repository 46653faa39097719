-- The Back key closes the uppermost window, says no to a question, the till and an advert, and leads home from a visit.
-- Only on a main screen it asks whether to leave the game.
local user, events = UserDataProxy.inst(), EventController.inst()
local kAsk = 'MsgBox/okBtn'
enter_shop()
order('town 2000 20', 'level 9', 'gold 9000', 'gem 900')

local function back()
  key('back')
  wait(0.8)
end
local function closes(window, open)
  open()
  wait_for(function() return seen(window) end, 30)
  wait(0.8)
  back()
  check(not seen(window), window .. ' stays')
  check(not seen(kAsk), 'it asks, though ' .. window .. ' was open')
end
local function tell(name, ...)
  local values = {...}
  return function() require('Events').Send(name, table.unpack(values)) end
end
local function taps(way) return function() tap(way) end end

-- ---- One window above the other: the upper one goes
tap('openBagBtn')
wait_for('BagUI')
wait(0.8)
closes('BagUI', function() end)
tap('heroBtn')
wait_for('RolePanelUIView')
wait(0.8)
closes('RoleRecruitBarPanel', taps('recruitHero'))
check(seen('RolePanelUIView/closeBtn'), 'the window below went too')
back()
closes('TopSubUI/settingBtn', taps('gameSettingBtn'))
closes('ShopDesignUI/btn_done', taps('btn_design'))

-- ---- Who has something explained to him closes that first
local function explains(window, way, words)
  closes(window .. '/' .. words, taps(window .. '/' .. way))
  check(seen(window .. '/closeBtn'), window .. ' goes with its explanation')
end
tap('taskBtn')
wait_for('TaskPanel')
wait(0.8)
for way, words in pairs{activeInfoBtn = 'livenessTipsObj/tip', vipBtn = 'vipTipsObj/tip'} do explains('TaskPanel', way, words) end
back()

-- ---- Who writes only stops writing
tap('btn_Chat')
wait_for('ChatMsgUI')
wait(0.8)
tap('ChatMsgUI/inputField')
back()
check(seen('ChatMsgUI/closeBtn') and not seen(kAsk), 'the chat goes with the keyboard')
back()
check(not seen('ChatMsgUI/closeBtn'), 'the chat stays')

-- ---- No at the till, no to an advert, no to a question
tell('ShowUI_BuyVipUI', 0)()
wait_for('BuyVipUI')
wait(1)
closes('localTill/payBtn', taps('BuyVipUI/buyBtn'))
check(seen('BuyVipUI/closeBtn'), 'the offer went with the till')
back()
closes('localAdvert/closeBtn', function()
  events:TriggerEvent_Lua1(GameEventType.GameAdEvent.GAMEAD_START, EAdType.DailyBox)
end)
local isSure = false
closes(kAsk, function()
  events:TriggerEvent_Lua2(GameEventType.SHOWUI_OKCANCLE_MSGBOX, 'Sure?', function() isSure = true end)
end)
check(not isSure, 'it said yes')
ItemBagProxy.inst():updateEquipNum('x', 201022, 1, 0, false, 0)
closes('ReceiveAwardUI/okBtn', announces(ReceiveInfoUIType.AdvacedEquip, {equipid = 201022, equipuid = 'x', count = 1}))

-- ---- Home from somebody else's shop
events:TriggerEvent_Lua1(GameEventType.VisitShopEvent.VISIT_ENTER_SHOP, '33')
reach(kGameState.VisitShop)
wait_for(function() return seen('VisitShopUI/homeBtn') end, 30)
wait(1)
back()
reach(kGameState.Shop)

-- ---- The game itself, in the shop and in the town
for _, state in ipairs{kGameState.Shop, kGameState.Town} do
  if ManagerBinder.inst().mGameState ~= state then tap('cityBtn') end
  reach(state)
  wait(2)
  back()
  check(seen(kAsk), 'nobody asks whether to leave')
  back()
  check(not seen(kAsk), 'a second time is no yes')
end
