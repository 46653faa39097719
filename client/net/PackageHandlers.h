#pragma once
#include "client/net/NetworkConfig.h"
#include "client/net/NetworkPackage.h"
#include "engine/net/HttpClient.h"

// The stages of a package's way. Each package says which kind of handler it takes at each stage; the game's own all take
// the usual ones, see NetworkPipelineParams.
namespace game {

using Package = std::shared_ptr<NetworkPackage>;

// Why a request has no reply.
enum NetworkFailure {
  kNotSent = 1,
  kNoAnswer = 3,
  kNoHttp = 4,
  kBadStatus = 5,  // the host answered with something else than 200
  kBrokenBody = 7,
  kUnreadable = 8,
};

struct IPackageHandler {
  virtual ~IPackageHandler() = default;
  virtual void handle(const Package& package) = 0;

  std::function<void(const Package&)> onSuccess = [](const Package&) {};
  std::function<void(const Package&, int code)> onFailed = [](const Package&, int) {};
};

// The handlers of one stage, by their kind.
template <class Handler, class Kind>
class HandlerFactory {
 public:
  void add(Kind kind, std::shared_ptr<Handler> handler) { handlers_[kind] = std::move(handler); }
  // Null when there is none.
  Handler* getHandler(Kind kind) const {
    auto found = handlers_.find(kind);
    return found == handlers_.end() ? nullptr : found->second.get();
  }

 private:
  std::map<Kind, std::shared_ptr<Handler>> handlers_;
};

// ---- Single messages: the inner layer, which all have

struct EncryptHandler {
  std::string handleEncryption(kEncryptType type, std::string_view data) const;
  // None when it is damaged.
  std::optional<std::string> handleDecryption(kEncryptType type, std::string_view data) const;
};

// ---- The body of an answer

struct IStreamHandler {
  virtual ~IStreamHandler() = default;
  virtual std::string handle(std::string bytes) const = 0;
};
// As UTF-8, without the mark of another encoding.
struct StringStreamHandler : IStreamHandler {
  std::string handle(std::string bytes) const override;
};
struct BinaryStreamHandler : IStreamHandler {
  std::string handle(std::string bytes) const override { return bytes; }
};
using StreamHandlerFactory = HandlerFactory<IStreamHandler, kStreamType>;

// ---- To the server and back

struct RequestHandlerParams {
  bool useCookie = false;
  std::shared_ptr<StreamHandlerFactory> streamHandlerFactory;
  // Headers of the login's reply that go along with each later request to the same host.
  std::vector<std::string> markHeaders;
  int headerOverwriteCount = 1;
};

// Posts packages; their answers are taken one by one.
class HttpRequestHandler : public IPackageHandler {
 public:
  explicit HttpRequestHandler(RequestHandlerParams params) : params_(std::move(params)) {}

  // Ends in "/": paths follow.
  void setHost(const std::string& host) { NetworkConfig::SetHost(host); }
  // Keeps what an answer asks to be sent back, for who uses cookies.
  void setCookies(const HttpReply& response);

  // Gives the package the number of its exchange.
  void handle(const Package& package) override;
  // Tells what has become of the next package; waits for an answer, but not longer than that. False when there is none.
  bool Take(double seconds);
  // The player leaves: nobody waits for his answers any more, and his session ends.
  void Forget();

  // The server knows no such login any more; or it is not the one that the protocol's file is from.
  std::function<void()> onForgotten = [] {}, onStranger = [] {};

 private:
  int Read(NetworkPackage& package, HttpReply& reply);
  void saveResponseHeaders(HttpReply& reply);

  RequestHandlerParams params_;
  HttpClient http_;
  std::map<uint32_t, Package> exchanges_;
  std::map<std::string, std::string> sendHeaders_, cookies_;
};
using RequestHandlerFactory = HandlerFactory<HttpRequestHandler, kRequestHandlerType>;

// ---- What an answer holds

class JsonListResponseHandler : public IPackageHandler {
 public:
  using OnMessage = std::function<void(const std::string& text)>;
  using OnFailure = std::function<void(const Package& package, int code)>;

  // Hands over the messages in their order, up to the first that cannot be read.
  void HandleHofix(const Package& package, const OnMessage& onMessage, const OnFailure& onFailure) const;
  // A package of its own for each message.
  void handle(const Package& package) override;

 private:
  EncryptHandler mDecryptHandler;
};
using ResponseHandlerFactory = HandlerFactory<JsonListResponseHandler, kResponseHandlerType>;

struct IResponseDispatchHandler {
  virtual ~IResponseDispatchHandler() = default;
  virtual void handleSuccess(const std::shared_ptr<HttpMsgRspdBase>& response) = 0;
  virtual void handleFailed(int cmd) = 0;
};
// To whoever listens for that command.
struct SeperateResponseDispatchHandler : IResponseDispatchHandler {
  void handleSuccess(const std::shared_ptr<HttpMsgRspdBase>& response) override;
  // Features wait for the reply, so the failure is told to them under its command too.
  void handleFailed(int cmd) override;
};
struct UnionResponseDispatchHandler : IResponseDispatchHandler {
  void handleSuccess(const std::shared_ptr<HttpMsgRspdBase>&) override {
    throw std::logic_error("not implemented");
  }
  void handleFailed(int) override { throw std::logic_error("not implemented"); }
};
using ResponseDispatchHandlerFactory = HandlerFactory<IResponseDispatchHandler, kResponseDispatchType>;

struct NetworkErrorHandler {
  void handle(int code, const std::string& errormsg) const;
};

// ---- All of them

struct NetworkPipelineParams {
  RequestHandlerFactory requestHandlerFactory;
  ResponseHandlerFactory responseHandlerFactory;
  ResponseDispatchHandlerFactory dispatchHandlerFactory;
  NetworkErrorHandler errorHandler;
  // Which replies go to the scripts, by command: to them alone where it says true.
  const std::map<int, bool>& hotfixAccessDict;

  // The usual ones.
  explicit NetworkPipelineParams(const std::map<int, bool>& scriptReplies,
                                 std::vector<std::string> markHeaders = {"x-kv-token"});
};

}  // namespace game
