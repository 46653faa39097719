#pragma once
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/graphics/Texture.h"
#include "engine/text/Face.h"

namespace engine {

// The pictures of all characters in use, side by side on a few textures. When these are full, the page that
// was not drawn for the longest time makes room.
class GlyphPages {
 public:
  struct Place {
    uint16_t page = 0, x = 0, y = 0, width = 0, height = 0;  // width 0: nothing to see
    int16_t left = 0, top = 0;                               // as in GlyphPicture
  };
  static constexpr int kWidth = 2048, kHeight = 1024;

  // Draws what was not drawn before.
  const Place& Find(const GlyphKey& key);
  // Must be asked for in every frame that draws from the page.
  const std::shared_ptr<Texture>& UsePage(int page);
  // Changes when places found earlier may have gone.
  int Version();
  size_t Count() const { return pages_.size(); }

 private:
  struct Row {
    int y, height, used;
  };
  struct Page {
    std::shared_ptr<Texture> texture;
    int64_t lastFrame = 0;
    std::vector<Row> rows;

    bool Reserve(int width, int height, Place& place);
  };
  struct Hash {
    size_t operator()(const GlyphKey& key) const;
  };

  bool Reserve(int width, int height, Place& place);
  void Empty(int page);

  std::vector<Page> pages_;
  std::unordered_map<GlyphKey, Place, Hash> places_;
  int version_ = 0, context_ = 0;
};

GlyphPages& Glyphs();

}  // namespace engine
