#include "client/localisation/LanguageManager.h"

#include "client/config/EquipConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/Wording.h"
#include "engine/base/Settings.h"
#include "engine/reflect/Enumerators.h"
#include "engine/text/Font.h"

namespace game {
namespace {

constexpr const char* kSetting = "languageType";

bool IsChinese(LanguageType type) { return type <= LanguageType::TRADITIONAL_CHINESE; }

LanguageType& Current() { return LanguageConfigManager::inst()->curType; }

}  // namespace

void LanguageManager::init() {
  gameFacts.text = [](const std::string& key, const std::vector<std::string>& values) {
    return inst()->GetValueByKey(key, values);
  };
  std::string chosen = DeviceSettings().GetText(kSetting);
  if (const ConstantInfo* found = kType<LanguageType>.info()->FindConstant(chosen))
    Current() = LanguageType(found->number);
  SetFont();
}

std::string LanguageManager::GetValueByKey(const std::string& key) { return GetValueByKey(key, {}); }

std::string LanguageManager::GetValueByKey(const std::string& key, const std::vector<std::string>& paras) {
  if (key.empty()) return "";
  if (key.back() == kBetweenForms) return CallingText(key.substr(0, key.size() - 1), int(EGender::Female));
  return Worded(key, TextOfCell(LanguageConfigManager::inst()->GetConfig(key), Current()), paras, Current());
}

void LanguageManager::LanguageState(LanguageType type) {
  if (type != Current()) SetLanguage(type);
}

void LanguageManager::SetLanguage(LanguageType type) {
  std::string table = LanguageConfigManager::TableOf(type, 1);
  if (!CSVParser::GetCSV(table)) return LogError("There is no table ", table);
  Current() = type;
  LanguageConfigManager::inst()->InitConfigByLanguage(SuffixOf(type));
  DeviceSettings().SetText(kSetting, std::string(EnumeratorName(type)));
  SetFont();
}

void LanguageManager::SetFont() {
  LanguageType type = Current();
  SetTextLanguage(type == LanguageType::TRADITIONAL_CHINESE ? "zh-hant"
                  : type == LanguageType::JAPANESE          ? "ja"
                  : type == LanguageType::KOREAN            ? "ko"
                                                            : "zh-hans");
  ChangeLangeuageEvent.Fire();
}

std::string LanguageManager::CheckLanguageCanChange(const std::string& key) {
  return LanguageConfigManager::inst()->CheckContentLanguage(key);
}

std::string LanguageManager::GetLanguageStr() {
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
  for (auto& [start, type] : kStarts)
    if (locale.starts_with(start)) return std::string(EnumeratorName(type));
  return std::string(EnumeratorName(LanguageType::ENGLISH));
}

}  // namespace game
