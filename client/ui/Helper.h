#pragma once
#include <memory>

#include "client/ui/LuaBehaviour.h"
#include "engine/graphics/Texture.h"

namespace engine {
class Camera;
}

// Small things that scripts ask of the client.
namespace game {

struct Helper {
  static LuaBehaviour* AddLuaBehaviour(Node* go, const std::string& scriptName);
  static void GamePause(bool pause);

  // Any number.
  static int GetRandomSeed();
  // The place of one of the weights, each with a chance in proportion to it; -1 when there is none.
  static int getRandomValuefromweights(const std::vector<int>& weights);
  static bool randomResult(int percent);

  // What a camera sees, now.
  static std::shared_ptr<Texture> capture(Camera* camera, int width, int height);

  // The room that a text takes where names are limited; see NameLength.
  static int GetStringRealLen(const std::string& text);
};

struct ObjectUtils {
  static void SetActiveTrue(Node* node) { node->SetActive(true); }
  static void SetActiveFalse(Node* node) { node->SetActive(false); }
  // Also of all active nodes below it.
  static void ChangeLayer(Node* node, int layer);
  static std::string IfNullThenEmpty(const std::optional<std::string>& text) { return text.value_or(""); }
};

}  // namespace game
