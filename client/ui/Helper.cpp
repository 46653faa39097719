/*
 * Wraps engine and client services in static functions for scripts: time, random numbers, text
 * parsing, touches, picking and changes to nodes. They keep no state of their own and read touches
 * afresh at each call. The three number parsers share Numbers, and the tests for moving fingers
 * share Moves.
 */
#include "client/ui/Helper.h"

#include "client/config/Pick.h"
#include "client/config/WrittenWords.h"
#include "engine/app/App.h"
#include "engine/base/Clock.h"
#include "engine/input/Touches.h"
#include "engine/render/Camera.h"
#include "engine/scene/Collider.h"

namespace game {

LuaBehaviour* Helper::AddLuaBehaviour(Node* go, const std::string& scriptName) {
  auto* behaviour = go->Add<LuaBehaviour>();
  behaviour->luaTextAssetName = scriptName;
  behaviour->setluaTxt(scriptName);
  return behaviour;
}

// Pauses don't nest: one call with false ends them all, and it sets the scale to 1 whatever it was
// before.
void Helper::GamePause(bool pause) { Clock::SetScale(pause ? 0 : 1); }

// The device gives an unsigned number; from 2^31 up it turns into a negative int.
int Helper::GetRandomSeed() { return int(std::random_device()()); }
int Helper::getRandomValuefromweights(const std::vector<int>& weights) {
  return game::getRandomValuefromweights(weights);
}
bool Helper::randomResult(int percent) { return game::randomResult(percent); }

std::shared_ptr<Texture> Helper::capture(Camera* camera, int width, int height) {
  return App::Picture(*camera, width, height);
}

// Names have a measure of their own, with which letters of all languages count: NameLength.
int Helper::GetStringRealLen(const std::string& text) {
  int length = 0;
  // Counts characters, not bytes: "店主A" gives 2 + 2 + 1 = 5. Characters from 0x100 up that lie
  // outside the Chinese range add nothing.
  for (char32_t c : FromUtf8(text)) length += c >= 0x4E00 && c <= 0x9FA5 ? 2 : c < 0x100 ? 1 : 0;
  return length;
}

void Helper::AddNetworkRespListener(int command, const ReplyCallback& success,
                                    const std::function<void()>& failure) {
  // The reply to a failure is not handed on. The wrapper is set even without a failure function,
  // so it tests for one when called.
  NetworkEvent::inst()->SetCallback(command, success, [failure](const std::shared_ptr<HttpMsgRspdBase>&) {
    if (failure) failure();
  });
}

// ---- Texts

template <class T>
static std::optional<std::vector<T>> Numbers(const Helper::Written& text, const std::string& separator) {
  // Missing and empty text both give nullopt, so a returned list comes from a text with content.
  // Spaces around a part are allowed: "1, 2" gives 1 and 2. One bad part, as in "1,x", throws and
  // the numbers before it are lost.
  if (!text || text->empty()) return std::nullopt;
  std::vector<T> numbers;
  for (std::string_view part : Split(*text, separator)) {
    auto number = ToNumber<T>(Trim(part));
    if (!number) throw std::invalid_argument(Concat("no number: ", part));
    numbers.push_back(*number);
  }
  return numbers;
}

std::optional<std::vector<int>> Helper::StringParseTointArray(const Written& text,
                                                              const std::string& separator) {
  return Numbers<int>(text, separator);
}
std::optional<std::vector<uint32_t>> Helper::StringParseTouintArray(const Written& text,
                                                                    const std::string& separator) {
  return Numbers<uint32_t>(text, separator);
}
std::optional<std::vector<float>> Helper::StringParseTofloatArray(const Written& text,
                                                                  const std::string& separator) {
  return Numbers<float>(text, separator);
}
std::optional<std::vector<std::string>> Helper::StringParseTostringArray(const Written& text,
                                                                         const std::string& separator) {
  // Unlike with numbers, only a missing text gives nullopt, and parts keep their spaces.
  if (!text) return std::nullopt;
  std::vector<std::string_view> parts = Split(*text, separator);
  return std::vector<std::string>(parts.begin(), parts.end());
}

// ---- Fingers

static bool Moves(size_t finger) {
  // The count is tested first, so asking for a second finger when there is one gives false.
  return finger < Touches::Now().size() && Touches::Now()[finger].phase == TouchPhase::kMoved;
}

bool Helper::singleTouch() { return Touches::Now().size() == 1; }
bool Helper::multipointTouch() { return Touches::Now().size() > 1; }
bool Helper::moveSingleTouch() { return Moves(0); }
bool Helper::moveMultiTouch() { return Moves(0) || Moves(1); }

Node* PhysicsHelper::CastRay(Camera* camera, int layer) {
  // The layer's number becomes a mask with a single bit: 3 gives 8. The & 31 keeps the shift
  // within an int, so 35 means layer 3 as well.
  auto found = Collider::At(camera->ToWorld(Touches::Pointer()).xy(), 1 << (layer & 31));
  return found.empty() ? nullptr : found[0]->GetNode();
}

// ---- Nodes

std::vector<Component*> LuaGenericHelper::GetComponentsInChildren(Node* node, const std::string& type) {
  std::vector<Component*> found;
  // A class name that isn't known leaves this null, and the result is an empty list.
  const TypeInfo* wanted = FindType(type);
  for (Component* component : node->GetAll<Component>())
    if (const TypeInfo* info = TypeOfObject(component); wanted && info && info->Is(wanted))
      found.push_back(component);
  return found;
}

void ObjectUtils::setLocalX(Node* node, float x) {
  Vec3 place = node->Position();
  node->SetPosition({x, place.y, place.z});
}

void ObjectUtils::setLocalY(Node* node, float y) {
  Vec3 place = node->Position();
  node->SetPosition({place.x, y, place.z});
}

// The node itself changes even when inactive. An inactive child is skipped with all below it and
// keeps its old layer when it is activated later.
void ObjectUtils::ChangeLayer(Node* node, int layer) {
  node->SetLayer(layer);
  for (Node* child : node->Children())
    if (child->IsActive()) ChangeLayer(child, layer);
}

}  // namespace game
