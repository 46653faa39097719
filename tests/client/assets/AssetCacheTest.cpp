/*
 * Tests how atlases, sprites, prefabs and scripts are loaded, shared and let go. Most requests are
 * answered through a callback while World::Frame runs, so a test asks, lets frames pass and then
 * looks at what came. The loaders are singletons that outlive a test, which is why the fixture
 * releases the atlases and clears the world each time. The last test needs no world and steps
 * through a load group by hand.
 */
#include "client/assets/AssetCache.h"

#include <gtest/gtest.h>

#include "client/assets/AddressablesManager.h"
#include "client/assets/AssetPipeline.h"
#include "client/assets/AtlasAssetHandler.h"
#include "client/assets/GameAtlasSpriteManager.h"
#include "client/assets/SpriteEX.h"
#include "client/assets/VersionManager.h"
#include "client/core/LuaManager.h"

namespace game {
namespace {

class AssetCacheTest : public testing::Test {
 protected:
  // Members die after this body, so pictures still in held are let go only once the atlases have
  // been released.
  ~AssetCacheTest() override {
    AtlasAssetHandler::inst()->ReleaseAtlasList();
    World::Clear();
  }
  static void Frames(int count = 3) {
    for (int i = 0; i < count; ++i) World::Frame(0.02);
  }
  // Storing the pointer is what keeps a picture, and with it the atlas, in use. The callback
  // captures the fixture, and the order in held is the order of the answers.
  auto Hold() {
    return [this](const std::shared_ptr<GSprite>& sprite) { held.push_back(sprite); };
  }

