-- What most drives do. All of them know it.

-- The news of the day would open at any moment.
Replace(MenuUIView, 'RefreshGlobalBuff', function() end)

local function name_of(state)
  for _, name in ipairs{'Splash', 'Preload', 'Login', 'Loading', 'CreatRole', 'Shop', 'Town', 'Tavern', 'Battle', 'Union',
                        'VisitShop', 'TBox', 'Update', 'Ruins'} do
    if kGameState[name] == state then return name end
  end
  return tostring(state)
end

-- Until the game is in that state, and not on its way there any more; past the login by its button.
function reach(state)
  local binder, login = ManagerBinder.inst(), 'GameLogin/loginBtn'
  wait_for(function()
    if state ~= kGameState.Login and seen(login) then tap(login) end
    return binder.mGameState == state and not binder.stateIsChanging
  end, 600, function()
    local now = name_of(binder.mGameState)
    return ('the state %s; it is %s%s'):format(name_of(state), now, binder.stateIsChanging and ', and changing' or '')
  end)
end

-- A player reads what he is to pay for before he presses it.
function let_read(path)
  local node = type(path) == 'string' and wait_for(path) or path
  local guard = node:Get('TapGuard')
  if guard then wait_for(function() return guard:IsOver() end) end
end
local press = tap
function tap(path)
  let_read(path)
  press(path)
end
-- Two taps of a finger that has not seen what the first one did.
function tap_twice(path)
  local place = Driver.PlaceOf(find(path))
  for _ = 1, 2 do
    Driver.Touch(0, place)
    frames(1)
    Driver.Touch(3, place)
    wait(0.15)
  end
end

-- Into the shop, where the tutorial is over.
function enter_shop()
  reach(kGameState.Shop)
  GuideDataProxy.inst():setGuideData(GuideDataProxy.kFinished)
  wait_for(function() return IndoorMap.inst() and IndoorMap.inst().isInit end, 60)
  wait(3)
end

-- Whether a finger can reach it.
function seen(path)
  local node = find(path)
  return node and node:IsActive() and Driver.IsOnScreen(node) and not Driver.Above(node)
end

-- Puts a piece of furniture to the free place next to an indoor cell, while everybody is in the shop.
function move_piece(uid, x, y)
  local events, design, map = EventController.inst(), GameEventType.ShopDesignEvent, IndoorMap.inst()
  local size = map:GetFunitures(uid).currSize
  local cell = map:_FindFreeCell(MapCell{x = x, y = y, z = 0}, size.x, size.y, true, true)
  events:TriggerEvent_Lua4(design.Furniture_Move_Rotate, uid, cell.x, cell.y, map:GetFunitures(uid).dir)
  events:TriggerEvent_Lua2(design.Furniture_Data_Update, uid, false)
  IndoorRoleSystem.inst():AllMovedShopperRefreshPos()
end

-- What dozens of new levels bring would take minutes to read.
local function read_levels()
  tap('PlayerUpUI/continueBtn')
  wait(0.5)
  if seen('PlayerUpUI/continueBtn') then EventController.inst():TriggerEvent_Lua0(GameEventType.HIDEUI_PLAYERUPUI) end
end

-- Commands of developers: 'gold 500', 'level 11' ... The player reads what levels bring him.
function order(...)
  local rises = false
  for _, command in ipairs{...} do
    local request = Request_Gm_Command()
    request.command = command
    NetworkEvent.inst():SendRequest(request)
    wait(0.6)
    rises = rises or command:match('^exp ') or command:match('^level ')
  end
  if rises then wait(3) end
  for _ = 1, 30 do
    if not find('PlayerUpUI') or not find('PlayerUpUI'):IsActive() then return end
    if seen('PlayerUpUI/continueBtn') then read_levels() end
    wait(1)
  end
end

-- Does it while nothing reaches the server, and goes on when the network is back.
function lose(try)
  local host = CSGameStart.Inst().gateServerHost .. '/'
  NetworkConfig.SetHost('http://127.0.0.1:1/')
  try()
  wait(2)
  NetworkConfig.SetHost(host)
  wait_for(function()
    if seen('networkErrorPanel/msgWindow/okBtn') then tap('networkErrorPanel/msgWindow/okBtn') end
    return NetworkManager.inst().isOnline and not seen('networkErrorPanel/awaitTF')
  end, 60)
end

-- Tells an event with these values, now or when the function is called.
function trigger(event, ...)
  local events = EventController.inst()
  events['TriggerEvent_Lua' .. select('#', ...)](events, event, ...)
