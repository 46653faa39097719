-- The server goes away on the way into the shop and again while somebody plays, and comes back.
local binder, network = ManagerBinder.inst(), NetworkManager.inst()
local host
local function lose() NetworkConfig.SetHost('http://127.0.0.1:1/') end
local function find_again() NetworkConfig.SetHost(host) end

wait_for(function() return binder.mGameState == kGameState.Login end, 60)
NetworkEvent.inst():SetCallback(Response_Gate.wCmd, function(gate) host = gate.gameUrl .. '/' end)
NetworkEvent.inst():SendRequest(Request_Gate())
wait_for(function() return host and seen('GameLogin/loginBtn') end, 30)
tap('GameLogin/loginBtn')
wait_for(function() return binder.mGameState == kGameState.Loading end, 30)
lose()
wait(8)
find_again()
wait_for(function() return binder.mGameState == kGameState.Shop and not binder.stateIsChanging end, 20)
wait_for(function() return ShopDataProxy.inst().mapdataIsReady end, 10)
wait(3)
shot('build/shots/late.png')
wait_for(function() return seen('MsgBox/okBtn') end, 30)
tap('MsgBox/okBtn') -- the bag is missing

wait(5)
lose()
wait_for('networkErrorPanel/awaitTF', 20)
wait(0.5)
shot('build/shots/waiting.png')
check(not network.isOnline, 'the server is gone')
local leave = FGUI.inst().msgtipUI
leave:setShowInfo(999)
wait(0.5)
check(seen('msgtipUI/okbtn'), 'why he has to leave lies below the sign that he has to wait')
leave:GetNode():SetActive(false)
wait_for('networkErrorPanel/msgWindow', 60)
wait(0.7)
shot('build/shots/lost.png')
find_again()
tap('networkErrorPanel/msgWindow/okBtn')
wait_for(function() return network.isOnline end, 10)
wait(1)
shot('build/shots/found.png')
