-- Opens the windows and signs that all features share, upright and on their side, in three languages, and pictures them.
local Windows = require 'Windows'
local events, names = EventController.inst(), GameEventType
reach(kGameState.Shop)
wait(3)

local player = UserDataProxy.inst().playerData
player._playeruname, player.level, player.CurrExp, player.MaxExp = 'Ida vom Felsen', 12, 3400, 9000
player.gold, player.gem, player.energy, player.energyLimit, player.drawing = 1250400, 330, 41, 60, 12
player.unionCoin, player.prosperity, player.vipState = 1820, 640, 1
GuideDataProxy.inst().CurInfo.isAllOver = true
AccountDataProxy.inst().platformUseName = 'ida@example.org'
ItemBagProxy.inst():updateEquipNum('x', 201024, 1, 0, false, 0)
events:TriggerEvent(names.BagEvent.BAG_DATA_UPDATE)

local root = FGUI.inst()
local drawing, piece = 201020, 201024
local function reward(id, count, rarity, itemType)
  return {rewardId = id, count = count, rarity = rarity, itemType = itemType or 0}
end
local rewards = {reward(10001, 25000, 1), reward(10002, 50, 5), reward(10003, 30, 2),
                 reward(drawing, 1, 3, 1600), reward(piece, 1, 4, 26), reward(10004, 12, 2), reward(10001, 5, 1, 42)}

local function translated(text, ...) return LanguageManager.inst():GetValueByKey(text, {...}) end
local function write(path, text) find(path):Get('Text').text = text end
-- What only the progress with a drawing would fill.
local function award(panel, texts)
  return function()
    Windows.Open(ReceiveAwardUIView)
    wait(0.2)
    for _, other in ipairs{'activateDrawingUI', 'drawingUp', 'drawingStarUp'} do
      find('ReceiveAwardUI/' .. other):SetActive(other == panel)
    end
    find(panel .. '/uiAnimator'):Get('Animator'):CrossFade('show', 0)
    for name, text in pairs(texts) do write(panel .. '/' .. name, translated(text)) end
    for _, icon in ipairs{'equipIcon', 'icon_item', 'milestoneIcon', 'icon_starUpEffect'} do
      local node = find(panel .. '/' .. icon)
      if node then node:Get('GUIIcon'):SetSpriteURL('large/equip_iron_sword', '', true, false) end
    end
  end
end
local function topBar(form, then_)
  return function()
    events:TriggerEvent_Lua1(names.MenuEvent.SETTOPBTNSTATE, form)
    wait(0.7)
    if then_ then then_(Windows.Get(TopPlayerInfoView)) end
  end
end
local function binding(other)
  return function()
    events:TriggerEvent(names.SHOWUI_SETTINGPANEL)
    wait(0.5)
    tap('bindingBtn')
    wait(0.5)
    if other ~= nil then events:TriggerEvent_Lua1(names.BindingEvent.UPDATEPLATFORMQUERY, other or nil) end
  end
end
local function loadingTip(toShop)
  return function()
    root:showGameTips(true, toShop)
    root:showLoading()
    root:updateProglressBar(translated('正在加载......'), 0.6, 0)
  end
end
local function endLoading()
  root:showGameTips(false, true)
  root:hideLoading()
end
local function system(kind) return function() root.msgtipUI:setShowInfo(kind) end end

