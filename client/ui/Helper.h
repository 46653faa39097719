#pragma once
#include <memory>

#include "client/net/NetworkEvent.h"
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

  // Who takes the replies of that command from now on.
  static void AddNetworkRespListener(int command, const ReplyCallback& success,
                                     const std::function<void()>& failure = {});
  // Another object with the same values, also in the objects that it holds.
  static ScriptValue DeepCopy(const ScriptValue& value) { return Script::DeepCopy(value); }

  // The parts of a text between separators. An empty text has no numbers; a part that is no number is an error.
  using Written = std::optional<std::string>;
  static std::optional<std::vector<int>> StringParseTointArray(const Written& text,
                                                               const std::string& separator);
  static std::optional<std::vector<uint32_t>> StringParseTouintArray(const Written& text,
                                                                     const std::string& separator);
  static std::optional<std::vector<float>> StringParseTofloatArray(const Written& text,
                                                                   const std::string& separator);
  static std::optional<std::vector<std::string>> StringParseTostringArray(const Written& text,
                                                                          const std::string& separator);

  // ---- Fingers
  static bool singleTouch();
  static bool multipointTouch();
  static bool moveSingleTouch();
  static bool moveMultiTouch();  // one of the first two moves
  static bool isPoniterInScene() { return true; }

  static float V3_Distance(const Vec3& a, const Vec3& b) { return (a - b).Length(); }
};

struct LuaGenericHelper {
  // A node's component of that class; null when it has none.
  static Component* GetComponent(Node* node, const std::string& type) { return node->Get(type); }
  static Component* GetComponent(Node* node, const TypeInfo& type) { return node->Get(type.name); }
  static Component* GetButton(Node* node) { return node->Get("Button"); }
  static Component* GetText(Node* node) { return node->Get("Text"); }
  static Component* GetImage(Node* node) { return node->Get("Image"); }
  static Component* GetScrollRect(Node* node) { return node->Get("ScrollView"); }
  static Component* GetInputField(Node* node) { return node->Get("InputField"); }
  static Node* GetRectTransform(Node* node) { return node->GetBox() ? node : nullptr; }
  static Component* GetCanvas(Node* node) { return node->Get("Canvas"); }
  static Component* GetCamera(Node* node) { return node->Get("Camera"); }
  // All components of a class on a node and below it.
  static std::vector<Component*> GetComponentsInChildren(Node* node, const std::string& type);
  static std::vector<Component*> GetComponentsInChildren(Node* node, const TypeInfo& type) {
    return GetComponentsInChildren(node, type.name);
  }
};

struct ObjectUtils {
  // Whether there is no reference at all: what was destroyed still counts, other than for the scripts' own IsNull.
  static bool EqualsNull(const ScriptValue& value) { return value.IsNil(); }
  static bool IsNull(const ScriptValue& value) { return value.IsNil(); }
  static ScriptValue ReturnNull() { return {}; }

  static void setLocalX(Node* node, float x);
  static void setLocalY(Node* node, float y);
  static void LocalPostionZero(Node* node) { node->SetPosition({}); }
  static void SetActiveTrue(Node* node) { node->SetActive(true); }
  static void SetActiveFalse(Node* node) { node->SetActive(false); }
  // Also of all active nodes below it.
  static void ChangeLayer(Node* node, int layer);
  static std::string IfNullThenEmpty(const std::optional<std::string>& text) { return text.value_or(""); }
  // Depth first, the node itself and inactive ones included; null when there is none.
  static Node* FindHideChildGameObject(Node* parent, const std::string& name) {
    return parent->FindDeep(name);
  }
};

struct PhysicsHelper {
  // The nearest object of a layer under the pointer, or null. The world is flat: both do the same.
  static Node* CastRay(Camera* camera, int layer);
  static Node* CastRay2D(Camera* camera, int layer) { return CastRay(camera, layer); }
};

}  // namespace game
