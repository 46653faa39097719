#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <set>

#include "engine/base/Files.h"

namespace engine {
namespace {

struct Rect {
  int x, y, width, height;
  bool Meets(const Rect& o) const {
    return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
  }
};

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
    int width = BigEndian(png, 16), height = BigEndian(png, 20);
    EXPECT_EQ(width, index["width"]);
    EXPECT_EQ(height, index["height"]);
    EXPECT_LE(std::max(width, height), 2048);

    std::vector<Rect> taken;
    for (auto& sprite : index["sprites"]) {
      SCOPED_TRACE(sprite["name"].get<std::string>());
      EXPECT_TRUE(names.insert(sprite["name"]).second);
      auto r = sprite["rect"].get<std::array<int, 4>>();
      EXPECT_TRUE(r[0] >= 0 && r[1] >= 0 && r[2] > 0 && r[3] > 0 && r[0] + r[2] <= width &&
                  r[1] + r[3] <= height);
      Rect padded{r[0] - 1, r[1] - 1, r[2] + 2, r[3] + 2};
      EXPECT_TRUE(
          std::none_of(taken.begin(), taken.end(), [&](const Rect& other) { return padded.Meets(other); }));
      taken.push_back(padded);

      auto size = sprite["size"].get<std::array<float, 2>>();
      auto border = sprite["border"].get<std::array<float, 4>>();
      EXPECT_LE(border[0] + border[2], size[0]);
      EXPECT_LE(border[1] + border[3], size[1]);
    }
  }
  EXPECT_GT(names.size(), 60u);
}

}  // namespace
}  // namespace engine
