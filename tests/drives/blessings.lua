-- What the whole town has by the table of the week, with a clock that is moved on: prices on market day, energy on the day
-- of smiles and the way of a party with the wind behind it, each before, during and after. The client and the server agree.
-- server: {"takesCommands": true}
local events, bag, customers = EventController.inst(), ItemBagProxy.inst(), ShopperDataProxy.inst()
local town, network = GlobalBuffDataProxy.inst(), NetworkEvent.inst()
local kSword, kMercenary = 201021, 181001
local kDay, kHour = 86400, 3600
local kWeek, kFirstMonday = 7 * kDay, 4 * kDay
local function energyNow() return UserDataProxy.inst().playerData.energy end
local function picture(name) shot('build/shots/blessings_' .. name .. '.png') end

-- Onwards to so many seconds after that hour of the week; Monday is 1.
local function go_to(day, hour, seconds)
  local now = GameTimer.inst():serverNow()
  local at = (now - kFirstMonday) % kWeek
  local way = ((day - 1) * kDay + hour * kHour + seconds - at) % kWeek
  order('later ' .. math.max(1, math.ceil(way)))
end
local function runs(kind) return town:GetGlobalBuffData(kind) ~= nil end
-- The news open by themselves once all is calm.
local function read_news(name)
  wait_for(function() return seen('GlobalBuffDetailUI/okBtn') end, 40)
  wait(1)
  picture(name)
  turn()
  wait(1)
  picture(name .. '_wide')
  turn()
  wait(1)
  tap('GlobalBuffDetailUI/okBtn')
  wait(1)
end
local function skip_news()
  for _ = 1, 12 do
    if seen('GlobalBuffDetailUI/okBtn') then tap('GlobalBuffDetailUI/okBtn') end
    wait(0.5)
  end
end

enter_shop()
LanguageManager.inst():LanguageState(LanguageType.ENGLISH)
order('level 8', 'equip ' .. kSword .. ' 20', 'gold 90000', 'gem 500')

-- ---- Prices: somebody new names the one that stands in the store
local known = {}
local function newcomer()
  for _ = 1, 20 do
    for _, record in ipairs(customers:GetShopperList()) do
      local data = record.data
      local piece = not known[data.shopperUid] and data.shopperType == 0 and bag:GetEquipItem(data.targetEquipId)
      known[data.shopperUid] = true
      if piece then return data, piece end
      if data.shopperState == 99 then network:SendRequest(Request_Shopper_Refuse{shopperUid = data.shopperUid}) end
    end
    order('customer 0')
  end
  check(false, 'nobody wants anything')
end
local function usual(kind)
  local function price() return bag:GetEquipItem(kSword).sellPrice end
  for _, record in ipairs(customers:GetShopperList()) do known[record.data.shopperUid] = true end
  local wanted, piece = newcomer()
  check(wanted.price == piece.sellPrice, kind .. ': he pays ' .. wanted.price .. ', it costs ' .. piece.sellPrice)
  return price()
end
go_to(5, 12, -20)
Replace(MenuUIView, 'RefreshGlobalBuff', nil)  -- what runs today would be no news any more
skip_news()
local price = usual('before')
go_to(5, 12, 5)
wait_for(function() return runs(GlobalBuffType.sell_priceUp) end, 20)
read_news('market')
picture('shop')
turn()
wait(1)
picture('shop_wide')
turn()
wait(1)
check(usual('market day') == price + math.ceil(price / 10), 'the sword costs as much as ever')
tap('buff_1')
wait_for(function() return seen('GlobalBuffDetailUI/okBtn') end, 10)
tap('GlobalBuffDetailUI/okBtn')
go_to(6, 18, 2)
wait_for(function() return not runs(GlobalBuffType.sell_priceUp) end, 20)
check(usual('after') == price, 'the price is still higher')
check(not seen('buff_1'), 'the market is over')

