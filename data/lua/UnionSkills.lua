-- What a skill of the union does, beside the icon that shows how long it still runs.
local Events = require 'Events'
local Windows = require 'Windows'

Events.On('ShowUI_UnionBuffDesPanel', function(icon, skill)
  local row = skill and skill:config()
  if not row then return end
  local function text(key, ...) return LanguageManager.inst():GetValueByKey(key, {...}) end
  local left = TimeUtils.timeSpanStrip(skill:remainTime(), true)
  Windows.Open(CommonTipsView, function(view)
    view:showTitleContent(text(row.name), text(row.skill_desc, tostring(row.add2_num)) .. '\n' .. left, icon)
  end)
end)
