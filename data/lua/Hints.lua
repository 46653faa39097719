-- Short texts that tell the player why something does not go on.
local Events = require 'Events'
local Hints = {}

-- In the player's language, with values in the places of {0}, {1} ...
function Hints.Text(text, ...) return LanguageManager.inst():GetValueByKey(text, {...}) end

function Hints.Show(text, ...)
  EventController.inst():TriggerEvent_Lua2(GameEventType.SHOWUI_TEXTMSGTIP, Hints.Text(text, ...), Color())
end

function Hints.NotOpen() Hints.Show('尚未开放，敬请期待！') end

-- What is missing: one of these, or a row of the table "help".
local kShortages = {[26] = '图纸碎片不足，制作装备就能得到', [27] = '材料不足', [30] = '没有这种强化道具',
                    [31] = '金条不足'}

-- Who can do more about a kind of help than to name it.
local helpers = {}
function Hints.OnHelp(kind, action) helpers[kind] = action end

-- The finger shows the way to what such a row is about.
function Hints.Lead(help)
  local way = GameHelpNavigationConfigManager.inst():GetHelpLinkByGroup(help.link_group_id)[1]
  if way then GoOperationManager.inst():StartHyperLink(way.id) end
end

local kNoRoom = 4
Hints.OnHelp(kNoRoom, Hints.Lead)

Events.On('ShowUI_GameHintUI', function(id)
  local row, state = GameHelpNavigationConfigManager.inst():GetHelpConfig(id), ManagerBinder.inst().mGameState
  -- Ways begin in the shop and in the town.
  local hasWays = state == kGameState.Shop or state == kGameState.Town
  if row and not kShortages[id] and hasWays and helpers[row.help_type] then return helpers[row.help_type](row) end
  local text = kShortages[id] or row and row.help_tips
  if text then Hints.Show(text) end
end)

-- Doors that no feature opens yet. Who opens one takes it off this list.
for _, door in ipairs{'ShowUI_RefugeUI', 'Open_ExchangeUI', 'CSCallLua_ShowGiftDeatilUI'} do
  Events.On(door, Hints.NotOpen)
end

return Hints
