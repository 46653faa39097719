-- From the first picture into the shop, without a tap.
local binder = ManagerBinder.inst()
wait_for(function() return binder.mGameState == kGameState.Login end, 30)
shot('build/shots/road_login.png')
wait_for(function() return binder.mGameState == kGameState.Shop and not binder.stateIsChanging end, 40)
wait(4)
shot('build/shots/road_shop.png')
