-- The windows of the pets, and what happens when a pet is another now.
local Events = require 'Events'
local Windows = require 'Windows'

Events.On('ShowUI_MainPetUI', function() Windows.Open(MainPetView) end)
Events.On('HideUI_MainPetUI', function() Windows.Close(MainPetView) end)

for _, news in ipairs{'onPetSlotsDataChged', 'onPetDataChged', 'onMainPetUidChged'} do
  Events.On(news, function()
    for _, class in ipairs{MainPetView, PetHouseDesignView} do
      local view = Windows.Get(class)
      if Windows.IsShowing(view) then view:Refresh() end
    end
  end)
end

Events.On('ShowUI_PetLevelUpUI', function(pet)
  local words = LanguageManager.inst():GetValueByKey('{0}升到{1}级了！', {pet.petInfo.petName, tostring(pet.petInfo.petLevel)})
  EventController.inst():TriggerEvent_Lua2(GameEventType.SHOWUI_TEXTMSGTIP, words, Color())
end)
