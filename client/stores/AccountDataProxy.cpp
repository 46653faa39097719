#include "client/stores/AccountDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/config/LanguageConfig.h"
#include "client/config/WorldPar.h"
#include "client/net/NetworkManager.h"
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
  accountData.accountName.clear();
  accountData.userID.clear();
}

std::string AccountDataProxy::GetToken() const { return CredentialStore::Get(kToken); }
void AccountDataProxy::setNewToken(const std::string& newtoken) { CredentialStore::Set(kToken, newtoken); }

const Notice* AccountDataProxy::GetNotice() const {
  int language = int(LanguageConfigManager::inst()->curType);
  for (const Notice& notice : mNotice)
    if (notice.lang == language) return &notice;
  return nullptr;
}

}  // namespace game
