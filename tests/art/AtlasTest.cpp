/*
 * Checks the packed atlases in build/art: each JSON index must agree with its PNG page, load
 * through AddAtlas and describe sprites that lie inside the page without touching. Names are
 * gathered over all pages, rectangles for one page at a time.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <set>

#include "engine/assets/Sprites.h"
#include "engine/base/Files.h"

namespace engine {
namespace {

using Place = std::array<int, 4>;

// The added 1 demands a free pixel between neighbours. A sprite at x 0 of width 10 meets one at x
// 10, since 10 < 11, but not one at x 11.
bool Meet(const Place& a, const Place& b) {
  return a[0] < b[0] + b[2] + 1 && b[0] < a[0] + a[2] + 1 && a[1] < b[1] + b[3] + 1 && b[1] < a[1] + a[3] + 1;
}

uint32_t BigEndian(const std::string& bytes, size_t at) {
  uint32_t value = 0;
  for (size_t i = at; i < at + 4; i++) value = value << 8 | uint8_t(bytes.at(i));
  return value;
}

TEST(Atlas, SpritesLieApartInsideTheirPages) {
  std::set<std::string> names;
  for (auto& file : std::filesystem::directory_iterator("build/art")) {
    if (file.path().extension() != ".json") continue;
    SCOPED_TRACE(file.path().string());
    auto index = nlohmann::json::parse(ReadFile(file.path()).value());
    auto png = ReadFile(file.path().parent_path() / index["page"].get<std::string>()).value();
    // In a PNG the signature takes 8 bytes and the length and type of the first chunk 8 more, so
    // width starts at 16 and height at 20.
    int width = BigEndian(png, 16), height = BigEndian(png, 20);
    EXPECT_EQ(width, index["width"]);
    EXPECT_EQ(height, index["height"]);
    EXPECT_LE(std::max(width, height), 2048);

    EXPECT_TRUE(AddAtlas(file.path().string()));

    std::set<Place> places;  // two names may stand for one picture
    for (auto& sprite : index["sprites"]) {
      SCOPED_TRACE(sprite["name"].get<std::string>());
      EXPECT_TRUE(names.insert(sprite["name"]).second);
      EXPECT_TRUE(FindSprite(sprite["name"].get<std::string>()));
      auto r = sprite["rect"].get<Place>();
      EXPECT_TRUE(r[0] >= 0 && r[1] >= 0 && r[2] > 0 && r[3] > 0 && r[0] + r[2] <= width &&
                  r[1] + r[3] <= height);
      places.insert(r);

      auto size = sprite["size"].get<std::array<float, 2>>();
      auto border = sprite["border"].get<std::array<float, 4>>();
      EXPECT_LE(border[0] + border[2], size[0]);
      EXPECT_LE(border[1] + border[3], size[1]);
    }
    for (auto a = places.begin(); a != places.end(); ++a)
      for (auto b = std::next(a); b != places.end(); ++b)
        EXPECT_FALSE(Meet(*a, *b)) << (*a)[0] << ", " << (*a)[1];
  }
  // Without this an empty folder would pass.
  EXPECT_GT(names.size(), 60u);
}

}  // namespace
}  // namespace engine
