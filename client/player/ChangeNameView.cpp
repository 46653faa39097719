/*
 * Takes a new name from the player, checks it locally and sends it to the server. Each showing
 * reads the free changes and the configured price from the stores, and the change button passes on
 * whether the change is free. A paid change goes through an extra press and a gem check before the
 * name itself is judged. Sending does not close the panel here; PlayerSystem::Renamed triggers
 * that once the change is agreed.
 */
#include "client/player/ChangeNameView.h"

#include "client/config/WorldPar.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/NameCheck.h"

namespace game {

void ChangeNameView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  contentPane->changeBtn->clicked.Add(
      this, [this] { ChangeNameClick(UserDataProxy::inst()->playerData->freeNameCount != 0); });
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->nameInput->changed.Add(
      this, [this](const std::string& text) { contentPane->nameInput->SetValue(CutAtRefused(text)); });
}

void ChangeNameView::onShown() { InitPanelUI(); }

// Empties the field so that the next opening does not start with a name left over from this one.
void ChangeNameView::onHide() { contentPane->nameInput->SetValue("", true); }

void ChangeNameView::JudgeIsFreeToChange() {
  uint32_t free = UserDataProxy::inst()->playerData->freeNameCount;
  contentPane->gemObj->SetActive(!free);
  // Hiding the question on every showing makes a paid change ask again, even if the panel was
  // closed between the two presses.
  contentPane->greenImg->SetActive(false);
  const auto* price = WorldParConfigManager::inst()->GetConfig(int(Par::NewNameGems));
  std::string cost = price ? ToText(price->parameters) : "";
  contentPane->timeText->text = free ? LocalText("免费剩余{0}", {Grouped(free)}) : cost;
  contentPane->titleText->text = price ? LocalText("之后每次更换将花费{0}金块。", {cost}) : "";
}

void ChangeNameView::ChangeNameClick(bool isFree) {
  // A name that is refused needs no second question.
  Node* question = contentPane->greenImg;
  if (!isFree && !question->ActiveSelf()) return question->SetActive(true);
  std::string name = TidyName(contentPane->nameInput->Value());
  if (name.empty()) {
    question->SetActive(false);
    return ShowRefusal("名称不能为空");
  }
  if (!isFree) {
    const auto* price = WorldParConfigManager::inst()->GetConfig(int(Par::NewNameGems));
    if (!price) return;
    int64_t gems = UserDataProxy::inst()->playerData->gem;
    if (price->parameters > float(gems)) {
      // The question goes away with each failure here, so the next paid attempt needs both presses
      // again.
      question->SetActive(false);
      // The hint gets the shortfall, not the price: with a price of 100 and 30 gems it is 70.
      return Tell("ShowUI_GameHintUI", 31, ScriptValue(), int64_t(price->parameters) - gems);
    }
  }
  if (name == UserDataProxy::inst()->playerData->playerName())
    return ShowTip(isFree ? "不能和当前姓名一致" : "和当前姓名一致");
  if (!CheckName(name)) return;
  SendOnce(this, Of(&Request_User_ChangeName::nickName, name));
}

bool ChangeNameView::CheckName(const std::string& name) { return IsNameAllowed(name); }

}  // namespace game
