#include "client/platform/LocalPlatform.h"

#include <spawn.h>
#include <sys/wait.h>

#include <fstream>
#include <thread>

#include "client/config/OfferRules.h"
#include "client/core/GameTimer.h"
#include "client/net/Protocol.h"
#include "client/platform/CredentialStore.h"
#include "client/platform/PlatformManager.h"
#include "engine/base/Bytes.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/input/Keyboard.h"
#include "engine/ui/Pointer.h"

extern char** environ;

namespace game {
namespace {

void AnswerNow(const std::string& method, const std::string& text = "") {
  if (PlatformManager* manager = PlatformManager::inst()) manager->Receive(method, text);
}

// The answer comes in a later frame, as from a real layer.
void Answer(const std::string& method, const std::string& text) {
  GameTimer::inst()->AddTimer(0, 1, [=] { AnswerNow(method, text); });
}

// The product, the order, its name and its price.
LocalPlatform::Sale ReadSale(const std::string& text) {
  auto parts = Split(text, '&');
  parts.resize(4);
  return {std::string(parts[0]), std::string(parts[1]), std::string(parts[2]),
          ToNumber<int>(parts[3]).value_or(0)};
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
  if (method == "GameGetChannelId") return 1;
  if (method == "getAndroid_ID") return Kept("device");
  if (method == "IsRewardedVideoAvailable") return bool(showAdvert);
  if (method == "GameInit") {
    Keyboard::OnKey().Add([](Key key, const std::string&) {
      // Who writes only closes the keyboard.
      if (key == Key::kBack && !Keyboard::IsOpen()) Answer("OnClickBackBtn", "");
    });
    Answer("OnPlatformSDKInited", "1");
  }
  // The device has one account.
  if (method == "GameLogin" || method == "GameReLogin")
    Answer("OnLoginSuccess",
           Protocol::PlatformAccount(Kept("platformToken")) + "|" + Kept("platformToken") + "|cragholm");
  if (method == "GamePay")
    sell ? sell(ReadSale(As<std::string>(arguments.at(0)))) : Answer("OnPayFinish", "cancel");
  if (method == "GamePlayRewardedVideo" && showAdvert) {
    AnswerNow("OnRewardedVideoOpen");
    showAdvert();
  }
  // Values may name the player; the file does not need them.
  if (method == "AppsFlyerEvent") Note(As<std::string>(arguments.at(0)));
  return {};
}

// At once: who has agreed has his receipt, whatever happens in the next frame.
void LocalPlatform::EndSale(const Sale& sale, bool isAgreed) {
  AnswerNow("OnPayFinish", isAgreed ? Concat(kPretended, sale.order) : "cancel");
}

void LocalPlatform::EndAdvert(bool isWatched) {
  if (isWatched) AnswerNow("RewardedVideoAdRewarded");
  AnswerNow("RewardedVideoClose");
}

bool OpenWebPage(const std::string& address) {
  static int lastTap = 0;
  std::string start = Lower(address.substr(0, 8));
  if (start.rfind("http://", 0) != 0 && start != "https://") return false;
  int tap = Pointers::Tap();
  if (!tap || std::exchange(lastTap, tap) == tap) return false;
  std::string program = "xdg-open", page = address;
  char* words[] = {program.data(), page.data(), nullptr};
  pid_t child = 0;
  if (posix_spawnp(&child, words[0], nullptr, nullptr, words, environ) != 0) return false;
  std::thread([child] { waitpid(child, nullptr, 0); }).detach();
  return true;
}

}  // namespace game
