/*
 * Tests the path of a picture from the draw list to the pixels, and the PNG code beside it.
 * DrawList tests read back the sorted entries or the current clip without drawing. Painter tests
 * fill a list through AddQuad, draw it on a TestScreen and look at captured pixels through At,
 * which counts y upwards as the list does. The screen has to exist before a Painter is made, an
 * order the tests keep throughout. Pictures in one colour make the expected values easy to work
 * out.
 */
#include <gmock/gmock.h>

#include <zlib.h>

#include <random>

#include "engine/base/Clock.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/SpriteQuads.h"
#include "tests/engine/TestScreen.h"

namespace engine {
namespace {

// The tree places in drawing order.
std::vector<uint32_t> Order(DrawList& list) {
  // A vertex colour serves as the quad's label here: the tests store a number there and read it
  // back in sorted order.
  std::vector<uint32_t> order;
  for (const DrawList::Entry& entry : list.Sorted()) order.push_back(list.Vertices()[entry.first].color);
  return order;
}

TEST(DrawList, SortsByLayerOrderDepthTreeThenAdding) {
  // Each place differs from the next in the first field that decides, with layer before order,
  // depth and tree. Larger depths come first, orders reach beyond 16 bits, and -0.0 must equal 0,
  // or the tree numbers 1, 2 and 3 would not decide. Places 7 and 8 are the same.
  const std::vector<DrawPlace> sorted{{-1, 100, -5, 9}, {0, -70000, 0, 9}, {0, -1, 0, 9},    {0, 0, 1e9f, 9},
                                      {0, 0, 2, 9},     {0, 0, 0, 1},      {0, 0, -0.0f, 2}, {0, 0, 0, 3},
                                      {0, 0, 0, 3},     {0, 0, -1, 0},     {0, 0, -2, 0},    {0, 70000, 0, 0},
                                      {1, -5, 0, 0},    {2, 0, 0, 0}};
  std::vector<uint32_t> expected, adding;
  for (uint32_t i = 0; i < sorted.size(); ++i) expected.push_back(i);
  DrawList list;
  for (uint32_t step : {1u, 5u, 3u, 9u}) {  // all are prime to 14: each visits every place once
    list.Clear();
    std::vector<uint32_t> order;
    for (uint32_t i = 0; i < sorted.size(); ++i) order.push_back(i * step % sorted.size());
    // Equal places stay in the order of adding.
    auto seven = std::ranges::find(order, 7u), eight = std::ranges::find(order, 8u);
    // Only step 9 needs this: it yields 0, 9, 4, 13, 8, 3, 12, 7 and so on, with 8 ahead of 7.
    if (eight < seven) std::iter_swap(seven, eight);
    for (uint32_t i : order) list.Add(sorted[i], nullptr, 1)->color = i;
    EXPECT_EQ(Order(list), expected) << "step " << step;
  }
}

TEST(DrawList, ClipsLieWithinEachOther) {
  DrawList list;
  list.PushClip({10, 10, 100, 100});
  list.PushClip({50, 0, 100, 30});
  // The overlap spans x from 50 to 110 and y from 10 to 30. The third clip shares nothing with it,
  // which must give a width of 0 and not a negative one.
  EXPECT_EQ(*list.Clip(), (Rect{50, 10, 60, 20}));
  list.PushClip({0, 0, 20, 20});
  EXPECT_EQ(list.Clip()->w, 0);
  list.PopClip();
  list.PopClip();
  EXPECT_EQ(*list.Clip(), (Rect{10, 10, 100, 100}));
  list.PopClip();
  EXPECT_EQ(list.Clip(), nullptr);
}

Pixels Noise(int width, int height) {
  Pixels pixels{width, height, {}};
  uint32_t state = 1;
  for (int i = 0; i < width * height; ++i) {
    // The same bytes on every run, since unsigned arithmetic wraps around. Colours are scaled by
    // alpha, so none exceeds it: with alpha 100, a full 255 becomes 100.
    uint32_t alpha = (state = state * 1664525 + 1013904223) >> 24;
    for (int c = 0; c < 3; ++c)
      pixels.rgba.push_back(uint8_t(((state = state * 1664525 + 1013904223) >> 24) * alpha / 255));
    pixels.rgba.push_back(uint8_t(alpha));
  }
  return pixels;
}

std::string PngOf(const Pixels& pixels) {
  auto file = WritePng(pixels);
  return {file.begin(), file.end()};
}

TEST(Png, ComesBackAsItWas) {
  Pixels before = Noise(37, 21);
  auto after = ReadPng(PngOf(before));
  ASSERT_TRUE(after);
  EXPECT_EQ(after->width, 37);
  EXPECT_EQ(after->height, 21);
  EXPECT_EQ(after->rgba, before.rgba);
}

TEST(Png, DamageIsNoticed) {
  const Pixels before = Noise(16, 16);
  const std::string good = PngOf(before);
  // The last 12 bytes are the closing IEND chunk, which holds no picture data. Every cut tried
  // here loses at least one byte before it.
  for (size_t length = 0; length + 12 < good.size(); ++length)
    EXPECT_FALSE(ReadPng(std::string_view(good).substr(0, length))) << "cut at " << length;
  for (size_t i = 0; i < good.size(); ++i) {
    std::string bad = good;
    bad[i] ^= 0x55;
    auto read = ReadPng(bad);
    // The closing mark may be damaged: the picture is whole by then.
    EXPECT_TRUE(!read || read->rgba == before.rgba) << "byte " << i;
  }
}

// The file with another size in its header, correctly summed up.
std::string WithSize(std::string file, uint32_t width, uint32_t height) {
  // PNG numbers have their highest byte first. After the 8 bytes of signature and the chunk's
  // length, the type stands at 12, width at 16, height at 20 and the checksum at 29, taken over
  // the 17 bytes of type and data. With a matching checksum the reader has to judge the size
  // itself.
  auto put = [&](size_t at, uint32_t value) {
    for (int i = 0; i < 4; ++i) file[at + i] = char(value >> (24 - 8 * i));
  };
  put(16, width);
  put(20, height);
  put(29, uint32_t(crc32(0, reinterpret_cast<const Bytef*>(&file[12]), 17)));
  return file;
}

TEST(Png, RefusesSizesThatItsDataOrTheMemoryDoNotHold) {
  const std::string good = PngOf(Noise(16, 16));
  // The true size goes through the same rewriting, which shows that WithSize alone does not spoil
  // a file.
  EXPECT_TRUE(ReadPng(WithSize(good, 16, 16)));
  // One row more than the data has, no width, far too many rows, a product of about 4.6e18 pixels,
  // and a width that turns negative in a signed 32-bit number.
  for (auto [width, height] :
       {std::pair{16u, 17u}, {0u, 16u}, {16u, 8193u}, {0x7FFFFFFFu, 0x7FFFFFFFu}, {0x80000001u, 1u}})
    EXPECT_FALSE(ReadPng(WithSize(good, width, height))) << width << " x " << height;
}

// A picture in one colour.
std::shared_ptr<Texture> Plain(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) {
  return std::make_shared<Texture>(Pixels{1, 1, {r, g, b, a}});
}

void AddQuad(DrawList& list, const std::shared_ptr<Texture>& texture, const Rect& area,
             const Color& color = {}, Look look = {}, DrawPlace place = {}) {
  Sprite sprite{.texture = texture};
  AddStretched(list, {color, PackColor(color), look, place}, {.sprite = &sprite, .area = area});
}

std::array<int, 3> At(const Pixels& pixels, int x, int y) {
  // Captured rows start at the top: in a picture 32 high, y = 4 is row 27.
  const uint8_t* at = pixels.At(x, pixels.height - 1 - y);
  return {at[0], at[1], at[2]};
}

// Allows each channel to be off by 2, for rounding on the way through the graphics card.
MATCHER_P3(IsAbout, r, g, b, "") {
  return std::abs(arg[0] - r) <= 2 && std::abs(arg[1] - g) <= 2 && std::abs(arg[2] - b) <= 2;
}

// Half there gives 200 / 2 + 0 = 100, 50 and 100 / 2 = 50. Grey weighs 0.299 x 200 + 0.587 x 100 =
// 118.5, and tinting first leaves only the 58.7 of green. Brightness 64 halves, 255 nearly doubles
// and is capped at 255. Flat keeps the tint and drops the picture's colours. Glow adds to the
// ground without dimming it, so its blue of 100 stays.
TEST(Painter, FollowsColourAndLook) {
  struct Case {
    const char* name;
    Color color;
    Look look;
    int r, g, b;
  };
  // A picture of (200, 100, 0) on a ground of (0, 0, 100).
  const Case cases[]{
      {"as it is", {}, {}, 200, 100, 0},
      {"tinted", {0.5f, 1, 1}, {}, 100, 100, 0},
      {"half there", {1, 1, 1, 0.5f}, {}, 100, 50, 50},
      {"grey", {}, {.grey = 255}, 119, 119, 119},
      {"tinted, then grey", {0, 1, 1}, {.grey = 255}, 59, 59, 59},
      {"darker", {}, {.brightness = 64}, 100, 50, 0},
      {"brighter than can be", {}, {.brightness = 255}, 255, 199, 0},
      {"flat", {0, 1, 0.4f}, {.flat = 255}, 0, 255, 102},
      {"glowing", {}, {.glow = 255}, 200, 100, 100},
      {"half there and glowing", {1, 1, 1, 0.5f}, {.glow = 255}, 100, 50, 100},
  };
  auto picture = Plain(200, 100, 0), ground = Plain(0, 0, 100);
  DrawList list;
  int x = 0;
  for (const Case& c : cases) {
    // Each case has its own cell of 8 x 8, ground below and picture above, and is read at the
    // cell's middle, away from the edges.
    AddQuad(list, ground, {float(x), 0, 8, 8});
    AddQuad(list, picture, {float(x), 0, 8, 8}, c.color, c.look, {.order = 1});
    x += 8;
  }
  Pixels seen = Drawn(list, x, 8);
  x = 4;
  for (const Case& c : cases) {
    EXPECT_THAT(At(seen, x, 4), IsAbout(c.r, c.g, c.b)) << c.name;
    x += 8;
  }
}

// The clip covers x from 4 to 13 and y from 6 to 10, so 10 x 5 = 50 pixels are lit, and two
// opposite corners prove that they lie in the right place. The second round draws into a texture
// and then shows that texture on the screen.
TEST(Painter, DrawsNothingOutsideTheClip) {
  auto white = Plain(255, 255, 255);
  for (bool intoTexture : {false, true}) {
    DrawList list;
    list.PushClip({4, 6, 10, 5});
    AddQuad(list, white, {0, 0, 32, 32});
    list.PopClip();
    if (intoTexture) {
      // Both ways upside down must not show.
      auto texture = std::make_shared<Texture>(32, 32);
      // Called only so that a screen exists before the Painter; the result is not needed.
      TestScreen(32, 32);
      Painter().Draw(list, *texture);
      list.Clear();
      AddQuad(list, texture, {0, 0, 32, 32});
    }
    Pixels seen = Drawn(list, 32, 32);
    int lit = 0;
    for (int y = 0; y < 32; ++y)
      for (int x = 0; x < 32; ++x) lit += At(seen, x, y)[0] > 0;
    EXPECT_EQ(lit, 50);
    EXPECT_EQ(At(seen, 4, 6)[0], 255);
    EXPECT_EQ(At(seen, 13, 10)[0], 255);
  }
}

// Columns one pixel wide with gaps of one pixel fill the lower half on layer 0 and the upper half
// on layer 1. At half sharpness two neighbours share a pixel, which takes away contrast. Layers
// from painter.windows on keep every pixel.
TEST(Painter, OnlyTheWorldIsDrawnWithFewerPixels) {
  DrawList list;
  for (int16_t layer : {0, 1})
    for (float x = 0; x < 32; x += 2)
      AddQuad(list, Plain(255, 255, 255), {x, layer * 16.0f, 1, 16}, {}, {}, {.layer = layer});
  Screen& screen = TestScreen(32, 32);  // before the painter
  Painter painter;
  painter.sharpness = 0.5f;
  painter.windows = 1;
  painter.Draw(list, screen);
  Pixels seen = screen.Capture();
  int worldContrast = At(seen, 16, 8)[0] - At(seen, 17, 8)[0];
  EXPECT_LT(std::abs(worldContrast), 200);
  EXPECT_EQ(At(seen, 16, 24)[0], 255);
  EXPECT_EQ(At(seen, 17, 24)[0], 0);
}

// Differing greys, a second texture and a clip that cuts nothing must not split a call. 16-bit
// indices reach 65536 vertices or 16384 quads, so 40003 quads need three calls at the least, and
// exactly three are allowed.
TEST(Painter, JoinsWhatItCanAndNothingElse) {
  auto a = Plain(255, 0, 0), b = Plain(0, 255, 0);
  DrawList list;
  for (int i = 0; i < 40000; ++i) AddQuad(list, a, {float(i % 200), 0, 1, 1}, {}, {.grey = uint8_t(i)});
  list.PushClip({0, 0, 100, 100});
  AddQuad(list, a, {10, 10, 5, 5});   // wholly inside: no clip needed
  AddQuad(list, a, {200, 10, 5, 5});  // wholly outside: not drawn
  list.PopClip();
  AddQuad(list, b, {20, 10, 5, 5});
  AddQuad(list, a, {30, 10, 5, 5});
  Screen& screen = TestScreen(200, 20);  // before the painter
  Painter painter;
  painter.Draw(list, screen);
  // 40003 quads are more than 16-bit indices reach twice.
  EXPECT_EQ(painter.stats.calls, 3);
  EXPECT_EQ(painter.stats.quads, 40003);
  Pixels seen = TestScreen(200, 20).Capture();
  EXPECT_THAT(At(seen, 12, 12), IsAbout(255, 0, 0));
  EXPECT_THAT(At(seen, 22, 12), IsAbout(0, 255, 0));
  EXPECT_THAT(At(seen, 32, 12), IsAbout(255, 0, 0));
}

// Whatever is drawn together: each pixel shows what lies on top.
TEST(Painter, DrawsManyPicturesInFewCallsAndKeepsWhatLiesOnTop) {
  constexpr int kWidth = 180, kHeight = 100, kPictures = 12;
  std::vector<std::shared_ptr<Texture>> pictures;
  for (int i = 0; i < kPictures; ++i) pictures.push_back(Plain(uint8_t(i * 20), uint8_t(250 - i * 20), 90));
  DrawList list;
  // The picture drawn last at each pixel, or -1 where there is none. It is kept by plain
  // overwriting, as a reference for the painter's result.
  int top[kHeight][kWidth];
  std::ranges::fill(std::span(&top[0][0], size_t(kWidth * kHeight)), -1);
  std::mt19937 random(7);
  // The engine's numbers are fixed by the C++ standard while its distributions are not, so taking
  // the remainder gives the same scene everywhere.
  auto below = [&](int limit) { return int(random() % uint32_t(limit)); };
  for (int i = 0; i < 600; ++i) {
    // Every hundredth quad is 60 wide and covers many small ones, which have sides of 3 to 10.
    // That makes a wrong change of order visible.
    const int picture = below(kPictures), side = i % 100 ? 3 + below(8) : 60, x = below(kWidth),
              y = below(kHeight);
    const bool isClipped = i % 50 == 1;  // to its left half
    if (isClipped) list.PushClip({float(x), float(y), float(side / 2), float(side)});
    AddQuad(list, pictures[size_t(picture)], {float(x), float(y), float(side), float(side)});
    if (isClipped) list.PopClip();
    for (int v = y; v < std::min(y + side, kHeight); ++v)
      for (int u = x; u < std::min(x + (isClipped ? side / 2 : side), kWidth); ++u) top[v][u] = picture;
  }
  Screen& screen = TestScreen(kWidth, kHeight);  // before the painter
  Painter painter;
  painter.Draw(list, screen);
  EXPECT_LE(painter.stats.calls, 100);
  Pixels seen = screen.Capture();
  for (int y = 0; y < kHeight; ++y) {
    for (int x = 0; x < kWidth; ++x) {
      const int picture = top[y][x];
      if (picture < 0) continue;
      // Neighbouring pictures differ by 20 in red and in green, well beyond the tolerance of 2, so
      // a wrong picture cannot pass.
      ASSERT_THAT(At(seen, x, y), IsAbout(picture * 20, 250 - picture * 20, 90)) << x << ", " << y;
    }
  }
}

}  // namespace
}  // namespace engine
