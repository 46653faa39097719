#pragma once
#include "client/config/EquipConfig.h"
#include "client/core/TimeUtils.h"
#include "client/ui/GUIIcon.h"
#include "engine/ui/Text.h"

namespace game {

// Small operations on widgets that all windows use.
struct GUIHelper {
  // ---- Grey and colours; `color` texts are "#RRGGBB" or "#RRGGBBAA", with or without "#"
  // With all that lies below: of several calls the last one counts for each widget.
  static void SetUIGray(Node* uiroot, bool gray);
  // Without what lies below.
  static void SetSingleUIGray(Node* node, bool gray);
  // Keeps the tone and makes it this bright, 0 to 1.
  static void SetUIGrayColor(Renderer* image, float grayProgress);
  static void SetUIGrayColor(Node* root, float grayProgress, float alpha, bool textNeedChg);
  static std::string GetHexColorByColor(const Color& color);
  // Channels that the text lacks are full.
  static Color GetColorByColorHex(const std::string& hexColor);
  // The shade of a colour that can be read beside the one around the letters: soft on dark wood, dark on light paper.
  // All letters are drawn in it, so that texts and tags name their colours without a thought for the ground.
  static Color GetReadableColor(const Color& color, const Color& around);

  // ---- Fingers; points in screen pixels
  static bool isPointerOnUI();
  static bool IsPointerOverGameObject(Vec2 mousepos);
  // Whether something of the world lies there, in this node layer.
  static bool CheckHitItem(Vec2 mousePos, int layer);

  // ---- Pictures and texts
  // The frame around a piece of equipment: the two best qualities shine.
  static void showQualiyIcon(Node* qualiybgTF, int qualiy, float dsize);
  // What a milestone of a drawing gives. Both widgets may be missing.
  static void SetMilestonesIconText(const progressItemInfo& info, GUIIcon* icon, Text* valueTx);
  // In the font and size of a text widget, on one line.
  static int CalculateLengthOfText(const std::string& message, const Text* tex);

  // A widget that can be seen: lists keep hidden rows, which may still have the name. Null for none.
  static Node* FindShown(Node* from, std::string_view name);

  // Puts a tip above a widget of any window, or below where there is no room, and wholly inside the screen. Its bubble
  // is drawn with the point at the lower left and turned as needed.
  static void PlaceBeside(Node* tip, Image* bubble, const Node* widget);
  // From a place of a window to a point in the rectangle of all windows.
  static Vec2 GetFGuiCameraUIPointByWorldPos(const Vec3& worldPos);

  // ---- For scripts
  static Node* FindChild(Node* parent, const std::string& name) { return parent->Find(name); }
  static std::string GetMoneyStr(int64_t money) { return Grouped(money); }
  static void setRandererSortinglayer(Node* target, const std::string& LayerID, int orderinLayer) {
    SetSorting(target, LayerID, orderinLayer);
  }
};

}  // namespace game
