/*
 * Opens the windows that explain a reward, list several or show what was just won, when an event
 * asks for them. AddListeners ties the events to handlers, which hand the data to a view in a
 * callback of OpenView; equipment and drawings are sent on by further events instead. The tips
 * views stand beside the pressed node and hide if it has gone by the time the callback runs. The
 * reward window queues a new list while it is shown, and cannot be confirmed until a routine has
 * flown the bag's items there.
 */
#include "client/ui/CommonSystem.h"

#include "client/config/EquipConfig.h"
#include "client/config/ItemConfig.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/SevenDayGoalDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Rewards.h"
#include "client/ui/Sounds.h"
#include "client/ui/ViewParts.h"

namespace game {

// ---- CommonTipsView

void CommonTipsView::onInit() {
  contentPane->bgBtn->clicked.Add(this, [this] { hide(); });
  // Hides before way_ runs, so that the tips are already closing when the next window opens.
  contentPane->wayBtn->clicked.Add(this, [this] {
    hide();
    if (way_) way_();
  });
}

void CommonTipsView::Explain(const std::string& title, const std::string& content, Node* beside,
                             const std::function<void()>& way) {
  // The Ref takes the place of the raw pointer that [=] would copy, so the callback can test
  // whether the node still exists.
  GUIManager::OpenView<CommonTipsView>([=, beside = Ref<Node>(beside)](CommonTipsView* view) {
    beside ? view->Show(title, content, 0, beside, way) : view->hide();
  });
}

// Sets each part anew, the hidden ones too, so that nothing of the last explanation remains.
void CommonTipsView::Show(const std::string& title, const std::string& content, int specialType, Node* beside,
                          const std::function<void()>& way) {
  way_ = way;
  // ViewUpdate watches this node and hides the window once it is gone or inactive.
  beside_ = beside;
  contentPane->nameText->text = title;
  contentPane->descText->text = content;
  contentPane->descText->GetNode()->SetActive(!content.empty());
  contentPane->vipObj->SetActive(specialType == 1);
  contentPane->sevenPassObj->SetActive(specialType == 2);
  contentPane->wayBtn->GetNode()->SetActive(way_ != nullptr);
  GUIHelper::PlaceBeside(contentPane->moveObjTrans, contentPane->bgRect, beside);
}

void CommonTipsView::showIntroducePanel(const CommonRewardData& data, Node* beside) {
  constexpr int kOnlyWithPass = 2;
  RewardLooks looks = LooksOf(data);
  std::function<void()> way;
  // The pass is free once a goal is reached.
  auto hasGoal = [](auto& day) { return day.second->GetCountByState(ESevenDayTaskState::Rewarded) > 0; };
  // The button comes only for a reward tied to the pass, and only when some day has a goal in the
  // state Rewarded. Otherwise way stays empty and Show hides the button.
  if (data.specialType == kOnlyWithPass &&
      std::ranges::any_of(SevenDayGoalDataProxy::inst()->sevenDayDic, hasGoal))
    way = [] { Tell("ShowUI_SevenDayBuyPassUI"); };
  Show(looks.name, looks.desc, data.specialType, beside, way);
}

void CommonTipsView::showTitleContent(const std::string& title, const std::string& content, Node* beside) {
  Show(title, content, 0, beside, {});
}

// ---- CommonMoreTipsView

void CommonMoreTipsItem::Awake() {
  selfBtn->clicked.Add(
      this, [this] { Trigger(GameEventType::CommonEvent::COMMONTIPS_SETINFO, data, selfBtn->GetNode()); });
}

void CommonMoreTipsItem::setData(const CommonRewardData& shown) {
  if (shown.rewardId == -1) return clearData();
  data = shown;
  RewardLooks looks = LooksOf(data);
  icon->SetSprite(looks.atlas, looks.icon, looks.outline);
  // The outline of a piece tells its quality.
  const EquipConfig* piece = data.itemType == CommonRewardData::kEquip
                                 ? EquipConfigManager::inst()->GetEquipInfoConfig(data.rewardId)
                                 : nullptr;
  // For an item that brings a drawing, ItemName gives the item's own name, where LooksOf has that
  // of the drawing.
  nameText->text = piece ? piece->name() : ItemName(data);
  numText->text = Grouped(data.count);
  GetNode()->SetActive(true);
}

void CommonMoreTipsView::onInit() {
  contentPane->bgBtn->clicked.Add(this, [this] { hide(); });
  // The template serves only to be copied: it is hidden here, and setData shows each copy that is
  // needed.
  contentPane->itemTemplate->clearData();
  allItems.clear();
}

void CommonMoreTipsView::showIntroducePanel(const std::vector<CommonRewardData>& allData, Node* beside) {
  beside_ = beside;
  // Lines are added but not removed: after a list of 5, one of 2 fills the first two and hides the
  // other three.
  while (allItems.size() < allData.size())
    allItems.push_back(
        contentPane->itemTemplate->GetNode()->Copy(contentPane->cloneTrans)->Get<CommonMoreTipsItem>());
  for (size_t i = 0; i < allItems.size(); ++i)
    i < allData.size() ? allItems[i]->setData(allData[i]) : allItems[i]->clearData();
  GUIHelper::PlaceBeside(contentPane->moveObjTrans, contentPane->bgRect, beside);
}

// ---- CommonGetRewardView

void CommonGetRewardView::onInit() {
  contentPane->confirmBtn->clicked.Add(this, [this] { hide(); });
  contentPane->shade->clicked.Add(this, [this] {
    // The button is disabled during the flight to the bag, and a tap on the shade must not cut
    // that short either.
    if (contentPane->confirmBtn->interactable) hide();
  });
}

void CommonGetRewardView::onHide() {
  // Stopped first, so that no flight goes on in a hidden window. GO_ON comes last, when the list
  // is already cleared for whoever listens.
  StopRoutines(contentPane);
  rewards_.clear();
  Trigger(GameEventType::ReceiveEvent::GO_ON);
}

void CommonGetRewardView::setRewardInfo(const std::vector<CommonRewardData>& rewardsList) {
  PlaySound(kRewardListSound);
  rewards_ = rewardsList;
  // Only a new list starts the count again. ShowAgain keeps it, so what has already flown does not
  // fly twice.
  flown_ = 0;
  ShowRewards();
}

bool CommonGetRewardView::ShowAgain() {
  ShowRewards();
  return true;
}

void CommonGetRewardView::ShowRewards() {
  auto& cells = contentPane->allItems;
  // New cells are copies of the first one, so the layout must bring at least one.
  while (cells.size() < rewards_.size())
    cells.push_back(cells[0]->GetNode()->Copy(cells[0]->GetNode()->Parent())->Get<CommonRewardItem>());
  for (size_t i = 0; i < cells.size(); ++i)
    i < rewards_.size() ? cells[i]->setData(rewards_[i], int(i)) : cells[i]->clearData();

  std::vector<CommonRewardData> flying;
  for (auto& reward : rewards_)
    if (reward.itemType == CommonRewardData::kToBag) flying.push_back(reward);
  // Leaves out what has flown: with 3 for the bag and flown_ at 1, the last two remain. The min
  // keeps the range inside the list.
  flying.erase(flying.begin(), flying.begin() + std::min(flown_, int(flying.size())));
  // An earlier flight has to end here, or two routines would move the same cell and both count in
  // flown_.
  StopRoutines(contentPane);
  contentPane->flyToBagAnimObj->SetActive(!flying.empty());
  // With nothing to fly the button works at once; otherwise FlyToBag enables it at its end.
  contentPane->confirmBtn->interactable = flying.empty();
  // Cells shown or hidden above change the panel's height, so it is laid out before FitsScreen
  // looks at the box again.
  RebuildLayout(contentPane->panel);
  contentPane->uiAnimator->GetNode()->Get<FitsScreen>()->OnBoxChanged();
  if (!flying.empty()) contentPane->Run(FlyToBag(std::move(flying)));
}

// Flies one item after another in a single cell. The list is taken by value because a reference
// might not outlive the caller while the routine is suspended.
Routine CommonGetRewardView::FlyToBag(std::vector<CommonRewardData> flying) {
  CommonRewardItem* cell = contentPane->flyToBagRewardItem;
  Node* node = cell->GetNode();
  for (auto& reward : flying) {
    cell->SetData(reward);
    Tween::Complete(node);
    Tween::MoveBox(node, {kKeep, 204}, 1.2f).From(Vec2{kKeep, 410}).Delay(0.5f);
    Tween::Scale(node, 0.5f, 1.2f).From(1.0).Delay(0.5f).OnEnd(cell, [cell] { cell->clearData(); });
    // A delay of 0.5 and a movement of 1.2 seconds make 1.7, so the next item waits until this one
    // has arrived.
    co_await Seconds(1.7f);
    // Counted only after the flight: if the routine is stopped before this, ShowRewards lets the
    // same item fly again.
    ++flown_;
  }
  co_await Seconds(0.5f);
  contentPane->flyToBagAnimObj->SetActive(false);
  contentPane->confirmBtn->interactable = true;
}

// ---- CommonSystem

void CommonSystem::AddListeners() {
  using Common = GameEventType::CommonEvent;
  EventController* events = EventController::inst();
  events->AddListener(Common::COMMONTIPS_SETINFO, this, &CommonSystem::setCommonTipsInfo);
  events->AddListener(Common::COMMONREWARD_SETINFO, this, &CommonSystem::setCommonRewardInfo);
  events->AddListener(Common::COMMONMORETIPS_SETINFO, this, &CommonSystem::setCommonMoreTipsInfo);
  events->AddListener(Common::COMMONMORETITLECONTENT_SETINFO, this, &CommonSystem::setTitleContent);
}

void CommonSystem::setCommonTipsInfo(const CommonRewardData& data, Node* beside) {
  const itemConfig* item = ItemconfigManager::inst()->GetConfig(data.rewardId);
  switch (data.itemType) {
    case CommonRewardData::kDrawing:
      return Trigger(GameEventType::SHOWUI_EQUIPINFOUIBYDRAWINGID, data.rewardId);
    case CommonRewardData::kDrawingItem:
      // The event takes a drawing's id, which the item holds in its effect; without an item row
      // rewardId is passed as it is.
      return Trigger(GameEventType::SHOWUI_EQUIPINFOUIBYDRAWINGID, item ? item->effect : data.rewardId);
    case CommonRewardData::kEquip:
      return Open(GameEventType::SHOWUI_EQUIPITEMUI, "", data.rewardId,
                  std::vector<std::shared_ptr<EquipItem>>());
  }
  // The callback holds its own copy of the data, so it does not depend on the caller's reference.
  commonTips = GUIManager::OpenView<CommonTipsView>([data, beside = Ref<Node>(beside)](CommonTipsView* view) {
    beside ? view->showIntroducePanel(data, beside) : view->hide();
  });
}

// What is still being read does not give way: the others have their turn after it.
void CommonSystem::setCommonRewardInfo(const std::vector<CommonRewardData>& rewardList) {
  // Opening the view again would replace rewards_ and flown_ in the middle of a flight, so the
  // list is announced as a pop-up of its own.
  if (GUIManager::Shown<CommonGetRewardView>())
    return AnnouncePopUp(std::make_shared<Award_AboutCommon>(rewardList));
  commonRewardView = GUIManager::OpenView<CommonGetRewardView>(
      [rewardList](CommonGetRewardView* view) { view->setRewardInfo(rewardList); });
}

void CommonSystem::setCommonMoreTipsInfo(const std::vector<CommonRewardData>& allList, Node* beside) {
  commonMoreTipsView = GUIManager::OpenView<CommonMoreTipsView>(
      [allList, beside = Ref<Node>(beside)](CommonMoreTipsView* view) {
        beside ? view->showIntroducePanel(allList, beside) : view->hide();
      });
}

void CommonSystem::setTitleContent(const std::string& title, const std::string& content, Node* beside) {
  // Kept in commonTips as well, since this is the same view that setCommonTipsInfo opens.
  commonTips = GUIManager::OpenView<CommonTipsView>([=, beside = Ref<Node>(beside)](CommonTipsView* view) {
    beside ? view->showTitleContent(title, content, beside) : view->hide();
  });
}

}  // namespace game
