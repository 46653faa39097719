#include <gtest/gtest.h>

#include "engine/base/Files.h"

// What the tests save stays apart from what a player has saved, and every run starts without it.
namespace {

struct SavedFolder : testing::Environment {
  void SetUp() override {
    std::filesystem::remove_all("build/test/saved");
    engine::SetPersistentFolder("build/test/saved");
  }
};
const auto* const kSavedFolder = testing::AddGlobalTestEnvironment(new SavedFolder);

}  // namespace
