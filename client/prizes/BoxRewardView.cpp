/*
 * Shows what a treasure box gave, first one prize at a time and then as a list. setData clears the
 * old run and hands PopUp and MoveCamera to the scene's opening animation. From there PopUp,
 * setSinglePopupAwardAnim, Leave and Next follow one another in a ring, with index as the place in
 * items, until the prizes run out and AnimComplete fills the slots. isListed_ marks that change;
 * the tap on nextBtn, the bound steps and onHide all look at it.
 */
#include "client/prizes/BoxRewardView.h"

#include "client/config/EquipConfig.h"
#include "client/config/GameFacts.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/prizes/OpenBoxView.h"
#include "client/prizes/TBoxManager.h"
#include "client/stores/PrizesToCome.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Rewards.h"
#include "client/ui/Sounds.h"
#include "engine/render/Camera.h"

namespace game {
namespace {

using BoxEvents = GameEventType::TreasureBoxEvent;

enum Rarity { kCommon = 1, kRare, kOwnDrawing };

constexpr int kPrizeSound = 100;

// For a common prize the words stay as they were and the second colour is set, so both callers
// switch a node off when the rarity is kCommon.
void ShowRarity(Text* text, int rarity) {
  if (rarity == kOwnDrawing) text->text = LocalText("专属图纸");
  if (rarity == kRare) text->text = LocalText("稀有");
  text->color = GUIHelper::GetColorByColorHex(rarity == kOwnDrawing ? "#ffc12c" : "#f77dff");
}

// The drawing that an item teaches; 0 for others.
int DrawingOf(const OneRewardItem& item) {
  // An item without a row counts as no drawing, and the 0 lets the caller drop it with a plain if.
  const itemConfig* row = ItemconfigManager::inst()->GetConfig(item.itemId);
  return row && row->type == int(ItemType::EquipmentDrawing) ? row->effect : 0;
}

// Behind rare things lies the colour of their quality.
int QualityOf(const OneRewardItem& item) {
  // Equipment has its quality in a table of its own, other items use property. A missing row gives
  // 1, and so does a property of 0.
  if (item.itemType == int(ItemType::Equip)) {
    const EquipConfig* equip = EquipConfigManager::inst()->GetEquipInfoConfig(item.itemId);
    return equip ? equip->equipQualityConfig->quality : 1;
  }
  const itemConfig* row = ItemconfigManager::inst()->GetConfig(item.itemId);
  return row ? std::max(1, row->property) : 1;
}

}  // namespace

// ---- BoxRewardItem

void BoxRewardItem::Awake() {
  // commonData is read at the tap, so a slot that is filled again shows its latest prize.
  selfBtn->clicked.Add(this, [this] {
    Trigger(GameEventType::CommonEvent::COMMONTIPS_SETINFO, commonData, selfBtn->GetNode());
  });
}

void BoxRewardItem::setData(const OneRewardItem& item, int, bool isVip) {
  data = item;
  commonData = item;
  RewardLooks looks = LooksOf(commonData);
  icon->SetSprite(looks.atlas, looks.icon, looks.outline);
  nameText->text = looks.name;
  tuzhidiImg->SetActive(item.itemType == int(ItemType::EquipmentDrawing));
  // Quality 2 takes the background of the item's own quality, 1 takes lottery background 0 and 3
  // takes background 2. A number above 3 leaves the background as it was.
  if (item.quality == kRare)
    bgIcon->SetSprite(StaticConstants::commonAtlas, StaticConstants::GetItemBgIcon.Of(QualityOf(item)));
  else if (item.quality <= kOwnDrawing)
    bgIcon->SetSprite(StaticConstants::commonAtlas,
                      StaticConstants::GetLotteryBgIcon[item.quality == kOwnDrawing ? 2 : 0]);
  numText->text = LocalText("x{0}", {Grouped(item.count)});
  rarityText->GetNode()->SetActive(item.quality > kCommon);
  ShowRarity(rarityText, item.quality);
  huangguanImg->SetActive(isVip);
}

// The wait is bound to the slot itself, so clearData can end it together with the scaling. Slot 0
// waits 0.1 s here and slot 3 waits 0.4 s; until then the scale of 0 from clearData keeps the slot
// out of sight.
void BoxRewardItem::setAnimation(int index) {
  Tween::Wait(this, 0.1f * float(index) + 0.1f).OnEnd(this, [this] {
    Tween::Scale(bgTrans, 1, 0.25f).From(1.5);
  });
}

void BoxRewardItem::clearData() {
  // Both tweens are stopped before the scale is set, or a running one would write over the 0.
  Tween::Kill(this);
  Tween::Kill(bgTrans);
  bgTrans->SetScale(0);
}

// ---- TreasureBoxCompleteView

void TreasureBoxCompleteView::onInit() {
  contentPane->collectBtn->clicked.Add(this, [this] { Collect(); });
  // Who has seen a prize need not wait for the next one.
  contentPane->nextBtn->clicked.Add(this, [this] {
    // Between two prizes popupRect is off, so a tap at that moment cannot skip one that has not
    // been seen.
    if (!isListed_ && contentPane->popupRect->ActiveSelf()) Next();
  });
  // A turned screen has its own place to look from.
  EventController::inst()->AddListener(BoxEvents::SETTBOXCAMERA, contentPane, [this] {
    if (isNear_) MoveCamera();
  });
}

void TreasureBoxCompleteView::setData(int boxId, const std::vector<OneRewardItem>& prizes) {
  TreasureBoxCompleteCom& pane = *contentPane;
  boxGroupId = boxId;
  items = prizes;
  index = 0;
  isListed_ = isNear_ = false;
  equipDrawingIdList.clear();
  if (const itemConfig* row = ItemconfigManager::inst()->GetConfig(boxId))
    pane.boxIcon->SetSprite(row->atlas, row->icon);
  pane.completeObj->SetActive(false);
  pane.popupRect->SetActive(false);
  pane.effectObj->SetActive(false);
  // The window below stands back until onHide calls StandBack(false).
  if (auto* below = GUIManager::Shown<OpenTreasureBoxUIView>()) below->StandBack(true);
  TBoxManager* scene = TBoxManager::inst();
  // Without a scene, a model or prizes there is nothing to play, so the list comes at once.
  if (!scene || !scene->HasModel() || items.empty()) return AnimComplete();
  // They end with this layout, and count only while the prizes are not listed.
  auto during = [&](auto step) {
    return engine::Bind(contentPane, [this, step] {
      if (isShowing && !isListed_) (this->*step)();
    });
  };
  scene->playOpenAnim(during(&TreasureBoxCompleteView::PopUp), during(&TreasureBoxCompleteView::MoveCamera));
}

void TreasureBoxCompleteView::MoveCamera() {
  Camera* camera = Camera::Main();
  if (!camera) return;
  // Set only once a camera is found. From then on SETTBOXCAMERA moves the camera again, until
  // AnimComplete clears the flag.
  isNear_ = true;
  bool isLandscape = FGUI::inst()->isLandscape;
  Node* node = camera->GetNode();
  Tween::Move(node, {kKeep, isLandscape ? 13.41f : 18.65f, kKeep}, 0.3f);
  Tween::Value(camera, camera->size, isLandscape ? 3 : 8.3f, 0.3f,
               [camera](float size) { camera->size = size; });
}

// ---- One after another

void TreasureBoxCompleteView::PopUp() {
  // The way out of the ring: with three prizes, index 3 leads to the list.
  if (index >= int(items.size())) return AnimComplete();
  const OneRewardItem& item = items[size_t(index)];
  setSinglePopupAwardAnim(item.itemId, item.quality, item.itemType);
}

void TreasureBoxCompleteView::setSinglePopupAwardAnim(int itemId, int rarity, int itemType) {
  TreasureBoxCompleteCom& pane = *contentPane;
  PlaySound(kPrizeSound);
  // The count is 1 here whatever the prize holds; the real count appears in the list.
  CommonRewardData prize{itemId, 1, rarity, itemType};
  RewardLooks looks = LooksOf(prize);
  const EquipDrawingsConfig* drawing = DrawingBehind(prize);
  pane.popupNameText->text =
      itemType == CommonRewardData::kEquip && drawing ? LocalText(drawing->name) : ItemName(prize);
  if (drawing)
    pane.popupObj->SetSpriteURL(drawing->big_icon, looks.outline, true);
  else if (!looks.icon.empty())
    pane.popupObj->SetSprite(looks.atlas, looks.icon);
  pane.tipsObj->GetNode()->SetActive(rarity > kCommon);
  ShowRarity(pane.tipsText, rarity);

  constexpr float kRises = 0.2f, kGrows = 0.3f;
  Node *place = pane.popupRect, *picture = pane.popupObj->GetNode(), *effect = pane.effectObj;
  // Off until the scaling starts and OnStart turns it on, so the picture is not seen before it
  // begins to grow.
  place->SetActive(false);
  Tween::Wait(effect, 0.05f).OnEnd(effect, [effect] { effect->SetActive(true); });
  Tween::MoveBox(place, {0, FGUI::inst()->isLandscape ? 200.0f : 222.0f}, kRises).From(Vec2{0, -204});
  // Growing takes 0.3 s and the rise 0.2 s, so the prize has arrived when Leave is called. With
  // the 0.55 s wait and the 0.2 s fade there, a prize that nobody skips takes about 1.05 s.
  Tween::Scale(picture, 1, kGrows)
      .From(0.0)
      .Ease(Ease::kOutBack)
      .OnStart(place,
               [place] {
                 place->SetActive(true);
                 if (TBoxManager* scene = TBoxManager::inst()) scene->playAnim("shake", {});
               })
      .OnEnd(contentPane, [this] { Leave(); });
}

void TreasureBoxCompleteView::Leave() {
  constexpr float kSeen = 0.35f, kFadesAfter = 0.2f, kFades = 0.2f;
  auto* all = contentPane->popupRect->GetOrAdd<CanvasGroup>();
  Tween::Fade(all, 0, kFades).Delay(kSeen + kFadesAfter).OnEnd(contentPane, [this] { Next(); });
}

// Reached from the end of the fade, from a tap and from onHide, so it may find tweens half done.
// They are killed before alpha goes back to 1; a fade still running would pull it down again and
// call Next a second time.
void TreasureBoxCompleteView::Next() {
  Node *place = contentPane->popupRect, *effect = contentPane->effectObj;
  auto* all = place->GetOrAdd<CanvasGroup>();
  Tween::Kill(all);
  for (Node* moving : {place, effect, contentPane->popupObj->GetNode()}) Tween::Kill(moving);
  all->SetAlpha(1);
  place->SetActive(false);
  effect->SetActive(false);
  ++index;
  PopUp();
}

// ---- All together

void TreasureBoxCompleteView::AnimComplete() {
  TreasureBoxCompleteCom& pane = *contentPane;
  // Set first, so that opening steps still due from the scene do nothing.
  isListed_ = true;
  // Cleared before the event at the end, so this window's own listener does not move the camera
  // close again.
  isNear_ = false;
  pane.popupRect->SetActive(false);
  pane.effectObj->SetActive(false);
  if (TBoxManager* scene = TBoxManager::inst()) {
    scene->CloseEffect();
    scene->setCurFalse();
  }
  pane.completeObj->SetActive(true);
  equipDrawingIdList.clear();
  for (size_t i = 0; i < pane.allReward.size(); ++i) {
    BoxRewardItem* slot = pane.allReward[i];
    slot->GetNode()->SetActive(i < items.size());
    if (i >= items.size()) continue;
    // Ends an earlier pop and keeps the slot out of sight until its turn.
    slot->clearData();
    slot->setData(items[i], int(i), false);
    constexpr float kWaits = 0.2f;
    // This wait comes on top of the one in setAnimation: slot 3 pops after 0.2 + 0.4 = 0.6 s.
    Tween::Wait(slot, kWaits).OnEnd(slot, [slot, i] { slot->setAnimation(int(i)); });
  }
  // Runs over the prizes and not the slots, so a drawing is noted even if it has no slot. The same
  // drawing won twice is noted twice.
  for (const OneRewardItem& item : items)
    if (int drawing = DrawingOf(item)) equipDrawingIdList.push_back(drawing);
  if (gameFacts.state() == kGameState::TBox) Trigger(BoxEvents::SETTBOXCAMERA);
}

void TreasureBoxCompleteView::Collect() {
  // The icons take off before hide, while the list is still up. Prizes and slots may differ in
  // number, so the smaller one is the limit.
  for (size_t i = 0; i < std::min(items.size(), contentPane->allReward.size()); ++i)
    FlyFrom(contentPane->allReward[i]->icon->GetNode(), items[i].itemId);
  PrizesToCome::Collect(PrizesToCome::kBoxes);
  hide();
  // The list is emptied as it is taken, so a second call would announce nothing.
  for (int drawing : std::exchange(equipDrawingIdList, {}))
    AnnouncePopUp(std::make_shared<queueItem>(ReceiveInfoUIType::ActivateDrawing, "", drawing, 0, 1));
}

void TreasureBoxCompleteView::onHide() {
  // Closed while prizes still come out: index jumps to the end, so Next stops the tweens and PopUp
  // goes on to AnimComplete. With three prizes index becomes 3, then 4.
  if (!isListed_) {
    index = int(items.size());
    Next();  // no other prize comes out
  }
  // Has to follow AnimComplete, which may just have started the slots' waits; this ends them.
  for (auto& slot : contentPane->allReward) slot->clearData();
  contentPane->completeObj->SetActive(false);
  // Collect has done this already, but the window can also close without that button.
  PrizesToCome::Collect(PrizesToCome::kBoxes);
  if (std::ranges::count(items, int(ItemType::Equip), &OneRewardItem::itemType))
    Trigger(GameEventType::BagEvent::Bag_inventory_numChg);
  if (auto* below = GUIManager::Shown<OpenTreasureBoxUIView>()) {
    below->StandBack(false);
    below->OpenTreasureBoxPanel();
  }
}

}  // namespace game
