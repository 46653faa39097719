/*
 * Words a translated text for its values: it picks the form for one or for many, fills the values
 * in and, in Korean, settles the particles behind them. Worded runs these steps in that order,
 * since a particle depends on the sound of what has been filled in. Counted names and callings
 * take their cells through the same FormOf.
 */
#include "client/config/Wording.h"

#include "client/config/EquipConfig.h"
#include "engine/text/TextTags.h"

namespace game {
namespace {

std::u32string Untagged(std::string_view text) { return ReadTags(text).text; }

bool IsOne(std::u32string_view number, LanguageType language) {
  bool isNoneOne = language == LanguageType::FRENCH || language == LanguageType::PORTUGUESE;
  return number == U"1" || (isNoneOne && number == U"0");
}

// The source text, not the translation, settles which value counts, so a language that turns the
// placeholders round still follows the same number. With "{0} has {1}" and the values "Anna" and
// "1", the first is no number and the second gives true.
bool SpeaksOfOne(const std::string& source, const std::vector<std::string>& values, LanguageType language) {
  for (size_t at = 0; (at = source.find('{', at)) != std::string::npos; ++at) {
    // A brace at the very end reads the string's closing zero, and a sign below '0' wraps to a
    // huge index; both fail the range check.
    size_t index = size_t(source[at + 1] - '0');
    if (index >= values.size()) continue;
    std::u32string number = Untagged(values[index]);
    if (!number.empty() && number.find_first_not_of(U"0123456789.,\u00A0") == std::u32string::npos)
      return IsOne(number, language);
  }
  return false;
}

enum class Sound { Vowel, L, Consonant };

// How a Korean says the end of a text.
Sound LastSound(std::string_view text) {
  constexpr Sound kDigits[] = {Sound::Consonant, Sound::L,     Sound::Vowel,     Sound::Consonant,
                               Sound::Vowel,     Sound::Vowel, Sound::Consonant, Sound::L,
                               Sound::L,         Sound::Vowel};
  constexpr int kEnds = 28, kEndInL = 8;  // each syllable has one of these ends; the first is none
  std::u32string letters = Untagged(text);
  // Signs without a sound, such as a closing bracket, are passed over.
  for (size_t i = letters.size(); i-- > 0;) {
    char32_t c = letters[i];
    if (c >= U'0' && c <= U'9') return kDigits[c - U'0'];
    if (c >= U'가' && c <= U'힣') {
      // Syllables stand in blocks of 28 that differ only in their end: 각 is 1 past 가, a consonant,
      // and 갈 is 8 past it, an L.
      int end = int(c - U'가') % kEnds;
      return !end ? Sound::Vowel : end == kEndInL ? Sound::L : Sound::Consonant;
    }
    if (c < 0x80 && std::isalpha(int(c))) {
      c |= 32;
      return c == U'l' ? Sound::L : std::strchr("bcgkmnpt", int(c)) ? Sound::Consonant : Sound::Vowel;
    }
  }
  return Sound::Vowel;
}

std::string ChooseParticles(std::string text) {
  constexpr std::array<std::string_view, 3> kParticles[] = {{"이(가)", "이", "가"},   {"을(를)", "을", "를"},
                                                            {"은(는)", "은", "는"},   {"과(와)", "과", "와"},
                                                            {"(으)로", "으로", "로"}, {"(이)", "이", ""}};
  for (auto& [open, afterConsonant, afterVowel] : kParticles)
    for (size_t at; (at = text.find(open)) != std::string::npos;) {
      Sound sound = LastSound(std::string_view(text).substr(0, at));
      // After an L only this pair goes with the vowels: "서울(으)로" becomes "서울로", while "서울이(가)"
      // becomes "서울이".
      bool isOpen = sound == Sound::Vowel || (sound == Sound::L && afterVowel == "로");
      text.replace(at, open.size(), isOpen ? afterVowel : afterConsonant);
    }
  return text;
}

}  // namespace

std::string FormOf(const std::string& cell, bool isSecond) {
  size_t middle = cell.find(kBetweenForms);
  // A cell with a single text serves for both forms.
  if (middle == cell.npos) return cell;
  return isSecond ? cell.substr(middle + 1) : cell.substr(0, middle);
}

std::string Worded(const std::string& source, const std::string& cell, const std::vector<std::string>& values,
                   LanguageType language) {
  std::string text = FillIn(FormOf(cell, !values.empty() && !SpeaksOfOne(source, values, language)), values);
  return language == LanguageType::KOREAN && !values.empty() ? ChooseParticles(std::move(text)) : text;
}

std::string CountedName(const std::string& thing, int64_t count) {
  const LanguageConfigManager& texts = *LanguageConfigManager::inst();
  return FormOf(TextOfCell(texts.GetConfig(thing), texts.curType),
                !IsOne(Untagged(ToText(count)), texts.curType));
}

std::string CallingText(const std::string& calling, int gender) {
  const LanguageConfigManager& texts = *LanguageConfigManager::inst();
  return FormOf(TextOfCell(texts.GetConfig(calling), texts.curType), gender == int(EGender::Female));
}

}  // namespace game
