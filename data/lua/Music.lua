-- Music by place and hour. Without this script the client plays the same piece in all of its scenes.
local kScenes, kEvening, kMarket = 2, 3, 6
local places = {[kGameState.Town] = 4, [kGameState.Union] = 5, [kGameState.Ruins] = 7}

Replace(AudioManager, 'PlayMusic', function(audio, music, ...)
  if music == kScenes then
    music = places[ManagerBinder.inst().mGameState] or Daylight.IsNight() and kEvening or kScenes
  end
  Original(audio, 'PlayMusic', music, ...)
end)

-- The market is a window, and has a piece of its own.
Replace(MarketUIView, 'onShown', function(view)
  AudioManager.inst():PlayMusic(kMarket)
  Original(view, 'onShown')
end)
Replace(MarketUIView, 'onHide', function(view)
  Original(view, 'onHide')
  if not ManagerBinder.inst().stateIsChanging then AudioManager.inst():PlayMusic(kScenes) end
end)
