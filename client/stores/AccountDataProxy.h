#pragma once
#include "client/core/IDataModelProx.h"
#include "client/messages/GateMessages.h"
#include "client/messages/LoginMessages.h"
#include "client/net/NetworkEvent.h"

namespace game {

// The platform account that a player's account is bound to.
enum class EBindingType { None, Google, GameCenter };

struct AccountData {
  std::string accountName;
  std::string userID;
  SECRET std::string deviceUniqueIdentifier;

  // For scripts; the device stays.
  void clear() {
    accountName.clear();
    userID.clear();
  }
};

// Who is logged in on this device.
class AccountDataProxy : public TSingletonHotfix<AccountDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  AccountData accountData;
  // Features send requests only while this holds.
  bool isLogined = false;
  EBindingType currbindingType = EBindingType::None;
  bool bindingClaimState = false;  // the reward for binding waits
  // The account is new and gets its character first; see also IsCreatingRole.
  bool needCreatRole = false;
  int awakeNeedCreatRole = 0;
  std::vector<Notice> mNotice;  // the gate's news, one for each language
  std::string platformUID, platformUseName;
  SECRET std::string platformToken;

  void Init() override;
  // Back to the login, where another player may follow.
  void Clear() override;

  // Whether features are to wait for the character: only when its creation is switched on at all.
  virtual bool IsCreatingRole() const;
  // Both empty while nobody is logged in.
  virtual std::string userId() const { return isLogined ? accountData.userID : ""; }
  virtual std::string account() const { return isLogined ? accountData.accountName : ""; }
  virtual std::string deviceId() const { return accountData.deviceUniqueIdentifier; }
  virtual std::string GetAccount() const { return accountData.accountName; }

  virtual void OnLogin(const Response_User_Login& data);
  virtual void OnLogOut();
  // The token that brings this device back into its account.
  virtual std::string GetToken() const;
  virtual void setNewToken(const std::string& newtoken);

  // The news in the player's language; null when there are none.
  virtual const Notice* GetNotice() const;

  // For scripts: shows the news of a gate's answer.
  virtual void GetGateData(const Response_Gate& msg);

 protected:
  void init() override;
};

}  // namespace game
