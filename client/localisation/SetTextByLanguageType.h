#pragma once
#include "client/localisation/LanguageManager.h"
#include "engine/ui/Text.h"

namespace game {

// Shows the texts of a window in the player's language: whenever it opens and when the language changes. Texts
// that the window's code has written stay, and so does what players typed (`tags` off).
class SetTextByLanguageType : public Component {
  SCRIPTED
 public:
  void Awake() override;
  void OnEnable() override { SetLanguageText(); }

  virtual void SetLanguageText();

 private:
  struct NOT_REFLECTED Known {
    std::string key, shown;
  };

  LanguageType languageType = LanguageType::NONE;
  NOT_REFLECTED std::unordered_map<const Text*, Known> translateDic;
};

}  // namespace game
