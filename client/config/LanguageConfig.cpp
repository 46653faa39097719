/*
 * Loads the translation tables and looks texts up by their source text. The start-up table holds
 * its texts in several languages and picks one by curType at each lookup; the other tables hold
 * one language and are read anew by InitConfigByLanguage. Reading them also builds a map from
 * shown text back to source text. GetConfig asks the start-up texts first, so they win over the
 * same key elsewhere.
 */
#include "client/config/LanguageConfig.h"

#include "client/config/Wording.h"

namespace game {

const char* SuffixOf(LanguageType type) {
  // Indexed by LanguageType, so the order must follow the enum; NONE falls back to English.
  static constexpr const char* kSuffixes[] = {"CN",  "TC",  "EN",  "JPN", "KOR",
                                              "GER", "FRE", "SPA", "POR", "EN"};
  return kSuffixes[int(type)];
}

std::string TextOfCell(std::string cell, LanguageType type) {
  cell = IsChinese(type) ? Replace(std::move(cell), " ", "\u00A0") : Replace(std::move(cell), "，", ",");
  return Replace(std::move(cell), "\\n", "\n");
}

std::string LanguageConfigManager::TableOf(const std::string& suffix, int part) {
  // Part 1 has no number: "translate_EN", then "translate_02_EN" and, from ten on,
  // "translate_10_EN".
  return part == 1 ? Concat(CONFIG_NAME, "_", suffix)
                   : Concat(CONFIG_NAME, part < 10 ? "_0" : "_", part, "_", suffix);
}

void LanguageConfigManager::initstartcsvfile() {
  auto before = std::exchange(cfgDic, {});
  addLanguageConfigEx(CONFIGSTART_NAME);
  if (cfgDic.size() == 0) cfgDic = std::move(before);  // the table cannot be read
}

void LanguageConfigManager::addLanguageConfigEx(const std::string& cfgname) {
  auto rows = CSVParser::GetConfigsFromCache<LanguageConfigData>(cfgname);
  if (!rows) return;
  for (LanguageConfigData& row : *rows)
    if (!row.languages_game.empty()) cfgDic[row.languages_game] = std::move(row);
}

void LanguageConfigManager::ReLoadCSVConfig() {
  initstartcsvfile();
  InitCSVConfig();
}

void LanguageConfigManager::InitConfigByLanguage(const std::string& suffix) {
  // The reverse map of the load before is kept, since widgets may still show its texts. A reload
  // shifts the maps as well.
  lastSources_ = std::exchange(sources_, {});
  newCfgDic.clear();
  Read(TableOf(suffix, 1));
  // The first missing part ends the reading, so the numbers must have no gap.
  for (int part = 2; CSVParser::GetCSV(TableOf(suffix, part)); ++part) Read(TableOf(suffix, part));
}

void LanguageConfigManager::Read(const std::string& csvName) {
  auto rows = CSVParser::GetConfigsFromCache<NewLanguageConfigData>(csvName);
  if (!rows) return;
  for (NewLanguageConfigData& row : *rows) {
    if (row.languages_game.empty()) continue;
    // Converted by curType, not by the suffix, so the two must agree. This copies the cell, which
    // is moved away only at the end of the loop.
    std::string text = TextOfCell(row.languages, curType);
    // emplace keeps the first source when several share one translation, whereas newCfgDic keeps
    // the last row of a key.
    sources_.emplace(FormOf(text, false), row.languages_game);
    sources_.emplace(FormOf(text, true), row.languages_game + kBetweenForms);
    newCfgDic[row.languages_game] = std::move(row.languages);
  }
}

std::string LanguageConfigManager::GetGameStartConfig(const std::string& key) const {
  // Same order as LanguageType, like the suffixes.
  static constexpr std::string LanguageConfigData::*kTexts[] = {
      &LanguageConfigData::languages_CN,  &LanguageConfigData::languages_TC,
      &LanguageConfigData::languages_EN,  &LanguageConfigData::languages_JPN,
      &LanguageConfigData::languages_KOR, &LanguageConfigData::languages_GER,
      &LanguageConfigData::languages_FRE, &LanguageConfigData::languages_SPA,
      &LanguageConfigData::languages_POR, &LanguageConfigData::languages_EN};
  auto start = cfgDic.find(key);
  return start == cfgDic.end() ? key : start->second.*kTexts[int(curType)];
}

std::string LanguageConfigManager::GetConfig(const std::string& key) const {
  if (cfgDic.contains(key)) return GetGameStartConfig(key);
  auto found = newCfgDic.find(key);
  return found == newCfgDic.end() ? key : found->second;
}

std::string LanguageConfigManager::CheckContentLanguage(const std::string& key) const {
  if (newCfgDic.contains(key) || cfgDic.contains(key)) return key;
  auto found = lastSources_.find(key);
  return found == lastSources_.end() ? "-1" : found->second;
}

}  // namespace game
