#include "client/stores/AccountDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/config/LanguageConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/net/NetworkManager.h"
#include "client/net/Protocol.h"
#include "client/platform/CredentialStore.h"
#include "client/platform/PlatformManager.h"
#include "engine/base/Settings.h"

namespace game {

static constexpr const char* kToken = "accountToken";
// Of `awakeNeedCreatRole`: he comes to his shop for the first time.
static constexpr int kHasMadeIt = 2;

void AccountDataProxy::init() {
  gameFacts.isLoggedIn = [] { return inst()->isLogined; };
  gameFacts.userId = [] { return inst()->userId(); };
  gameFacts.account = [] { return inst()->account(); };
  gameFacts.isCreatingRole = [] { return inst()->IsCreatingRole(); };
}

void AccountDataProxy::Init() {
  if (PlatformManager* platform = PlatformManager::inst())
    accountData.deviceUniqueIdentifier = platform->GetDeviceUniqueIdentifier();
}

void AccountDataProxy::Clear() {
  OnLogOut();
  awakeNeedCreatRole = 0;  // whoever follows has not made a character here
  NetworkManager::inst()->Forget();
}

bool AccountDataProxy::IsCreatingRole() const {
  return (needCreatRole || awakeNeedCreatRole == kHasMadeIt) && WorldPar(Par::MakesCharacter) == 1;
}

void AccountDataProxy::OnLogin(const Response_User_Login& data) {
  isLogined = true;
  accountData.accountName = data.account;
  accountData.userID = data.userId;
  currbindingType = EBindingType(data.bindingType);
  bindingClaimState = data.bindingClaimState == 0;
  awakeNeedCreatRole = data.isNewUser ? 1 : awakeNeedCreatRole == 1 ? kHasMadeIt : 0;
  needCreatRole = data.isNewUser == 1 && WorldPar(Par::MakesCharacterAfterLogin) == 1;
  DeviceSettings().SetText("account", data.account);
  setNewToken(data.accountToken);
}

void AccountDataProxy::OnLogOut() {
  isLogined = false;
  accountData.clear();
}

// Each server has an entry of its own, the game's own one "here". `kToken` alone holds that of the last server that was
// named, which may have moved since; older games had no other.
static std::string EntryOf(const std::string& server) {
  return Concat(kToken, " ", server.empty() ? "here" : server);
}

std::string AccountDataProxy::GetToken() const {
  std::string token = CredentialStore::Get(EntryOf(Protocol::Current().named));
  return token.empty() ? CredentialStore::Get(kToken) : token;
}

void AccountDataProxy::setNewToken(const std::string& newtoken) {
  const std::string& server = Protocol::Current().named;
  if (!server.empty()) {
    // An older game may have kept that of its own server there.
    if (CredentialStore::Get(EntryOf("")).empty())
      CredentialStore::Set(EntryOf(""), CredentialStore::Get(kToken));
    CredentialStore::Set(kToken, newtoken);
  }
  CredentialStore::Set(EntryOf(server), newtoken);
}

static const Notice* InOurLanguage(const std::vector<Notice>& notices) {
  auto found = std::ranges::find(notices, int(LanguageConfigManager::inst()->curType), &Notice::lang);
  return found == notices.end() ? nullptr : &*found;
}

const Notice* AccountDataProxy::GetNotice() const { return InOurLanguage(mNotice); }

void AccountDataProxy::GetGateData(const Response_Gate& msg) {
  if (const Notice* notice = InOurLanguage(msg.noticeList))
    Trigger(GameEventType::NoticeEvent::SHOWUI_NOTICE, *notice);
}

}  // namespace game
