/*
 * Tests the bag's items and equipment stacks, the selling price, the reward pictures and the
 * answers ItemBagSystem deals with. Changes to stacks go in through Push as server messages, item
 * numbers through updateItemNum, and the results are read from the shared bag or from the events
 * sent out. The fixture fills the tables before the bag and enters the system last; its destructor
 * clears the bag, the network and the world for the next test.
 */
#include <gmock/gmock.h>

#include "client/config/GameSettingManager.h"
#include "client/config/SellPrice.h"
#include "client/core/EventController.h"
#include "client/items/ItemBagSystem.h"
#include "client/stores/AccessoryData.h"
#include "client/stores/ItemBagProxy.h"
#include "engine/scene/World.h"
#include "tests/client/config/GameTables.h"

namespace game {
namespace {

class ItemBagTest : public testing::Test {
 protected:
  ItemBagTest() {
    tablefixture::UseGameTables();
    ItemconfigManager::inst()->InitCSVConfig();
    EquipConfigManager::inst()->InitCSVConfig();
    bag->Init();
    // Takes real ids from the tables and not fixed ones: the first quality of the first drawing,
    // and below it the first box. Both tables must have such a row, as front() on an empty list is
    // undefined.
    equipId =
        EquipConfigManager::inst()
            ->GetEquipSubCfgsListByDrawingId(EquipConfigManager::inst()->GetAllEquipConfigs().front()->id)
            .front()
            ->id;
    box = bag->GetItemsByType(ItemType::Box).front()->ID;
    system.OnEnter();
  }
  ~ItemBagTest() override {
    system.OnExit();
    bag->Clear();
    NetworkEvent::inst()->clear();
    World::Clear();
  }
  // The fields of a stack are uid, piece, number, time, lock and the number on shelves; those left
  // out are zero.
  void Push(const BagEquip& stack) {
    auto reply = std::make_shared<Response_Equip_BagEquipChange>();
    reply->bagEquip = stack;
    NetworkEvent::inst()->OnSuccess(10300, reply);
  }

