-- The doors of the heroes that belong to scripts, and what better pieces in the bag mean for them.
local Events = require 'Events'
local Hints = require 'Hints'
local Windows = require 'Windows'

local events, role = EventController.inst(), GameEventType.RoleEvent
local text = Hints.Text

Events.On('ShowUI_RoleAddNew', function()
  RoleDataProxy.inst().enterType = 0
  events:TriggerEvent(role.ROLERECRUIT_SHOWUI)
end)
Events.On('ShowUI_RoleExchange', function() Windows.Open(RoleExchangeView) end)
Events.On('ShowUI_UseGeneItem', function(heroUid, kind)
  if RoleDataProxy.inst():GetHeroDataByUid(heroUid):isFighting() then return Hints.Show('探险期间不可使用道具') end
  Windows.Open(UseGeneItemView, function(view) view:setData(heroUid, kind) end)
end)

-- The store has changed: windows that show it draw anew.
Events.On('HeroOffersChanged', function()
  local view = Windows.Get(RoleExchangeView)
  if Windows.IsShowing(view) then view:Refresh() end
end)
Events.On('HeroSeedsUsed', function()
  local view = Windows.Get(UseGeneItemView)
  if Windows.IsShowing(view) then view:Refresh() end
end)

-- How likely each rarity is among the recruits.
local kRecruits = 0
Events.On('ShowProbabilityPublic', function(kind)
  if kind ~= kRecruits then return end
  local function parameter(id) return WorldParConfigManager.inst():Get(id) end
  local lines = {text('招募概率')}
  for i, rarity in ipairs{'N', 'R', 'SR', 'SSR'} do
    lines[#lines + 1] = rarity .. '  ' .. AbbreviationUtility.PercentText(parameter(Par.RecruitChance + i - 1) / 10)
  end
  lines[#lines + 1] = text('每刷新{0}次后，下一次必出SR', tostring(math.floor(parameter(Par.SureRecruit))))
  events:TriggerEvent_Lua1(GameEventType.SHOWUI_MSGBOX, table.concat(lines, '\n'))
end)

-- The main screen shows whether one of them can be taken.
Events.On('StateEntered', function(state)
  if state == kGameState.Shop then events:TriggerEvent(role.REQUEST_HEROEXCHANGELIST) end
end)

-- A party came home with somebody who has outgrown the heroes' home. Said once for each of its levels, where it stands.
local kHome = 2000
local outgrown, said
Events.On('HasMaxLevelHero', function() outgrown = true end)
Events.On('View_OnShow', function(viewId)
  if viewId ~= 'CityUI' or not outgrown then return end
  outgrown = false
  local home = CityDataProxy.inst():GetBuildingData(kHome)
  if not home or home.level == said then return end
  said = home.level
  GameTimer.inst():AddTimer(1, 1, function() Hints.Show('有英雄已达等级上限，升级英雄之家后才能继续成长！') end)
end)

-- What has been looked at counts anew once the bag has gained a piece.
local pieces = 0
events:AddListener(GameEventType.BagEvent.Bag_inventory_numChg, function()
  local now = ItemBagProxy.inst():GetEquipInventory()
  if now > pieces then
    RoleDataProxy.inst():ReSetHeroRedPoints()
    events:TriggerEvent(GameEventType.REFRESHMAINUIREDPOINT)
  end
  pieces = now
end)

Events.OnLeave(function() outgrown, said, pieces = false, nil, 0 end)
