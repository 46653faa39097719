-- A new player makes, takes and sells for half an hour, at eight times the speed. About one window a minute opens by
-- itself; all else is told at the edge. Then a tap there opens the window of a piece after all.
local Events = require 'Events'
local Windows = require 'Windows'
local events = EventController.inst()
local crafting = EquipDataProxy.inst()
local Making, Shoppers = GameEventType.ProductionEvent, GameEventType.ShopperEvent
local kDone, kAtCounter, kActive = 2, 99, 2
enter_shop()

-- ---- What opens by itself
local opened, count = {}, 0
-- A banner, and what he opens himself.
local kQuiet = {TextTip = true, mainUI = true, TopPlayerInfoPanel = true, AcheivementDoneUI = true, UnLockDrawingUI = true}
Events.On('View_OnShow', function(viewId)
  if kQuiet[viewId] then return end
  count = count + 1
  opened[viewId] = (opened[viewId] or 0) + 1
end)
local kWays = {'ReceiveAwardUI/okBtn', 'ReceiveAwardUI/btn_continue', 'UnlockWorkerUI/continueBtn',
               'PlayerUpUI/continueBtn', 'CommonGetReward/okBtn', 'ConfirmUI/closeBtn', 'UnLockDrawingUI/closeBtn'}
local pictured = {}
local function read_news()
  for _, way in ipairs(kWays) do
    if seen(way) then
      wait(1)
      if not pictured[way] then shot('build/shots/news/' .. way:gsub('/', '_') .. '.png') end
      pictured[way] = true
      if seen(way) then tap(way) end
      wait(1)
      return
    end
  end
end

-- ---- He makes what he has made least, takes it, and sells
local sold = {}
local function total(list, value)
  local sum = 0
  for i = 1, #list do sum = sum + value(list[i]) end
  return sum
end
local function work()
  for _, slot in ipairs(crafting:GetAllWorkEquipMakeSlot()) do
    if crafting:GetMakeSlot(slot).makeState == kDone then
      events:TriggerEvent_Lua1(Making.EQUIP_PRODUCTIONLIST_MAKED, slot)
    end
  end
  if crafting:GetIdleEquipMakeSlot(-1) > 0 then
    local best
    local drawings = crafting:GetCompareEquipDatas()
    for i = 1, #drawings do
      local one = drawings[i]
      local canMake = one.equipState == kActive
      for n = 1, #one.needRes do
        canMake = canMake and ItemBagProxy.inst():resItemCount(one.needRes[n].needId) >= one.needRes[n].needCount
      end
      if canMake and (not best or one.beenMake < best.beenMake) then best = one end
    end
    if best then events:TriggerEvent_Lua1(Making.EQUIP_PRODUCTIONLIST_START, best.equipDrawingId) end
  end
  for _, shopper in ipairs(IndoorRoleSystem.inst():GetAllShopperList()) do
    if shopper:GetCurState() == MachineShopperState.queuing and shopper.shopperData.data.shopperState == kAtCounter then
      local uid, wish = shopper.shopperUid, shopper.shopperData.data
      if wish.targetEquipId > 0 and wish.shopperType == 0 and ItemBagProxy.inst():getEquipNumber(wish.targetEquipId) == 0 then
        shopper:ByRefuseBehavior()
        events:TriggerEvent_Lua2(Shoppers.SHOPPER_REFUSE, uid, false)
      else
        sold[uid] = true
        events:TriggerEvent_Lua1(Shoppers.SHOPPER_CHECKOUT, uid)
      end
    end
  end
end

-- With people, slots and materials he has as much to hear of as anybody.
order('gold 3000', 'item 30001 300', 'item 30003 300', 'item 30004 300', 'item 30005 300')
for _, worker in ipairs{103, 104, 105, 109} do
  events:TriggerEvent_Lua2(GameEventType.WorkerCompEvent.REQUEST_Worker_Recruit, worker, 1)
  wait(0.5)
end
speed(8)
local start, pictures = GameTimer.inst():serverNow(), 0
local function minutes() return (GameTimer.inst():serverNow() - start) / 60 end
while minutes() < 30 do
  work()
  if crafting:mskeSlotCount() < 5 then events:TriggerEvent_Lua1(Making.UIHandle_BuyMakeSlot, 0) end
  wait(1)
  local shown = 0
  for _, place in ipairs(Windows.Get(TopPlayerInfoView).contentPane.expAniTf:Children()) do
    if place:ActiveSelf() and #place:Children() > 0 and place:Child(0):ActiveSelf() then shown = shown + 1 end
  end
  if pictures < 6 and shown > pictures / 2 then
    pictures = pictures + 1
    shot('build/shots/news/notices_' .. pictures .. '.png')
  end
  read_news()
  wait(2)
end
speed(1)
shot('build/shots/news/end.png')
for view, times in pairs(opened) do print(view, times) end
local made, served = total(crafting:GetCompareEquipDatas(), function(one) return one.beenMake end), 0
for _ in pairs(sold) do served = served + 1 end
print(made, 'pieces made,', served, 'customers served, level', UserDataProxy.inst().playerData.level, count, 'windows')
check(made > 40 and served > 40, 'he has hardly done anything')
check(count < 36, count .. ' windows in half an hour')
