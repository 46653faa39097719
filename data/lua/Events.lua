-- News and questions of the client for the scripts, by name:
--   Events.On('View_OnShow', function(viewId) ... end)
--   Events.On('GetVipRemainTimeFunc', function() return seconds end)
local Events = {}
local listeners = {}

function Events.On(name, listener)
  listeners[name] = listeners[name] or {}
  table.insert(listeners[name], listener)
end

-- What a script remembers of the player goes before another one may follow.
function Events.OnLeave(forget) Events.On('PlayerLeaves', forget) end

-- Tells everybody; returns the first answer.
function Events.Send(name, ...)
  local answer
  for _, listener in ipairs(listeners[name] or {}) do
    local own = listener(...)
    if answer == nil then answer = own end
  end
  return answer
end

-- Whether anybody would hear it.
function Events.IsHeard(name) return listeners[name] ~= nil end

-- What the client tells for scripts that are not here.
local forOthers = {}
for _, names in ipairs{
  -- Activities that somebody has to run: the refuge, the golden city, the coins of workers, rankings
  {'Request_RefugeInfo', 'Request_RefugeEnd', 'Set_MainUIRefugeBtn', 'ShowUI_RefugePanelUI', 'ShowUI_RefugeAdventure',
   'RefreshUI_RefugeAdventure', 'RefreshUI_RefugePrepareUI', 'ShowUI_RefugePrepareUIAddHero', 'RefreshUI_RefugeSelectHero',
   'HideUI_RefugeSelectHero', 'Activity_DeadRisingEvent.RefreshUI_Activity_DeadRising_SelectHeroUI',
   'OpenUI_GoldenCityMain', 'OpenUI_GoldenCityAdventure', 'OpenUI_GoldenCityRewardList', 'ShowUI_WorkerGameCoinGiftsUI',
   'mainUI_refreshActivityBtnName', 'Refresh_MainRankBtnActive'},
  -- Packs for money and gifts with buttons of their own on the main screen; ours have a card in Gifts.lua
  {'MainUI_RefreshGiftBtn', 'MainUI_ClearGiftBtns', 'Refresh_OnlineBtn', 'Clear_OnlineBtn', 'RefreshUI_GiftSevenBtn',
   'RefreshUI_Luxury', 'showDirectPurchasePanel', 'Check_DirectPurchasePushByLevel',
   'CSCallLua_CheckMakeSlotDirectPurchase'},
  -- Windows that we do without
  {'HideUI_CreateNewPetUI', 'HideUI_FeedPetUI', 'HideUI_ChangePetDressUpUI', 'HideUI_PetSettingUI', 'ShowUI_PetDetailUI',
   'HideUI_PetDetailUI', 'onPetBreedsDataChged', 'HideUI_UnionSelfTaskDetailUI', 'HideUI_SevenDayBuyPassUI',
   'HideUI_GameHintUI', 'Refresh_SortHeroList', 'ShowUI_RoleAtt'},
  -- What the client has seen to by itself: signs, fingers, dots, the piece that is put up
  {'HideUI_GuideTask', 'ShowUI_GuideTask', 'RefreshShowUI_GuideTask', 'cityUI_refreshRedPoints',
   'WelfareLottery_refreshBtnTx', 'RefreshUI_RoleRecruitBar', 'Check_SystemUnlock'},
  -- Help with furniture as a lesson, which only a script can begin
  {'Request_GuideTriggerFurnUpgrade'},
} do
  for _, name in ipairs(names) do forOthers[name] = true end
end

-- The client's news. Of a name that nobody knows the log tells once: it may be misspelt.
function Events.Tell(name, ...)
  if not listeners[name] and not forOthers[name] then
    forOthers[name] = true
    print('No script hears ' .. name)
  end
  return Events.Send(name, ...)
end

return Events
