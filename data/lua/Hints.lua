-- Short texts that tell the player why something does not go on.
local Events = require 'Events'
local Hints = {}

function Hints.Show(text, ...)
  local words = LanguageManager.inst():GetValueByKey(text, {...})
  EventController.inst():TriggerEvent_Lua2(GameEventType.SHOWUI_TEXTMSGTIP, words, Color())
end

function Hints.NotOpen() Hints.Show('尚未开放，敬请期待！') end

-- What is missing: one of these, or a row of the table "help".
local kShortages = {[26] = '您的图纸碎片不足', [27] = '材料不足', [30] = '没有这种强化道具',
                    [31] = '金条不足'}

-- Who can do more about a kind of help than to name it.
local helpers = {}
function Hints.OnHelp(kind, action) helpers[kind] = action end

Events.On('ShowUI_GameHintUI', function(id)
  local row = GameHelpNavigationConfigManager.inst():GetHelpConfig(id)
  if row and not kShortages[id] and helpers[row.help_type] then return helpers[row.help_type](row) end
  local text = kShortages[id] or row and row.help_tips
  if text then Hints.Show(text) end
end)

-- Doors that no feature opens yet. Who opens one takes it off this list.
for _, door in ipairs{'ShowUI_RefugeUI', 'Open_ExchangeUI', 'CSCallLua_ShowGiftDeatilUI'} do
  Events.On(door, Hints.NotOpen)
end

return Hints
