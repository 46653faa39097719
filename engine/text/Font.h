#pragma once
#include <memory>
#include <string>
#include <vector>

namespace engine {

class Face;

// A family of font files. Each character is taken from the first file that has it.
class Font {
 public:
  struct Files {
    std::string regular, bold;
  };
  // Names of files in "fonts" of the packaged folder or among the installed fonts. One that is missing is
  // logged and left out.
  explicit Font(const std::vector<Files>& files);

  const std::vector<std::shared_ptr<Face>>& Faces(bool bold) const { return bold ? bold_ : regular_; }

  // Rounded Latin letters, then Greek, Cyrillic, Chinese, Japanese and Korean. It also has what other fonts
  // lack.
  static const std::shared_ptr<const Font>& Default();

 private:
  std::vector<std::shared_ptr<Face>> regular_, bold_;
};

// Chooses the font of all texts that name none; what it lacks is taken from Default(). Texts on screen follow.
void SetTextFont(std::shared_ptr<const Font> font);
const std::shared_ptr<const Font>& TextFont();

// Chooses the regional form of characters that Chinese, Japanese and Korean share: "zh-hans" (at the start),
// "zh-hant", "ja", "ko". Texts on screen follow.
void SetTextLanguage(const std::string& language);
const std::string& TextLanguage();

}  // namespace engine
