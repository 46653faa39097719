/*
 * Sends people along a street in lanes, each moved by a routine of its own. Watch first puts some
 * partway along and then, after random pauses, lets one more into a lane with room at its
 * entrance. Through last_ and gone_ a walker tells FreeLane and the one behind him who is ahead
 * and how far he has come.
 */
#include "client/figures/StreetWalkers.h"

#include "client/config/Pick.h"
#include "client/figures/FigureStand.h"
#include "engine/base/Clock.h"
#include "engine/ui/Widget.h"

namespace game {

static constexpr float kGap = 110;  // between two people in one lane

void StreetWalkers::Start() { Run(Watch()); }

Routine StreetWalkers::Watch() {
  co_await Seconds(0.1f);
  // The street is seen before the game reads its tables.
  if (auto* dresses = dressconfigManager::inst(); dresses->GetAllConfig().empty()) dresses->InitCSVConfig();
  // Three people start at 0.2, 0.45 and 0.7 of the way; the last lane stays free for the first
  // newcomer.
  for (int lane = 0; lane < kLanes - 1; ++lane) Run(Walk(lane, 0.2f + 0.25f * float(lane)));
  for (;;) {
    co_await Seconds(RandomBetween(pause, 2 * pause));
    if (int lane = FreeLane(); lane >= 0) Run(Walk(lane, 0));
  }
}

int StreetWalkers::FreeLane() {
  std::vector<int> free;
  // A lane is free when its last person is gone or more than 220 units along.
  for (int lane = 0; lane < kLanes; ++lane)
    if (!last_[lane] || gone_[lane] > 2 * kGap) free.push_back(lane);
  return free.empty() ? -1 : ListExstensions::GetRandomElement(free);
}

Routine StreetWalkers::Walk(int lane, float part) {
  Node* node = Node::CreateBox("walker", GetNode());
  Ref<FigureStand> person = node->Add<FigureStand>();
  node->SetScale(scale);
  person->Show(CharacterManager::inst()->RandomLooks());
  bool toLeft = lane % 2;
  person->SetMirrored(!toLeft);
  person->Play("walk");

  // The window may be wider than the node.
  Node* window = GetNode();
  while (window->Parent() && window->Parent()->GetBox()) window = window->Parent();
  Rect seen = AreaIn(GetNode(), window);
  constexpr float kBeyond = 90;
  float way = seen.w + 2 * kBeyond, y = GetNode()->GetBox()->Area().h * float(lane) / (kLanes - 1);
  // At a speed of 150 the lanes run from 127.5 to 172.5.
  float pace = speed * (0.85f + 0.1f * float(lane));
  float start = toLeft ? seen.Right() + kBeyond : seen.x - kBeyond, side = toLeft ? -1 : 1;
  bool stops = part == 0 && RandomBelow(3) == 0;
  // The factor side turns a position into a distance walked in either direction: from 490
  // leftwards to 90 is 400.
  float place = side * (stop + RandomBetween(-120, 120) - start);  // from where he comes in

  // Those farther up the street walk behind the others.
  int index = 0;
  for (Node* other : GetNode()->Children()) index += other != node && other->Position().y > y;
  node->SetIndex(index);

  Ref<Node> ahead = std::exchange(last_[lane], node);
  float gone = part * way;
  bool isWaiting = false;
  while (gone < way) {
    if (stops && gone >= place) {
      stops = false;
      person->Play(RandomBelow(2) ? "admire" : "look_around");
      co_await Seconds(RandomBetween(3, 6));
      // The person may have been destroyed during the wait, so this is tested after each one.
      if (!person) co_return;
      person->Play("walk");
    }
    float x = start + side * gone;
    node->SetPosition({x, y});
    // Once somebody has followed into the lane, the entry belongs to him.
    if (last_[lane] == node) gone_[lane] = gone;
    co_await NextFrame();
    if (!person) co_return;
    bool isBlocked = ahead && side * (ahead->Position().x - x) < kGap;
    if (std::exchange(isWaiting, isBlocked) != isBlocked) person->Play(isBlocked ? "idle" : "walk");
    if (!isBlocked) gone += pace * Clock::Delta();
  }
  node->Destroy();
}

}  // namespace game
