-- Gems for a tap, sold out until next week; the card at the till, called off and paid, until time ends it. Then the game
-- ends right after the "yes", which brings the goods after the next start, once.
local player, store, pay = UserDataProxy.inst(), OffersDataProxy.inst(), GamePay.inst()
local function gems() return player.playerData.gem end
local function picture(name) shot('build/shots/till_' .. name .. '.png') end
local function open(event, window)
  require('Events').Send(event, 0)
  wait_for(window)
  wait(1)
end
-- What has been bought is told.
local function take()
  wait_for(function() return seen('MallBuyVipOtherComUI/okBtn') end, 30)
  wait(0.5)
  tap('MallBuyVipOtherComUI/okBtn')
  wait(2)
  if seen('ReceiveAwardUI/okBtn') then tap('ReceiveAwardUI/okBtn') end
  wait(1)
end
local function at_till()
  wait_for(function() return seen('localTill/payBtn') end, 30)
  wait(0.5)
end

enter_shop()
if SaveManager.inst():HasKey('ended') then
  -- ---- The second time: the server did not know yet that it was paid
  take()
  local function has_one() return player.playerData:isVip() and player.playerData.vipLevel == 1 end
  check(has_one() and store.cardEnd:Left() <= 30 * 86400, 'there is not one card')
  pay:checkorder()
  wait(4)
  check(has_one() and not seen('MallBuyVipOtherComUI'), 'it came again')
  return
end

-- ---- Gems
local before = gems()
open('ShowUI_MallUI', 'MallUIView')
picture('mall')
tap('MallUIView/pack_1/buyBtn')
wait_for(function() return seen('MallBuyVipOtherComUI/okBtn') end, 30)
wait(1)
picture('bought')
take()
check(gems() == before + 10, 'he has ' .. gems() - before .. ' gems more')
wait_for(function() return not seen('MallUIView/pack_1/buyBtn') end, 10)
picture('sold')

-- ---- The card, which then runs out
tap('MallUIView/cardBtn')
wait_for('BuyVipUI')
wait(1)
picture('card')
tap('BuyVipUI/buyBtn')
at_till()
picture('asks')
tap('localTill/cancelBtn')
wait(2)
check(not player.playerData:isVip() and not seen('localTill'), 'nothing happens after a no')
tap('BuyVipUI/buyBtn')
at_till()
tap('localTill/payBtn')
take()
local data = player.playerData
check(data:isVip() and store.cardEnd:Left() > 29 * 86400, 'the card runs')
check(HotfixBridge.inst():GetVipRemainTime() > 0, 'scripts know how long')
wait_for(function() return GiftsDataProxy.inst().boxes.vipBoxState ~= 0 end, 10)  -- it opens without an advert now
picture('card_runs')
wait_for(function() return find('TopPlayerInfoPanel/huangguanImg'):ActiveSelf() end, 5)
order('later 2500000')  -- the last three days
tap('BuyVipUI/closeBtn')
wait(0.5)
open('ShowUI_BuyVipUI', 'BuyVipUI')
wait_for(function() return seen('BuyVipUI/buyBtn') end, 10)
picture('card_renews')
order('later 100000')
wait_for(function() return not data:isVip() end, 20)
check(not find('TopPlayerInfoPanel/huangguanImg'):ActiveSelf(), 'the crown goes')
picture('card_over')

-- ---- Ended in the moment of the "yes", before anybody has heard of it
tap('BuyVipUI/buyBtn')
at_till()
SaveManager.inst():SaveInt('ended', 1)
wait(6)  -- for the disk
NetworkConfig.SetHost('http://127.0.0.1:1/')
tap('localTill/payBtn')
Driver.Kill()
