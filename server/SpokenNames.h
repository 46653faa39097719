#pragma once
#include <map>
#include <vector>

#include "server/FoldedName.h"

namespace server {

class Translations;
struct Rules;

// The town's own people, heroes and unions are called otherwise in each language; players look for them as they see them.
class SpokenNames {
 public:
  SpokenNames(Translations& texts, const Rules& rules) : texts_(texts), rules_(rules) {}
  // Whether these letters, small or large, stand in it in any language.
  bool Has(const std::string& name, const std::string& letters);
  // Whether it looks like this one in any language.
  bool IsLike(const std::string& name, const FoldedName& other);

 private:
  struct Spoken {
    std::string small;  // all of them
    std::vector<FoldedName> folded;
  };
  const Spoken* Find(const std::string& name);

  Translations& texts_;
  const Rules& rules_;
  std::map<std::string, Spoken> spoken_;  // read when somebody asks first
};

}  // namespace server
