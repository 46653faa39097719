#pragma once
#include "client/ui/GUIIcon.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// A place in a ranking: a medal for the first three, else its number. Its layout is theme/RankPlace.
struct RankPlace : Holder {
  Ref<GUIIcon> rankIcon;
  Ref<Text> rankTx;

  void Show(int rank) {
    constexpr int kMedals = 3;
    rankIcon->GetNode()->SetActive(rank <= kMedals);
    if (rank <= kMedals) rankIcon->SetSprite("cityBuilding_atlas", Concat("jiaju_paiming", rank));
    rankTx->text = rank <= kMedals ? "" : ToText(rank);
  }
};

}  // namespace game
