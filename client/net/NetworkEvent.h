#pragma once
#include "client/core/Singleton.h"
#include "client/messages/Message.h"

namespace game {

struct NetworkPackage;
using ReplyCallback = std::function<void(const std::shared_ptr<HttpMsgRspdBase>& reply)>;

// What features see of the network: they send requests here and say who takes which reply.
//   OnReply(this, &PlayerStore::TakeName);                  void TakeName(const Reply<Response_User_ChangeName>& r);
//   Send(Of(&Request_User_ChangeName::nickName, name));
// A reply also comes by itself, as a push. It is handed over whatever its `result`.
class NetworkEvent : public TSingletonHotfix<NetworkEvent> {
  SCRIPTED
 public:
  // Heard by the network manager.
  Signal<std::shared_ptr<HttpMsgRqstBase>> onSendRequest;

  virtual void SendRequest(const std::shared_ptr<HttpMsgRqstBase>& request) { onSendRequest.Fire(request); }
  // A message in the scripts' own words.
  Signal<std::shared_ptr<NetworkPackage>> onSendPackage;
  virtual void SendPackage(const std::shared_ptr<NetworkPackage>& package) { onSendPackage.Fire(package); }
  // One of each for a command; a later one replaces the earlier, a failure only when it is given.
  virtual void SetCallback(int cmd, const ReplyCallback& success, const ReplyCallback& failure = {});
  virtual void OnSuccess(int cmd, const std::shared_ptr<HttpMsgRspdBase>& reply);
  // No answer came, or one that cannot be read.
  virtual void OnFailed(int cmd);
  virtual void clear();
  // Who takes a success now.
  NOT_REFLECTED ReplyCallback CallbackOf(int cmd) const;

  // ---- Requests that go out once at a time; see SendOnce
  // False while one about the same subject waits. If none does, one waits from here on.
  virtual bool StartWaiting(int cmd, const std::string& subject, Object* owner);
  virtual void StopWaiting(Object* owner);
  virtual bool IsWaiting(int cmd, const std::string& subject) const;

  // Whoever waits for that answer may ask again.
  virtual void Answered(int cmd);

 private:
  struct NOT_REFLECTED Waiting {
    int cmd;
    std::string subject;
    Ref<Object> owner;
  };

  std::unordered_map<int, ReplyCallback> Success, Fail;
  std::vector<Waiting> waiting_;  // the oldest first
};

template <class Message>
using Reply = std::shared_ptr<Message>;

// The operation takes this reply from now on, as long as its owner lives.
template <class Owner, class Class, class Message>
void OnReply(Owner* owner, void (Class::*take)(const std::shared_ptr<Message>&),
             const std::function<void()>& failed = {}) {
  NetworkEvent::inst()->SetCallback(Message::wCmd,
                                    Bind(owner,
                                         [owner, take](const std::shared_ptr<HttpMsgRspdBase>& reply) {
                                           if (auto mine = std::dynamic_pointer_cast<Message>(reply))
                                             (owner->*take)(mine);
                                         }),
                                    Bind(owner, [failed](const std::shared_ptr<HttpMsgRspdBase>&) {
                                      if (failed) failed();
                                    }));
}

// A request of which one field is filled in. What only leads from an event to a request: see Ask.h.
template <class Request, class Field>
Request Of(Field Request::*field, const std::type_identity_t<Field>& value) {
  Request request;
  request.*field = value;
  return request;
}

template <class Request>
void Send(const Request& request) {
  NetworkEvent::inst()->SendRequest(std::make_shared<Request>(request));
}

// For what costs something: another tap does nothing until the request is answered or has failed, or the window that
// owns it is closed. The subject tells apart what can be bought side by side.
template <class Request, class Subject = std::string>
void SendOnce(Object* owner, const Request& request, const Subject& subject = {}) {
  if (NetworkEvent::inst()->StartWaiting(Request::wCmd, Concat(subject), owner)) Send(request);
}
// For what such requests build on though nobody waits for it: they keep their order, and any number may be on the way.
template <class Request>
void SendInTurn(const Request& request) {
  SendOnce(nullptr, request);
}

}  // namespace game