  std::vector<std::shared_ptr<GSprite>> held;
};

TEST_F(AssetCacheTest, AnAtlasIsLoadedOnceAndStaysWhileItsPicturesAreHeld) {
  AtlasAssetHandler* atlases = AtlasAssetHandler::inst();
  for (const char* name : {"button_green", "button_red", "no such picture"})
    atlases->GetAtlasSprite("ui", name, Hold());
  // Even a request for a picture that does not exist waits for the atlas; it is then answered with
  // a GSprite that has no sprite.
  EXPECT_TRUE(held.empty());
  Frames();
  ASSERT_EQ(held.size(), 3u);
  EXPECT_EQ(held[0]->sprite()->name, "ui/button_green");
  EXPECT_EQ(held[1]->spritename, "button_red");
  EXPECT_FALSE(held[2]->sprite());
  // The missing picture counts as well: green, red and the empty one make 3.
  EXPECT_EQ(GSprite::SpriteReferenceCount("ui"), 3);

  atlases->GetAtlasSprite("ui", "button_red", Hold());
  ASSERT_EQ(held.size(), 4u) << "at once, since it is there";
  // The fourth request raised the count to 4. Releasing the same GSprite twice lowers it by one
  // only, to 3.
  held[0]->release();
  held[0]->release();
  EXPECT_EQ(GSprite::SpriteReferenceCount("ui"), 3);
  EXPECT_TRUE(atlases->CheckSpriteAtlas("ui"));
  // Dropping the pointers gives back the other three references but not the released one again, so
  // the count ends at 0 and the atlas goes.
  held.clear();
  EXPECT_EQ(GSprite::SpriteReferenceCount("ui"), 0);
  EXPECT_FALSE(atlases->CheckSpriteAtlas("ui"));
  atlases->GetAtlasSprite("no such atlas", "x", Hold());
  Frames();
  ASSERT_EQ(held.size(), 1u);
  EXPECT_FALSE(held[0]->sprite());
}

TEST_F(AssetCacheTest, APictureThatIsDroppedAtOnceTakesTheAtlasFromNobody) {
  // This callback keeps nothing, so its reference is gone before the second request has its
  // picture. Were the atlas unloaded at that moment, the second would come back empty.
  AtlasAssetHandler::inst()->GetAtlasSprite("ui", "button_green", [](const std::shared_ptr<GSprite>&) {});
  AtlasAssetHandler::inst()->GetAtlasSprite("ui", "button_red", Hold());
  Frames();
  ASSERT_EQ(held.size(), 1u);
  EXPECT_TRUE(held[0]->sprite());
}

TEST_F(AssetCacheTest, WhoWaitsForAReleasedAtlasHearsNothing) {
  AtlasAssetHandler::inst()->GetAtlasSprite("ui", "button_red", Hold());
  // Released before a frame has passed, so the request is still waiting. Its callback is dropped
  // rather than called with an empty picture, and a later request loads the atlas afresh.
  AtlasAssetHandler::inst()->ReleaseAtlas("ui");
  Frames();
  EXPECT_TRUE(held.empty());
  AtlasAssetHandler::inst()->GetAtlasSprite("ui", "button_red", Hold());
  Frames();
  EXPECT_EQ(held.size(), 1u);
}

TEST_F(AssetCacheTest, SeveralSpritesComeTogetherOrNotAtAll) {
  size_t count = 0;
  auto take = [&](const std::vector<std::shared_ptr<const Sprite>>& sprites) { count += sprites.size(); };
  // One unknown name spoils the whole request: the sprite that does exist is not delivered either,
  // so the sum stays 0.
  AssetCache::inst()->AsyncLoadMulti({"ui/button_green", "ui/nowhere"}, take);
  Frames();
  EXPECT_EQ(count, 0u);
  AssetCache::inst()->AsyncLoadMulti({"ui/button_green", "ui/button_red"}, take);
  Frames();
  EXPECT_EQ(count, 2u);
}

TEST_F(AssetCacheTest, NodesComeWithTheirAddress) {
  std::vector<Ref<Node>> made;
  auto take = [&](Node* node) { made.push_back(node); };
  AssetCache* cache = AssetCache::inst();
  // An empty address is answered within the call, with null.
  cache->InstantiateUIAsync("", take);
  EXPECT_EQ(made.size(), 1u);
  Node* parent = Node::Create("parent");
  cache->InstantiatePrefabAsync("no such layout", take);
  cache->loadPrefabAsync("theme/Popup", parent, take);
  cache->loadPrefabAsync("no such layout", parent, take);
  Frames();
  // Five requests would be too many to expect here: the empty address, the known layout and one of
  // the two unknown ones are answered, the other unknown one is not.
  ASSERT_EQ(made.size(), 3u);
  EXPECT_FALSE(made[0] || made[1]);
  ASSERT_TRUE(made[2]);
  EXPECT_EQ(made[2]->Parent(), parent);
  EXPECT_EQ(made[2]->Get<AssetInstanceAttacher>()->mAssetKey, "theme/Popup");
}

TEST_F(AssetCacheTest, ASpriteInTheWorldHoldsWhatItShows) {
  auto* shown = Node::Create("drop")->Add<SpriteEX>();
  auto* renderer = shown->GetNode()->Add<SpriteRenderer>();
  AtlasAssetHandler::inst()->GetAtlasSprite(
      "ui", "button_red", [&](const std::shared_ptr<GSprite>& sprite) { shown->SetmGSprite(sprite); });
  Frames();
  ASSERT_TRUE(renderer->sprite);
  // Setting the sprite already shown must neither lose nor double its reference: the count stays
  // 1. Setting null afterwards gives it back and empties the renderer too.
  shown->SetmGSprite(shown->mGSprite());
  EXPECT_EQ(GSprite::SpriteReferenceCount("ui"), 1);
  shown->SetmGSprite(nullptr);
  EXPECT_FALSE(renderer->sprite);
  EXPECT_EQ(GSprite::SpriteReferenceCount("ui"), 0);
}

TEST_F(AssetCacheTest, ScriptsAreKeptByTheirWholeKey) {
  VersionManager* scripts = VersionManager::inst();
  Node* road = Node::Create("road");
  int ended = 0;
  scripts->CheckUpdate(road, [&] { ++ended; });
  Frames(8);
  EXPECT_EQ(ended, 1);
  EXPECT_TRUE(scripts->GetLuaText("HotfixBridge"));
  EXPECT_TRUE(LuaManager::GetLuaText("Windows"));
  EXPECT_FALSE(scripts->GetLuaText("windows"));
  EXPECT_FALSE(scripts->CheckNeedHotfix("NoSuchClass"));
  scripts->ReleaseLuaFile("Windows");
  EXPECT_FALSE(scripts->GetLuaText("Windows"));
  // The released script comes back because a catalog update loads the scripts again, which takes
  // some frames.
  scripts->onCatalogUpdated({});
  Frames(8);
  EXPECT_TRUE(scripts->GetLuaText("Windows"));
  // The key drops everything up to lua/ and the ending .lua.txt but keeps the subfolder.
  EXPECT_EQ(AddressableConfig::ScriptKey("Assets/GameAssets/lua/hotfix/BagSystemHotfix.lua.txt"),
            "hotfix/BagSystemHotfix");
}

TEST_F(AssetCacheTest, AtlasesOfScriptsGoWhenTheyAreMarked) {
  auto* atlases = GameAtlasSpriteManager::inst();
  atlases->loadAtlas("ui", true);
  atlases->loadAtlas("icons", false);
  EXPECT_FALSE(atlases->GetSprite("ui", "button_red")) << "not there yet";
  Frames();
  EXPECT_TRUE(atlases->GetSprite("ui", "button_red"));
  EXPECT_FALSE(atlases->GetSprite("ui", "no such picture"));
  // Clear(false) removes the atlas loaded with true and leaves the one loaded with false.
  atlases->Clear(false);
  EXPECT_FALSE(atlases->ValidateAtlas("ui"));
  EXPECT_TRUE(atlases->ValidateAtlas("icons"));
}

TEST(AssetPipelineTest, AGroupGoesFromFileToFile) {
  AssetLoadGroup group;
  for (auto location : {kAssetLocation::Streaming, kAssetLocation::Remote, kAssetLocation::None})
    group.add(std::make_shared<AssetLoadTask>(AssetLoadTask{.location = location}));
  // Three tasks were added, yet the total is 2.
  EXPECT_EQ(group.getTotal(), 2);
  // Three failures use up the retries. After moving to the next location and succeeding there, the
  // group may retry again.
  for (int i = 0; i < 3; ++i) group.taskFailed();
  EXPECT_FALSE(group.canRetry());
  group.upgradeLocation();
  EXPECT_EQ(group.getTask()->location, kAssetLocation::Remote);
  group.taskSuccess();
  EXPECT_TRUE(group.canRetry());
  // One step onwards and one success already make 2.
  EXPECT_EQ(group.getLoaded(), 2);
  group.upgradeLocation();
  EXPECT_EQ(group.getTask()->location, kAssetLocation::None);
  group.taskSuccess();
  EXPECT_FALSE(group.getTask());
  EXPECT_EQ(AssetPipelineConfig::getConfig(kAssetType::Texture),
            AssetPipelineConfig::getConfig(kAssetType::Shader));
}

}  // namespace
}  // namespace game
