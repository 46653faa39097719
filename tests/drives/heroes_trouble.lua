-- Everything that heroes cost is paid once and nobody gets stuck: on a server that refuses every third change, with a
-- network that is gone for a moment, and on a screen that is turned just then.
-- server: {"takesCommands": true, "refusedOneIn": 3}
local user, heroes, bag = UserDataProxy.inst(), RoleDataProxy.inst(), ItemBagProxy.inst()
local events, role = EventController.inst(), GameEventType.RoleEvent
local host = CSGameStart.Inst().gateServerHost .. '/'
local kFirst, kCard = 10101, 100003

enter_shop()
local function hero(uid) return heroes:GetHeroDataByUid(uid or kFirst) end
local function sure(isDone, ...)
  for _ = 1, 9 do
    order(...)
    if isDone() then return end
  end
  check(false, 'nothing came of ' .. (...))
end
local function has(id, count)
  sure(function() return bag:resItemCount(id) >= count end, ('item %d %d'):format(id, count))
end
sure(function() return user.playerData.gold >= 900000 end, 'gold 900000')
sure(function() return user.playerData.gem >= 9000 end, 'gem 9000')
sure(function() return user.playerData.level >= 8 end, 'level 13')
local function grown() return CityDataProxy.inst():GetBuildingData(2000).level >= 20 end
sure(grown, 'town 2000 20')

-- What may happen between a tap and its answer.
local trouble = {
  function(press) press() wait(0.8) end,
  function(press)
    NetworkConfig.SetHost('http://127.0.0.1:1/')
    press()
    wait(0.3)
    press()
    wait(0.5)
    NetworkConfig.SetHost(host)
    wait(1)
  end,
  function(press)
    press()
    turn()
    wait(1.5)
  end,
}
local function clear()  -- refusals leave what they say; celebrations are read, and a lost connection is taken up again
  for _, path in ipairs{'networkErrorPanel/msgWindow/okBtn', 'HeroUpgradeComUI/confirmBtn', 'GetHeroPanel/okBtn',
                        'PlayerUpUI/continueBtn'} do
    if seen(path) then
      tap(path)
      wait(0.8)
    end
  end
end
local function press(path)  -- once nothing lies above it, such as a question to the server
  wait_for(function() return seen(path) end, 10)
  tap(path)
  wait(0.8)
end
-- Asks until it has come true, and compares what it took.
local function try(name, open, paths, isDone, price, only)
  for i = only or 1, only or #trouble do
    local before = price and price() or 0
    local done, spent = isDone()
    for attempt = 1, 20 do
      clear()
      if done() then break end
      check(attempt < 20, name .. ' does not work out, trouble ' .. i)
      if attempt % 2 == 0 then  -- out of step: every third change is refused, also when an attempt makes three
        NetworkEvent.inst():SendRequest(Request_Gm_Command{command = 'gem 0'})
        wait(0.3)
      end
      local button = find(paths[1])
      if not button or not button:IsActive() then open() end
      local function ask()
        for _, path in ipairs(paths) do
          if seen(path) then tap(path) end
          wait(0.25)
        end
      end
      wait_for(function() return not find('awaitTF') or not find('awaitTF'):IsActive() end, 20)
      trouble[attempt == 1 and i or 1](ask)
      for _ = 1, i == 2 and 30 or 5 do  -- the answer may be late
        if done() then break end
        wait(0.2 + 0.1 * (attempt % 7))  -- not always in step with other requests
      end
    end
    wait(0.5)
    clear()
    local cost = price and before - price() or 0
    check(not spent or cost == spent, ('%s: %s paid instead of %s, trouble %d'):format(name, cost, spent, i))
    print(name, i, cost)
  end
