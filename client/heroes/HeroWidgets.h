#pragma once
#include "client/figures/FigureStand.h"
#include "client/stores/HeroOffers.h"
#include "client/stores/RoleHeroData.h"
#include "client/ui/EquipFacts.h"
#include "client/ui/ViewParts.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

// What the windows of the heroes share.
namespace game {

// Who somebody is at a glance: his head on the colour of his rarity, his profession and his aptitude. Its layout is
// heroes/Face.
struct HeroFace : Holder {
  Ref<GUIIcon> heroBgIcon, typeBgIcon, typeIcon, intelligenceIcon;
  Ref<FigureStand> headStand;
  Ref<Text> intelligenceText;

  void Show(const RoleHeroData& hero);
  void Show(const RoleRecruitData& recruit);
  void Show(const HeroExchangeInfoData& offer);
  void Show(const HeroProfessionConfigData* profession, int aptitude, const CharacterManager::Looks& looks);
  // Without the head.
  void ShowFrame(const HeroProfessionConfigData* profession, int aptitude);
};

// How often he has changed his profession, and how often he still can. Its layout is heroes/Stars.
struct HeroStars : Holder {
  std::vector<Ref<GUIIcon>> allStars;

  void Show(const RoleHeroData& hero);
};

// One skill; a tap tells about it, unless it is a tab. Its layouts are heroes/Skill and heroes/SkillTab.
class RoleSkillItemUI : public Holder {
  SCRIPTED
 public:
  Ref<GUIIcon> icon;
  Ref<Control> selfBtn;

  virtual void setData(const HeroSkillShowConfig* skillData);
  virtual void clearData() { setData(nullptr); }
  void Awake() override;

 private:
  const HeroSkillShowConfig* data = nullptr;
};

void ShowSkills(const std::vector<Ref<RoleSkillItemUI>>& cells, const RoleHeroData& hero);
// A text, and below it another one, unless that only repeats it.
std::string WithMore(const std::string& text, const std::string& more);
// In the colour of its rarity.
std::string ColouredByRarity(const std::string& text, int rarity);
// The profession's picture on the colour of its type.
void ShowProfession(GUIIcon* background, GUIIcon* icon, const HeroProfessionConfigData* profession);
// A picture of the heroes' own sheet.
void SetHeroSprite(GUIIcon* icon, const std::string& name);
// How long he still rests or is away.
void CountState(CountdownText* text, const RoleHeroData& hero);
// What healing all who rest takes: one of the meals that the player has, or gems.
void ShowHealAll(Text* meals, Text* gems);
// The power of a hero or a party, and what waits for them.
struct Standing {
  int power, wanted;
};
// Colours his power; his face shows the worse of both.
void ShowMood(GUIIcon* face, Text* power, const Standing& hero, const Standing& party);
inline constexpr Color kWeakColor{1, 0x4A / 255.0f, 0x4A / 255.0f, 1};
constexpr int kBareHands = 999999;  // the row of their movements
// How he moves with what he holds; null for a weapon that nobody knows.
const EquipAction* ActionOf(const RoleHeroData& hero);

}  // namespace game
