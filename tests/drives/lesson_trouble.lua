-- In each step of the first lesson the screen turns, the network is away for a while, and the player speaks German; the
-- server refuses every second thing. The network comes back for the first time while he still makes his shopkeeper.
-- server: {"givesCharacters": false, "refusedOneIn": 2}
local host
reach(kGameState.CreatRole)
LanguageManager.inst():LanguageState(LanguageType.GERMAN)
EventController.inst():TriggerEvent(GameEventType.NETWORK_RELINK)
wait(2)
learn(function(step)
  host = host or CSGameStart.Inst().gateServerHost .. '/'
  NetworkConfig.SetHost('http://127.0.0.1:1/')
  turn()
  wait(2)
  NetworkConfig.SetHost(host)
  wait(1)
  shot(('build/shots/lesson_trouble_%d.png'):format(step))
end, 400)
shot('build/shots/lesson_trouble_over.png')
