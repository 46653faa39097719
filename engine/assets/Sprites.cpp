/*
 * Keeps one table of sprites by name, filled from atlas indexes in JSON that come from a folder or
 * from the content. Both sources differ only in the function that reads a file beside the index;
 * the parsing is shared. Each sprite holds its page, a texture whose pixels are loaded through
 * that same function, and finding a sprite prepares its page. Adding an atlas again replaces the
 * entries of the same name, while sprites handed out before keep their old page alive.
 */
#include "engine/assets/Sprites.h"

#include <nlohmann/json.hpp>

#include "engine/assets/Content.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"

namespace engine {

using Json = nlohmann::ordered_json;

namespace {

// A null value marks a short name that stands for several pictures; FindSprite treats it like a
// missing one. The transparent comparison allows lookups by string_view without making a string.
std::map<std::string, std::shared_ptr<const Sprite>, std::less<>> gSprites;

// Left, bottom, right, top and the like.
std::array<float, 4> Four(const Json& json, const char* key) {
  // What is missing or no number stays 0, so a sprite without a "rect" has no width and is refused
  // by ReadSprite.
  std::array<float, 4> values{};
  if (json.contains(key) && json[key].is_array())
    for (size_t i = 0; i < std::min<size_t>(4, json[key].size()); ++i)
      if (json[key][i].is_number()) values[i] = json[key][i];
  return values;
}

std::shared_ptr<Sprite> ReadSprite(const Json& json, const std::shared_ptr<Texture>& page) {
  auto [x, y, w, h] = Four(json, "rect");
  auto size = Four(json, "size"), pivot = Four(json, "pivot"), border = Four(json, "border");
  float width = float(page->Width()), height = float(page->Height());
  if (x < 0 || y < 0 || w <= 0 || h <= 0 || x + w > width || y + h > height) return nullptr;
  auto sprite = std::make_shared<Sprite>();
  sprite->texture = page;
  // Pixels become fractions of the page: on one 200 wide, x = 50 and w = 100 give u0 = 0.25 and u1
  // = 0.75.
  sprite->u0 = x / width;
  sprite->v0 = y / height;
  sprite->u1 = (x + w) / width;
  sprite->v1 = (y + h) / height;
  sprite->size = {size[0], size[1]};
  sprite->pivot = {pivot[0], pivot[1]};
  sprite->left = border[0];
  sprite->bottom = border[1];
  sprite->right = border[2];
  sprite->top = border[3];
  sprite->pixelsPerUnit = std::max(0.01f, json.value("pixelsPerUnit", 100.0f));
  return sprite;
}

// One picture may have several names.
bool IsSamePlace(const Sprite& a, const Sprite& b) {
  return a.texture == b.texture && a.u0 == b.u0 && a.v0 == b.v0 && a.name != b.name;
}

// Reads a file that stands beside the index.
using ReadBeside = std::function<std::optional<std::string>(const std::string& name)>;

bool AddAtlas(const std::string& index, const ReadBeside& read) {
  auto text = read(index);
  Json json = text ? ParseJson(*text, index) : Json();
  // Reading values by key throws on anything but an object, so a missing or broken index becomes
  // an empty one and fails the check below.
  if (!json.is_object()) json = Json::object();
  std::string file = json.value("page", "");
  int width = json.value("width", 0), height = json.value("height", 0);
  if (file.empty() || width <= 0 || height <= 0 || width > kMaxPicture || height > kMaxPicture ||
      !json["sprites"].is_array()) {
    LogError("no atlas: ", index);
    return false;
  }
  // The function holds copies of `file` and `read`, since it may run long after this call has
  // returned.
  auto page = std::make_shared<Texture>(width, height, [file, read] {
    auto bytes = read(file);
    auto pixels = bytes ? ReadPng(*bytes) : nullptr;
    if (!pixels) LogError("no picture: ", file);
    return pixels;
  });
  for (const Json& one : json["sprites"]) {
    std::string name = one.is_object() ? one.value("name", "") : "";
    auto sprite = name.empty() ? nullptr : ReadSprite(one, page);
    if (!sprite) {
      LogError(index, ": the sprite ", name, " lies outside its page");
      continue;
    }
    sprite->name = name;
    gSprites[name] = sprite;
    // By its own name too, as long as that means one picture.
    std::string own = name.substr(name.find('/') + 1);
    // With "a/ok" known, "ok" leads to it; once "b/ok" shows another picture, "ok" becomes null
    // and stays so, while both full names still work. A newer "a/ok" takes the place of its older
    // self, and a sprite whose full name is "ok" keeps that name.
    auto [at, isNew] = gSprites.try_emplace(own, sprite);
    if (isNew || !at->second || IsSamePlace(*at->second, *sprite)) continue;
    if (at->second->name == name)
      at->second = sprite;
    else if (at->second->name != own)
      at->second = nullptr;
  }
  return true;
}

}  // namespace

bool AddAtlas(const std::string& index) {
  return AddAtlas(Path(index).filename().string(),
                  [folder = Path(index).parent_path()](const std::string& name) {
                    auto file = Inside(folder, name);
                    return file ? ReadFile(*file) : std::nullopt;
                  });
}

void AddAtlases(const std::string& folder) {
  std::error_code error;
  std::vector<Path> files;
  for (auto& entry : std::filesystem::directory_iterator(folder, error))
    if (entry.path().extension() == ".json") files.push_back(entry.path());
  // The file system gives no fixed order, and where two atlases share a name the later one wins.
  std::ranges::sort(files);
  if (files.empty()) LogError("there are no pictures in ", folder);
  for (const Path& file : files) AddAtlas(file.string());
}

void AddContentAtlases() {
  // Most updates leave the pictures as they are.
  static std::string known;
  std::string digests;
  for (const std::string& address : Content::Below("art/")) digests += Content::Digest(address);
  // The exchange stores the new digests and returns the former ones, so equal content ends here.
  if (digests.empty() || std::exchange(known, digests) == digests) return;
  for (const std::string& address : Content::Below("art/"))
    if (address.ends_with(".json"))
      AddAtlas(address.substr(4), [](const std::string& name) { return Content::Read("art/" + name); });
}

std::shared_ptr<const Sprite> FindSprite(std::string_view name) {
  auto found = gSprites.find(name);
  if (found == gSprites.end() || !found->second) return nullptr;
  found->second->texture->Prepare();
  return found->second;
}

bool HasAtlas(std::string_view atlas) {
  std::string start = Concat(atlas, "/");
  // Names with the same beginning stand together in the sorted map, so the first one not below
  // "atlas/" settles it.
  auto found = gSprites.lower_bound(start);
  return found != gSprites.end() && found->first.starts_with(start);
}

}  // namespace engine
