/*
 * Packs a folder with ZipHelper and gets it back in several ways, then gives the unpacking side
 * archives with names that lead outside and archives with damaged bytes. WriteZip makes the
 * entries that a real folder could not supply. Results are compared in scratch folders and, for
 * Decompress, below the game's data folder.
 */
#include "client/assets/ZipHelper.h"

#include <gmock/gmock.h>

#include "client/assets/ResPathUtility.h"
#include "engine/base/Zip.h"
#include "tests/Scratch.h"

namespace game {
namespace {

using testing::ElementsAre;

TEST(ZipHelperTest, AFolderComesBackAsItWas) {
  Path folder = Scratch("zip");
  std::filesystem::remove_all(folder);
  // Equal letters pack very well, so an archive below 1000 bytes proves that the content is
  // compressed and not just stored.
  std::string large(200'000, 'x');
  WriteFile(folder / "from/a.txt", large);
  WriteFile(folder / "from/below/b.txt", "");
  // It does not match the pattern "*.txt", while b.txt shows that the pattern also reaches into
  // folders below.
  WriteFile(folder / "from/c.csv", "left out");
  std::string file = folder / "all.zip";
  ASSERT_TRUE(ZipHelper::ZipFile(folder / "from", file, "*.txt"));
  std::string archive = *ReadFile(file);
  EXPECT_LT(archive.size(), 1000u);
  EXPECT_EQ(std::system(("/usr/bin/python3 -m zipfile -t " + file + " > /dev/null").c_str()), 0)
      << "others read it too";

  // Given a zip archive, UnGZip returns the content of its first file, here a.txt.
  EXPECT_EQ(ZipHelper::UnGZip(archive), large);
  std::vector<std::string> names;
  EXPECT_TRUE(ZipHelper::UnzipWithoutSave(
      archive, [&](const std::string& name, const std::string&) { names.push_back(name); }));
  EXPECT_THAT(names, ElementsAre("a.txt", "below/b.txt"));
  EXPECT_TRUE(ZipHelper::Unzip(archive, folder / "to"));
  EXPECT_EQ(ReadFile(folder / "to/a.txt"), large);
  EXPECT_EQ(ReadFile(folder / "to/below/b.txt"), "");
  EXPECT_TRUE(ZipHelper::Decompress(archive, "unpacked", {}, true));
  // The entry is called below/b.txt but lands directly in the target: called this way, Decompress
  // drops the folders.
  EXPECT_EQ(ReadFile(GameDataFolder() / "unpacked/b.txt"), "");
  EXPECT_FALSE(ZipHelper::ZipFile(folder / "nowhere", file, "*"));
}

TEST(ZipHelperTest, NothingLeavesTheFolder) {
  Path folder = Scratch("zip/inner");
  // One name climbs at once, one is absolute, and one enters a folder first: a/../../evil ends
  // beside the target, like ../evil. With the absolute name, folder / name is that name itself, so
  // the check below looks at the outside place.
  for (const char* name : {"../evil", "/tmp/../evil", "a/../../evil"}) {
    EXPECT_FALSE(ZipHelper::Unzip(WriteZip({{name, "x"}}), folder)) << name;
    EXPECT_FALSE(std::filesystem::exists(folder / name)) << name;
  }
  EXPECT_FALSE(ZipHelper::Decompress(WriteZip({{"a", "x"}}), "../outside", {}, true));
}

TEST(ZipHelperTest, DamageIsFound) {
  std::string archive = WriteZip({{"a", std::string(1000, 'a')}, {"b", "b"}});
  EXPECT_TRUE(ReadZip(archive));
  // The first entry alone has 1000 bytes, one more than is allowed here.
  EXPECT_FALSE(ReadZip(archive, 999)) << "too large";
  EXPECT_FALSE(ReadZip(""));
  for (size_t i = 0; i < archive.size(); ++i) {
    std::string damaged = archive;
    // Flips four bits of one byte, so the byte is sure to change. The archive may still be
    // readable, but an entry that comes out must have one of the original contents.
    damaged[i] ^= 0x55;
    for (const ZipEntry& file : ReadZip(damaged).value_or(std::vector<ZipEntry>()))
      EXPECT_TRUE(file.bytes == "b" || file.bytes == std::string(1000, 'a')) << "after byte " << i;
    // The result does not matter: an archive cut at any length just has to be dealt with without a
    // crash.
    ReadZip(archive.substr(0, i));
  }
}

}  // namespace
}  // namespace game
