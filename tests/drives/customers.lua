-- Fifty customers of all kinds are served: the player talks, gives discounts, raises prices, suggests other goods, refuses,
-- buys and sells. After each of them he owns what the server says. Once the screen turns during a sale, once the server
-- is gone.
local network, events = NetworkEvent.inst(), EventController.inst()
local customers, user, bag = ShopperDataProxy.inst(), UserDataProxy.inst(), ItemBagProxy.inst()
local Windows = require 'Windows'
local kWanted, kAtCounter, kQueuing = 50, 99, MachineShopperState.queuing
local kHurry = 10  -- between the deals time runs faster
local kNames = {[0] = 'buyer', 'seller', 'warrior', 'worker', 'lady', 'trader', 'dealer'}
local function picture(name) shot('build/shots/customers_' .. name .. '.png') end
local function figure(uid) return IndoorRoleSystem.inst():GetShopperByUid(uid) end
local function view() return Windows.Get(ShopperUIView) end
local function isOpen() return Windows.IsShowing(view()) end
local function works(name) return seen(name) and find(name):Get('Button').interactable end

enter_shop()

-- ---- A new player's first sale
local began = Driver.Now()
wait_for(function() return #customers:GetShopperIdList() == 1 end, 20)
local first = customers:GetShopperIdList()[1]
wait(2)
picture('first')
tap('Shopper' .. first .. '/mouseListener')
wait_for(function() return works('checkoutBtn') end, 5)
wait(1)
picture('deal')
tap('headTipBtn')
wait(0.5)
key('back')
wait(0.5)
check(works('checkoutBtn') and not seen('tip_infoTip/card'), 'Back closes more than what was explained, or less')
tap('checkoutBtn')
wait_for(function() return user.playerData.CurrExp > 0 end, 3)
print(string.format('the first sword is sold after %.0f s', Driver.Now() - began))
wait(0.4)
picture('sold')

-- ---- What the server holds
local answers = {}
Replace(UserDataProxy, 'GetUserDataResp', function(_, reply) answers.user = reply.userData end)
Replace(ItemBagSystem, 'OnBagDataResp', function(_, reply) answers.bag = reply end)
local function compare(when)
  wait(0.5)
  answers = {}
  network:SendRequest(Request_User_Data())
  network:SendRequest(Request_Bag_Data())
  wait_for(function() return answers.user and answers.bag end, 30)
  local mine, real = user.playerData, answers.user
  local function same(what, a, b) check(a == b, string.format('%s: %s is %s, not %s', when, what, a, b)) end
  same('gold', mine.gold, real.gold)
  same('energy', mine.energy, real.energy)
  same('level', mine.level, real.level)
  same('experience', mine.CurrExp, real.exp)
  for _, stack in ipairs(answers.bag.bagEquipList) do
    same('equipment ' .. stack.equipUid, bag:getEquipNumber(stack.equipId), stack.count)
  end
  for _, item in ipairs(answers.bag.bagResourceList) do
    same('item ' .. item.itemId, bag:resItemCount(item.itemId), item.count)
  end
end

-- ---- Customers
order('level 11', 'gold 200000', 'equip 201021 4', 'equip 201022 4', 'energy 60')
local served, kinds, next = 0, {}, 0
local function known()
  local uids = {}
  for _, record in ipairs(customers:GetShopperList()) do uids[record.data.shopperUid] = record end
  return uids
end
-- Somebody who waits at the counter.
local function waiting()
  for uid, record in pairs(known()) do
    local shopper = figure(uid)
    if record.data.shopperState == kAtCounter and shopper and shopper:GetCurState() == kQueuing then return uid end
  end
end
local function open()
  -- News of levels and goods.
  while Windows.Top() and Windows.Top():viewID() ~= 'mainUI' do
    Windows.Hide(Windows.Top())
    wait(0.5)
  end
  speed(8)
  if not waiting() then
    if bag:GetEquipInventory() < 6 then order('equip 201021 4') end
    order('customer ' .. next % 7)
    next = next + 1
    for _ = 1, 30 do
      if not waiting() then wait(2) end
    end
  end
  speed(kHurry)
  local uid = waiting()
  if not uid then return end
  -- A finger finds him unless somebody stands before him.
  local finger = 'Shopper' .. uid .. '/mouseListener'
  if seen(finger) then tap(finger) end
  if not isOpen() then
    events:TriggerEvent_Lua1(GameEventType.ShopperEvent.SHOPPER_START_CHECKOUT, uid)
  end
  for _ = 1, 50 do
    if not isOpen() or view().currShopperUId ~= uid then wait(0.1) end
  end
  if not isOpen() then
    picture('closed')
    local record = customers:GetShopperData(uid)
    error('no window for ' .. kNames[record.data.shopperType] .. ' ' .. uid .. ' in state ' .. record.data.shopperState .. ' ' .. figure(uid):GetCurState())
  end
end
-- What he has brought is shown above the next one.
local function takeNews()
  while works('ReceiveAwardUI/okBtn') do
    tap('ReceiveAwardUI/okBtn')
    wait(0.8)
  end
end
local function press(name)
  takeNews()
  if not works(name) then return end
  tap(name)
  wait(0.6)
  if seen('fullSure') then
    tap(name)
    wait(0.6)
  end
  return true
end
-- Something precious is asked about first.
local function agree(button)
  if seen('preciousBtn') then tap(button) end
end
-- Until he has what he wants, or has gone; and the next one is here. Gives the seconds that it took.
local function finish(uid, button)
  takeNews()
  speed(1)
  local before = Driver.Now()
  tap(button)
  -- A second tap in a hurry is not for the next one.
  wait(0.15)
  local nextUid = isOpen() and view().currShopperUId
  if nextUid and nextUid ~= uid then
    if seen(button) then tap(button) end
    wait(0.15)
    check(customers:GetShopperData(nextUid).data.shopperState == kAtCounter, 'the next one has gone too')
  end
  wait_for(function()
    agree(button)
    return not isOpen() or view().currShopperUId ~= uid
  end, 6)
  local seconds = Driver.Now() - before
  speed(kHurry)
  return seconds
end
-- There is no room for what he brings.
local function isTooMuch(record)
  if record.shopperType % 2 == 0 and record.shopperType ~= 6 then return false end
  return record.targetEquipId > 0 and bag:GetEquipInventory() + record.targetCount > bag.bagCountLimit
end
local function offerInVain(uid)
  tap('checkoutBtn')
  wait(4)
  picture('full')
  check(view().currShopperUId == uid and works('checkoutBtn'), 'he has gone with his things')
  finish(uid, 'refuseBtn')
end

local slowest, tricks = 0, {'chatBtn', 'discountBtn', 'doubleBtn', 'SuggestBtn'}
local host
network:SetCallback(Response_Gate.wCmd, function(gate) host = gate.gameUrl .. '/' end)
network:SendRequest(Request_Gate())
wait_for(function() return host end, 10)
-- The server is gone in the middle of a sale, and comes back: the customer still waits.
local function loseServer(uid)
  local gold = user.playerData.gold
  NetworkConfig.SetHost('http://127.0.0.1:1/')
  tap('checkoutBtn')
  agree('checkoutBtn')
  wait_for('networkErrorPanel/msgWindow', 90)
  wait(0.7)
  picture('lost')
  NetworkConfig.SetHost(host)
  tap('networkErrorPanel/msgWindow/okBtn')
  wait_for(function() return NetworkManager.inst().isOnline end, 20)
  wait(2)
  picture('found')
  check(user.playerData.gold == gold, 'nobody has paid')
  check(customers:GetShopperData(uid) and figure(uid):GetCurState() == kQueuing, 'he did not wait')
end
-- One who has gone by himself, as the server says, is not shown any longer.
local function goesHimself()
  local uid = view().currShopperUId
  local request = Request_Shopper_Refuse()
  request.shopperUid = uid
  network:SendRequest(request)
  wait_for(function() return not isOpen() or view().currShopperUId ~= uid end, 6)
end
while served < kWanted do
  if not isOpen() then open() end
  if isOpen() then
    wait(0.5)
    local uid = view().currShopperUId
    local record = customers:GetShopperData(uid)
    local kind = record.data.shopperType
    if not kinds[kind] then
      picture(kNames[kind])
      turn()
      wait(1.5)
      picture(kNames[kind] .. '_wide')
      turn()
      wait(1.5)
      check(view().currShopperUId == uid, 'the turned window shows somebody else')
    end
    press(tricks[served % #tricks + 1])
    if served == 19 and works('checkoutBtn') then loseServer(uid) end
    if seen('stockBtn') then
      order(('equip %d %d'):format(record.data.targetEquipId, record.data.targetCount))
      wait_for(function() return works('checkoutBtn') end, 5)  -- what has come can be sold to him
    end
    if served == 25 then
      goesHimself()
    elseif served == 9 and works('checkoutBtn') then
      tap('checkoutBtn')
      agree('checkoutBtn')
      turn()
      wait(2)
      turn()
      wait(2)
      check(not isOpen() or view().currShopperUId ~= uid, 'he is still there after the turn')
    elseif works('checkoutBtn') and isTooMuch(record.data) then
      offerInVain(uid)
    elseif served % 8 == 7 or not works('checkoutBtn') then
      wait(0.3)
      finish(uid, 'refuseBtn')
    else
      slowest = math.max(slowest, finish(uid, 'checkoutBtn'))
    end
    served = served + 1
    kinds[kind] = (kinds[kind] or 0) + 1
    compare(kNames[kind] .. ' ' .. uid)
  end
end
local met = 0
for kind = 0, 6 do
  if kinds[kind] then met = met + 1 end
  print(kNames[kind], kinds[kind] or 0)
end
check(met > 4, 'only ' .. met .. ' kinds of customers came')
print(string.format('at most %.2f s from "sell" to the next customer', slowest))
