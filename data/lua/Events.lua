-- News and questions of the client for the scripts, by name:
--   Events.On('View_OnShow', function(viewId) ... end)
--   Events.On('GetVipRemainTimeFunc', function() return seconds end)
local Events = {}
local listeners = {}

function Events.On(name, listener)
  listeners[name] = listeners[name] or {}
  table.insert(listeners[name], listener)
end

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

return Events
