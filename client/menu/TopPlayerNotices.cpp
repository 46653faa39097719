// What slides in below the top bar.
#include "client/config/GameFacts.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/menu/MenuUIView.h"
#include "client/menu/TopPlayerInfoView.h"
#include "client/stores/GlobalBuffDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/MoneyBoxDataProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/EquipFacts.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIManager.h"
#include "client/ui/PassingSign.h"
#include "client/ui/ViewParts.h"
#include "client/ui/ViewPrefabName.h"

namespace game {

// The same red that FullText writes as ff2828: hex 28 is 40, and 40 / 255 is about 0.16. Change
// both together, or the furniture count and the notices differ.
static constexpr Color kFullColor{1, 0.16f, 0.16f, 1};
// The step from one notice to the next. PlaceNotices stacks by it and PlaceAllNotices reckons the
// height of the stack from it, so both must use the same one.
static constexpr float kNoticeRow = 88;

static std::string FullText() { return Concat("<color=#ff2828>", LocalText("已满"), "</color>"); }

// True for the windows that are listed, which leave the space under the bar free. A new window
// without a title there has to be added to the list.
bool TopPlayerInfoView::HasRoomBelow() {
  constexpr std::string_view kBeside[] = {"",
                                          ViewPrefabName::MainUI,
                                          ViewPrefabName::CityUI,
                                          ViewPrefabName::ShopDesignUI,
                                          ViewPrefabName::FurnitureSelectionUI,
                                          ViewPrefabName::CustomizeSelectionUI};
  return std::ranges::find(kBeside, GUIManager::GetCurrWindowViewID()) != std::end(kBeside);
}

// Below the number of furniture, and below the name of a window.
void TopPlayerInfoView::PlaceAllNotices() {
  constexpr float kItsRow = 66;
  // Rows beyond the first: three notices give 88 * 2 = 176. Without the max, an empty list would
  // wrap around in the unsigned subtraction and give a huge height.
  float more = kNoticeRow * float(std::max<size_t>(workerAniItems.size(), 1) - 1);
  Node *all = contentPane->expAniTf, *first = contentPane->inventoryAni->GetNode();
  Box& box = *all->GetBox();
  bool isCounting = contentPane->mapCountLimit->GetNode()->ActiveSelf();
  // Starts again from the layout's height before anything is measured. This runs on each frame
  // while notices are seen, so moving on from the last position would push them further down each
  // time.
  box.SetPosition({box.Position().x, noticesY_ - (isCounting ? kItsRow : 0)});
  Rect place = AreaIn(all->Parent(), all), row = AreaIn(all->Parent(), first);
  // The area handed over is the first row made longer downwards by the other rows, as y grows
  // upwards here. The result is how far the whole stack must go down, and is 0 where nothing is in
  // its way.
  float down = DownFromTitle(all->Parent(), {place.x, row.y - more, place.w, row.h + more});
  box.SetPosition(box.Position() - Vec2{0, down});
}

// A window that has just opened still moves.
void TopPlayerInfoView::ViewUpdate() {
  // With nothing to be seen the measuring is left out. The bag's notice is asked for separately,
  // as it is not among workerAniItems.
  if (!workerAniItems.empty() || contentPane->inventoryAni->GetNode()->ActiveSelf()) PlaceAllNotices();
}

// Puts notice i at -88 * i, so the third stands at -176, and leaves x alone. It moves the parent
// node, because the notice itself slides within that. The old movement is killed first, or two
// would pull at the same place.
void TopPlayerInfoView::PlaceNotices(float seconds) {
  for (size_t i = 0; i < workerAniItems.size(); ++i) {
    Node* place = workerAniItems[i].second->GetNode()->Parent();
    Tween::Kill(place);
    Tween::MoveBox(place, {kKeep, -kNoticeRow * float(i)}, seconds);
  }
}

// Gives the notice that already has this name, so that repeated news change it instead of piling
// up. Otherwise it takes one from the pool, and copies the layout's only when the pool is empty.
// The caller still has to call SetData.
TopPlayerAniItem* TopPlayerInfoView::Notice(const std::string& name) {
  auto found = std::ranges::find(workerAniItems, name, [](auto& item) { return item.first; });
  if (found != workerAniItems.end()) return found->second;
  TopPlayerAniItem* item = nullptr;
  if (!animItemPool.empty()) {
    item = animItemPool.back();
    animItemPool.pop_back();
  }
  // Each slides in a place of its own, which moves up.
  if (!item)
    item = contentPane->expAniItemPfb->GetNode()
               ->Parent()
               ->Copy(contentPane->expAniTf)
               ->GetAll<TopPlayerAniItem>(true)[0];
  // New ones go to the end, so those already seen keep their rows.
  workerAniItems.emplace_back(name, item);
  item->GetNode()->Parent()->SetActive(true);
  // At once and without sliding: a place from the pool still stands in the row that it had last
  // time.
  PlaceNotices(0);
  // Set anew for each use, since a notice from the pool comes back under another name. When it has
  // gone it returns to the pool, its name becomes free, and those below move up within 0.15
  // seconds.
  item->delAniCallBack = [this, item, name] {
    animItemPool.push_back(item);
    std::erase_if(workerAniItems, [&](auto& one) { return one.first == name; });
    PlaceNotices(0.15f);
  };
  return item;
}

void TopPlayerInfoView::ShowWorkerNotice(int workerId, float share, const std::string& icon,
                                         const std::string& text) {
  // The word before the number keeps the kinds apart: worker 7 can have "worker 7" for experience
  // and "level 7" for a new level side by side.
  Notice(Concat("worker ", workerId))->SetData(share, StaticConstants::roleHeadIconAtlasName, icon, text);
}

void TopPlayerInfoView::WorkerExpChange(const std::vector<WorkerExpData>& changes) {
  for (const WorkerExpData& change : changes) {
    auto worker = RoleDataProxy::inst()->GetWorker(change.id);
    if (!worker || !worker->config) continue;
    // A change of 0 stands for a worker who can learn no more. He gets a full bar and the word for
    // full instead of "+0". A maxExp of 0 fills the bar too, which avoids a division by zero;
    // otherwise 30 of 120 gives 0.25.
    bool isFull = change.changeExp == 0;
    float share = isFull || worker->maxExp <= 0 ? 1 : float(worker->exp) / float(worker->maxExp);
    ShowWorkerNotice(change.id, share, worker->config->icon,
                     isFull ? FullText() : LocalText("+{0} 经验", {Grouped(change.changeExp)}));
  }
}

// ---- News that deserve no window

void TopPlayerInfoView::ShowNews(const std::shared_ptr<PopUIInfoBase>& news,
                                 const std::function<void()>& open) {
  // The news are told apart by their class, except for LookBack, which goes by its type. News that
  // fit no branch, or whose worker, buff or config row is not found, are dropped silently.
  if (auto about = std::dynamic_pointer_cast<Award_AboutWorker>(news)) {
    auto worker = RoleDataProxy::inst()->GetWorker(about->workerId);
    // The level is read from the worker as he is now, not from the news. Two steps in quick
    // succession thus share one notice with the latest level.
    if (worker && worker->config)
      Notice(Concat("level ", about->workerId))
          ->SetData(1, StaticConstants::roleHeadIconAtlasName, worker->config->icon,
                    LocalText("{0}级", {Grouped(worker->level)}));
    return;
  }
  if (news->type == ReceiveInfoUIType::LookBack)
    return ShowDailyNews("icons", "helping_hands", LocalText("联盟近况"), open);
  if (auto about = std::dynamic_pointer_cast<Award_AboutGlobalBuff>(news)) {
    auto buff = GlobalBuffDataProxy::inst()->GetGlobalBuffData(about->buffType);
    if (buff && buff->config)
      ShowDailyNews(buff->config->type_atlas, buff->config->type_icon, LocalText(buff->title_1()), open);
    return;
  }
  auto item = std::dynamic_pointer_cast<queueItem>(news);
  if (!item) return;
  // An itemid other than 0 means an item. Otherwise equipid counts, and it is read in two ways: as
  // the id of a drawing for DrawingUpLv, else as the id of a piece of equipment.
  if (item->itemid) return ShowItemNews(item->itemid, item->count);
  item->type == ReceiveInfoUIType::DrawingUpLv ? ShowStepNews(item->equipid)
                                               : ShowPieceNews(item->equipid, item->count, open);
}

void TopPlayerInfoView::ShowDailyNews(const std::string& atlas, const std::string& icon,
                                      const std::string& text, const std::function<void()>& open) {
  // The text serves as the name, so the same news twice give one notice, and a tap does what the
  // later one asked for.
  TopPlayerAniItem* notice = Notice(text);
  notice->pressed = open;
  notice->SetData(0, atlas, icon, text);
}

void TopPlayerInfoView::ShowItemNews(int itemId, int64_t count) {
  const itemConfig* row = ItemconfigManager::inst()->GetConfig(itemId);
  if (!row) return;
  TopPlayerAniItem* notice = Notice(Concat("item ", itemId));
  // Adds to what the notice has counted: gains of 5 and 3 while it is listed raise the number by 8
  // and do not open a second one.
  notice->count += count;
  notice->SetData(0, row->atlas, row->icon,
                  LocalText("+{0} {1}", {Grouped(notice->count), LocalText(row->name)}));
}

void TopPlayerInfoView::ShowStepNews(int drawingId) {
  const auto* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfg(drawingId);
  auto steps = drawing ? drawing->GetProgressItemInfos() : std::vector<progressItemInfo>();
  int reached = gameFacts.drawingSteps(drawingId).first;
  // Steps count from 1, the vector from 0: step 2 of 5 fills 0.4 of the bar and shows steps[1]. An
  // unknown drawing has no steps and leaves here as well, which is why drawing can be used below
  // without another check.
  if (reached < 1 || reached > int(steps.size())) return;
  Notice(Concat("step ", drawingId))
      ->SetData(float(reached) / float(steps.size()), drawing->atlas, drawing->icon,
                LocalText(steps[reached - 1].dec));
}

void TopPlayerInfoView::ShowPieceNews(int equipId, int64_t count, const std::function<void()>& open) {
  const EquipConfig* equip = EquipConfigManager::inst()->GetEquipInfoConfig(equipId);
  if (!equip || !equip->equipDrawingsConfig) return;
  TopPlayerAniItem* notice = Notice(Concat("piece ", equipId));
  notice->count += count;
  notice->pressed = open;
  std::string text = InQualityColor(equip->name(), equip->equipQualityConfig->quality);
  // A single piece shows just its name in the colour of its quality; the number appears from the
  // second one on.
  if (notice->count > 1) text = LocalText("{0} x{1}", {text, Grouped(notice->count)});
  notice->SetData(0, equip->equipDrawingsConfig->atlas, equip->equipDrawingsConfig->icon, text);
}

// From the middle of the screen, where its window was.
void TopPlayerInfoView::FlyToWorkbench(int drawingId) {
  const auto* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfg(drawingId);
  auto* menu = GUIManager::GetWindow<MenuUIView>();
  // The flight ends at the menu's button, so without an open menu there is nowhere to fly and
  // nothing is shown.
  if (!drawing || !menu || !menu->contentPane) return;
  Node* picture = contentPane->flyDrawingTf->Copy(FGUI::inst()->vfxPlanel);
  picture->GetAll<GUIIcon>(true)[0]->SetSpriteURL(drawing->big_icon);
  auto* flight = picture->GetOrAdd<fly>();
  flight->range = 0;
  flight->tt = menu->contentPane->makeBtn->GetNode();
  // Switched on last, when picture and target are set, so the template's own picture is not seen.
  picture->SetActive(true);
}

float TopPlayerInfoView::ShowRaceLamp(const std::string& text) {
  TopPlayerAniItem* lamp = contentPane->raceLamp;
  // Before RunAcross, which works on this text and gives the seconds for it. They become the
  // lamp's stay, so SetData comes after that.
  lamp->tipsTx->text = text;
  lamp->stay = RunAcross(lamp->tipsTx);
  lamp->SetData(0, "", "", text);
  return lamp->stay;
}

void TopPlayerInfoView::EndRaceLamp() {
  // Can be called at any time: without a pane, or with no lamp lit, nothing happens.
  if (contentPane && contentPane->raceLamp->GetNode()->ActiveSelf()) contentPane->raceLamp->SlideOut();
}

void TopPlayerInfoView::InventoryNumChange() {
  int64_t count = ItemBagProxy::inst()->GetEquipInventory(), limit = ItemBagProxy::inst()->bagCountLimit();
  // A limit of 0 gives an empty bar instead of a division by zero. 45 of 60 gives 0.75 and
  // "45/60".
  contentPane->inventoryAni->SetData(limit > 0 ? float(count) / float(limit) : 0, "", "",
                                     count == limit ? FullText() : Concat(count, "/", limit));
}

void TopPlayerInfoView::showMapCountLimit(bool show) {
  const auto& shop = ShopDataProxy::inst()->shopData;
  if (!contentPane) return;
  bool isSeen = show && shop;
  // Must come before PlaceAllNotices, which looks whether this bar is active and then leaves 66
  // for it.
  contentPane->mapCountLimit->GetNode()->SetActive(isSeen);
  PlaceAllNotices();
  if (!shop) return;
  int count = shop->indoorMapFurniture(), limit = shop->furnitureLimit();
  // At least 1, so that the slider keeps a range when the limit is 0. The numbers are filled in
  // even while the bar is hidden, as long as there is a shop.
  contentPane->mapCountLimit->maximum = float(std::max(1, limit));
  contentPane->mapCountLimit->SetValue(float(count));
  contentPane->mapCountLimitText->text = Concat(count, "/", limit);
  contentPane->mapCountLimitText->color = count < limit ? Color{} : kFullColor;
}

void TopPlayerInfoView::updateMoneyBoxData() {
  auto box = MoneyBoxDataProxy::inst()->moneyBoxData;
  Node* tip = contentPane->moneyBoxTip->GetNode();
  if (!box || box->currState == int(EPiggyBankState::hasNotStarted)) return;
  if (GUIManager::GetCurrWindowViewID() == ViewPrefabName::MoneyBoxUI) return;  // says it itself
  // While the tip is seen, any change refreshes it; otherwise only a full box brings it up. Both
  // start the two seconds anew, so a tip that keeps changing stays until two seconds after the
  // last change.
  if (boxTip_.IsPlaying())
    contentPane->moneyBoxTip->setinfo();
  else if (box->IsFull())
    tip->SetActive(true);
  else
    return;
  boxTip_.Kill();
  boxTip_ = Tween::Wait(contentPane, 2).OnEnd(tip, [tip] { tip->SetActive(false); });
}

}  // namespace game
