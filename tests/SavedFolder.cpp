#include <gtest/gtest.h>

#include "client/assets/AddressablesManager.h"
#include "client/config/LanguageConfig.h"
#include "engine/base/Files.h"

// The tests see the game's own content. What they save stays apart from what a player has saved, and every
// run starts without it.
namespace {

constexpr const char* kSaved = "build/test/saved";

// Some tests save elsewhere, or read the game's translations; the next one starts here again, with the source texts.
struct Returning : testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    engine::SetPersistentFolder(kSaved);
    game::LanguageConfigManager::inst()->Release();
  }
};

struct SavedFolder : testing::Environment {
  void SetUp() override {
    std::filesystem::remove_all(kSaved);
    engine::SetPersistentFolder(kSaved);
    testing::UnitTest::GetInstance()->listeners().Append(new Returning);
    ASSERT_TRUE(game::OpenGameContent());
  }
};
const auto* const kSavedFolder = testing::AddGlobalTestEnvironment(new SavedFolder);

}  // namespace
