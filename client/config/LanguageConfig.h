#pragma once
#include "client/config/ConfigManager.h"

namespace game {

enum class LanguageType {
  SIMPLIFIED_CHINESE,
  TRADITIONAL_CHINESE,
  ENGLISH,
  JAPANESE,
  KOREAN,
  GERMAN,
  FRENCH,
  SPANISH,
  PORTUGUESE,
  NONE
};

inline bool IsChinese(LanguageType type) { return type <= LanguageType::TRADITIONAL_CHINESE; }
// "CN", "EN", "JPN" ...: how the tables of a language end.
const char* SuffixOf(LanguageType type);
// What a cell of a table says: none holds a comma or a line end, and a Chinese line does not break at a space.
std::string TextOfCell(std::string cell, LanguageType type);

// A text that shows before the tables are downloaded, in all languages.
struct LanguageConfigData {
  std::string languages_game;  // the source text
  std::string languages_CN, languages_TC, languages_EN, languages_JPN, languages_KOR, languages_GER,
      languages_FRE, languages_SPA, languages_POR;
};

// A text in one language.
struct NewLanguageConfigData {
  std::string languages_game;  // the source text
  std::string languages;
};

// The translation tables: "translate_start", and "translate_EN", "translate_02_EN" ... of the chosen
// language.
class LanguageConfigManager : public TSingletonHotfix<LanguageConfigManager>, public IConfigManager {
  SCRIPTED
 public:
  static constexpr const char* CONFIGSTART_NAME = "translate_start";
  static constexpr const char* CONFIG_NAME = "translate";

  // Of a language's tables, counted from 1.
  static std::string TableOf(LanguageType type, int part) { return TableOf(SuffixOf(type), part); }

  // The start-up texts alone.
  virtual void initstartcsvfile();
  // Adds those of a table like theirs.
  virtual void addLanguageConfigEx(const std::string& cfgname);
  void InitCSVConfig() override { InitConfigByLanguage(SuffixOf(curType)); }
  void ReLoadCSVConfig() override;
  virtual void InitConfigByLanguage(const std::string& suffix);
  // The text in the language of `curType`; the key itself when no table has it.
  virtual std::string GetConfig(const std::string& key) const;
  // The same among the start-up texts alone.
  virtual std::string GetGameStartConfig(const std::string& key) const;
  // The source text of what a text widget shows, in this language or the one before; "-1" when it is unknown.
  virtual std::string CheckContentLanguage(const std::string& key) const;

  // Set by whoever changes the language, before it calls InitConfigByLanguage.
  LanguageType curType = LanguageType::SIMPLIFIED_CHINESE;

 private:
  static std::string TableOf(const std::string& suffix, int part);
  virtual void Read(const std::string& csvName);

  Dictionary<std::string, LanguageConfigData> cfgDic;
  Dictionary<std::string, std::string> newCfgDic;  // by source text; the last row counts
  // The source texts by what widgets show: in this language, and in the one before.
  std::unordered_map<std::string, std::string> sources_, lastSources_;
};

}  // namespace game
