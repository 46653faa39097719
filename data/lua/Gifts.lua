-- The window of gifts: what the player gets besides playing, a card for each. A feature adds its own:
--   Gifts.Add{page = EGiftPage.MoneyBox, name = 'money_box', icon = 'offers/pig', title = '存钱罐', open = ...}
-- Optional: `level` the tuning number with the player's level that opens it, `waits` whether something is to be had now
-- (a red dot, also on the window's button), `says` a line below the title, `isOver` whether there is no such card any
-- more.
local Events = require 'Events'
local Hints = require 'Hints'
local Windows = require 'Windows'
local Gifts = {}

local pages = {}
function Gifts.Add(page)
  pages[#pages + 1] = page
  table.sort(pages, function(a, b) return a.page < b.page end)
end

local function isOver(page) return page.isOver and page.isOver() or false end
local function levelOf(page)
  return page.level and math.floor(WorldParConfigManager.inst():Get(page.level)) or 0
end
local function isOpen(page) return UserDataProxy.inst().playerData.level >= levelOf(page) end
local function waits(page) return not isOver(page) and isOpen(page) and page.waits and page.waits() or false end

-- `of` says what in it, for pages that know.
local function open(page, of)
  if isOpen(page) then return page.open(of) end
  Hints.Show('店主达到{0}级可解锁，可以通过售卖装备升级', tostring(levelOf(page)))
end

-- ---- The cards
local kCardHeight, kFrame = 196, 140

-- What is to be had now comes first, what is still locked last.
local function inOrder()
  local order = {}
  for _, wanted in ipairs{waits, function(page) return not waits(page) and isOpen(page) end,
                          function(page) return not isOpen(page) end} do
    for _, page in ipairs(pages) do
      if wanted(page) then order[#order + 1] = page end
    end
  end
  return order
end

local order = {}  -- as it was when the window opened: no card leaves its place under the finger
local function draw(view)
  local list = view:GetRootTf():Find('cards')
  local template, count = list:Find('card'), 0
  for _, page in ipairs(order) do
    local card = list:Find(page.name)
    if not card then
      card = template:Copy(list)
      card:SetName(page.name)
      card:Find('icon'):Get('Image'):SetSprite(page.icon)
      DoTweenUtil.ButtonClickTween(card:Get('Button'), function() open(page) end)
    end
    card:MoveToLast()
    card:SetActive(not isOver(page))
    if card:ActiveSelf() then count = count + 1 end
    local function write(name, text) card:Find(name):Get('Text').text = text end
    write('titleTxt', Hints.Text(page.title))
    write('noteTxt', not isOpen(page) and Hints.Text('店主达到{0}级可解锁', tostring(levelOf(page))) or
          page.says and page.says() or '')
    card:Find('dot'):SetActive(waits(page))
    GUIHelper.SetUIGray(card:Find('icon'), not isOpen(page))
  end
  local whole = view:GetRootTf():Find('uiAnimator')
  local panel = whole:Find('panel'):GetBox()
  panel:SetSize(Vec2(panel:Size().x, kFrame + count * kCardHeight))
  whole:Get('FitsScreen'):OnBoxChanged()
end

local Window = Windows.Make{name = 'WelfareUI', shown = function(view)
  order = inOrder()
  draw(view)
end}

-- EGiftPage.None is the window itself.
Events.On('ShowUI_WelfareUI', function(number, of)
  for _, page in ipairs(pages) do
    if page.page == number and not isOver(page) then return open(page, of) end
  end
  Windows.Open(Window)
end)
Events.On('HideUI_WelfareUI', function() Windows.Close(Window) end)

local function refresh()
  local view = Windows.Get(Window)
  if Windows.IsShowing(view) then draw(view) end
end

-- ---- The window's button on the main screen
local function refreshDot()
  local main = Windows.Get(MenuUIView)
  if not Windows.IsShowing(main) then return end
  local any = false
  for _, page in ipairs(pages) do any = any or waits(page) end
  main.contentPane.btn_welfare:GetNode():Find('giftsRedPoint'):SetActive(any)
end
Events.On('mainUI_refreshRedPoints', refreshDot)
Events.On('RefreshUI_WelfareContent', function()
  refresh()
  refreshDot()
end)

return Gifts
