#include <gtest/gtest.h>

#include "client/assets/AddressablesManager.h"
#include "engine/base/Files.h"

// The tests see the game's own content. What they save stays apart from what a player has saved, and every
// run starts without it.
namespace {

struct SavedFolder : testing::Environment {
  void SetUp() override {
    std::filesystem::remove_all("build/test/saved");
    engine::SetPersistentFolder("build/test/saved");
    ASSERT_TRUE(game::OpenGameContent());
  }
};
const auto* const kSavedFolder = testing::AddGlobalTestEnvironment(new SavedFolder);

}  // namespace
