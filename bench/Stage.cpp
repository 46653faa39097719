/*
 * Sets up the world for a benchmark: it clears what stood before, puts timer and sound under the
 * kept root, sets the game state and builds the scenes asked for. The tables are loaded on the
 * first call and serve later ones too.
 */
#include "bench/Stage.h"

#include "client/assets/AddressablesManager.h"
#include "client/config/CsvCatalog.h"
#include "client/core/AudioManager.h"
#include "client/core/GameTimer.h"
#include "client/game/ManagerBinder.h"
#include "client/stores/UserDataProxy.h"
#include "engine/base/Files.h"
#include "engine/render/Camera.h"

namespace bench {

using namespace game;

void EnterScene(kGameState state, std::initializer_list<const char*> scenes) {
  World::Clear();
  Node* services = Node::Create("services", World::KeptRoot());
  services->Add<GameTimer>();
  services->Add<AudioManager>();
  static bool hasTables = false;
  if (!hasTables) {
    SetPersistentFolder("build/bench");
    OpenGameContent();
    SetScreenSize({1080, 1920});
    CSVParser::SetSource(TablesIn(kPackedTables));
    // Frames must run until the callback has fired; the proxy below is set up after that.
    ManagerBinder::inst()->InitCfgManagerAsync([] { hasTables = true; });
    while (!hasTables) World::Frame(0.016);
    UserDataProxy::inst()->Init();
  }
  ManagerBinder::inst()->mGameState = state;
  for (const char* scene : scenes) BuildScene(scene);
}

}  // namespace bench
