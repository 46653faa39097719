#include "server/FoldedName.h"

#include <utf8proc.h>

#include "engine/base/Text.h"

namespace server {
namespace {

constexpr std::u32string_view kForeign =
    U"ΑΒΕΖΗΙΚΜΝΟΡΤΥΧαικνορτυχ"
    U"АВЕЅІЈКМНОРСТУХавеѕіјкмнорстухһԁԛԝӏ";
constexpr std::u32string_view kLatin =
    U"ABEZHIKMNOPTYXaikvoptux"
    U"ABESIJKMHOPCTYXabesijkmhopctyxhdqwl";
static_assert(kForeign.size() == kLatin.size());

std::string Mapped(utf8proc_uint8_t* (*map)(const utf8proc_uint8_t*), const std::string& text) {
  std::unique_ptr<utf8proc_uint8_t, decltype(&free)> mapped(
      map(reinterpret_cast<const utf8proc_uint8_t*>(text.c_str())), free);
  return mapped ? reinterpret_cast<const char*>(mapped.get()) : text;
}

}  // namespace

std::string FoldedName(std::string_view name) {
  // Taken apart first: marks stand on letters of all three kinds.
  std::u32string letters = engine::FromUtf8(Mapped(utf8proc_NFKD, std::string(name)));
  std::erase(letters, U' ');
  for (char32_t& c : letters)
    if (size_t place = kForeign.find(c); place != kForeign.npos) c = kLatin[place];
  return Mapped(utf8proc_NFKC_Casefold, engine::ToUtf8(letters));
}

}  // namespace server
