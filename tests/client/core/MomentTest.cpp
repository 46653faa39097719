/*
 * Lets a Moment run out in simulated time and counts in asked how often its callback would have
 * asked the server. Begin sets the time left and the callback, Wait steps frames of a tenth of a
 * second and returns the new calls alone.
 */
#include "client/core/Moment.h"

#include "client/net/NetworkManager.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

class MomentTest : public StoreTest {
 protected:
  // NetworkManager is shared by the tests, so one that went offline must not leave it so.
  ~MomentTest() override { NetworkManager::inst()->isOnline = true; }
  // How often the server was asked meanwhile.
  int Wait(double seconds) {
    int before = asked;
    for (int i = 0; i < int(seconds * 10); ++i) World::Frame(0.1);
    return asked - before;
  }
  void Begin(int seconds) {
    moment.Set(seconds);
    moment.Then([this] { ++asked; });
  }

  Moment moment;
  int asked = 0;
};

TEST_F(MomentTest, TheServerIsAskedUntilItAnswers) {
  Begin(3);
  EXPECT_EQ(Wait(2.5), 0);
  // Half a second is left and is rounded up to 1.
  EXPECT_EQ(moment.Left(), 1);
  EXPECT_EQ(Wait(1), 1);
  EXPECT_EQ(moment.Left(), 0);
  EXPECT_EQ(Wait(10), 2);
  // Set without Then drops the earlier callback.
  moment.Set(3);
  EXPECT_EQ(Wait(10), 0) << "nobody waits for it";
}

TEST_F(MomentTest, AnAnswerThatChangesNothingIsNotAskedForAtOnce) {
  Begin(0);
  EXPECT_EQ(asked, 1);
  for (int i = 0; i < 10; ++i) {
    Begin(0);
    Wait(1);
  }
  // Eleven calls of Begin(0) over ten seconds asked twice: once at the start and once later.
  EXPECT_EQ(asked, 2);
  Begin(1);
  EXPECT_EQ(Wait(1.5), 1) << "it was only a little early";
}

TEST_F(MomentTest, AServerThatIsAwayIsAskedOnceItIsBack) {
  NetworkManager::inst()->isOnline = false;
  Begin(1);
  EXPECT_EQ(Wait(20), 0);
  NetworkManager::inst()->isOnline = true;
  EXPECT_EQ(Wait(1), 1);
}

TEST_F(MomentTest, FollowsTheServersClock) {
  Begin(60);
  GameTimer::inst()->setServerTime(GameTimer::inst()->serverNow() + 58);
  EXPECT_EQ(moment.Left(), 2);
  EXPECT_EQ(Wait(3), 1);
}

}  // namespace
}  // namespace game
