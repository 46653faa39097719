#pragma once
#include <string>

#include "client/core/Logger.h"

namespace game {

// Whom requests go to.
struct NetworkConfig {
  // Ends in "/": paths follow.
  static inline std::string Host;
  static void SetHost(const std::string& host) {
    Logger::Debug("lua SetHost ", host);
    Host = host;
  }
  static constexpr int ProtocolVer = 20201019;
};

struct HttpRequestConst {
  static constexpr const char *HttpsMark = "https:", *Method_Get = "GET", *Method_Post = "POST";
  static constexpr const char *ContentType_Default = "application/text",
                              *ContentType_Text = "text/html;charset=utf-8",
                              *ContentType_Form = "application/x-www-form-urlencoded",
                              *ContentType_Binary = "application/octet-stream";
  // Milliseconds after which a request without an answer has failed.
  static constexpr int kUsualTimeout = 20000;
  static inline int Default_Timeout = kUsualTimeout;
  static void SetDefaultTimeout(int timeout) {
    Logger::Debug("SetDefaultTimeout ", timeout);
    Default_Timeout = timeout;
  }
};

}  // namespace game
