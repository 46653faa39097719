#pragma once
#include "client/core/BaseSystem.h"
#include "client/messages/BindingMessages.h"
#include "client/stores/AccountDataProxy.h"
#include "client/ui/NoticeUIView.h"

namespace game {

// The road from the login state into the game, and the binding of the account to a platform's.
class AccountSystem : public BaseSystem {
  SCRIPTED
 public:
  Ref<NoticeUIView> noticeView;  // for scripts: the one that was opened last

  // Begins with the platform's login; its answer opens the login view.
  virtual void ShowUI();
  virtual void HideUI();
  virtual void ShowNoticeUI(const Notice& notice);
  virtual void LoginServer(const std::string& account, const std::string& password);
  virtual void requestLogin();
  virtual void addLoginResponse();
  virtual void Logined(const Reply<Response_User_Login>& msg);

  // ---- Binding: scripts fill login_sdk and hand its result ("Token", "UID", "useName") to onSdkLoginEnd
  virtual void login_sdk() {}
  virtual void onSdkLoginEnd(const ScriptValue& result);
  virtual void RequestBindingQuery(const std::string& sdkUid, const std::string& sdktoken);
  virtual void RequestAccountBinding();
  virtual void RequestBindingAward();
  // Goes over to the account that the platform account belongs to.
  virtual void changeAccountToken();

  SECRET std::string alreadyBindingAccountToken;

 protected:
  void AddListeners() override;

 private:
  // Nobody plays as somebody else without knowing it.
  virtual void AskWhoPlays(bool isLocked);
  virtual void BeginAnew();
  NOT_REFLECTED void LogIn(const std::string& token);  // without one somebody new begins
  virtual void Enter(const Response_User_Login& msg);
  virtual void LoginFailed();
  virtual void onResponseBindingQuery(const Reply<Response_User_BindingQuery>& reply);
  virtual void onResponseBinding(const Reply<Response_User_Binding>& reply);
  virtual void onResponseBindingClaim(const Reply<Response_User_BindingClaim>& reply);
  virtual void TakeBinding(int error, int type, int claimState);

  int asksAgain_ = 0;  // the timer for who plays
};

}  // namespace game
