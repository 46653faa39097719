/*
 * Translates the tagged texts below its node when it is enabled or the language changes, and
 * remembers for each widget the key and the text it last wrote.
 */
#include "client/localisation/SetTextByLanguageType.h"

#include "engine/scene/Node.h"

namespace game {

void SetTextByLanguageType::Awake() {
  LanguageManager::inst()->ChangeLangeuageEvent.Add(this, [this] {
    // A component that is not running skips the change and catches up in OnEnable, because
    // languageType still holds the old language.
    if (IsRunning()) SetLanguageText();
  });
}

void SetTextByLanguageType::SetLanguageText() {
  LanguageType now = LanguageConfigManager::inst()->curType;
  if (now == languageType) return;
  languageType = now;
  for (Text* text : GetNode()->GetAll<Text>(true)) {
    if (!text->tags || text->text.empty()) continue;
    Known& known = translateDic[text];
    // A text that differs from the last one written came from elsewhere and needs a new key.
    // Otherwise the stored key serves, with no search back from a translation.
    if (known.shown != text->text) known.key = LanguageManager::inst()->CheckLanguageCanChange(text->text);
    if (known.key == "-1") continue;
    text->text = known.shown = LanguageManager::inst()->GetValueByKey(known.key);
  }
}

}  // namespace game
