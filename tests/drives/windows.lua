-- Opens the windows that all features share, upright and on their side, in three languages, and pictures them.
local Windows = require 'Windows'
local events, names = EventController.inst(), GameEventType
wait_for(function()
  return ManagerBinder.inst().mGameState == kGameState.Shop and not ManagerBinder.inst().stateIsChanging
end, 900)
wait(3)

local player = UserDataProxy.inst().playerData
player._playeruname, player.level, player.CurrExp, player.MaxExp = 'Ida vom Felsen', 12, 3400, 9000
player.gold, player.gem, player.energy, player.energyLimit, player.drawing = 1250400, 330, 41, 60, 12
player.vipState = 1
GuideDataProxy.inst():CurInfo().isAllOver = true
AccountDataProxy.inst().platformUseName = 'ida@example.org'

local drawing = 201020
local piece = 201024
local function reward(id, count, rarity, itemType)
  return {rewardId = id, count = count, rarity = rarity, itemType = itemType or 0}
end
local rewards = {reward(10001, 25000, 1), reward(10002, 50, 5), reward(10003, 30, 2),
                 reward(drawing, 1, 3, 1600), reward(piece, 1, 4, 26), reward(10004, 12, 2), reward(10001, 5, 1, 42)}

-- Each opens one window; its name is that of the picture.
local function announce(kind, fields)
  return function()
    Windows.Open(ReceiveAwardUIView, function(view)
      local item = queueItem()
      item.type = kind
      for name, value in pairs(fields) do item[name] = value end
      view:SetShowInfo(item)
    end)
  end
end
local Kind = ReceiveInfoUIType
local shows = {
  {'question', function() events:TriggerEvent_Lua2(names.SHOWUI_OKCANCLE_MSGBOX, '是否退出游戏?', function() end) end},
  {'notice', function()
    Windows.Open(NoticeUIView, function(view)
      view:setNoticeData(Notice{noticeTitle = 'Market day!', noticeContent = 'Tomorrow the bridge is open again.\\n\\nCustomers from the valley pay more for swords and shields until Sunday evening. Fill your shelves!'})
    end)
  end},
  {'settings', function() events:TriggerEvent(names.SHOWUI_SETTINGPANEL) end},
  {'binding', function()
    events:TriggerEvent(names.SHOWUI_SETTINGPANEL)
    wait(0.4)
    events:TriggerEvent_Lua1(names.BindingEvent.UPDATEPLATFORMQUERY, UserData{nickName = 'Olaf', level = 31})
  end},
  {'rewards', function() events:TriggerEvent_Lua1(names.CommonEvent.COMMONREWARD_SETINFO, rewards) end},
  {'equipment', announce(Kind.AdvacedEquip, {equipid = piece})},
  {'item', announce(Kind.GetItem, {itemid = 10002, count = 50})},
  {'new_drawing', announce(Kind.UnLockDrawing, {equipid = drawing})},
  {'activated', announce(Kind.ActivateDrawing, {equipid = drawing})},
  {'loading', function() Windows.Open(LoadingView) end},
  {'dressing', function() Windows.Open(SpineTestUI) end},
  {'top_menu', function()
    events:TriggerEvent(names.SHOWUI_SHOWTOPINFOUI)
    wait(0.3)
    events:TriggerEvent(names.SHOWUI_SUBTOP)
  end},
}

local function picture(name, language, side)
  shot(string.format('build/shots/windows/%s_%s_%s.png', name, side, language))
end

local languages = {EN = LanguageType.ENGLISH, GER = LanguageType.GERMAN, CN = LanguageType.SIMPLIFIED_CHINESE}
for _, side in ipairs{'upright', 'wide'} do
  for language, type in pairs(languages) do
    LanguageManager.inst():LanguageState(type)
    for _, show in ipairs(shows) do
      Windows.Clear()
      wait(0.3)
      show[2]()
      wait(1.5)
      picture(show[1], language, side)
    end
  end
  turn()
  wait(0.5)
end
