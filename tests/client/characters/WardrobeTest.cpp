/*
 * Tries clothes on a player in the wardrobe and checks what counts as owned, saved or unpaid. The
 * player's dress is set before the wardrobe is started, because that look is what later trials are
 * compared with. Trials change the wardrobe alone; the player's record follows once the server has
 * agreed. The wardrobe is a singleton, so the fixture clears it after a test.
 */
#include "client/core/EventController.h"
#include "client/figures/CharacterManager.h"
#include "client/stores/ShopkeeperDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "tests/client/shop/ShopFixture.h"

namespace shopfixture {
namespace {

constexpr int kHats = 22, kNoHat = 3201, kHat = 3203, kGreenCoat = 3003;

class WardrobeTest : public ShopTest {
 protected:
  WardrobeTest() {
    dressconfigManager::inst()->InitCSVConfig();
    CharacterModelConfigManager::inst()->InitCSVConfig();
    user->playerData->gender = 1;
    user->playerData->userDress = CharacterModelConfigManager::inst()->GetConfig(10001)->ToRoleDress();
    wardrobe.Init();
    wardrobe.InitClotheOnRole();
  }
  ~WardrobeTest() override { wardrobe.Clear(); }
  std::vector<int> Hats() {
    std::vector<int> ids;
    for (auto& piece : wardrobe.GetCurSexTypeSubDatas(PanelType::fashion, kHats, EGender::Male))
      ids.push_back(piece->config->id);
    return ids;
  }
  void TryOn(int id) { wardrobe.TryOn(*dressconfigManager::inst()->GetConfig(id)); }

  ShopkeeperDataProxy& wardrobe = *ShopkeeperDataProxy::inst();
};

TEST_F(WardrobeTest, OwnPiecesComeFirstAndBelongToOnePlayer) {
  // The last hat of the list is the one made owned, so finding it before kHat must come from the
  // sorting.
  auto before = Hats();
  Response_User_DressList owned;
  owned.dressList = {before.back(), 999999};
  Answer(owned);
  auto after = Hats();
  EXPECT_LT(std::ranges::find(after, before.back()), std::ranges::find(after, kHat));
  wardrobe.Clear();
  wardrobe.Init();
  EXPECT_EQ(Hats(), before) << "the next player has them not";
}

TEST_F(WardrobeTest, TriesOnAndTakesOff) {
  EXPECT_TRUE(wardrobe.IsSaved());
  // The starting look may itself hold pieces that are not owned, so the test counts from there.
  size_t unpaid = wardrobe.ReturnNotBuyIdList(EGender::Male).size();
  TryOn(kHat);
  TryOn(kGreenCoat);
  EXPECT_FALSE(wardrobe.IsSaved());
  EXPECT_EQ(wardrobe.ReturnNotBuyIdList(EGender::Male).size(), unpaid + 2);
  wardrobe.TakeOff(*dressconfigManager::inst()->GetConfig(kGreenCoat));
  // kNoHat is a piece too: trying it on takes the place of the hat, while the coat goes through
  // TakeOff.
  TryOn(kNoHat);
  EXPECT_TRUE(wardrobe.IsSaved()) << "a hat comes off again";
  wardrobe.ChangeSex(EGender::Female);
  EXPECT_FALSE(wardrobe.IsSaved());
}

TEST_F(WardrobeTest, PicturesHaveTheColourThatWillBeWorn) {
  enum { kCurls = 1022, kRedHair = 1044, kBeard = 1063, kGlasses = 1065 };
  auto colour = [&](int id) { return wardrobe.ColorOf(*dressconfigManager::inst()->GetConfig(id)); };
  for (int i = 0; i < 100 && !CharacterManager::inst()->GetDeserializeDataAsset("face_beard"); ++i)
    Wait(0.02f);
  TryOn(kRedHair);
  EXPECT_NE(colour(kRedHair), Color());
  // Curls and beard take the colour of the hair now tried on, while glasses keep the plain
  // default.
  EXPECT_EQ(colour(kCurls), colour(kRedHair));
  EXPECT_EQ(colour(kBeard), colour(kRedHair));
  EXPECT_EQ(colour(kGlasses), Color());
}

TEST_F(WardrobeTest, OnlyWhatTheServerAgreesToCounts) {
  int bought = 0, judged = 0, dressed = 0;
  auto* events = EventController::inst();
  wardrobe.singleSold.Add(&wardrobe, [&] { ++bought; });
  events->AddListener(GameEventType::JUDGESHOPKEEPERDRESS, &wardrobe,
                      [&](bool isSaved) { judged += !isSaved; });
  events->AddListener(GameEventType::DressUpEvent::USERCUSTOM, &wardrobe, [&] { ++dressed; });
  TryOn(kHat);
  Response_User_BuyDress refused;
  refused.errorCode = 1;
  refused.dressList = {kHat};
  Answer(refused);
  EXPECT_EQ(bought, 0);
  EXPECT_FALSE(wardrobe.JudgeIsAllFreeOrBuy(EGender::Male));
  Response_User_Custom look;
  look.errorCode = 1;
  Answer(look);
  EXPECT_EQ(judged, 1) << "he may still take it or leave it";

  // The same reply, now with error code 0, is the yes that counts as a purchase.
  refused.errorCode = 0;
  Answer(refused);
  EXPECT_EQ(bought, 1);
  look.errorCode = 0;
  look.gender = 1;
  look.userDress = wardrobe.Look(EGender::Male);
  Answer(look);
  EXPECT_EQ(user->playerData->userDress.headHat, kHat);
  EXPECT_TRUE(wardrobe.IsSaved());
  TryOn(kGreenCoat);
  // The reply repeats what the record already holds, so no second event is sent, and the coat
  // being tried on survives it.
  Answer(look);
  EXPECT_EQ(dressed, 1) << "a server that begins anew says it again";
  EXPECT_FALSE(wardrobe.IsSaved());
}

}  // namespace
}  // namespace shopfixture
