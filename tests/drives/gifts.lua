-- The window of gifts: today's gift, a box for an advert, and the way to the money box; tomorrow all of it again.
local store, Events = GiftsDataProxy.inst(), require 'Events'
local function picture(name) shot('build/shots/gifts_' .. name .. '.png') end
local function take()
  for _, way in ipairs{'ReceiveAwardUI/okBtn', 'CommonGetReward/confirmBtn'} do
    if seen(way) then tap(way) end
  end
end
local function settle()
  for _ = 1, 8 do
    take()
    wait(0.5)
  end
end
local function card(name) return 'WelfareUI/cards/' .. name end

enter_shop()
order('level 9')
wait_for(function() return store:HasGift() and store:HasBox() end, 20)
Events.Send('ShowUI_WelfareUI', EGiftPage.None)
wait_for('WelfareUI')
wait(1)
picture('all')
turn()
wait(1)
picture('all_wide')
turn()
wait(1)

-- ---- What is simply there, once
local had = store.gift.totalGiftCount
tap(card 'daily_gift')
wait_for(function() return not store:HasGift() end, 15)
settle()
tap(card 'daily_gift')
wait(2)
settle()
check(store.gift.totalGiftCount == had + 1, 'one a day')

-- ---- A box for an advert: it is gone then
tap(card 'daily_box')
wait_for('localAdvert')
wait_for(function() return not seen('localAdvert') and not store:HasBox() end, 30)
settle()
check(not seen(card 'daily_box'), 'there is one box a day')
picture('taken')

-- ---- The money box behind its card
tap(card 'money_box')
wait_for('MoneyBoxUI')
wait_for(function() return MoneyBoxDataProxy.inst().moneyBoxData.currState == 1 end, 10)  -- the window asks
wait(0.7)
tap('MoneyBoxUI/closeBtn')
wait(0.7)
order('later 86400')
wait_for(function() return store:HasGift() end, 40)
