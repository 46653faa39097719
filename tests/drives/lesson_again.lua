-- In each step of the first lesson the player leaves once, and finds his way when he comes back.
-- server: {"givesCharacters": false}
local left = {}
learn(function(step)
  if left[step] then return end
  left[step] = true
  wait(1)
  EventController.inst():TriggerEvent(GameEventType.GAME_RESTART)
  reach(kGameState.Login)
end, 900)
