/*
 * Lets passers-by cross the street and vanish at its far edge. Start runs Watch, which puts three
 * people partway along and then sends in another after each random wait. Each of them has a Walk
 * routine of its own, which creates the node, moves it frame by frame and destroys it at the end.
 */
#include "client/characters/StreetWalkers.h"

#include "client/characters/FigureStand.h"
#include "client/config/Pick.h"
#include "engine/base/Clock.h"
#include "engine/ui/Widget.h"

namespace game {

// Goes in thousandths of the range with both ends included: Random(3, 6) gives 3, 3.003 and so on
// up to 6.
static float Random(float from, float to) { return from + (to - from) * float(RandomBelow(1001)) / 1000; }

void StreetWalkers::Start() { Run(Watch()); }

Routine StreetWalkers::Watch() {
  co_await Seconds(0.1f);
  // The street is seen before the game reads its tables.
  if (auto* dresses = dressconfigManager::inst(); dresses->GetAllConfig().empty()) dresses->InitCSVConfig();
  for (float part : {0.2f, 0.45f, 0.7f}) Run(Walk(part));
  for (;;) {
    co_await Seconds(Random(pause, 2 * pause));
    Run(Walk(0));
  }
}

Routine StreetWalkers::Walk(float part) {
  Node* node = Node::CreateBox("walker", GetNode());
  Ref<FigureStand> person = node->Add<FigureStand>();
  node->SetScale(scale);
  person->Show(CharacterManager::inst()->RandomLooks());
  bool toLeft = RandomBelow(2);
  person->SetMirrored(!toLeft);
  person->Play("walk");

  // The window may be wider than the node.
  Node* window = GetNode();
  while (window->Parent() && window->Parent()->GetBox()) window = window->Parent();
  Rect seen = AreaIn(GetNode(), window);
  constexpr float kBeyond = 90;
  float from = seen.x - kBeyond, to = seen.Right() + kBeyond;
  if (toLeft) std::swap(from, to);
  float x = Lerp(from, to, part), y = Random(0, depth), pace = speed * Random(0.8f, 1.15f);
  // Whoever starts partway never stops; of those entering at the edge, one in three does.
  bool stops = part == 0 && RandomBelow(3) == 0;
  float place = stop + Random(-120, 120);

  // Those farther up the street walk behind the others.
  int index = 0;
  // Siblings with a greater y come first: beside others at 10 and 70, a walker at 40 gets index 1.
  for (Node* other : GetNode()->Children()) index += other != node && other->Position().y > y;
  node->SetIndex(index);

  while (toLeft ? x > to : x < to) {
    if (stops && (toLeft ? x <= place : x >= place)) {
      stops = false;
      person->Play(RandomBelow(2) ? "admire" : "look_around");
      co_await Seconds(Random(3, 6));
      // The person may be gone after a wait, and node is a plain pointer, so neither is touched
      // before this check.
      if (!person) co_return;
      person->Play("walk");
    }
    node->SetPosition({x, y});
    co_await NextFrame();
    if (!person) co_return;
    x += (toLeft ? -pace : pace) * Clock::Delta();
  }
  node->Destroy();
}

}  // namespace game
