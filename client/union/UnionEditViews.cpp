/*
 * Runs two popups built around the same entry editor: one founds a union, the other changes who
 * may enter the player's own. Both read the editor only when the player confirms, then send its
 * values as an event and stay open. The second also listens to the store, and loads the editor
 * again when the settings there differ from those it loaded last.
 */
#include "client/union/UnionEditViews.h"

#include "client/config/PeopleNames.h"
#include "client/config/WorldPar.h"
#include "client/config/WrittenWords.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/Tips.h"
#include "client/localisation/WordFilter.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Limits.h"
#include "client/union/UnionSystem.h"

namespace game {

using Events = GameEventType::UnionEvent;

// ---- UnionCreateUI

void UnionCreateUI::onInit() {
  isShowResPanel = true;
  UnionCreateUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  // Read once here, so the prices on the buttons and the check in Create use the same numbers.
  goleCost = int64_t(WorldPar(Par::UnionGold));
  gemCost = int64_t(WorldPar(Par::UnionGems));
  pane.goldBtn->SetPrice(StaticConstants::glodID, goleCost);
  pane.gemBtn->SetPrice(StaticConstants::gemID, gemCost);
  pane.goldBtn->onBuy = [this] { Create(false); };
  pane.gemBtn->onBuy = [this] { Create(true); };
}

void UnionCreateUI::onShown() {
  contentPane->nameField->SetValue("", true);
  contentPane->entry->Show(int(EUnionEnter::Public), 1, 0);
}

void UnionCreateUI::Create(bool useGem) {
  // Tidied first, so that the length and the word filter judge exactly the name that is sent.
  std::string name = TidyName(contentPane->nameField->Value()), ignored;
  int length = NameLength(name);
  // Both bounds are allowed lengths. The message has its numbers written in the text, so it must
  // be changed together with the constants.
  if (length < kShortestName || length > kLongestName)
    return ShowRefusal("联盟名称长度需要处于2与14字符之间");
  if (!HasUnionLetters(name) || WordFilter::inst()->filter(name, ignored, 1, true))
    return ShowRefusal("名称中包含敏感内容");
  // Comes last: a refused name ends the attempt before any money is looked at.
  if (!(useGem ? HasMoney(StaticConstants::gemID, gemCost) : HasMoney(StaticConstants::glodID, goleCost)))
    return;
  const UnionEntryEditor& entry = *contentPane->entry;
  Request_createUnionClientData order;
  order.unionName = name;
  order.enterSetting = EUnionEnter(entry.rangeIndex());
  order.enterLevel = entry.enterlevel();
  order.enterInvest = entry.joinInvsetVal();
  order.useGem = useGem;
  Trigger(Events::UNION_REQUEST_CREATE, order);
}

// ---- UnionSetSettingUI

static std::tuple<int, int, int64_t> DoorOfMine() {
  const UnionDetailInfo& mine = User().unionDetailInfo;
  return {mine.enterSetting, mine.enterLevel, mine.enterInvest};
}

void UnionSetSettingUI::onInit() {
  constexpr int kArrowSound = 12;
  UnionSetSettingUIComp& pane = *contentPane;
  pane.entry->arrowSound = kArrowSound;
  for (Button* button : {pane.closeBtn.Get(), pane.cancelBtn.Get()})
    button->clicked.Add(this, [this] { hide(); });
  pane.confirmBtn->clicked.Add(this, [this] {
    const UnionEntryEditor& entry = *contentPane->entry;
    Trigger(Events::UNION_REQUEST_SETINFO, std::string(), entry.rangeIndex(), entry.enterlevel(),
            entry.joinInvsetVal());
  });
  // Another manager may change it meanwhile.
  User().onUnionDetail.Add(&pane, [this] {
    // Details also change for other reasons, such as a new member, and loading the editor then
    // would throw away what the player is just setting. Only a difference in range, level or
    // investment does so: if the store goes from level 5 to 8, the editor shows 8 and unsent
    // changes are lost.
    if (isShowing && shown_ != DoorOfMine()) onShown();
  });
}

void UnionSetSettingUI::onShown() {
  const UnionDetailInfo& mine = User().unionDetailInfo;
  contentPane->nameTx->text = UnionNameOf(mine.unionId, mine.unionName);
  contentPane->entry->Show(mine.enterSetting, mine.enterLevel, mine.enterInvest);
  // Has to follow each load, or later events would be compared with old settings and load the
  // editor again and again.
  shown_ = DoorOfMine();
}

}  // namespace game
