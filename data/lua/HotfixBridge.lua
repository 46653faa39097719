-- What the client asks of the scripts. It finds these functions by their names; see HotfixBridge.h.
local Windows = require 'Windows'
local Events = require 'Events'
local States = require 'States'

OnChangeState = States.Change

-- ---- Windows
OnGetWindow = Windows.Get
OpenView = Windows.Open
RefillView = Windows.Refill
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
onBackToMainUI = Windows.BackToMain
onBackAndChangeMainView = Windows.Remake
function onClearAllView() Windows.Clear() end

-- ---- News, with what came along
Bridge_onBridgeEvent = Events.Tell
Bridge_onBridgeEventP1 = Events.Tell
Bridge_onBridgeEventP2 = Events.Tell
Bridge_onBridgeEventP3 = Events.Tell
Bridge_onBridgeEventP4 = Events.Tell

-- ---- News and questions for the feature that they are about: its script hears them under the same name. Where nobody
-- answers, the client takes the neutral answer.
for _, name in ipairs{
  'OnNetworkSuccess', 'OnNetworkFailed', 'GlobalHeartbeatEvent',
  -- Purchases and gifts
  'HasDirectPurchaseDataFunc', 'GetDirectPurchaseDataFunc', 'HasBuyLevelGrowthFunc', 'GetRefugeDataFunc',
  'GetVipRemainTimeFunc', 'GetTriggerIsTrig', 'GetCurTriggerData', 'GetRuinsBattleData', 'GetLuxuryBuff',
  -- Activities
  'GetActivity_WorkerGameFlag', 'GetActivity_WorkerGameEquipCanAddRateByDrawingId',
  'GetActivity_WorkerGameEquipMakeIntegralByDrawingId', 'GetActivity_WorkerGameCoinCount',
  'GetActivity_WorkerGameString', 'GetActivity_GoldenCityFlag', 'GetActivity_GoldenCityCanRewardCount',
  'GetActivity_GoldenCityCurScoreLv', 'HaveTimeLimitActivitySelfScore',
  -- The shopkeeper
  'GetShopkeeperCanMoveToCounter', 'GetShopkeeperExist', 'GetShopkeeperIsMoving',
} do
  _ENV[name] = function(...) return Events.Send(name, ...) end
end