end
function trigger_later(event, ...)
  local values = table.pack(...)
  return function() trigger(event, table.unpack(values, 1, values.n)) end
end

-- What is seen, upright and lying.
function picture_both_ways(name)
  shot('build/shots/' .. name .. '.png')
  turn()
  wait(2.5)
  shot('build/shots/' .. name .. '_lying.png')
  turn()
  wait(2.5)
end

-- So many heroes, with gems for their places: mercenaries come for a contract.
function hire(count)
  local bag, heroes, network = ItemBagProxy.inst(), RoleDataProxy.inst(), NetworkEvent.inst()
  local kMercenary = 181001
  for wanted = #heroes.HeroList + 1, count do
    insist('room', function() return heroes.heroFieldCount >= wanted end, function()
      network:SendRequest(Request_Hero_FieldUnlock{useGem = 1})
    end)
    insist('contract', function() return bag:resItemCount(kMercenary) > 0 end, command('item ' .. kMercenary .. ' 1'))
    insist('hero', function() return #heroes.HeroList == wanted end, function()
      network:SendRequest(Request_Hero_UseItem{itemId = kMercenary})
    end)
    wait_for(function() return seen('GetHeroPanel/okBtn') end, 30)
    wait(0.8)
    tap('GetHeroPanel/okBtn')
    wait(0.8)
  end
end

-- Whatever is announced is taken.
function take_news()
  for _ = 1, 40 do
    local way
    for _, button in ipairs{'CommonGetReward/confirmBtn', 'PlayerUpUI/continueBtn', 'ReceiveAwardUI/okBtn',
      'ReceiveAwardUI/btn_continue', 'UnlockWorkerUI/continueBtn', 'WorkerUpUI/continueBtn', 'GetHeroPanel/okBtn',
      'activateDrawingUI/okBtn', 'MallBuyVipOtherComUI/okBtn', 'MailLineTaskUI/dialog/bgNextBtn'} do
      if seen(button) then way = button end
    end
    if not way then return end
    if way == 'PlayerUpUI/continueBtn' then read_levels() else tap(way) end
    wait(0.8)
  end
end

-- A new player makes his shopkeeper and skips the first lesson.
function skip_lesson()
  reach(kGameState.CreatRole)
  while not GuideDataProxy.inst().CurInfo.isAllOver do
    for _, button in ipairs{'startGameButton', 'nameEnterButton', 'GuideUI/skipBtn'} do
      if seen(button) then tap(button) end
    end
    wait(1)
  end
  wait(3)
end