  ItemBagProxy* bag = ItemBagProxy::inst();
  ItemBagSystem system;
  int equipId = 0, box = 0;
};

TEST_F(ItemBagTest, BoxesAreListedFromTheirFirstArrival) {
  // -1 marks a box that has not turned up yet, as opposed to 0, which means that it is known but
  // there is none.
  EXPECT_EQ(bag->GetItem(box)->count, -1);
  EXPECT_TRUE(bag->GetItemsByTypes({ItemType::Box}, true).empty());
  // A box's key has the id of the box plus 10000. Its arrival is enough to list the box, with a
  // count of 0.
  bag->updateItemNum(box + 10000, 1);
  ASSERT_EQ(bag->GetItemsByTypes({ItemType::Box}, false).size(), 1u) << "there is a key for it";
  EXPECT_EQ(bag->GetItem(box)->count, 0);
  // Taking away more than there is stops at 0 and doesn't fall back to -1, which would hide the
  // box again.
  bag->updateItemNum(box, -5);
  EXPECT_EQ(bag->GetItem(box)->count, 0);
  EXPECT_EQ(bag->GetItem(123456789), nullptr);
}

TEST_F(ItemBagTest, StacksComeChangeAndGo) {
  Push({"a", equipId, 3, 100});
  Push({"b", equipId, 1});
  Push({"c", 999999999, 1});
  Push({"d", equipId, 0});
  // 3 + 1: an unknown piece and a new stack of 0 are not taken in.
  EXPECT_EQ(bag->GetEquipInventory(), 4);
  Push({"a", 999999999, 2, 100, 1, 1});
  auto stack = bag->GetEquipItem("a");
  EXPECT_EQ(stack->equipid, equipId) << "a known stack keeps what it is";
  EXPECT_TRUE(stack->isLock);
  // Two pieces, one of them on a shelf.
  EXPECT_EQ(stack->Free(), 1);
  Push({"a", equipId, 0});
  EXPECT_EQ(bag->GetEquipItem("a"), nullptr);
  EXPECT_EQ(bag->GetAllEquipItem().size(), 1u);
}

TEST_F(ItemBagTest, FindsPiecesThatAreGoodEnough) {
  int drawing = EquipConfigManager::inst()->GetEquipDrawingsCfgByEquipId(equipId)->id;
  auto id = [&](int quality) {
    return EquipConfigManager::inst()->GetEquipQualityConfig(drawing, quality)->id;
  };
  Push({"plain", id(2), 3});
  Push({"epic", id(4), 1});
  Push({"extra", id(102), 2, 0, 0, 2});
  Push({"best", id(105), 1});
  struct Case {
    int wanted, pieces;
  };
  // Qualities above 100 are the extra ones. For a plain wish they count as the quality less 100,
  // so 3 is met by 4 and 105, which makes 2 pieces. An extra wish is met by extra ones alone: 102
  // takes the two of 102 and the one of 105, but not the 4.
  for (Case c : {Case{1, 7}, {2, 7}, {3, 2}, {5, 1}, {102, 3}, {103, 1}})
    EXPECT_EQ(bag->getEquipNumberBySuperQuip(id(c.wanted)), c.pieces) << c.wanted;
  EXPECT_EQ(bag->getEquipNumber(drawing, 2), 3);
  EXPECT_EQ(bag->getEquipAllNumber(drawing), 7);

  const EquipDrawingsConfig& row = *EquipConfigManager::inst()->GetEquipDrawingsCfg(drawing);
  // With true, stacks without a free piece are left out: both pieces of "extra" are on shelves.
  // The search for a hero, next, still finds them.
  EXPECT_EQ(bag->GetEquipItemsByType(true, {row.sub_type}).size(), 3u) << "one stack is all on shelves";
  EXPECT_EQ(bag->GetEquipItemsByHero({row.sub_type}, row.level).size(), 4u);
  EXPECT_TRUE(bag->GetEquipItemsByHero({row.sub_type}, row.level - 1).empty());
}

TEST_F(ItemBagTest, SortsStacks) {
  auto drawings = EquipConfigManager::inst()->GetAllEquipConfigs();
  auto cheap = EquipConfigManager::inst()->GetEquipQualityConfig(drawings.front()->id, 1);
  auto dear = EquipConfigManager::inst()->GetEquipQualityConfig(drawings.front()->id, 105);
  Push({"a", dear->id, 1, 50});
  Push({"b", cheap->id, 9, 70});
  Push({"c", cheap->id, 4, 90});
  struct Case {
    SortType order;
    const char* uids;
  };
  // Number, price, quality and time all put the greatest first: by number 9, 4, 1 gives "bca", by
  // time 90, 70, 50 gives "cba". b and c are the same piece, so price and quality leave them in
  // the order b, c.
  for (const Case& c : {Case{SortType::Number, "bca"},
                        {SortType::Price, "abc"},
                        {SortType::Quality, "abc"},
                        {SortType::Time, "cba"},
                        {SortType::Num, "abc"}}) {
    // Fetched anew for each case, so that no order is inherited from the sort before.
    auto stacks = bag->GetAllEquipItem();
    ItemBagProxy::EquipItemSort(stacks, c.order);
    std::string uids;
    for (auto& stack : stacks) uids += stack->itemUid;
    EXPECT_EQ(uids, c.uids) << int(c.order);
  }
  auto a = bag->GetEquipItem("a"), b = bag->GetEquipItem("b"), c = bag->GetEquipItem("c");
  // Below zero means that the first one goes ahead. a has 1 piece against 9, so it comes later by
  // count, but it is dearer and leads by price.
  EXPECT_GT(ItemBagProxy::CompareByCount(a, b), 0);
  EXPECT_LT(ItemBagProxy::CompareByPrice(a, b), 0);
  EXPECT_EQ(ItemBagProxy::CompareByQuality(b, c), 0);
}

TEST_F(ItemBagTest, PicturesOfWhatWasGiven) {
  EquipConfigManager* rows = EquipConfigManager::inst();
  // A drawing as an item names its equipment in effect, and its picture is that of the equipment.
  // The last such row is used; the table must have one, since paper is read below without a check.
  const itemConfig* paper = nullptr;
  for (const itemConfig* row : ItemconfigManager::inst()->GetAllConfig())
    if (row->type == int(ItemType::EquipmentDrawing)) paper = row;
  const itemConfig* plain = ItemconfigManager::inst()->GetConfig(box);
  struct Case {
    int type, id;
    std::string icon;
  };
  for (const Case& c :
       {Case{int(ItemType::Equip), equipId, rows->GetEquipDrawingsCfgByEquipId(equipId)->icon},
        {int(ItemType::EquipmentDrawing), paper->id, rows->GetEquipDrawingsCfg(paper->effect)->icon},
        {int(ItemType::Box), box, plain->icon},
        {int(ItemType::Box), 999999999, ""}})
    EXPECT_EQ(AccessoryData(OneRewardItem{.itemType = c.type, .itemId = c.id}).icon(), c.icon) << c.id;
}

TEST(SellPriceTest, BonusesAddUp) {
  struct Case {
    int base;
    SellBonuses bonuses;
    int price;
  };
  // Halves go to the even neighbour: 2.5 becomes 2, 7.5 becomes 8 and 12.5 becomes 12. The 50 of
  // luxury leave no trace in the second case, but together with a drawing they turn 100 into 150.
  for (const Case& c : {Case{100, {}, 100},
                        {100, {.subType = 0.05f, .buff = 10, .luxury = 50}, 116},
                        {100, {.drawing = 1, .luxury = 50}, 150},
                        {2, {.drawing = 1.25f}, 2},
                        {6, {.drawing = 1.25f}, 8},
                        {10, {.drawing = 1.25f}, 12},
                        {100, {.drawing = 1.1f, .subType = 0.05f, .allTypes = 0.011f}, 117}})
    EXPECT_EQ(SellPrice(c.base, c.bonuses), c.price) << c.base;
}

TEST_F(ItemBagTest, OnlyALockThatIsRefusedOrLostSpringsBack) {
  std::string sprung;
  EventController::inst()->AddListener(GameEventType::EquipEvent::EQUIP_LOCK_ONE_REFRESH, &system,
                                       [&](const std::string& uid) { sprung += uid; });
  for (const char* uid : {"a", "b", "c"}) system.EquipLock(uid, false);
  // These answers carry no uid, so they are matched to the requests in the order of sending: 0
  // settles a, 5 refuses b, and the failure after the loop falls to c.
  for (int result : {0, 5}) {
    auto reply = std::make_shared<Response_Bag_LockEquip>();
    reply->result = result;
    NetworkEvent::inst()->OnSuccess(Response_Bag_LockEquip::wCmd, reply);
  }
  EXPECT_EQ(sprung, "b");
  NetworkEvent::inst()->OnFailed(Response_Bag_LockEquip::wCmd);
  EXPECT_EQ(sprung, "bc");
}

TEST_F(ItemBagTest, ABinThatIsNotFilledUpIsLookedIntoAgain) {
  int asked = 0;
  EventController::inst()->AddListener(GameEventType::ProductionEvent::GET_RES_PRODUCTIONLIST, &system,
                                       [&] { ++asked; });
  // A success asks for nothing; the refusal with 5 asks for the list once.
  for (int errorCode : {0, 5}) {
    auto reply = std::make_shared<Response_Resource_BuyProduction>();
    reply->errorCode = errorCode;
    NetworkEvent::inst()->OnSuccess(Response_Resource_BuyProduction::wCmd, reply);
    EXPECT_EQ(asked, errorCode ? 1 : 0);
  }
}

TEST_F(ItemBagTest, TellsWhatChanged) {
  std::string heard;
  auto note = [&](std::string_view event, char c) {
    // c is copied because the listener outlives this call; heard has to be shared, so that the
    // letters gather in one string.
    EventController::inst()->AddListener(event, &system, [&heard, c] { heard += c; });
  };
  note(GameEventType::BagEvent::BAG_EQUIP_UPDATE, 'u');
  note(GameEventType::BagEvent::Bag_inventory_numChg, 'n');
  EventController::inst()->AddListener(GameEventType::EquipEvent::EQUIP_LOCK_ONE_REFRESH, &system,
                                       [&](const std::string&) { heard += 'l'; });
  // A shared setting, so it is put back at the end. The checks between are EXPECT and don't leave
  // the test early, which would skip that.
  GameSettingManager::inst()->SetNeedShowUIAnim(false);
  struct Case {
    BagEquip push;
    const char* events;
  };
  // The order of the letters counts. A new stack tells all three; a piece put on a shelf leaves
  // the number at 2, so there is no 'n'; a lock alone gives 'l'; the same push again is silent;
  // and a stack that goes gives 'u' and 'n'.
  for (const Case& c : std::initializer_list<Case>{{{"a", equipId, 2, 1}, "uln"},
                                                   {{"a", equipId, 2, 1, 0, 1}, "u"},
                                                   {{"a", equipId, 2, 1, 1, 1}, "l"},
                                                   {{"a", equipId, 2, 1, 1, 1}, ""},
                                                   {{"a", equipId, 0}, "un"}}) {
    heard.clear();
    Push(c.push);
    EXPECT_EQ(heard, c.events);
  }
  GameSettingManager::inst()->SetNeedShowUIAnim(true);
}

}  // namespace
}  // namespace game
