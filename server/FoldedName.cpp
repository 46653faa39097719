/*
 * Reduces a name to two forms, so that names which look or read alike can be found equal. Foreign
 * letters are first swapped for Latin ones and blanks dropped; then one form loses its case, and
 * the other keeps it but merges signs that are drawn alike.
 */
#include "server/FoldedName.h"

#include <utf8proc.h>

#include "engine/base/Text.h"

namespace server {
namespace {

// A letter here turns into the one at the same position in kLatin, so additions must go into both
// at the same place.
constexpr std::u32string_view kForeign =
    U"ΑΒΕΖΗΙΚΜΝΟΡΤΥΧαικνορτυχ"
    U"АВЕЅІЈКМНОРСТУХавеѕіјкмнорстухһԁԛԝӏ"
    U"ϜͿϹϲϳҮӀԚԜıȷɑɡᴄᴏᴠᴡᴢꜱՍՕգզհոսցօ"
    U"ꓐꓑꓓꓔꓖꓗꓙꓚꓜꓝꓟꓠꓡꓢꓣꓦꓧꓪꓫꓬꓮꓰꓲꓳꓴᐯᑌᒪᕼᗞⴸⴹⵏⵝاߊ"
    U"ᴀʙᴅᴇꜰɢʜɪᴊᴋʟᴍɴᴘʀᴛᴜʏЬьѴѵϺԌԼՏǀ໐߀ߓߗᑕᑭᑯᑲᖯⵊⵔ𐌀𐌁𐌃𐌅𐌉𐌊𐌑𐌓𐌕𐌗𐌚";
constexpr std::u32string_view kLatin =
    U"ABEZHIKMNOPTYXaikvoptux"
    U"ABESIJKMHOPCTYXabesijkmhopctyxhdqwl"
    U"FJCcjYIQWijagcovwzsUOqqhnugo"
    U"BPDTGKJCZFMNLSRVHWXYAEIOUVULHDVEIXll"
    U"abdefghijklmnprtuybbVvMGLSlo0F1CPdbbIOABDFlKMPTX8";
static_assert(kForeign.size() == kLatin.size());

// The result is allocated by utf8proc and must be released with free. If mapping fails, the text
// goes on unchanged.
std::string Mapped(utf8proc_uint8_t* (*map)(const utf8proc_uint8_t*), const std::string& text) {
  std::unique_ptr<utf8proc_uint8_t, decltype(&free)> mapped(
      map(reinterpret_cast<const utf8proc_uint8_t*>(text.c_str())), free);
  return mapped ? reinterpret_cast<const char*>(mapped.get()) : text;
}

std::u32string InLatin(std::string_view text) {
  std::u32string letters = engine::FromUtf8(text);
  for (char32_t& c : letters)
    if (size_t place = kForeign.find(c); place != kForeign.npos) c = kLatin[place];
  return letters;
}

}  // namespace

FoldedName::FoldedName(std::string_view name) {
  // Marks stand on letters of all kinds, and a few letters become others without theirs.
  std::u32string letters = InLatin(Mapped(utf8proc_NFKD, engine::ToUtf8(InLatin(name))));
  std::erase(letters, U' ');
  read = Mapped(utf8proc_NFKC_Casefold, engine::ToUtf8(letters));
  for (auto [from, to] : {std::pair(U'I', U'l'), {U'1', U'l'}, {U'0', U'O'}})
    std::ranges::replace(letters, from, to);
  drawn = engine::ToUtf8(letters);
}

}  // namespace server