-- Two of a thing on a stall of the market: 0 sells, 1 asks for them.
function set_out(kind, type, id, price, quality)
  local market = MarketDataProxy.inst()
  local count = #market.boothList
  EventController.inst():TriggerEvent_Lua1(GameEventType.MarketCompEvent.MARKET_BOOTHITEMSUBMIT,
    Request_submitBoothItemData{itemType = type, itemId = id, itemQuality = quality or 1, itemNum = 2,
                                buyOrSell = kind, unitPrice = price})
  wait_for(function() return #market.boothList > count end, 15)
end

-- Into a union and its hall, where the chat opens.
function talk_in_union(id)
  NetworkEvent.inst():SendRequest(Request_Union_Enter{unionId = id})
  reach(kGameState.Union)
  wait(2)
  EventController.inst():TriggerEvent_Lua0(GameEventType.ChatSysEvent.CHAT_SHOWVIEW)
  wait_for(function() return seen('ChatMsgUI/UnionTogle') end, 10)
  wait(0.8)
  tap('ChatMsgUI/UnionTogle')
end

-- For two players in one union: his shop grows, and he asks for help with it; he helps somebody else.
function extend_with_help()
  local user = UserDataProxy.inst()
  HotfixBridge.inst():ChangeState(StateTransition{state = kGameState.Shop, loading = true})
  reach(kGameState.Shop)
  wait(2)
  -- The first steps take too little time to help with.
  for level = 2, 4 do
    NetworkEvent.inst():SendRequest(Request_Design_ShopUpgrade{useGem = level < 4 and 1 or 0})
    if level < 4 then
      wait_for(function() return ShopDataProxy.inst().shopData.shopLevel == level end, 10)
      wait(1)
      require('Windows').BackToMain()
    end
  end
  wait_for(function() return seen('UpgradeBubble/bubble/help') end, 20)
  tap('UpgradeBubble/bubble/help')
  wait_for(function() return user.helpShopExtenFlag == 1 end, 10)
end
-- Around noon there may be nobody who needs help.
function wait_for_pleas()
  repeat
    order('later 14400')
    wait(5)
  until #UserDataProxy.inst().union_canAidList > 0
end
function close_union_news()
  wait(1.5)
  if seen('UnionMsgUpdateUI/ignoreBtn') then tap('UnionMsgUpdateUI/ignoreBtn') end
  wait(0.6)
end
function help_friend()
  local user = UserDataProxy.inst()
  wait_for(function() return #user.union_canAidList > 0 end, 60)
  local coins = user.playerData.unionCoin
  require('Events').Send('ShowUI_UnionAidUIView')
  wait_for(function() return seen('UnionAidUIView/list/helpBtn') end, 10)
  wait(0.8)
  tap('UnionAidUIView/list/helpBtn')
  wait_for(function() return user.playerData.unionCoin > coins end, 10)
  tap('UnionAidUIView/closeBtn')
  wait(0.6)
end

-- For servers that refuse now and then: tries until it has worked, if asked to the first time without a network.
function insist(what, isDone, try, isLost)
  for i = 1, 14 do
    if isDone() then return end
    if isLost and i == 1 then lose(try) else try() end
    for _ = 1, 25 do
      if isDone() then return end
      wait(0.1)
    end
  end
  check(false, 'in vain: ' .. what)
end
function command(text)
  return function() NetworkEvent.inst():SendRequest(Request_Gm_Command{command = text}) end
end

-- What opens the announcement of that kind.
function announces(kind, fields)
  return function()
    require('Windows').Open(ReceiveAwardUIView, function(view)
      local item = queueItem()
      item.type = kind
      for name, value in pairs(fields) do item[name] = value end
      view:SetShowInfo(item)
    end)
  end
end

-- A new player makes his shopkeeper and follows the finger until the first lesson is over. `onStep` hears of each step
-- that begins; for all of them he has so many seconds.
function learn(onStep, seconds)
  local guide, idle = GuideDataProxy.inst().CurInfo, 0
  local function follow()
    for _, way in ipairs{'startGameButton', 'nameEnterButton', 'GuideUI/gFullDialog/bgNextBtn',
                         'GuideUI/gUnlockWorker/continueBtn', 'PlayerUpUI/continueBtn',
                         'GameLogin/loginBtn'} do
      if seen(way) then return tap(way) end
    end
    local hand = find('GuideUI/fingerTrans/fingerRect')
    if not hand or not hand:IsActive() then
      -- A window that he has opened by himself, in which nothing goes on, he closes again.
      idle = idle + 1
      local cross = GUIManager.GetCurrWindowViewID() .. '/closeBtn'
      if idle > 8 and seen(cross) then tap(cross) end
      return
    end
    idle = 0
    local place = Driver.PlaceOf(hand)
    Driver.Touch(0, place)
    frames(2)
    Driver.Touch(3, place)
  end
  reach(kGameState.CreatRole)
  wait_for('CreatRolePanel', 20)
  local step, begun = 0, Driver.Now()
  while not guide.isAllOver do
    local now = guide.m_curCfg and find('GuideUI') and guide.m_curCfg.id or step
    if now ~= step then
      step = now
      onStep(step)
    end
    follow()
    wait(1)
    check(Driver.Now() - begun < seconds, 'the lesson takes too long; it is at ' .. step)
  end
  wait(3)
  check(UserDataProxy.inst().playerData.level >= 2, 'he has no level')
  check(not find('GuideUI') or not find('GuideUI'):IsActive(), 'the lesson stays')
  check(not IndoorMap.inst().indoorMask:ActiveSelf(), 'the shop takes no finger')
end

-- Raises the player to that level, also where the server refuses it now and then; he reads what it brings.
function rise(level)
  local function isThere() return UserDataProxy.inst().playerData.level >= level end
  if isThere() then return end
  insist('level', isThere, command('level ' .. level))
  wait_for(function() return seen('PlayerUpUI/continueBtn') end, 30)
  order()
end

-- Every building as it looks after months.
function grow_town()
  local grown = Response_City_BuildData()
  local list = {}
  for i, building in ipairs(CityDataProxy.inst().cityBuildings) do
    local level = 14 + i % 4
    local row = BuildingUpgradeConfigManager.inst():GetConfig(building.buildingId, level)
    while level > 1 and not row do
      level = level - 1
      row = BuildingUpgradeConfigManager.inst():GetConfig(building.buildingId, level)
    end
    list[i] = BuildData{buildId = building.buildingId, buildState = 1, buildLevel = level,
                        buildCostCount = row and row.click_num - 20 * i or 0}
  end
  grown.buildData = list
  NetworkEvent.inst():OnSuccess(11302, grown)
end