-- ---- Energy of a deal
Replace(ShopperSystem, 'shopperLookOrnamental', function() end)  -- who likes a decoration brings some, too
local kAtCounter = 99
local function buyer()
  for _, record in ipairs(customers:GetShopperList()) do
    local data = record.data
    if data.shopperType == 0 and data.shopperState == kAtCounter and bag:GetEquipItem(data.targetEquipId) then return data end
  end
end
local function deal(kind)
  order('energy ' .. math.max(1, UserDataProxy.inst().playerData.energyLimit - energyNow()))
  for _ = 1, 20 do
    if not buyer() then order('customer 0') end
    wait(1)
  end
  events:TriggerEvent_Lua1(GameEventType.ShopperEvent.SHOPPER_START_CHECKOUT, buyer().shopperUid)
  wait_for(function() return seen('ShopperUI/checkoutBtn') end, 20)
  wait(1)
  local promised = tonumber(find('checkoutTLText'):Get('Text').text:match('%d+'))
  local energy = energyNow()
  tap('ShopperUI/doubleBtn')  -- a full bar takes no more
  wait_for(function() return energyNow() < energy end, 10)
  wait(1)
  energy = energyNow()
  tap('ShopperUI/checkoutBtn')
  wait_for(function() return energyNow() ~= energy end, 10)
  check(energyNow() == energy + promised, kind .. ': promised ' .. promised .. ', got ' .. energyNow() - energy)
  wait(1)
  if seen('ShopperUI/closeBtn') then tap('ShopperUI/closeBtn') end
  wait(1)
  return promised
end
go_to(2, 18, -300)
skip_news()
local energy = deal('before')
go_to(2, 18, 5)
wait_for(function() return runs(GlobalBuffType.sell_energyUp) end, 20)
read_news('smiles')
check(deal('day of smiles') == energy + math.ceil(energy / 4), 'a deal brings as much as ever')
go_to(3, 18, 2)
wait_for(function() return not runs(GlobalBuffType.sell_energyUp) end, 20)
check(deal('after') == energy, 'a deal still brings more')

-- ---- The way of a party; another one leaves each time
local heroes, parties = RoleDataProxy.inst(), ExploreDataProxy.inst()
order('gem 9000', 'item ' .. kMercenary .. ' 3')
local left = 0
local function hire()
  left = left + 1
  if left > 1 then network:SendRequest(Request_Explore_BuySlot{useGem = 1}) end
  network:SendRequest(Request_Hero_FieldUnlock{useGem = 1})
  wait(1)
  network:SendRequest(Request_Hero_UseItem{itemId = kMercenary})
  wait_for(function() return seen('GetHeroPanel/okBtn') end, 20)
  wait(1)
  tap('GetHeroPanel/okBtn')
  wait_for(function() return #heroes.HeroList == left and parties:GetSlotDataById(left) end, 20)
  wait(1)
end
local function journey(kind)
  hire()
  events:TriggerEvent_Lua2(GameEventType.ExploreEvent.EXPLOREPREPARE_SHOWUI, 1, 0)
  wait_for(function() return seen('ExplorePrepareUI/exploreBtn') end)
  wait(1)
  local promised = find('ExplorePrepareUI/timeText'):Get('Text').text
  tap('ExplorePrepareUI/exploreBtn')
  local party = parties:GetSlotDataById(left)
  wait_for(function() return party:isExploring() end, 10)
  local real = TimeUtils.timeSpanStrip(party.exploreTotalTime, true)
  check(promised == real, kind .. ': it takes ' .. real .. ', not ' .. promised)
  wait(1)
  return party.exploreTotalTime
end
go_to(1, 12, -3000)
skip_news()
local way = journey('before')
go_to(1, 12, 5)
wait_for(function() return runs(GlobalBuffType.explore_speedUp) end, 20)
read_news('wind')
check(journey('with the wind') == way - math.ceil(way * 0.15), 'the way is as long as ever')
go_to(2, 12, 2)
wait_for(function() return not runs(GlobalBuffType.explore_speedUp) end, 20)
check(journey('after') == way, 'the wind still blows')
