#pragma once
#include "client/config/LanguageConfig.h"
#include "engine/base/Signal.h"
#include "engine/reflect/Property.h"
#include "engine/text/Font.h"
#include "engine/ui/Text.h"

namespace game {

// An asset below "fonts": the files of a font, the preferred one first.
struct FontAsset {
  std::vector<Font::Files> files;
};

// How the game's texts read in the player's language, which LanguageConfigManager::curType names. Every text is
// written in Simplified Chinese, and that is its key. LocalText asks here.
class LanguageManager : public TSingletonHotfix<LanguageManager> {
  SCRIPTED
 public:
  // The language has changed: whatever shows a text shows it anew.
  Signal<> ChangeLangeuageEvent;

  // The key itself when no table has it.
  virtual std::string GetValueByKey(const std::string& key);
  // With values in place of "{0}", "{1}" ...
  virtual std::string GetValueByKey(const std::string& key, const std::vector<std::string>& paras);
  // Chooses a language for this and later starts; one without a table changes nothing.
  virtual void SetLanguage(LanguageType type);
  // The same, unless it is chosen already.
  virtual void LanguageState(LanguageType type);
  // Letters in the forms of the language, and in its fonts.
  virtual void SetFont();
  // The source text of what a widget shows; "-1" when it is unknown.
  virtual std::string CheckLanguageCanChange(const std::string& key);
  // Whoever shows texts hears nothing more of a change.
  virtual void Clear() { ChangeLangeuageEvent.Clear(); }
  // "CN", "FT" or "EN": which title picture fits.
  virtual std::string GetLanguageStr();

  // ---- For scripts. Texts are written in `curFont`, unless they were given one of their own
  virtual void LoadFont(const std::string& tmpName, const std::string& fontName);
  virtual void SetFontByText(Text* text);
  virtual void SetFontByTextMeshPro(Text* text);
  PROPERTY static LanguageType curType() { return LanguageConfigManager::inst()->curType; }
  std::shared_ptr<const Font> curFont, curTmProFont;
  bool isFontCom = false, isTmpCom = false;  // the language's own are there

 protected:
  void init() override;
};

// What the setting "languageType" says of a device language such as "de" or "zh_TW"; English for others.
std::string LanguageNameOf(std::string_view locale);

}  // namespace game
