#pragma once
#include <unordered_map>

#include "client/config/LanguageConfig.h"

namespace server {

class OfferedTables;

// The game's texts in every language, for messages that bring them in all.
class Translations {
 public:
  explicit Translations(const OfferedTables& tables) : tables_(tables) {}

  // With the values in place of "{0}" ...; the source text where a table lacks it.
  std::string Say(const std::string& source, game::LanguageType language,
                  const std::vector<std::string>& values = {});

 private:
  using Texts = std::unordered_map<std::string, std::string>;  // by their source

  void Read();

  const OfferedTables& tables_;
  std::vector<Texts> languages_;  // none before somebody asks
};

}  // namespace server