-- Each opens one thing and may say how it is closed; its name is that of the picture.
local Kind = ReceiveInfoUIType
local Show = TopPlayerShowType
local shows = {
  {'question', function() events:TriggerEvent_Lua2(names.SHOWUI_OKCANCLE_MSGBOX, '是否退出游戏?', function() end) end},
  {'message', function() events:TriggerEvent_Lua1(names.SHOWUI_MSGBOX, translated('无法与服务器建立连接。请检查您的网络。')) end},
  {'repair', function()
    root:SetPainBtnActive(true)
    root:AskForRepair()
  end, function() root:SetPainBtnActive(false) end},
  {'tips', function()
    for _, text in ipairs{'新币不足', '店主达到{0}级可解锁，可以通过售卖装备升级'} do
      wait(1)
      events:TriggerEvent_Lua2(names.SHOWUI_TEXTMSGTIP, translated(text, '15'), Color())
    end
  end},
  {'notice', function()
    Windows.Open(NoticeUIView, function(view)
      view:setNoticeData(Notice{noticeTitle = 'Market day!', noticeContent = 'Tomorrow the bridge is open again.\\n\\nCustomers from the valley pay more for swords and shields until Sunday evening. Fill your shelves!'})
    end)
  end},
  {'settings', function() events:TriggerEvent(names.SHOWUI_SETTINGPANEL) end},
  {'languages', function()
    events:TriggerEvent(names.SHOWUI_SETTINGPANEL)
    wait(0.5)
    tap('dropdown')
  end},
  {'binding_platform', binding()},
  {'binding_free', binding(false)},
  {'binding_taken', binding(UserData{nickName = 'Olaf', level = 31})},
  {'rewards', function() events:TriggerEvent_Lua1(names.CommonEvent.COMMONREWARD_SETINFO, rewards) end},
  {'reward_tip', function()
    events:TriggerEvent_Lua1(names.CommonEvent.COMMONREWARD_SETINFO, {rewards[1], rewards[2], rewards[3]})
    wait(1)
    tap('cell_3/selfBtn')
  end},
  {'reward_list', function()
    events:TriggerEvent_Lua2(names.CommonEvent.COMMONMORETIPS_SETINFO, rewards, find('addGemBtn'))
  end},
  {'equipment', announces(Kind.AdvacedEquip, {equipid = piece, equipuid = 'x'})},
  {'item', announces(Kind.GetItem, {itemid = 10002, count = 50})},
  {'new_drawing', announces(Kind.UnLockDrawing, {equipid = 205020})},
  {'activated', announces(Kind.ActivateDrawing, {equipid = drawing})},
  {'drawing_up', award('drawingUp', {tx_title = '图纸升级！', milestoneDec = '制作时间缩短'})},
  {'star_up', award('drawingStarUp', {tx_starUpTitle = '制作时间缩短', tx_starUpValue = '史诗'})},
  {'confirm', function()
    Windows.Open(ConfirmView, function()
      write('headTxt', translated('研究'))
      write('explainTxt', translated('您的图纸碎片不足'))
      write('priceTxt', '120')
    end)
  end},
  {'loading', function() Windows.Open(LoadingView) end},
  {'loading_shop', loadingTip(true), endLoading},
  {'loading_city', loadingTip(false), endLoading},
  {'waiting', function()
    root:ShowGolbalAwaitMask()
    root:setWifiObj(true, 5)
  end, function()
    root:HideGolbalAwaitMask()
    root:setWifiObj(false, 0)
  end},
  {'entering', function()
    root:SetBlackMaskFade(1, 0)
    root:SetLoopJumpLoadingAnim(true)
  end, function()
    root:SetBlackMaskFade(0, 0)
    root:SetLoopJumpLoadingAnim(false)
  end},
  {'curtain', function() root:StartExcessAnimation(true, true) end, function() root:StartExcessAnimation(false, true) end},
  {'client_too_old', system(0)},
  {'login_elsewhere', system(1)},
  {'no_connection', system(999)},
  {'developer', function()
    if not GMCheatCode.inst() then
      SaveManager.inst():SaveInt('developer', 1, false)
      GMCheatCode.Install()
      SaveManager.inst():DeleteKey('developer', false)
    end
    key('f1')
  end, function() tap('GMCheatCode/send') end},
  {'dressing', function() Windows.Open(SpineTestUI) end},
  {'top_menu', function() tap('gameSettingBtn') end},
  {'top_gold', topBar(Show.all, function() tap('goldTipBtn') end), function() tap('tipMaskBtn') end},
  {'top_energy', topBar(Show.all, function() tap('energyTipBtn') end), function() tap('tipMaskBtn') end},
  {'top_union', topBar(Show.selfUnionToken, function() tap('selfUnionTokenBtn') end), function() tap('tipMaskBtn') end},
  {'top_lottery', topBar(Show.lottery)},
  {'top_luxury', topBar(Show.luxury)},
  {'top_game', topBar(Show.activity_workerGame)},
  {'top_notices', topBar(Show.all, function(bar)
    bar:InventoryNumChange()
    bar:ShowWorkerNotice(1, 0.6, 'npc_501', '+120 ' .. translated('经验'))
    bar:ShowWorkerNotice(2, 1, 'npc_502', translated('已满'))
    bar:showMapCountLimit(true)
    bar:showExpChange(120)
  end), function() Windows.Get(TopPlayerInfoView):showMapCountLimit(false) end},
  {'top_coins', topBar(Show.all, function() events:TriggerEvent_Lua3(names.GOLD_FLY, 1000, 1250400, 1251400) end)},
}

-- Whatever a finger has to hit is 80 units large, also in windows that had to shrink.
local function findSmall(node, scale, small)
  for i = 0, node:ChildCount() - 1 do
    local child = node:Child(i)
    if child:ActiveSelf() then
      local itsScale = scale * math.abs(child:Scale().x)
      if child:Get('Button') or child:Get('Toggle') then
        local size = child:GetBox():Size()
        if math.min(size.x, size.y) * itsScale < 80 then small[#small + 1] = child:Name() end
      end
      findSmall(child, itsScale, small)
    end
  end
  return small
end

local function stays(window) return window:viewID() == 'mainUI' or window:viewID() == 'TopPlayerInfoPanel' end
local languages = {EN = LanguageType.ENGLISH, GER = LanguageType.GERMAN, CN = LanguageType.SIMPLIFIED_CHINESE}
for _, side in ipairs{'upright', 'wide'} do
  for language, type in pairs(languages) do
    LanguageManager.inst():LanguageState(type)
    for _, show in ipairs(shows) do
      local name, open, close = table.unpack(show)
      Windows.Clear(stays)
      wait(0.4)
      open()
      wait(name == 'top_coins' and 0.35 or 1.2)
      shot(string.format('build/shots/windows/%s_%s_%s.png', name, side, language))
      if name ~= 'dressing' then
        local small = findSmall(root.uiRootTF, 1, {})
        check(#small == 0, name .. ': too small for a finger: ' .. table.concat(small, ', '))
      end
      if close then close() end
      root.msgtipUI:GetNode():SetActive(false)
    end
  end
  turn()
  wait(0.5)
end
