#pragma once
#include "client/config/MakingRules.h"
#include "client/ui/EquipFacts.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

// What the windows of making have in common.
namespace game {

// Whether somebody works here and has learned that much.
bool HasWorker(int id, int level = 0);
std::string NameOfWorker(int id);

// Somebody who has to work on a piece. Its layout is crafting/Worker.
struct needWorker : Holder {
  Ref<GUIIcon> workerIcon;
  Ref<Text> workerLv;
};
// Red are those whom the player doesn't have, or who haven't learned enough; `inFull` says which of both.
void ShowMakers(const std::vector<Ref<needWorker>>& cells, const EquipDrawingsConfig& drawing,
                bool inFull = false);

// How many the player has of what a making needs, and how that looks: a material, another item, or equipment with its
// quality as an outline.
int OwnedOf(const needMaterialsInfo& need);
bool ShowNeed(GUIIcon* icon, const needMaterialsInfo& need);
std::string NameOf(const needMaterialsInfo& need);
// Which quality will do, and what he has that won't; empty where any will, and for what is no equipment.
std::string WhatWillDo(const needMaterialsInfo& need);

// One thing that a making uses up.
struct needRes : Holder {
  Ref<GUIIcon> iconImage;
  Ref<Text> countText;

  bool isEnough = true;
  needMaterialsInfo need;

  // With a need of 0 the first number stands alone.
  void setData(int haveCount, int needCount, bool enough);
  // For scripts: with its picture, which a quality from 2 on outlines.
  void setData(const std::string& atlas, const std::string& picture, int haveCount, int needCount,
               bool enough, int quality);
};
// Materials first, then the components.
void ShowCosts(const std::vector<Ref<needRes>>& cells, const MakingCosts& costs);

// How far something is, with its numbers.
struct StepBar : Holder {
  Ref<Image> bar;
  Ref<Text> barTxt;
  void Show(int value, int maximum);
};

void ShowStars(const std::vector<Ref<GUIIcon>>& stars, int count);

// One of the five milestones of a drawing.
struct EquipProgress : Holder {
  Ref<GUIIcon> icon;
  Ref<Text> valueTx, nameTx, expTx;
  Ref<Image> progresBar;
  Ref<Node> makeImg, endImage, iconBg;
  // Reached with a progress of 1.
  void setInfo(int index, const progressItemInfo& info, float progress);
};

// One of the three stars of a drawing.
struct EquipStarUpProgress : Holder {
  Ref<GUIIcon> icon_effect;
  Ref<Node> img_on, img_off;
  Ref<Text> tx_effect, tx_des;
  void SetData(const starUpProgressItemInfo& info, bool on);
};

// A bar that fills while a material grows.
struct LackResSlider : Holder {
  Ref<Image> makeBar;
  // Seconds of a whole piece, and how long this one has been growing.
  void RefreshMakeBar(float maxvalue, float value);
  void UpdateMakeProgress(float progress) { RefreshMakeBar(maxValue, progress); }
  void Update() override;

 private:
  float maxValue = 1, value = 0;
};

// For scripts alone: a picture with a number, and a place for a piece that nothing lies on.
struct ResNumberItem : Holder {
  Ref<Image> icon;
  Ref<Text> countText;
};
struct EquipIconItemComp : Holder {
  Ref<Image> bgIcon, equipIcon;
  void SetSprite(int) { equipIcon->color = {0, 0, 0, 0}; }
};

// How much there is of a material, and how the next piece grows.
struct ResComp : Holder {
  Ref<GUIIcon> icon;
  Ref<Text> count;
  Ref<LackResSlider> makeBar;

  void Show(int itemId);

  // ---- For scripts that show something else there
  void setIcon(const std::string& atlasname, const std::string& iconname) {
    icon->SetSprite(atlasname, iconname);
  }
  void RefreshMakeBar(bool full, float maxvalue, float value);
  void UpdateMakeProgress(float progress) { makeBar->UpdateMakeProgress(progress); }

 private:
  int itemId_ = 0;
  int64_t shown_ = 0;
};

}  // namespace game
