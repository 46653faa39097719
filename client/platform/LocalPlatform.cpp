#include "client/platform/LocalPlatform.h"

#include <spawn.h>
#include <sys/wait.h>

#include <fstream>
#include <thread>

#include "client/core/GameTimer.h"
#include "client/core/Tips.h"
#include "client/net/Protocol.h"
#include "client/platform/CredentialStore.h"
#include "client/platform/PlatformManager.h"
#include "engine/base/Bytes.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/input/Keyboard.h"

extern char** environ;

namespace game {
namespace {

constexpr float kAdvertSeconds = 5;

// The answer comes in a later frame, as from a real layer.
void Answer(const std::string& method, const std::string& text, float seconds = 0) {
  GameTimer::inst()->AddTimer(seconds, 1, [=] {
    if (PlatformManager* manager = PlatformManager::inst()) manager->Receive(method, text);
  });
}

// A secret text that is made when it is first asked for, and kept.
std::string Kept(const char* name) {
  std::string text = CredentialStore::Get(name);
  if (text.empty()) CredentialStore::Set(name, text = ToHex(RandomBytes(16)));
  return text;
}

void Note(const std::string& event) {
  std::error_code ignored;
  std::filesystem::create_directories(PersistentFolder(), ignored);
  std::ofstream(PersistentFolder() / "statistics.log", std::ios::app)
      << Clock::WallSeconds() << " " << event << "\n";
}

}  // namespace

PlatformLayer::Value LocalPlatform::Call(const std::string& method, const std::vector<Value>& arguments) {
  if (method == "PlatformType") return int(PlatformType::tolvixandroid);
  if (method == "getAndroid_ID") return Kept("device");
  if (method == "IsRewardedVideoAvailable") return true;
  if (method == "GameInit") {
    Keyboard::OnKey().Add([](Key key, const std::string&) {
      if (key == Key::kBack) Answer("OnClickBackBtn", "");
    });
    Answer("OnPlatformSDKInited", "1");
  }
  // The device has one account.
  if (method == "GameLogin" || method == "GameReLogin")
    Answer("OnLoginSuccess",
           Protocol::PlatformAccount(Kept("platformToken")) + "|" + Kept("platformToken") + "|cragholm");
  if (method == "GamePay") {
    std::string product = As<std::string>(arguments.at(0)), order = As<std::string>(arguments.at(2));
    ShowTip("测试商店：不会真的扣款");
    Answer("OnPayFinish", "test:" + order + ":" + product, 1);
  }
  if (method == "GamePlayRewardedVideo") {
    Answer("OnRewardedVideoOpen", "");
    Answer("RewardedVideoAdRewarded", "", kAdvertSeconds);
    Answer("RewardedVideoClose", "", kAdvertSeconds + 0.1f);
  }
  // Values may name the player; the file does not need them.
  if (method == "AppsFlyerEvent") Note(As<std::string>(arguments.at(0)));
  return {};
}

bool OpenWebPage(const std::string& address) {
  std::string start = Lower(address.substr(0, 8));
  if (start.rfind("http://", 0) != 0 && start != "https://") return false;
  std::string program = "xdg-open", page = address;
  char* words[] = {program.data(), page.data(), nullptr};
  pid_t child = 0;
  if (posix_spawnp(&child, words[0], nullptr, nullptr, words, environ) != 0) return false;
  std::thread([child] { waitpid(child, nullptr, 0); }).detach();
  return true;
}

}  // namespace game
