/*
 * Sets up a world with art, a timer and the packaged Lua scripts for window tests, and gives them
 * simulated time and direct button presses.
 */
#pragma once
#include <gtest/gtest.h>

#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/LuaManager.h"
#include "client/ui/GUIManager.h"
#include "engine/assets/Sprites.h"
#include "engine/base/Files.h"
#include "engine/render/Camera.h"
#include "engine/ui/Button.h"

namespace game {

// Windows as in the game: the scripts stack them.
class WindowsWithScripts : public testing::Test {
 protected:
  WindowsWithScripts() {
    AddAtlases("build/art");
    SetScreenSize({1080, 1920});
    LuaManager::SetScripts(
        [](const std::string& key) { return ReadFile(PackagedFolder() / "lua" / (key + ".lua")); });
    Node::Create("timer")->Add<GameTimer>();
    // Comes last, when the script source is already known.
    HotfixBridge::inst()->_init();
  }
  // The bridge lets go of the scripts before they are closed.
  ~WindowsWithScripts() override {
    HotfixBridge::inst()->Release();
    Script::Close();
    LuaManager::SetScripts(nullptr);
    World::Clear();
  }
  static void Wait(float seconds) {
    for (; seconds > 0; seconds -= 0.02f) World::Frame(0.02);
  }
  // Calls the handler directly, so neither the button's place nor anything covering it matters.
  static void Press(Button* button) {
    button->OnClick({});
    World::Frame(0.02);
  }
};

}  // namespace game
