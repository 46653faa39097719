#pragma once
#include <map>
#include <string>

namespace server {

class Translations;
struct Rules;

// The town's own people and unions are called otherwise in each language; players look for them as they see them.
class SpokenNames {
 public:
  SpokenNames(Translations& texts, const Rules& rules) : texts_(texts), rules_(rules) {}
  // Whether these letters, small or large, stand in it in any language.
  bool Has(const std::string& name, const std::string& letters);

 private:
  void Read();

  Translations& texts_;
  const Rules& rules_;
  std::map<std::string, std::string, std::less<>> spoken_;  // read when somebody asks first
};

}  // namespace server
