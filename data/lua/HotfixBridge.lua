-- What the client asks of the scripts. It finds these functions by their names; see HotfixBridge.h.
local Windows = require 'Windows'
local Events = require 'Events'
local States = require 'States'

OnChangeState = States.Change

-- ---- Windows
OnGetWindow = Windows.Get
OpenView = Windows.Open
ShowView = Windows.Show
HideView = Windows.Close
closeView = Windows.Close
GetWindowByViewId = Windows.Find
function Showing(class) return Windows.IsShowing(Windows.Get(class)) end
function GetViewIsShowingByViewID(viewId) return Windows.IsShowing(Windows.Find(viewId)) end
CurrentWindow = Windows.Top
function CurrentWindowViewID()
  local top = Windows.Top()
  return top and top:viewID() or ''
end
allShowingView = Windows.All
function onBackToMainUI()
  Windows.Clear(function(window)
    return window:showType() == 0 and window:sortingLayerName() ~= 'popup'
  end)
end
onBackAndChangeMainView = Windows.Remake
function onClearAllView() Windows.Clear() end

-- ---- News
Bridge_onBridgeEvent = Events.Send
Bridge_onBridgeEventP1 = Events.Send
Bridge_onBridgeEventP2 = Events.Send
Bridge_onBridgeEventP3 = Events.Send
Bridge_onBridgeEventP4 = Events.Send
function OnNetworkSuccess(reply) Events.Send('Reply', reply) end
function OnNetworkFailed(package, code) Events.Send('NoReply', package, code) end
function GlobalHeartbeatEvent(json) Events.Send('Heartbeat', json) end
