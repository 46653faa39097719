-- What the tasks leave to the scripts.
local Events = require 'Events'

-- The bar of the main line comes with the screens that it belongs to.
Events.On('View_OnShow', function(viewId)
  if viewId == 'mainUI' or viewId == 'CityUI' then
    EventController.inst():TriggerEvent(GameEventType.MainlineTaskEvent.SHOWMAINLINEUI)
  end
end)
