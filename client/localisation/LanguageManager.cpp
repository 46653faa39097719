/*
 * Switches the language, loads its fonts and looks up texts in it. LanguageConfigManager holds the
 * current language; init reads it from the device settings, and SetLanguage changes and saves it.
 * Both go on to SetFont and from there to LoadFont, which fires ChangeLangeuageEvent at the end.
 * The listeners ask for texts at that moment, so the language must be in place before SetFont is
 * called.
 */
#include "client/localisation/LanguageManager.h"

#include "client/config/EquipConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/Wording.h"
#include "client/core/Logger.h"
#include "engine/animation/DataFile.h"
#include "engine/base/Settings.h"
#include "engine/reflect/Enumerators.h"

namespace game {
namespace {

constexpr const char* kSetting = "languageType";

// A reference, so that assigning to it changes the language for all who read curType.
LanguageType& Current() { return LanguageConfigManager::inst()->curType; }

// Sets `font` only when the asset has loaded. On false the caller keeps the font it had.
bool Take(std::shared_ptr<const Font>& font, const std::string& name) {
  if (!Content::Has(Concat("fonts/", name, ".json"))) return false;
  auto asset = LoadData<FontAsset>("fonts", name);
  if (asset) font = std::make_shared<Font>(asset->files);
  return asset != nullptr;
}

}  // namespace

void LanguageManager::init() {
  gameFacts.text = [](const std::string& key, const std::vector<std::string>& values) {
    return inst()->GetValueByKey(key, values);
  };
  std::string chosen = DeviceSettings().GetText(kSetting);
  // The setting holds the enumerator's name, as SetLanguage writes it. A name that is no
  // enumerator leaves the language as it was.
  if (const ConstantInfo* found = kType<LanguageType>.info()->FindConstant(chosen))
    Current() = LanguageType(found->number);
  SetFont();
}

std::string LanguageManager::GetValueByKey(const std::string& key) { return GetValueByKey(key, {}); }

std::string LanguageManager::GetValueByKey(const std::string& key, const std::vector<std::string>& paras) {
  if (key.empty()) return "";
  // Keys ending in this mark lose it and go to CallingText with the female form; they never reach
  // the table lookup below.
  if (key.back() == kBetweenForms) return CallingText(key.substr(0, key.size() - 1), int(EGender::Female));
  return Worded(key, TextOfCell(LanguageConfigManager::inst()->GetConfig(key), Current()), paras, Current());
}

void LanguageManager::LanguageState(LanguageType type) {
  if (type != Current()) SetLanguage(type);
}

void LanguageManager::SetLanguage(LanguageType type) {
  std::string table = LanguageConfigManager::TableOf(type, 1);
  // Checked before anything is changed, so a missing table leaves language, setting and fonts as
  // they were.
  if (!CSVParser::GetCSV(table)) return LogError("There is no table ", table);
  Current() = type;
  // The new table has to be loaded before SetFont, whose event makes the windows fetch their texts
  // again.
  LanguageConfigManager::inst()->InitConfigByLanguage(SuffixOf(type));
  DeviceSettings().SetText(kSetting, std::string(EnumeratorName(type)));
  SetFont();
}

void LanguageManager::SetFont() {
  LanguageType type = Current();
  // Tells the text engine which regional letter forms to use. Languages not named here, German for
  // example, get "zh-hans" too.
  SetTextLanguage(type == LanguageType::TRADITIONAL_CHINESE ? "zh-hant"
                  : type == LanguageType::JAPANESE          ? "ja"
                  : type == LanguageType::KOREAN            ? "ko"
                                                            : "zh-hans");
  // Both Chinese languages share "Default" and differ by the tag above. German gives
  // "TmpFont_Other" and "Font_Other".
  std::string fonts = IsChinese(type)                                                  ? "Default"
                      : type == LanguageType::JAPANESE || type == LanguageType::KOREAN ? SuffixOf(type)
                                                                                       : "Other";
  LoadFont("TmpFont_" + fonts, "Font_" + fonts);
}

// The texts follow all the same when a font is missing: it stays the one before.
void LanguageManager::LoadFont(const std::string& tmpName, const std::string& fontName) {
  // The two fonts load independently; one may be missing while the other is replaced.
  isTmpCom = Take(curTmProFont, tmpName);
  if (!isTmpCom) Logger::Debug("[AssetCache] asyncInstantiate failed : LanguageManager  tmpFont", tmpName);
  isFontCom = Take(curFont, fontName);
  if (!isFontCom)
    Logger::Debug("[AssetCache] asyncInstantiate failed : LanguageManager  fontName  ", fontName);
  // Comes before the event, so that texts written anew already use the new font.
  SetTextFont(curFont);
  ChangeLangeuageEvent.Fire();
}

void LanguageManager::SetFontByText(Text* text) {
  if (text) text->font = curFont;
}

void LanguageManager::SetFontByTextMeshPro(Text* text) {
  if (!text) return;
  text->font = curTmProFont;
  text->bold = text->italic = false;
}

std::string LanguageManager::CheckLanguageCanChange(const std::string& key) {
  return LanguageConfigManager::inst()->CheckContentLanguage(key);
}

std::string LanguageManager::GetLanguageStr() {
  // Japanese and Korean also end up with "EN".
  if (!IsChinese(Current())) return "EN";
  return Current() == LanguageType::SIMPLIFIED_CHINESE ? "CN" : "FT";
}

std::string LanguageNameOf(std::string_view locale) {
  static constexpr std::pair<std::string_view, LanguageType> kStarts[] = {
      {"zh_TW", LanguageType::TRADITIONAL_CHINESE},
      {"zh_HK", LanguageType::TRADITIONAL_CHINESE},
      {"zh", LanguageType::SIMPLIFIED_CHINESE},
      {"ja", LanguageType::JAPANESE},
      {"ko", LanguageType::KOREAN},
      {"de", LanguageType::GERMAN},
      {"fr", LanguageType::FRENCH},
      {"es", LanguageType::SPANISH},
      {"pt", LanguageType::PORTUGUESE}};
  // The first match wins, so "zh_TW" and "zh_HK" must stand before "zh". "zh_CN" falls through to
  // Simplified Chinese, "pt_BR" matches "pt", and "it" matches nothing and becomes English.
  for (auto& [start, type] : kStarts)
    if (locale.starts_with(start)) return std::string(EnumeratorName(type));
  return std::string(EnumeratorName(LanguageType::ENGLISH));
}

}  // namespace game
