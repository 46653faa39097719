-- News from the client for the scripts, by name: Events.On('View_OnShow', function(viewId) ... end)
local Events = {}
local listeners = {}

function Events.On(name, listener)
  listeners[name] = listeners[name] or {}
  table.insert(listeners[name], listener)
end

function Events.Send(name, ...)
  for _, listener in ipairs(listeners[name] or {}) do listener(...) end
end

return Events
