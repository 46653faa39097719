/*
 * Finds font files by name and joins them into families. FindFace looks in the packaged folder,
 * then among the installed fonts, and remembers its answer, a failure too. A Font collects such
 * faces in the order of its list. The chosen text font and language are kept here for the whole
 * process.
 */
#include "engine/text/Font.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/text/Face.h"

namespace engine {

namespace {

// Where systems keep their fonts.
std::vector<Path> FontFolders() {
  std::vector<Path> folders = {"/usr/share/fonts",      "/usr/local/share/fonts", "/system/fonts",
                               "/System/Library/Fonts", "/Library/Fonts",         "C:/Windows/Fonts"};
  if (const char* home = std::getenv("HOME")) folders.push_back(Path(home) / ".local/share/fonts");
  return folders;
}

// All installed font files by name.
const std::map<std::string, Path>& Installed() {
  // The folders are walked once, at the first use; fonts installed later are not seen.
  static const std::map<std::string, Path> files = [] {
    std::map<std::string, Path> found;
    for (const Path& folder : FontFolders()) {
      std::error_code error;
      using Walk = std::filesystem::recursive_directory_iterator;
      // With an error code instead of exceptions, a folder that does not exist yields nothing, and
      // a failure midway ends the walk of that folder alone.
      for (Walk at(folder, std::filesystem::directory_options::skip_permission_denied, error), end;
           !error && at != end; at.increment(error)) {
        std::string kind = Lower(at->path().extension().string());
        // When two folders have a file of the same name, emplace keeps the one found first.
        if (kind == ".ttf" || kind == ".otf" || kind == ".ttc")
          found.emplace(at->path().filename().string(), at->path());
      }
    }
    return found;
  }();
  return files;
}

// Null, and a line in the log at the first time, when the file is missing or damaged.
std::shared_ptr<Face> FindFace(const std::string& name) {
  static std::map<std::string, std::shared_ptr<Face>> known;
  auto [entry, isNew] = known.try_emplace(name);
  if (!isNew) return entry->second;
  std::error_code error;
  auto packaged = Inside(PackagedFolder() / "fonts", name);
  if (packaged && std::filesystem::exists(*packaged, error)) entry->second = Face::Open(packaged->string());
  // Also reached when a packaged file exists but could not be opened, so an installed one can
  // stand in.
  auto installed = Installed().find(name);
  if (!entry->second && installed != Installed().end())
    entry->second = Face::Open(installed->second.string());
  if (!entry->second) LogError("Font: ", name, " is missing or damaged; another one takes its place");
  return entry->second;
}

// Made at the first use, so it is ready even while other globals are still being set up.
std::string& Language() {
  static std::string language = "zh-hans";
  return language;
}

}  // namespace

Font::Font(const std::vector<Files>& files) {
  for (const Files& file : files) {
    auto regular = FindFace(file.regular), bold = file.bold.empty() ? regular : FindFace(file.bold);
    // Both lists grow together, so an index means the same family in each; a missing bold or
    // regular face is replaced by its partner.
    if (regular || bold) {
      regular_.push_back(regular ? regular : bold);
      bold_.push_back(bold ? bold : regular);
    }
  }
}

const std::shared_ptr<const Font>& Font::Default() {
  static const std::shared_ptr<const Font> font = [] {
    auto made = std::make_shared<Font>(std::vector<Files>{{"Quicksand-Medium.ttf", "Quicksand-Bold.ttf"},
                                                          {"NotoSansCJK-Regular.ttc", "NotoSansCJK-Bold.ttc"},
                                                          {"DejaVuSans.ttf", "DejaVuSans-Bold.ttf"}});
    // Better any letters than none.
    for (auto file = Installed().begin(); made->regular_.empty() && file != Installed().end(); ++file)
      if (auto face = Face::Open(file->second.string())) made->regular_ = made->bold_ = {face};
    return made;
  }();
  return font;
}

// Null until SetTextFont is called, which users of TextFont have to expect.
static std::shared_ptr<const Font> gTextFont;
void SetTextFont(std::shared_ptr<const Font> font) { gTextFont = std::move(font); }
const std::shared_ptr<const Font>& TextFont() { return gTextFont; }

void SetTextLanguage(const std::string& language) { Language() = language; }
const std::string& TextLanguage() { return Language(); }

}  // namespace engine
