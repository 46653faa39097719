/*
 * Checks the reversible steps that texts and files pass through, such as scrambling, DES, base64
 * and gzip, together with digests and the folder helpers. Most cases send a value through a pair
 * of functions and back, then hand the reading side damaged input and expect an empty result.
 * Protocol::Current() and the keys chosen through FileUtils belong to the whole process, so cases
 * that need certain keys set them first. Files live in folders from Scratch, which the cases clear
 * or overwrite because an earlier run may have left something there.
 */
#include <gtest/gtest.h>

#include <future>
#include <set>

#include "client/core/TimeUtils.h"
#include "client/net/EncryptoUtils.h"
#include "client/net/FileUtils.h"
#include "client/net/Protocol.h"
#include "engine/base/Bytes.h"
#include "tests/Scratch.h"

namespace game {
namespace {

TEST(CipherTest, ScrambledTextsReadBack) {
  // The first two rows are different texts that both read back as "abc", so a scrambled text is
  // not unique. Fixed texts can therefore be checked in the reading direction only.
  for (auto& [text, bytes] : std::initializer_list<std::pair<const char*, const char*>>{
           {"dYWJdj", "abc"},
           {"bYbWJj", "abc"},
           {"cMTcE4MTF8eyJfMCI6NSwiXzEiOjExODExfQ==", R"(11811|{"_0":5,"_1":11811})"}})
    EXPECT_EQ(Unscramble(text), bytes);
  // Repeated because one text has several scrambled forms and a single pass would try just one of
  // them.
  for (int i = 0; i < 50; ++i) EXPECT_EQ(Unscramble(Scramble("10106|{\"f\":3}")), "10106|{\"f\":3}");
  for (const char* damaged : {"", "a", "zYWJj", "hYW", "dYW?dj", "dYWJdjj"})
    EXPECT_FALSE(Unscramble(damaged)) << damaged;
}

TEST(CipherTest, DesIsThatOfTheStandard) {
  // A known answer: the block alone, then the padding's.
  auto sealed = FileUtils::Encrypt("Now is t", "\x01\x23\x45\x67\x89\xab\xcd\xef",
                                   std::string("\x12\x34\x56\x78\x90\xab\xcd\xef", 8));
  ASSERT_TRUE(sealed);
  // The first cipher block depends only on key, start vector and the first eight bytes, so it can
  // be compared without the padding.
  EXPECT_EQ(ToHex(sealed->substr(0, 8)), "e5c7cdde872bf27c");
  // "Now is t" fills a block exactly, and the padding then takes a whole block of its own: 8 + 8 =
  // 16.
  EXPECT_EQ(sealed->size(), 16u);
  EXPECT_FALSE(FileUtils::Encrypt("text", "short", "12345678"));
  // 16 - 3 leaves 13 bytes, which are not whole blocks of eight.
  EXPECT_FALSE(FileUtils::Decrypt(sealed->substr(3), "12345678", "12345678"));
}

TEST(CipherTest, TheKeyFollowsGateAndLogin) {
  Path file = Scratch("protocol") / "protocol.json";
  // Without the file the first Read has nothing to take keys from, and the second must still
  // return the same ones.
  std::filesystem::remove(file);
  Protocol::Current() = Protocol::Read(file);
  EXPECT_EQ(Protocol::Read(file).keys, Protocol::Current().keys) << "the same file, the same keys";
  FileUtils::SetDkkIndex(1);
  std::string login = FileUtils::ReqEnc("hello");
  FileUtils::SetEnc("session1");
  // The session key has replaced the one of index 1, so equal plain text gives another cipher
  // text. OverrideEncByDkk goes back to the indexed key, which makes the login text readable
  // again.
  EXPECT_NE(FileUtils::ReqEnc("hello"), login);
  EXPECT_EQ(FileUtils::ReqDec(FileUtils::ReqEnc("hello")), "hello");
  FileUtils::OverrideEncByDkk();
  EXPECT_EQ(FileUtils::ReqDec(login), "hello");
  FileUtils::SetDkkIndex(9);
  EXPECT_EQ(FileUtils::GetDkkIndex(), 1) << "no such key";
  EXPECT_EQ(FileUtils::ReqDec("no digits"), "");
}

TEST(CipherTest, KeysOfScriptsAndOfADay) {
  FileUtils::SetBindEnc("mine1234");
  EXPECT_EQ(FileUtils::BindRoleDec(FileUtils::BindRoleEnc("hello")), "hello");
  int noon = TimeUtils::GetTodayStartSecs() + TimeUtils::DAY_SECS / 2;
  EXPECT_EQ(FileUtils::GenFirstEnc(noon).size(), 8u);
  // Noon plus half a day less 60 seconds is one minute before midnight, still the same date but
  // already under the next day's key.
  EXPECT_NE(FileUtils::GenFirstEnc(noon), FileUtils::GenFirstEnc(noon + TimeUtils::DAY_SECS / 2 - 60))
      << "the last hour belongs to the next day";
}

TEST(CipherTest, WhoeverBeginsAtTheSameMomentHasTheSameKeys) {
  Path file = Scratch("protocol") / "shared.json";
  // Neither an empty file nor a JSON text that breaks off holds keys, so all sixteen threads find
  // nothing usable and race to provide them. They must agree on one iv, and so must a reader that
  // comes later.
  for (const char* left : {"", "{\"keys\": ["}) {
    WriteFile(file, left);
    std::vector<std::future<Protocol>> readers;
    for (int i = 0; i < 16; ++i)
      readers.push_back(std::async(std::launch::async, [&] { return Protocol::Read(file); }));
    std::set<std::string> ivs;
    for (auto& reader : readers) ivs.insert(reader.get().iv);
    EXPECT_EQ(ivs.size(), 1u);
    EXPECT_TRUE(ivs.count(Protocol::Read(file).iv));
  }
}

TEST(FileUtilsTest, FoldersAreCopiedAndEmptied) {
  std::string folder = Scratch("files").string() + "/", copies = folder + "copies/";
  std::filesystem::remove_all(folder);
  EXPECT_FALSE(FileUtils::loadFile(folder + "a.txt"));
  // The three bytes in front are the UTF-8 byte order mark, which loadTxtFile drops: the copy of
  // b.txt reads as "new".
  for (const char* name : {"a.txt", "b.txt", "c.csv"})
    FileUtils::saveFileCheckDir("\xEF\xBB\xBFnew", folder + name);
  FileUtils::saveFileCheckDir("old", copies + "a.txt");
  // With false, a file that is already there is kept, so a.txt stays "old" while b.txt is copied
  // and c.csv fails the mask.
  FileUtils::copyFolderFiles(folder, copies, "*.txt", false);
  EXPECT_EQ(FileUtils::loadFile(copies + "a.txt"), "old");
  EXPECT_EQ(FileUtils::loadTxtFile(copies + "b.txt"), "new");
  EXPECT_FALSE(FileUtils::loadFile(copies + "c.csv"));
  FileUtils::checkDeleteFolderItself(copies);
  EXPECT_TRUE(FileUtils::loadFile(copies + "a.txt")) << "the folder was not empty";
  FileUtils::deleteFolderFiles(copies, "");
  FileUtils::checkDeleteFolderItself(copies);
  EXPECT_FALSE(std::filesystem::exists(copies));
}

TEST(FileUtilsTest, SecretObjectsReadBackHereAlone) {
  Protocol::Current() = {.keys = {"12345678", "abcdefgh"}, .iv = "87654321"};
  std::string file = Scratch("files/secret");
  Protocol object{.gateHost = "http://somewhere"};
  ASSERT_TRUE(FileUtils::serializeObjectWithEncrypto(object, file));
  EXPECT_EQ(FileUtils::loadFile(file)->find("somewhere"), std::string::npos);
  EXPECT_EQ(FileUtils::desrializeObjectWithDecrypto<Protocol>(file)->gateHost, object.gateHost);
  // FileUtils and EncryptoUtils use different keys, so neither can stand in for the other when a
  // file is read.
  EXPECT_FALSE(EncryptoUtils::decryptoStream(*FileUtils::loadFile(file))) << "a key of its own";
  ASSERT_TRUE(EncryptoUtils::serializeDataCrypto(object, file));
  EXPECT_TRUE(EncryptoUtils::deserializeDataCrypto<decltype(object)>(file));
  Protocol::Current().keys[0] = "87654321";
  EXPECT_FALSE(FileUtils::desrializeObjectWithDecrypto<Protocol>(file));
  EXPECT_EQ(EncryptoUtils::EncryptSHA1("abc"), "A9-99-3E-36-47-06-81-6A-BA-3E-25-71-78-50-C2-6C-9C-D0-D8-9D");
  EXPECT_EQ(EncryptoUtils::XORBytes(EncryptoUtils::XORBytes("hello", "ab"), "ab"), "hello");
}

TEST(BytesTest, ReadBackAndRefuseDamage) {
  // The length is given because the literal begins with a zero byte, at which a plain conversion
  // would end.
  EXPECT_EQ(ToHex(std::string("\0\x0a\xff", 3)), "000aff");
  EXPECT_EQ(ToHex(Md5("")), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(ToHex(Sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
  // Lengths 0 to 4 cover each remainder by three and with it each form of base64 padding.
  for (std::string text : {"", "a", "ab", "abc", "abcd"}) EXPECT_EQ(FromBase64(ToBase64(text)), text);
  std::string long_(100000, 'x');
  std::string packed = Gzip(long_);
  EXPECT_EQ(Gunzip(packed), long_);
  // The second argument limits the unpacked size: 100000 bytes exceed 1000, so nothing is
  // returned.
  EXPECT_FALSE(Gunzip(packed, 1000));
  packed[20] ^= 5;
  EXPECT_FALSE(Gunzip(packed));
  EXPECT_FALSE(Gunzip(packed.substr(0, 30)));
}

}  // namespace
}  // namespace game
