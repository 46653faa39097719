/*
 * Fills the popup that lists the members' requests for aid and sends the player's answers as
 * events. Refresh copies the list from the user store into shown_, and the scroller's renderer
 * hands its entries to the rows by index. A row keeps its entry for the buttons, which send its
 * ids. Nothing here alters an entry: a new state shows once Refresh or SetData runs again.
 */
#include "client/union/UnionAidView.h"

#include "client/config/FurnitureConfig.h"
#include "client/config/PeopleNames.h"
#include "client/config/UnionRules.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/stores/UserDataProxy.h"

namespace game {

using Events = GameEventType::UnionEvent;

// ---- UnionAidItem

void UnionAidItem::Awake() {
  helpBtn->clicked.Add(this, [this] { Help(false); });
  gemBtn->onBuy = [this] { Help(true); };
}

void UnionAidItem::Help(bool useGem) {
  // Both buttons need SetData to have run, as _data is empty until then.
  const OneHelpData& work = _data->severData;
  Trigger(Events::UNION_REQUEST_HELPMEMBER, work.furnitureUid, work.userId, int(useGem), 0);
}

void UnionAidItem::SetData(const std::shared_ptr<UnionMemberHelpData>& data) {
  const OneHelpData& work = data->severData;
  // User and furniture together tell one request from another, so new numbers for the same request
  // leave the tap guard alone. The first data counts as another request.
  bool isSame =
      _data && _data->severData.userId == work.userId && _data->severData.furnitureUid == work.furnitureUid;
  if (!isSame) TapGuard::Renew(this);
  _data = data;
  bool isDone = data->IsHelpedBy(User().playerData->userUid);
  head->Show(work.gender, work.userDress, work.userLevel);
  nameTx->text = NameOf(work.userId, work.name);
  // Work without a furniture id, or whose id has no configuration, is shown as the extension of
  // the shop.
  const FurnitureConfig* piece =
      work.furnitureId ? FurnitureConfigManager::inst()->getConfig(work.furnitureId) : nullptr;
  workTx->text = piece ? LocalText("{0}升到{1}级", {LocalText(piece->name), Grouped(work.level)})
                       : LocalText("扩建店铺");
  workIcon->SetSprite(piece ? piece->atlas : "icons", piece ? piece->icon : "expand");
  helpedTx->text = Concat(std::min(int(work.memberList.size()), kMostUnionAid), "/", kMostUnionAid);
  countdown->CountTo(data->end.Time());
  gemBtn->SetPrice(StaticConstants::gemID, kUnionAidGems);
  helpBtn->GetNode()->SetActive(!isDone);
  // This can be zero or less when the list is full. The gem button needs at least two free places,
  // so its label never shows such a number: with 3 places it says x3, or less if kUnionAidForGems
  // is smaller.
  int places = kMostUnionAid - int(work.memberList.size());
  gemBtn->GetNode()->SetActive(!isDone && places > 1);
  gemBtn->verbTxt->text = Concat("x", std::min(places, kUnionAidForGems));
  doneObj->SetActive(isDone);
}

// ---- UnionAidUIView

void UnionAidUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::selfUnionToken;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->allBtn->clicked.Add(this,
                                   [] { Trigger(Events::UNION_REQUEST_HELPMEMBER, 0, std::string(), 0, 1); });
  rows_ = SimpleScroller<UnionAidItem>(contentPane->list, 0);
  rows_.setItemRenderer([this](int index, UnionAidItem* row) { row->SetData(shown_[size_t(index)]); });
}

void UnionAidUIView::onShown() {
  User().union_needRequest_MemberHelp = 0;
  Trigger(Events::UNION_REQUEST_MEMBERHELPLIST);
  // Shows what the store holds now; an answer that comes later needs another Refresh.
  Refresh();
}

bool UnionAidUIView::ShowAgain() {
  Refresh();
  return true;
}

void UnionAidUIView::Refresh() {
  // The list has to be replaced before the count is set, because the renderer looks up rows in it.
  shown_ = User().union_aidShowList();
  rows_.setCount(int(shown_.size()));
  contentPane->nobodyObj->SetActive(shown_.empty());
  contentPane->allBtn->GetNode()->SetActive(!User().union_canAidList().empty());
}

}  // namespace game
