/*
 * Compares what the player owns, and his level, with what something asks for, and answers with a
 * bool, a hint or a coloured text. Owned is the one place where a currency becomes an amount, so
 * the checks and PriceText agree. Nothing is spent here.
 */
#include "client/ui/Limits.h"

#include "client/config/UIUnLockConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/UserDataProxy.h"
#include "engine/render/Scope.h"

namespace game {

static constexpr int kNoGemsHint = 31;

// Any currency other than gems and energy is taken as gold. Before the player's data is there he
// owns 0.
static int64_t Owned(int currency) {
  auto& player = UserDataProxy::inst()->playerData;
  if (!player) return 0;
  return currency == StaticConstants::gemID      ? player->gem
         : currency == StaticConstants::energyID ? player->energy
                                                 : player->gold;
}

bool HasEnough(int currency, int64_t price) { return Owned(currency) >= price; }

bool HasMoney(int currency, int64_t price, const std::string& refusal) {
  // With 320 gems and a price of 500 this is 180, the number the gem hint receives. A price of 0
  // passes even without player data.
  int64_t missing = price - Owned(currency);
  if (missing <= 0) return true;
  // A refusal from the caller comes before the gem hint too.
  if (!refusal.empty())
    ShowRefusal(refusal);
  else if (currency == StaticConstants::gemID)
    Tell("ShowUI_GameHintUI", kNoGemsHint, ScriptValue(), missing);
  else
    ShowRefusal(currency == StaticConstants::energyID ? "能量不足" : "新币不足");
  return false;
}

std::string PriceText(int currency, int64_t price) {
  if (price <= 0) return LocalText("免费");
  return HasEnough(currency, price) ? Grouped(price) : TooDear(price);
}

std::string TooDear(int64_t price) { return Concat("<color=#fd4f4f>", Grouped(price), "</color>"); }

std::string StockText(int64_t owned, int64_t needed, const StockLook& look) {
  auto dye = [](const char* color, const std::string& text) {
    return color ? Concat("<color=#", color, ">", text, "</color>") : text;
  };
  std::string text = Grouped(owned);
  // The size covers only the first number. With 2 of 5 and the default look the 2 is red and "/5"
  // stays plain; 5 of 5 already counts as enough.
  if (look.size) text = Concat("<size=", look.size, ">", text, "</size>");
  return dye(owned < needed ? look.isShort : look.isEnough, text) + dye(look.needed, "/" + Grouped(needed));
}

bool HasLevel(int level) {
  if (gameFacts.playerLevel() >= level) return true;
  ShowTip("店主达到{0}级可解锁，可以通过售卖装备升级", {Grouped(level)}, kNoticeColor);
  return false;
}
bool HasLevel(Par level) { return HasLevel(int(WorldPar(level))); }

void TellRefusal(Refused why) {
  switch (why) {
    case Refused::kNoMoney:
      return ShowRefusal("数量不足");
    case Refused::kLowLevel:
      return ShowRefusal("等级不够");
    case Refused::kWrongName:
      return ShowRefusal("改名失败，请换一个名称！");
    default:
      return ShowRefusal("没有成功，请重试");
  }
}

bool IsUnlocked(const Component* button) {
  // The node's name is the key into the table, so renaming a button's node changes what unlocks
  // it.
  return UIUnLockConfigMrg::inst()->GetBtnInteractable(button->GetNode()->Name());
}

// Sets the grey or takes it away by the level at this moment; it has to be called again after the
// level changes.
void SetGreyBelow(Node* node, int level) { node->GetOrAdd<Tint>()->SetGrey(gameFacts.playerLevel() < level); }
void SetGreyBelow(Node* node, Par level) { SetGreyBelow(node, int(WorldPar(level))); }

}  // namespace game
