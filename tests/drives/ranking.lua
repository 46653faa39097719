-- The ranking: the player invests and climbs, looks at a resident's card and visits him.
local network, player = NetworkEvent.inst(), UserDataProxy.inst()
local function picture(name) shot('build/shots/ranking_' .. name .. '.png') end
local function number(path) return tonumber((find(path):Get('Text').text:gsub('%D', ''))) end

local function open_ranking()
  EventController.inst():TriggerEvent(GameEventType.SHOWUI_SUBTOP)
  wait_for(function() return seen('TopSubUI/rankBtn') end)
  wait(0.8)
  check(not seen('TopSubUI/exchangeBtn'), 'there are no gift codes')
  tap('TopSubUI/rankBtn')
  wait_for(function() return seen('RankingUI/own') end)
  wait(0.8)
end
local function own(text) return number('RankingUI/own/' .. text) end

enter_shop()
order('level 8', 'gold 900000')
open_ranking()
picture('worth')
tap('RankingUI/toggleGroup/invest')
wait_for(function() return seen('RankingUI/own') and own('numberTx') == 0 end)
wait(0.5)
local before = own('place/rankTx')
tap('RankingUI/closeBtn')
wait(1)

for _ = 1, 12 do
  network:SendRequest(Request_City_BuildCost{buildId = 1200, buildCostCount = 50, costMoneyType = 0})
  wait(0.4)
end
check(player.playerData.invest > 0, 'nothing was invested')
open_ranking()
tap('RankingUI/toggleGroup/invest')
wait_for(function() return seen('RankingUI/own') and own('numberTx') == player.playerData.invest end)
check(own('place/rankTx') < before, 'the player does not climb')
wait(0.5)
picture('invest')
turn()
wait(1.5)
picture('turned')
check(own('numberTx') == player.playerData.invest, 'another list after a turn')
turn()
wait(1.5)

-- ---- Somebody far down, where the list still is after the visit
local function list() return find('RankingUI/list'):Get('ListView') end
list():ScrollTo(10)
wait(0.5)
check(not list():RowAt(0), 'the ranking has too little to scroll')
local first
for id = 1, 60 do first = first or seen('RankingUI/list/' .. id) and id end
check(first, 'no resident is down there')
tap('RankingUI/list/' .. first)
wait_for(function() return seen('PlayerInfoPanel/VisitBtn') end)
wait(1)
picture('card')
tap('PlayerInfoPanel/VisitBtn')
reach(kGameState.VisitShop)
wait_for(function() return IndoorMap.inst() and IndoorMap.inst().isInit end, 60)
wait(3)
picture('visit')
check(find('visited') and find('owner'), 'the shop is empty')
tap('homeBtn')
reach(kGameState.Shop)
wait_for(function() return seen('RankingUI/list/' .. first) end, 20)
check(own('numberTx') == player.playerData.invest, 'another list after the visit')
check(not list():RowAt(0), 'the list begins at its start again')
picture('back')
