-- Over the whole road to a login at the real server, and a while on it.
reach(kGameState.Shop)
wait(15)
check(NetworkManager.inst().isOnline, 'the server answers')
check(NetworkManager.inst().lastHeartbeat.timestamp > 0, 'it tells its time')
check(UserDataProxy.inst().playerData.level > 0, 'the player is known')
NetworkErrorPanel.inst():showState(1)
wait(0.7)
shot('build/shots/lost.png')
