#include "client/ui/Limits.h"

#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/player/UserDataProxy.h"
#include "client/ui/Tips.h"
#include "engine/render/Scope.h"

namespace game {

static constexpr int kNoGemsHint = 31;
static constexpr Color kLockedColor{1, 0xD9 / 255.0f, 7 / 255.0f, 1};

bool HasMoney(int currency, int64_t price) {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  if (currency == StaticConstants::gemID) {
    if (price > player.gem) Tell("ShowUI_GameHintUI", kNoGemsHint, ScriptValue(), price - player.gem);
    return price <= player.gem;
  }
  bool isEnergy = currency == StaticConstants::energyID;
  bool isEnough = price <= (isEnergy ? player.energy : player.gold);
  if (!isEnough) ShowRefusal(isEnergy ? "能量不足" : "新币不足");
  return isEnough;
}

bool HasLevel(int level) {
  if (gameFacts.playerLevel() >= level) return true;
  ShowTip("店主达到{0}级可解锁，可以通过售卖装备升级", {ToText(level)}, kLockedColor);
  return false;
}

void SetGreyBelow(Node* node, int level) { node->GetOrAdd<Tint>()->SetGrey(gameFacts.playerLevel() < level); }

}  // namespace game
