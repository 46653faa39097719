/*
 * Tests the small tools the engine rests on, each by itself: text and UTF-8, references to objects
 * that may vanish, signals, the log, the clock, files and settings, and affine maps. Most cases
 * are about the edges, such as broken bytes, listeners changed during a call, damaged files and
 * scales of zero.
 */
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/FileLock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/base/Settings.h"
#include "engine/base/Signal.h"
#include "tests/Scratch.h"

namespace engine {
namespace {

struct Owner : Object {
  bool touched = false;
};

TEST(Text, FillsPlaceholdersInOnePass) {
  // The "{1}" that was put in for {0} is not filled in again, and {2} stays as written because
  // there is no argument for it.
  EXPECT_EQ(FillIn("{0} gives {1} to {0}{2}", {"{1}", "gold"}), "{1} gives gold to {1}{2}");
}

TEST(Text, ReadsAndCutsCharactersNotBytes) {
  // A byte that cannot begin a character becomes one replacement mark, and a character cut short
  // gives one for each of its two bytes.
  EXPECT_EQ(FromUtf8("a\xFF店\xE5\xBA"), U"a\uFFFD店\uFFFD\uFFFD");
  EXPECT_EQ(ToUtf8(FromUtf8("店铺 é 😀")), "店铺 é 😀");
  EXPECT_EQ(Utf16Length("店😀"), 3);
  // The emoji takes two UTF-16 units. With room for 2 after a character of 1, half of it would
  // fit, so it is left out whole.
  EXPECT_EQ(CutUtf16("店😀铺", 2), "店");
  EXPECT_EQ(CutUtf16("店😀铺", 3), "店😀");
}

TEST(Ref, ReadsAsNullOnceTheObjectIsGone) {
  auto owner = std::make_unique<Owner>();
  Ref<Owner> ref = owner.get();
  Ref<Object> base = ref;
  auto callback = Bind(owner.get(), [](int a) { return a + 1; });
  EXPECT_EQ(callback(1), 2);
  EXPECT_EQ(base.Get(), owner.get());
  owner.reset();
  EXPECT_FALSE(ref);
  EXPECT_FALSE(base);
  // WasSet tells a reference whose object is gone from one that never had any.
  EXPECT_TRUE(ref.WasSet());
  EXPECT_THROW((*ref).touched = true, std::logic_error);
  EXPECT_THROW(ref->touched = true, std::logic_error);
  // The bound function is no longer called: 1 + 1 would give 2, but the answer is the empty value
  // of its type.
  EXPECT_EQ(callback(1), 0);
}

TEST(Signal, TakesChangesWhileItFires) {
  Signal<int> signal;
  std::string calls;
  ListenerId second = 0;
  // The first listener removes the second before its turn and adds another, which waits until the
  // next firing. The third throws, and the fourth must still be called. The second firing
  // therefore gives a, c and the n added in the first, while the n added now waits again.
  signal.Add([&](int) {
    calls += 'a';
    signal.Remove(second);
    signal.Add([&](int) { calls += 'n'; });
  });
  second = signal.Add([&](int) { calls += 'b'; });
  signal.Add([&](int) { throw std::runtime_error("expected by the test"); });
  signal.Add([&](int) { calls += 'c'; });
  signal.Fire(1);
  EXPECT_EQ(calls, "ac");
  signal.Fire(1);
  EXPECT_EQ(calls, "acacn");
}

TEST(Log, LetsNobodyMoveTheCursor) {
  std::string written;
  int listener = AddLogListener([&](const LogEntry& entry) { written = entry.text; });
  // Escape, the two bytes of a C1 control and DEL become question marks, one for each byte. The
  // quotation marks and the ä also take two bytes but are kept. The literal is split because the 2
  // would otherwise be read as part of the hex escape.
  LogWarning("\x1B[2J, \xC2\x9B", "2J, \x7F «ä»");
  RemoveLogListener(listener);
  EXPECT_EQ(written, "?[2J, ??2J, ? «ä»");
}

TEST(Clock, ScalesGameTimeAndTurnsTheFixedDate) {
  Clock::Reset();
  Clock::SetWall(5000);
  // Scale 0 stops game time only. The wall was set to 5000 milliseconds, and 2 real seconds later
  // it stands at 7.
  Clock::SetScale(0);
  Clock::Step(2);
  EXPECT_EQ(Clock::Delta(), 0);
  EXPECT_EQ(Clock::RealDelta(), 2);
  EXPECT_EQ(Clock::WallSeconds(), 7);
  Clock::Reset();
}

TEST(Files, StayInsideTheirFolder) {
  Path folder = Scratch("inside");
  EXPECT_TRUE(Inside(folder, "a/b.txt"));
  // The folder itself does not count as inside, and a path is judged by where it ends up:
  // "a/../../x" begins in the folder and leaves it.
  for (const char* name : {"", ".", "../x", "a/../../x", "/etc/passwd"})
    EXPECT_FALSE(Inside(folder, name)) << name;
}

TEST(Files, AFolderBelongsToOneAtATime) {
  EXPECT_TRUE(ClaimFolder(Scratch("claimed") / "new"));
  // The claim lasts beyond the call, so even the same process cannot take the folder twice.
  EXPECT_FALSE(ClaimFolder(Scratch("claimed") / "new"));
  EXPECT_TRUE(ClaimFolder(Scratch("claimed") / "other"));
}

TEST(Settings, KeepValuesAndSetDamagedFilesAside) {
  Path file = Scratch("settings") / "s.json";
  // Removes what an earlier run left, or "volume" might already be there.
  std::filesystem::remove_all(file.parent_path());
  {
    Settings settings(file);
    EXPECT_FALSE(settings.Has("volume"));
    // Zero is a value like others: Has must find it afterwards.
    settings.SetFloat("volume", 0);
    settings.SetText("name", "店\"");
    settings.SetInt("level", -3);
  }
  EXPECT_TRUE(Settings(file).Has("volume"));
  EXPECT_EQ(Settings(file).GetText("name"), "店\"");
  EXPECT_EQ(Settings(file).GetInt("level", 9), -3);
  // Half a JSON object cannot be read, so the default is given and the file is kept under another
  // name.
  WriteFile(file, "{\"level\": ");
  EXPECT_EQ(Settings(file).GetInt("level", 9), 9);
  EXPECT_TRUE(std::filesystem::exists(file.string() + ".broken"));
}

TEST(Affine, InverseLeadsBack) {
  // The maps include one that mirrors, one turned about three axes with unequal scales, and one
  // flattened to z 0, which has no full inverse. For points with z 0, x and y must come back even
  // then.
  for (const Affine& m :
       {Affine::From({3, 4, 5}, {0, 0, 30}, {2, -1, 1}), Affine::From({1, 2, 3}, {40, 80, 10}, {1, 2, 3}),
        Affine::From({1, 2, 0}, {0, 0, 0}, {2, 2, 0})}) {
    Vec3 back = m.Inverse().Point(m.Point({5, 6, 0}));
    EXPECT_NEAR(back.x, 5, 1e-4);
    EXPECT_NEAR(back.y, 6, 1e-4);
  }
}

}  // namespace
}  // namespace engine