end
local function shows(event, window, ...)
  local args = {...}
  return function()
    if not seen(window) then
      events['TriggerEvent' .. (#args > 0 and '_Lua' .. #args or '')](events, event, table.unpack(args))
      wait_for(window, 10)
    end
    wait(0.8)
  end
end
local function gems() return user.playerData.gem end
local function gold() return user.playerData.gold end

local function owned(id) return function() return bag:resItemCount(id) end end

-- ---- Slots
try('slot', function()
  shows(role.BUYSLOT_SHOWUI, 'RoleBuySlotUI', heroes.heroFieldCount)()
  heroes.slotComType = 1
end, {'RoleBuySlotUI/goldBtn'}, function()
  local count = heroes.heroFieldCount
  return function() return heroes.heroFieldCount > count end,
         FieldConfigManager.inst():GetFieldConfig(1, count + 1).money
end, gold)
events:TriggerEvent(role.ROLE_HIDEUI)
wait(1)

-- ---- Recruits
local tavern = shows(role.ROLERECRUIT_SHOWUI, 'RoleRecruitBarPanel')
try('change', tavern, {'freeRefreshBtn', 'RoleRecruitBarPanel/refreshBtn', 'MsgBox/okBtn'}, function()
  local first = heroes.recruitList[1]
  return function()
    if heroes.recruitList[1] == first then return false end
    wait_for(function() return not heroes.recruitIsRefreshing end, 10)
    return true
  end, heroes.costValue
end, gems)
local wanted
try('hire', function()
  tavern()
  shows(role.ROLERECRUITSUB_SHOWUI, 'RoleRecruitSubPanel', wanted, wanted.heroIndex)()
end, {'RoleRecruitSubPanel/recruitBtn'}, function()
  local count = #heroes.HeroList
  for _, recruit in ipairs(heroes.recruitList) do
    if recruit.recruitState == 0 then wanted = recruit end
  end
  return function() return #heroes.HeroList > count end,
         user.playerData.heroBuyFreeCount > 0 and 0 or wanted.recruitCostGold
end, gold)
check(#heroes.HeroList == 3, 'some came twice')

-- ---- What he wears
local function info(...)
  local tabs = {...}
  return function()
    shows(role.ROLEINFO_SHOWUI, 'RoleHeroInfoPanel', kFirst)()
    for _, tab in ipairs(tabs) do press(tab) end
  end
end
local function pieces()
  local count = bag:GetEquipInventory()
  for _, one in ipairs(heroes.HeroList) do
    for slot = 1, 6 do count = count + (one:GetEquipByField(slot).equipId > 0 and 1 or 0) end
  end
  return count
end
local all = pieces()
try('take off', function() info()() if hero().equip1.equipId > 0 then press('equip1') end end,
    {'RoleEquipUI/takeOffBtn'}, function()
  if hero().equip1.equipId == 0 then info('wearAllBtn')() wait(1) end
  return function() return hero().equip1.equipId == 0 end, 0
end, pieces)
try('wear', info(), {'wearAllBtn'}, function() return function() return hero().equip1.equipId > 0 end, 0 end, pieces)
check(pieces() == all, 'pieces have come or gone')

-- ---- Training
has(kCard, 12)
try('card', function()
  shows(role.ROLEUSEEXPITEM_SHOWUI, 'RoleUseExpItemUI', kFirst)()
  heroes.curSelectItemId = kCard
end, {'RoleUseExpItemUI/useBtn'}, function()
  local level, exp = hero().level, hero().exp
  return function() return hero().level > level or hero().exp > exp end
end, owned(kCard))
tap('RoleUseExpItemUI/closeBtn')
wait(0.8)
has(160001, 3)
try('seed', info('lifeLine/lifeAddBtn'), {'UseGeneItemUI/useBtn'}, function()
  local count = hero().hpAdd
  return function() return hero().hpAdd > count end, 1
end, owned(160001))

tap('UseGeneItemUI/closeBtn')
wait(0.8)

-- ---- Rest and repair
try('rest', function()
  shows(role.SINGLEROLERESTING_SHOWUI, 'RoleRestingUI', hero(), 0)()
end, {'RoleRestingUI/gemBtn', 'RoleRestingUI/gemBtn'}, function()
  sure(function() return hero():isResting() end, 'tire ' .. kFirst .. ' 900')
  return function() return hero():isIdle() end
end, gems)
try('repair', shows(role.SHOWUI_EQUIPDAMAGEDINFO, 'RoleEquipDamagedInfoUI'), {'repairByGem'}, function()
  local price = EquipConfigManager.inst():GetEquipInfoConfig(hero().equip1.equipId).equipQualityConfig.fixGem
  sure(function() return hero().brokenEquip.equipId > 0 end, 'break ' .. kFirst)
  return function() return hero().brokenEquip.equipId == 0 end, price
end, gems)
check(pieces() == all, 'pieces have come or gone')

-- ---- Names, and farewells
local names = {'Gregor', 'Hilda', 'Oswin'}
try('name', function()
  shows(role.ROLEINFO_SHOWUI, 'RoleHeroInfoPanel', kFirst)()
  press('settingBtn')
  press('renameBtn')
  wait_for('RoleRenameUI')
  find('RoleRenameUI/nameInput'):Get('InputField'):SetValue(names[1], true)
  wait(0.6)
end, {'RoleRenameUI/okBtn'}, function()
  if hero().nickName == names[1] then table.remove(names, 1) end
  return function() return hero().nickName == names[1] end, 0
end, gems)
local last
try('farewell', function()
  events:TriggerEvent_Lua1(role.ROLEINFO_SHOWUI, last)
  wait(1)
  press('settingBtn')
  press('fireBtn')
end, {'RoleFireUI/fireBtn', 'RoleFireUI/fireBtn'}, function()
  last = heroes.HeroList[#heroes.HeroList].uid
  local count = #heroes.HeroList
  return function() return #heroes.HeroList < count end,
         heroupgradeconfigManager.inst():GetHeroUpgradeConfig(hero(last).level).dismissal_cost
end, gems)
