#pragma once
#include "client/config/EquipConfig.h"
#include "client/ui/GUIIcon.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// A kind of equipment by its sign; nothing for one that does not exist.
void ShowKind(GUIIcon* icon, int subType);
std::string KindName(int subType);
// What a piece made by it is: "Tier 2 Blades".
std::string TierAndKind(const EquipDrawingsConfig& drawing);
void ShowKinds(const std::vector<Ref<GUIIcon>>& icons, const std::vector<int>& subTypes);

// The colour in which things of a quality are written, and a text in it.
Color QualityColor(int quality);
std::string InQualityColor(const std::string& text, int quality);

// Of what kind a thing is: a small sign in a corner of its card, away from the picture. Its layout is theme/KindSign.
struct KindSign : Holder {
  Ref<GUIIcon> icon;

  // A kind of equipment, in the colour of the piece's quality; nothing for one that does not exist.
  void Show(int subType, int quality = 1);
  void ShowSprite(const std::string& atlas, const std::string& sprite);
};

// The frame of the two best qualities, around the picture that the node lies in; nothing for the others.
void ShowQualityFrame(Node* frame, int quality);

struct EquipPropertyRow : Holder {
  Ref<Text> valText;
  std::string title;  // what the value is of, where there is room to say it
};

// Only what the piece gives. Their layout is theme/Stats.
void ShowStats(const std::vector<Ref<EquipPropertyRow>>& rows, const EquipConfig& piece);

// How often a piece of that quality breaks when its hero falls, in per cent.
std::string BreakChance(int quality);

// What a piece of equipment is worth, gives to who wears it, and who that can be. Its layout is theme/EquipFacts.
struct EquipFacts : Holder {
  Ref<Text> priceText, levelText, tx_canWearFloorLv;
  std::vector<Ref<EquipPropertyRow>> allProperty;
  Ref<Button> canWearHeroBtn;  // explains the signs beside it
  std::vector<Ref<GUIIcon>> canWearHeroProfessionIcons;

  void Show(const EquipConfig& piece, int price);
  void Awake() override;

 private:
  int subType_ = 0;
};

}  // namespace game
