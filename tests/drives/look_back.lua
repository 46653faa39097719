-- Once a day the player reads what has happened in his union: after the login, in its turn among the pop-ups.
local function line(words) return {Text = function() return words end} end
local lines = {}
EChatChannel = EChatChannel or {}
ChatDataProxy = {inst = function() return {GetLookBackDataList = function() return lines end} end}
local function picture(name) shot('build/shots/look_back_' .. name .. '.png') end
local function come_back()
  require('Events').Send('Check_LookBackUI')
  wait(2)
end

enter_shop()
LanguageManager.inst():LanguageState(LanguageType.ENGLISH)
come_back()
check(not seen('ProclamationUI/closeBtn'), 'there is nothing to tell')
lines = {line('Gregor invested 30 gold in the Iron Mine'), line(''), line('<b>Ida</b> mastered the blueprint Iron Sword')}
come_back()
wait_for(function() return seen('ProclamationUI/closeBtn') end, 20)
wait(1)
picture('news')
local text = find('ProclamationUI/contentText'):Get('Text')
check(text.text:find('Gregor') and not text.tags, 'names are not as players wrote them')
turn()
wait(1)
picture('news_wide')
check(find('ProclamationUI/contentText'):Get('Text').text:find('Gregor'), 'the turn has emptied it')
turn()
wait(1)
tap('ProclamationUI/closeBtn')
wait(1)
come_back()
check(not seen('ProclamationUI/closeBtn'), 'it comes more than once a day')
SaveManager.inst():DeleteKey(PlayerSystem.LookBackMark(), false)
come_back()
wait_for(function() return seen('ProclamationUI/closeBtn') end, 20)  -- the first one has given its turn back
