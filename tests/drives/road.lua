-- From the first picture to the login.
for i = 1, 8 do
  wait(0.5)
  print(i, ManagerBinder.inst().mGameState, ManagerBinder.inst().stateIsChanging)
end
shot('build/shots/road.png')
