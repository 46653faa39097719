-- What making leaves to the scripts: questions before something precious is used up, hints on what is missing, and
-- the short news of workers and stars.
local Events = require 'Events'
local Hints = require 'Hints'
local Windows = require 'Windows'

local text = Hints.Text

-- ---- Something precious is to be handed over, or used up
-- At the counter what is asked comes up above "Sell", which turns into the question: the next press there is the yes.
local asked, heard
local function show(isShown)
  local deal = Windows.Get(ShopperUIView)
  if not (deal and deal.isShowing) then return end
  for _, name in ipairs{'preciousBtn', 'preciousSure'} do deal:GetRootTf():Find(name):SetActive(isShown) end
end
local function forget()
  asked = nil
  show(false)
end

-- What these pieces are called, and what is asked about them, each once.
local function describe(warnings, nameOf)
  local names, questions, known = {}, {}, {}
  for i = 1, #warnings do
    local piece = EquipConfigManager.inst():GetEquipInfoConfig(warnings[i].equipId)
    for _, line in ipairs{{names, piece and nameOf(piece) or ''}, {questions, warnings[i].content}} do
      if not known[line[2]] then table.insert(line[1], line[2]) end
      known[line[2]] = true
    end
  end
  return names, table.concat(questions, '\n')
end

local function askAtCounter(warnings, agreed)
  local names, questions = describe(warnings, function(piece) return piece.name end)
  local question = table.concat(names, ' · ') .. '\n' .. questions
  if asked == question then
    forget()
    return agreed()
  end
  asked = question
  show(true)
  local deal = Windows.Get(ShopperUIView)
  local bubble = deal:GetRootTf():Find('preciousBtn')
  bubble:Find('preciousTx'):Get('Text').text = question
  if heard == bubble then return end
  heard = bubble
  heard:Get('Button').clicked:Add(function()
    forget()
    -- A second tap there would hit what has lain below it.
    for _, name in ipairs{'doubleBtn', 'discountBtn'} do deal:GetRootTf():Find(name):Get('TapGuard'):Begin(1.2) end
  end)
end
Events.On('FACETOSHOPPER', forget)
Events.On('View_OnHide', function(view)
  if view == 'ShopperUI' then forget() end
end)

-- Elsewhere there is one question for all pieces; what was begun goes on after a yes.
Events.On('UseAdvancedOrLockEquipTipsEvent.UseAdvancedOrLockEquipFromCS', function(warnings, agreed)
  local deal = Windows.Get(ShopperUIView)
  if deal and Windows.Top() == deal then return askAtCounter(warnings, agreed) end
  local names, question = describe(warnings, function(piece) return piece.quality_name end)
  if #names > 1 then question = table.concat(names, ' · ') .. '\n' .. question end
  EventController.inst():TriggerEvent_Lua3(GameEventType.UseAdvancedEquip, agreed, {warnings[1].equipId}, question)
end)

-- ---- Something in the shop is missing: says what, and leads to the catalogue
local function offer(help)
  local piece = FurnitureConfigManager.inst():getConfig(help.triggered_val_2[1] or 0)
  -- Newcomers furnish later.
  if not piece or not GuideDataProxy.inst().CurInfo.isAllOver then return Hints.Show(help.help_tips) end
  Windows.Open(ConfirmView, function(view)
    local pane = view.contentPane
    pane.headTxt.text = text(piece.name)
    pane.explainTxt.text = text(help.help_tips)
    pane.itemIcon:SetSprite(piece.atlas, piece.icon)
    pane.priceIcon:SetSprite('icons', 'shop')
    pane.priceTxt.text = text('前往')
    view.onOk = function() Hints.Lead(help) end
  end)
end

local kNoBin, kNoShelf = 2, 3
Hints.OnHelp(kNoBin, offer)
-- Said once for each kind of pieces.
local said = {}
Hints.OnHelp(kNoShelf, function(help)
  if not said[help.id] then offer(help) end
  said[help.id] = true
end)

Events.OnLeave(function() said = {} end)

-- ---- Short news
-- A star of the drawing has helped; pieces that wait to be shown follow.
local kLuck = {
  [ReceiveInfoUIType.StarUpEffectTrigger_return] = '{0}：材料返还！',
  [ReceiveInfoUIType.StarUpEffectTrigger_double] = '{0}：一次做出两件！',
  [ReceiveInfoUIType.StarUpEffectTrigger_super] = '{0}：做出了超凡装备！',
}
Events.On('ShowUI_EquipStarUpEffectTrigger', function(news)
  local piece = EquipConfigManager.inst():GetEquipInfoConfig(news.val)
  if piece and kLuck[news.type] then Hints.Show(kLuck[news.type], piece.name) end
  EventController.inst():TriggerEvent(GameEventType.ReceiveEvent.GO_ON)
end)

Events.On('TextTip_FullWorkerExpDataList', function(workers)
  local names = {}
  for i = 1, #workers do
    local worker = WorkerConfigManager.inst():GetConfig(workers[i].id)
    if worker then names[#names + 1] = text(worker.name) end
  end
  if #names > 0 then Hints.Show('{0}已达等级上限', table.concat(names, ' · ')) end
end)

-- Who can wear a kind of equipment, beside the widget that was pressed.
Events.On('ShowUI_CanWearEquipTip', function(beside, kind)
  local names = {}
  local wearers = ItemBagProxy.inst():GetCanWearHeroInfosByEquip(kind, 1, 0)
  for i = 1, #wearers do names[i] = text(wearers[i].name) end
  if #names == 0 then return end
  EventController.inst():TriggerEvent_Lua3(GameEventType.CommonEvent.COMMONMORETITLECONTENT_SETINFO, text('可穿戴的职业'),
                                           table.concat(names, ' · '), beside)
end)
