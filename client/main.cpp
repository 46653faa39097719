#include <iostream>

#include "client/assets/AddressablesManager.h"
#include "client/assets/ResPathUtility.h"
#include "client/Client.h"
#include "client/core/LuaManager.h"
#include "client/game/CSGameStart.h"
#include "client/game/GMCheatCode.h"
#include "client/localisation/LanguageManager.h"
#include "client/net/NetworkManager.h"
#include "client/net/Protocol.h"
#include "client/purchases/LocalProviders.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "engine/app/App.h"
#include "engine/app/Driver.h"
#include "engine/assets/Content.h"
#include "engine/base/FileLock.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/net/Tls.h"
#include "engine/text/TextPicture.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/LayoutFile.h"
#include "server/Game.h"
#include "server/Server.h"

namespace {

using namespace game;

constexpr const char* kUsage = R"(./play [options]         plays
./play serve [options]   runs a server for several players
  --headless     draws without a window
  --drive FILE   a Lua script plays the game; see engine/app/Driver.h for what it can do
  --stats        prints what the frames took at the end
  --landscape    a screen that lies on its side
  --data DIR     keeps accounts and settings there
  --server URL   plays on that server, not on one of its own; ./play serve --help says how
)";

struct Options {
  AppOptions app{.title = "Cragholm", .windows = "window"};
  std::string drive, data, server;
  const char* odd = nullptr;  // the first word that is none of them, or lacks what has to follow
  bool lies = false, stats = false;
};

Options ReadOptions(int count, char** words) {
  Options options;
  for (int i = 1; i < count; ++i) {
    std::string word = words[i];
    bool hasNext = i + 1 < count;
    if (word == "--headless")
      options.app.headless = true;
    else if (word == "--landscape")
      options.lies = true;
    else if (word == "--stats")
      options.stats = options.app.measured = true;
    else if (word == "--drive" && hasNext)
      options.drive = words[++i];
    else if (word == "--data" && hasNext)
      options.data = words[++i];
    else if (word == "--server" && hasNext)
      options.server = words[++i];
    else {
      options.odd = words[i];
      break;
    }
  }
  while (options.server.ends_with('/')) options.server.pop_back();
  // Each server has accounts of its own.
  if (options.data.empty()) {
    options.data = PersistentFolder();
    if (!options.server.empty()) options.data += "/" + FileNameOf(options.server);
  }
  return options;
}

void PrintStats() {
  App::Stats stats = App::TakeStats();
  std::cout << stats.frames << " frames: " << stats.average << " ms on average, " << stats.longest
            << " ms at most; world " << stats.worldAverage << " ms, at most " << stats.worldLongest
            << " ms; drawing " << stats.drawAverage << " ms, " << stats.drawCalls << " calls, " << stats.quads
            << " quads" << std::endl;
}

// The server that the player plays on: one of this process unless another is named.
std::unique_ptr<server::Server> FindServer(const std::string& address, bool givesCharacters) {
  Protocol& protocol = Protocol::Current();
  std::unique_ptr<server::Server> own;
  if (address.empty())
    own = std::make_unique<server::Server>(
        server::Places{.saved = PersistentFolder() / "server"}, protocol,
        server::Server::Options{.isPrivate = true, .givesCharacters = givesCharacters});
  if (!own) {
    TrustOnly(protocol.certificate);
    protocol.named = address;
  }
  protocol.gateHost = own ? own->Address() : address;
  return own;
}

// The first scene walks the rest of the way by itself. False without the pictures and layouts that it begins with.
bool StartClient() {
  for (const char* first : {"FGUI", "NetworkErrorPanel", "TakePhoto", "Start", "GameLogin", "CreatRolePanel"})
    if (!HasLayout(first)) return false;
  LuaManager::SetScripts(
      [](const std::string& key) { return Content::Read(AddressableConfig::ScriptAddress(key)); });
  SetLetterShade(GUIHelper::GetReadableColor);
  BuildScene("TakePhoto", World::KeptRoot());
  BuildScene("Start", World::KeptRoot())
      ->Get<CSGameStart>()
      ->setGameServerUrl(Protocol::Current().gateHost, Protocol::Current().gateHost);
  FGUI::inst()->RefreshLoginBG();
  ShowLocalProviders();
  GMCheatCode::Install();
  return true;
}

}  // namespace

int main(int count, char** words) {
  Options options = ReadOptions(count, words);
  if (options.odd) {
    bool asked = std::string(options.odd) == "--help";
    if (!asked) std::cout << "Not understood: " << options.odd << "\n\n";
    std::cout << kUsage;
    return asked ? 0 : 2;
  }
  SetPersistentFolder(options.data);
  if (!ClaimFolder(options.data)) {
    std::cout << "The game is running with the folder " << options.data
              << " already. Beside it: ./play --data DIR\n";
    return 1;
  }
  SetSortingLayers({"Default", "map_floor", "map_Actor", "outdoorActor", "Actors_PickUp", "window", "popup",
                    "popup_2", "top"});
  // A drive begins upright wherever the player has left the screen.
  bool wasTurned = options.drive.empty() && DeviceSettings().GetInt("screenorientation") == 1;
  if (options.lies || wasTurned) std::swap(options.app.width, options.app.height);
  if (!App::Open(options.app)) {
    std::cout
        << "There is no screen here. Play without one: ./play --headless --drive tests/drives/start.lua\n";
    return 1;
  }
  if (!DeviceSettings().Has("languageType"))
    DeviceSettings().SetText("languageType", LanguageNameOf(App::Language()));
  Protocol& protocol = Protocol::Current() = Protocol::Read(Protocol::kFile);
  if (!OpenGameContent(options.server.empty() ? "" : protocol.contentKey)) return 1;
  std::unique_ptr<server::Server> server;
  if (!Guarded(options.data, [&] { server = FindServer(options.server, !options.drive.empty()); })) return 1;
  int status = 1;
  if (!StartClient())
    std::cout << "Files of the game are damaged. Remove build/content and start ./play again.\n";
  else if (options.drive.empty() || Driver::Start(options.drive))
    status = App::Run();
  if (options.stats) PrintStats();
  App::Close();
  NetworkManager::inst()->clear();  // its thread would outlast what it uses
  Content::Close();
  return status;
}
