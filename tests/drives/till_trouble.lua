-- The till in a bad place: the server refuses every third change, and answers get lost right after the "yes". Whoever tries
-- again has what he has bought, once.
-- server: {"takesCommands": true, "refusedOneIn": 3}
local player, store = UserDataProxy.inst(), OffersDataProxy.inst()
local host = CSGameStart.Inst().gateServerHost .. '/'
local kNews = {'MallBuyVipOtherComUI/okBtn', 'ReceiveAwardUI/okBtn', 'CommonGetReward/confirmBtn',
  'networkErrorPanel/msgWindow/okBtn'}
local function gems() return player.playerData.gem end
local function take()
  for _, way in ipairs(kNews) do
    if seen(way) then tap(way) end
  end
end
-- Until he has it, whatever is refused; `isLost`: nobody is reached for a while after the first "yes".
local function buy(button, isDone, isLost)
  for _ = 1, 40 do
    take()
    if isDone() then break end
    if seen('localTill/payBtn') then
      wait(0.4)
      tap('localTill/payBtn')
      if isLost then
        NetworkConfig.SetHost('http://127.0.0.1:1/')
        wait(5)
        NetworkConfig.SetHost(host)
        isLost = false
      end
    elseif seen(button) then
      tap(button)
    end
    wait(1.5)
  end
  check(isDone(), 'in vain: ' .. button)
  for _ = 1, 12 do  -- what else is asked for by then
    take()
    wait(1)
  end
end

enter_shop()
require('Events').Send('ShowUI_MallUI', 0)
wait_for('MallUIView')
for i, count in ipairs{10, 20, 40} do
  local before = gems()
  buy('MallUIView/pack_' .. i .. '/buyBtn', function() return gems() > before end)
  check(gems() == before + count, ('pack %d brought %d gems'):format(i, gems() - before))
end
tap('MallUIView/cardBtn')
wait_for('BuyVipUI')
buy('BuyVipUI/buyBtn', function() return player.playerData:isVip() end, true)
check(player.playerData.vipLevel == 1 and store.cardEnd:Left() <= 30 * 86400, 'there is one card')
