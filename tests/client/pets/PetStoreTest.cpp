/*
 * Checks that the pet store sends no more requests for a pet once a newer reply has left it out,
 * even if a window still holds the earlier result.
 */
#include "client/stores/PetDataProxy.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

class PetStoreTest : public StoreTest {
 protected:
  PetStoreTest() {
    store->Init();
    EventController::inst()->AddListener(GameEventType::PetCompEvent::REQUEST_PET_UPDATEINFO, store,
                                         [this](int) { ++asked; });
  }
  ~PetStoreTest() override { store->Clear(); }

  PetDataProxy* store = PetDataProxy::inst();
  int asked = 0;
};

TEST_F(PetStoreTest, NobodyAsksForPetsThatAreGone) {
  Response_User_PetInfo news;
  news.petList.resize(1);
  news.petList[0].petUid = 7;
  news.petList[0].petNextFeedTime = 2;
  Answer(news);
  auto shown = store->GetAllPetDatas();  // by a window
  news.petList.clear();
  Answer(news);
  ASSERT_TRUE(store->GetAllPetDatas().empty());
  // The frames add up to 10, well past the petNextFeedTime of 2, so a countdown kept for the
  // dropped pet would have time to run out.
  for (int i = 0; i < 100; ++i) World::Frame(0.1);
  EXPECT_EQ(asked, 0);
}

}  // namespace
}  // namespace game
