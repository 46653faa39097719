#include "client/ui/Helper.h"

#include "client/config/Pick.h"
#include "client/config/WrittenWords.h"
#include "engine/app/App.h"
#include "engine/base/Clock.h"

namespace game {

LuaBehaviour* Helper::AddLuaBehaviour(Node* go, const std::string& scriptName) {
  auto* behaviour = go->Add<LuaBehaviour>();
  behaviour->luaTextAssetName = scriptName;
  behaviour->setluaTxt(scriptName);
  return behaviour;
}

void Helper::GamePause(bool pause) { Clock::SetScale(pause ? 0 : 1); }

int Helper::GetRandomSeed() { return int(std::random_device()()); }
int Helper::getRandomValuefromweights(const std::vector<int>& weights) {
  return game::getRandomValuefromweights(weights);
}
bool Helper::randomResult(int percent) { return game::randomResult(percent); }

std::shared_ptr<Texture> Helper::capture(Camera* camera, int width, int height) {
  return App::Picture(*camera, width, height);
}

int Helper::GetStringRealLen(const std::string& text) { return NameLength(text); }

void ObjectUtils::ChangeLayer(Node* node, int layer) {
  node->SetLayer(layer);
  for (Node* child : node->Children())
    if (child->IsActive()) ChangeLayer(child, layer);
}

}  // namespace game
