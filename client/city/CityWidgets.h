#pragma once
#include "client/stores/CityBuildingData.h"
#include "client/ui/GUIIcon.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

// What the windows about the town have in common.
namespace game {

// A building as it stands in the town, with what its levels have built on. The schools show the lab that they are part
// of. Its layout is city/Picture.
struct BuildingPicture : Holder {
  Ref<Image> building, more, most;
  void Show(const CityBuildingData& data);
};

// What a building gives, and what it will or did give. Its layout is city/Gain.
struct BuildingGain : Holder {
  Ref<GUIIcon> icon;
  Ref<Text> captionTx, oldValueTx, newValueTx;
  Ref<Node> arrow;

  // From this level to the next one.
  void ShowNext(const CityBuildingData& data);
  // From the level before to this one.
  void ShowLast(const CityBuildingData& data);

 private:
  void Show(const CityBuildingData& data, int iconLevel, bool isNext, const std::string& before,
            const std::string& after);
};

// What a building gives on its level, or with `isLastLv` on the one before. A guild does something else for everybody:
// this is what it does for whom the row `about` is about.
std::string GainText(const CityBuildingData& data, const BuildingUpgradeConfig* about, bool isLastLv);
// What the next level gives.
std::string NextEffectText(const CityBuildingData& data);

}  // namespace game
