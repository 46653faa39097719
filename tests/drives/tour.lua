-- Through the windows that players see most, upright and lying, in three languages: every text fits its place and can be
-- read. Pictures of all lie in build/shots/tour/.
local Windows = require 'Windows'
local names, heroes = GameEventType, RoleDataProxy.inst()
local kSword, kSmallest = 201020, 16

enter_shop()
order('level 16', 'gold 90000', 'gem 5000', 'equip 201021 3', 'equip 209043 1', 'equip 215022 1', 'item 181001 1', 'item 150002 2')
NetworkEvent.inst():SendRequest(Request_Hero_UseItem{itemId = 181001})
wait_for('GetHeroPanel')
wait(1)
tap('GetHeroPanel/okBtn')
wait(1)

local function tab(path, opening)
  return function()
    opening()
    wait_for(path, 10)
    wait(0.8)
    tap(path)
  end
end
local hero = heroes.HeroList[1].uid
local Role, Market = names.RoleEvent, names.MarketCompEvent
local shows = {
  {'shop', function() end},
  {'making', trigger_later(names.SHOWUI_EQUIPLIST)},
  {'drawing', tab('EquipInfoUI/tabs/making', trigger_later(names.SHOWUI_EQUIPINFOUIBYDRAWINGID, kSword))},
  {'stars', tab('EquipInfoUI/tabs/stars', trigger_later(names.SHOWUI_EQUIPINFOUIBYDRAWINGID, kSword))},
  {'bag', trigger_later(names.SHOWUI_BAGUI)},
  {'heroes', trigger_later(Role.ROLE_SHOWUI)},
  {'hero', tab('RoleHeroInfoPanel/tabs/infoTab', trigger_later(Role.ROLEINFO_SHOWUI, hero))},
  {'skills', tab('RoleHeroInfoPanel/tabs/skillTab', trigger_later(Role.ROLEINFO_SHOWUI, hero))},
  {'tavern', trigger_later(Role.ROLERECRUIT_SHOWUI)},
  {'tasks', tab('TaskPanel/toggleGroup/daily', trigger_later(names.SHOWUI_TASKPANEL))},
  {'union_task', tab('TaskPanel/toggleGroup/union', trigger_later(names.SHOWUI_TASKPANEL))},
  {'days', trigger_later(names.SevenDayGoalEvent.SHOWUI_SEVENDAYUI)},
  {'achievements', trigger_later(names.AcheivementEvent.SHOWUI_ACHEIVEMENTUI)},
  {'mail', trigger_later(names.EmailEvent.SHOWUI_EmailMainUI)},
  {'market', trigger_later(Market.SHOWUI_MARKETUI)},
  {'wheel', trigger_later(names.LotteryEvent.LOTTERY_SHOWVIEW)},
  {'journeys', trigger_later(names.ExploreEvent.EXPLORE_SHOWUI)},
  {'journey', trigger_later(names.ExploreEvent.EXPLOREPREPARE_SHOWUI, 1, 0)},
  {'extension', trigger_later(names.SHOWUI_EXTENSIONPANEL)},
  {'player', trigger_later(names.SHOWUI_SELFROLEINFO)},
  {'settings', trigger_later(names.SHOWUI_SETTINGPANEL)}}

-- Whether all of it is seen in letters of that size.
local function fits(text, box, size)
  text.size = size
  return text:PreferredHeight() <= box.y + 1 and (text.wrap or text:PreferredWidth() <= box.x + 1)
end
local bad = {}
local function read(node, scale, where)
  for i = 0, node:ChildCount() - 1 do
    local child = node:Child(i)
    local text, itsScale = child:Get('Text'), scale * math.abs(child:Scale().x)
    if child:ActiveSelf() and child:Name() ~= 'raceLamp' and child:Name() ~= 'TextTip' then
      if text and text.bestFit and text.text ~= '' then
        local size = text.size
        text.bestFit = false
        if not fits(text, child:GetBox():Size(), math.max(text.minSize, math.min(size, kSmallest / itsScale))) then
          bad[#bad + 1] = where .. ', ' .. child:Name() .. ': ' .. text.text
        end
        text.size, text.bestFit = size, true
      end
      read(child, itsScale, where)
    end
  end
end

local languages = {EN = LanguageType.ENGLISH, GER = LanguageType.GERMAN, JPN = LanguageType.JAPANESE}
for _, side in ipairs{'upright', 'wide'} do
  for language, type in pairs(languages) do
    LanguageManager.inst():LanguageState(type)
    for _, show in ipairs(shows) do
      local name, opening = table.unpack(show)
      Windows.BackToMain()
      wait(0.4)
      opening()
      wait(1.2)
      local where = name .. '_' .. side .. '_' .. language
      shot('build/shots/tour/' .. where .. '.png')
      read(FGUI.inst().uiRootTF, 1, where)
    end
  end
  turn()
  wait(1)
end
check(#bad == 0, 'cut off, or too small to read:\n' .. table.concat(bad, '\n'))
