-- What the town leaves to the scripts.
local Events = require 'Events'
local Hints = require 'Hints'
local Windows = require 'Windows'

-- Nobody in the town makes this material yet: leads to who could.
local kNoBuilding = 1
Hints.OnHelp(kNoBuilding, Hints.Lead)

-- What the school of trade adds to every price, in per cent.
local kTradeSchool = 3400
Events.On('GetLuxuryBuff', function()
  local school = CityDataProxy.inst():GetBuildingData(kTradeSchool)
  return school and school.state > 0 and math.floor(school:effectVal() * 100 + 0.5) or 0
end)

Events.On('Request_RankList', function(list)
  Windows.Open(RankingView, function(view) view:Ask(list) end)
end)
