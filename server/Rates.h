#pragma once
#include <string>
#include <unordered_map>

namespace server {

// What costs the server or others something whoever asks for it, and how much of it an address may have.
class Rates {
 public:
  enum Kind { kNewAccount, kErrorReport, kFeedback, kTownTalk, kUnionTalk, kFirstLine };
  // False when it has had its share for now. Nobody is limited without an address; first lines name the writer for it.
  bool Allow(Kind kind, const std::string& address);

 private:
  struct Share {
    double left = 0;
    int64_t since = 0;
  };
  std::unordered_map<std::string, Share> shares_;
};

}  // namespace server
