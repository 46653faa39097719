-- The prize wheel and treasure boxes in a bad place: the server refuses every third change, the screen is turned and
-- the network lost at each step. Nobody is stuck, nothing is paid twice, and all counts are right.
-- server: {"takesCommands": true, "refusedOneIn": 3}
local Windows, Events = require 'Windows', require 'Events'
local player, bag, boxes = UserDataProxy.inst(), ItemBagProxy.inst(), TreasureBoxDataProxy.inst()
local host = CSGameStart.Inst().gateServerHost .. '/'
local kGem, kTicket, kBox, kKey = 10002, 140001, 50002, 60002
local kNews = {'CommonGetReward/confirmBtn', 'activateDrawingUI/okBtn', 'UnlockWorkerUI/continueBtn',
  'LotteryGetReward/singleConfirmBtn', 'TreasureBoxComplete/collectBtn'}

local function ordered(command, is_done)
  for _ = 1, 8 do
    order(command)
    if is_done() then return end
  end
  check(false, 'nothing came of ' .. command)
end
local function owns(id, count) return function() return bag:resItemCount(id) >= count end end
-- Until the buttons can be used again; whatever is announced is taken.
local function free(what, ...)
  for _ = 1, 250 do
    local is_free = true
    for _, button in ipairs{...} do is_free = is_free and seen(button) and find(button):Get('Button').interactable end
    if is_free and not seen('TreasureBoxComplete/collectBtn') then return end
    for _, way in ipairs(kNews) do
      if seen(way) then tap(way) end
    end
    wait(0.25)
  end
  check(false, 'stuck: ' .. what)
end
local function disturb(how)
  if how == 'turned when taken' then
    for _ = 1, 20 do
      if seen(kNews[4]) then break end
      wait(0.1)
    end
    if seen(kNews[4]) then tap(kNews[4]) end
    wait(0.6)
  end
  if how:match('^turned') then return turn() end
  NetworkConfig.SetHost('http://127.0.0.1:1/')
  wait(how == 'lost for long' and 9 or 2.5)
  NetworkConfig.SetHost(host)
end
-- Presses twice, for gems ask, and disturbs what follows.
local function try(what, button, how, moment, usable)
  free(what, table.unpack(usable))
  tap(button)
  if find(button):Get('Button').interactable then
    wait(0.3)
    if seen(button) then tap(button) end
  end
  wait(moment)
  disturb(how)
  wait(0.6)
  for _ = 1, 2 do  -- what is told late
    free(what, table.unpack(usable))
    wait(1)
  end
end

Replace(RewardedVideoDataProxy, 'updateAdData', function() end)  -- no turns for adverts

enter_shop()
ordered('level 18', function() return player.playerData.level >= 12 end)
ordered('gem 20000', function() return player.playerData.gem >= 20000 end)
ordered('item 50002 30', owns(kBox, 30))
ordered('item 60002 30', owns(kKey, 30))

-- ---- The wheel
local turns, won = 0, 0
Events.On('WelfareLottery_getJackpotDatas', function(prizes)
  turns = turns + 1
  for _, prize in ipairs(prizes) do won = won + (prize.prizeId == kGem and prize.prizeCount or 0) end
end)
Events.Send('ShowUI_WelfareUI', EGiftPage.Wheel)
wait_for('LotteryPanel')
local kWheel = {'LotteryPanel/singleBtn', 'LotteryPanel/refreshBtn', 'LotteryPanel/closeBtn'}
free('the wheel opens', table.unpack(kWheel))
for _, one in ipairs{{'turned', 0}, {'turned', 1}, {'turned', 6.3}, {'turned', 7.1}, {'turned', 8.5},
  {'turned when taken', 7}, {'turned when taken', 7}, {'lost', 0}, {'lost', 3}, {'lost for long', 0}} do
  local what = ('a turn, %s after %g s'):format(one[1], one[2])
  local gems, tickets, before = player.playerData.gem, bag:resItemCount(kTicket), turns
  won = 0
  try(what, kWheel[1], one[1], one[2], kWheel)
  local paid = tickets > 0 and 0 or (turns - before) * WorldParConfigManager.inst():Get(Par.WheelGems)
  check(turns - before <= 1 and player.playerData.gem == gems - paid + won, what .. ': paid twice')
end
for _, one in ipairs{{'turned', 0.1}, {'turned', 1.2}, {'lost', 0}, {'lost', 1}} do
  local what = ('other prizes, %s after %g s'):format(one[1], one[2])
  local gems = player.playerData.gem
  try(what, kWheel[2], one[1], one[2], kWheel)
  local paid = gems - player.playerData.gem
  check(paid == 0 or paid == LotteryDataProxy.inst().gemConsume, what .. ': paid ' .. paid)
  check(find('LotteryPanel/panAnimator'):Scale().x > 0.9, what .. ': the disc is not back')
end
free('the wheel closes', kWheel[3])
tap(kWheel[3])
wait(1)

-- ---- Boxes
wait_for(function() return seen('openBagBtn') end, 30)
tap('openBagBtn')
wait_for('BagUI')
wait(1)
Windows.Get(BagUIView):OpenBox(kBox)
reach(kGameState.TBox)
local kOpen = {'OpenTreasureBoxUI/useByKeyBtn', 'OpenTreasureBoxUI/cityBtn'}
free('the box comes', table.unpack(kOpen))
for _, one in ipairs{{'turned', 0}, {'turned', 0.9}, {'turned', 1.3}, {'turned', 2}, {'turned', 5}, {'lost', 0},
  {'lost', 2}} do
  local what = ('a box, %s after %g s'):format(one[1], one[2])
  local count, keys = bag:resItemCount(kBox), bag:resItemCount(kKey)
  try(what, kOpen[1], one[1], one[2], kOpen)
  local opened = count - bag:resItemCount(kBox)
  check(opened <= 1 and keys - bag:resItemCount(kKey) == opened, what .. ': a key for each box')
  local shown = boxes:GetDataByBoxId(kBox)
  check(shown.count == count - opened and shown.keyCount == keys - opened, what .. ': the counts on the screen')
end
tap(kOpen[2])
wait(0.2)
reach(kGameState.Shop)
