/*
 * Lets the player clean one piece of furniture by tapping it. The constructor darkens the shop and
 * the menus, brings the piece forward and lays a collider over it; each tap that counts then plays
 * dust, moves the bar, clears cobwebs and squashes the piece. When the squash of the last tap
 * ends, the callback is called. The destructor takes back the dark, the tints and the sorting, so
 * the effect lasts as long as the object.
 */
#include "client/guide/Cleaning.h"

#include "client/core/GameLayer.h"
#include "client/core/InputEventListener.h"
#include "client/core/SpiderWeb.h"
#include "client/shop/IndoorMap.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Sounds.h"
#include "client/ui/ViewPrefabName.h"
#include "engine/scene/Collider.h"

namespace game {
namespace {

constexpr const char* kForward = "Actors_PickUp";
constexpr int kAbove = 200000;  // all pieces

}  // namespace

void GuideDust::PlayDust() {
  for (auto& effect : {vfx1, vfx2, vfx3}) effect->Restart();
}

void GuideDust::setDustPos(int curFurnUid) {
  constexpr int kShelf = 70001, kBin = 90001;
  auto place = [&](Vec3 first, Vec3 second, Vec3 third) {
    vfx1->GetNode()->SetPosition(first);
    vfx2->GetNode()->SetPosition(second);
    vfx3->GetNode()->SetPosition(third);
  };
  if (curFurnUid == kBin) place({0.9f, -0.02f, 0}, {1.3f, -0.05f, 0}, {1, 0.05f, 0});
  if (curFurnUid == kShelf) place({1.2f, 0.01f, 0}, {1.4f, 0.12f, 0}, {1.1f, 0.03f, 0});
}

// The camera knows it by this name.
void GuideAttacher::Awake() { GetNode()->SetName("我是修复进度条"); }

void GuideAttacher::setSchedule(float curSchedule, float max) {
  // Three of four taps fill 0.75. A max of zero counts as full instead of being divided by.
  pb_content->fill = max > 0 ? std::min(curSchedule / max, 1.0f) : 1;
}

Cleaning::Cleaning(Furniture* piece, int taps, const std::function<void()>& over)
    : piece_(piece), taps_(taps), over_(over) {
  IndoorMap* map = IndoorMap::inst();
  map->indoorMask->SetActive(true);
  dark_ = map->indoorMask->Find("dark");
  if (dark_) dark_->SetActive(true);
  Sort(true);
  // Before the mask, which takes every finger.
  Node* picture = piece->renderObjs.empty() ? piece->GetNode() : piece->renderObjs[0]->GetNode();
  // A piece without render objects gets an area of 2 by 2 around the point 0, 1 of its own node.
  Rect area = piece->renderObjs.empty() ? Rect{-1, 0, 2, 2} : piece->renderObjs[0]->Area();
  constexpr float kBefore = 10;
  Vec3 middle = picture->ToWorld().Point(Vec3(area.Center()));
  touched_ = Node::Create("cleaned", map->GetNode());
  touched_->SetWorldPosition({middle.x, middle.y, map->indoorMask->WorldPosition().z - kBefore});
  touched_->SetLayer(kTopLayer);
  touched_->Add<Collider>()->area = {-area.w / 2, -area.h / 2, area.w, area.h};
  touched_->Add<InputEventListener>()->OnClick = [this](Vec2) { Tap(); };
  dust_ = BuildScene("shop/Dust", touched_)->Get<GuideDust>();
  SetSorting(dust_->GetNode(), kForward, kAbove);
  // All of it flies from the middle of the piece.
  dust_->setDustPos(piece->uid);
  // Moving the parent back by a third of the sum puts the mean of the three at its origin. For uid
  // 90001 the x values 0.9, 1.3 and 1 make 3.2, so it moves by about -1.07. The parts must have
  // their places by now.
  Vec3 sum = dust_->vfx1->GetNode()->Position() + dust_->vfx2->GetNode()->Position() +
             dust_->vfx3->GetNode()->Position();
  dust_->GetNode()->SetPosition(sum * (-1 / 3.0f));
  DimMenus();
}

Cleaning::~Cleaning() {
  if (dark_) dark_->SetActive(false);
  for (auto& tint : dimmed_)
    if (tint) tint->SetColor({});
  // The dust hangs below this node and goes with it; the bar hangs from the piece and needs a call
  // of its own.
  if (touched_) touched_->Destroy();
  if (bar_) bar_->GetNode()->Destroy();
  if (piece_) Sort(false);
}

void Cleaning::DimMenus() {
  constexpr Color kDim{0.42f, 0.38f, 0.44f, 1};
  // The list is built anew at each call, while GetOrAdd keeps a window from getting a second tint.
  dimmed_.clear();
  for (const char* id : {ViewPrefabName::MainUI, ViewPrefabName::TopPlayerInfoPanel}) {
    uiWindow* window = GUIManager::GetWindowByViewId(id);
    if (!window || !window->GetRootTf()) continue;
    dimmed_.push_back(window->GetRootTf()->GetOrAdd<Tint>());
    dimmed_.back()->SetColor(kDim);
  }
}

void Cleaning::Sort(bool isForward) {
  piece_->isPickUp = isForward;
  piece_->UpdatePickUpSortingLayer();
  for (auto& part : piece_->subRenderObjs)
    if (part) part->SetSortingLayer(isForward ? kForward : "map_Actor");
  piece_->updateSortingOrder();
}

void Cleaning::Tap() {
  constexpr int kSweep = 64;
  constexpr float kSquash = 0.1f;
  // A tap after the last would kill the squash whose end calls over_.
  if (!piece_ || done_ >= taps_) return;
  ++done_;
  PlaySound(kSweep);
  dust_->PlayDust();
  if (!bar_)
    if (Node* bar = BuildLayout("shop/CleaningBar", piece_->PopUIRoot)) bar_ = bar->Get<GuideAttacher>();
  if (bar_) bar_->setSchedule(float(done_), float(taps_));
  for (SpiderWeb* web : piece_->GetNode()->GetAll<SpiderWeb>(true)) web->setSpiderClear(done_);
  Node* body = piece_->furnitureGOParent;
  // A quick tap can come in the middle of a squash; the next one has to start from full size.
  Tween::Kill(body);
  body->SetScale(1);
  Tween::Scale(body, Vec3{1, 0.9f, 1}, kSquash).Loops(2, true).OnEnd(this, [this] {
    if (done_ < taps_) return;
    // The copy outlives this object; over_ itself would be destroyed in the middle of its own
    // call.
    auto over = over_;  // which ends this
    over();
  });
}

}  // namespace game
