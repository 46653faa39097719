#pragma once
#include "client/config/EquipConfig.h"
#include "client/figures/DressUpBase.h"

namespace game {

// Looks as lists of dress ids, and where figures carry what they do not hold.
struct SpineUtils {
  // The field of a part as the table "dress" counts them (`type_2`); null when looks have none.
  static int* FieldOf(RoleDress& dress, int type_2);
  // 0 when it has none.
  static int GetDressIdByType_2(const RoleDress& roleDress, int type_02);

  // In the order in which DressUpBase takes them, without empty parts.
  static std::vector<int> RoleDressToUintList(const RoleDress& roleDress);
  // Only what a portrait shows.
  static std::vector<int> RoleDressToHeadDressIdList(const RoleDress& roleDress);

  // The slot in the hand for a weapon or shield.
  static std::string GetHandSlotName(EGender gender, EquipSubType type, bool isFront);
  // The slot on the back for a weapon or shield, and the movement that puts it there. Both empty for other kinds.
  static std::string GetPlaceWeaponSlotName(EGender gender, EquipSubType type, bool isFront,
                                            std::string& placeWeaponAniName);

  // False without one of them.
  static bool MyEquals(const RoleDress* dress1, const RoleDress* dress2);

  // ---- Bodies and pieces
  using FigureAsset = DressUpBase::FigureAsset;
  using Pictures = std::vector<std::shared_ptr<const Sprite>>;
  static bool SkeletonDataAssetIsValid(const FigureAsset& asset) { return asset && !asset->bones.empty(); }
  // Gives a figure another body, in the pose that is drawn.
  static void ReLoadSkeletonDataAssetSync(DressUpBase* system, const FigureAsset& asset);
  // The same on one texture of their own with at most so many pixels a side; as they are when they lie on one already, and
  // where there is no screen.
  static Pictures OnOneTexture(const Pictures& pictures, int side);

  // ---- For scripts
  // All pictures of a piece.
  static Pictures GetRegions(const FigureAsset& asset);
  // A body that wears all these pieces, on one texture, and is drawn so many times as large.
  static FigureAsset MergeMaterials(const FigureAsset& nude, const std::vector<FigureAsset>& assetList,
                                    float scale);
  // Reads the file of a body or piece again, and gives what it holds now.
  static FigureAsset ReloadSkeletonDataAsset(const FigureAsset& asset);
  // Back to the pose that is drawn; its movement goes on.
  static void ReinitializeComponent(Figure* component);
  static void ReloadSkeletonDataAssetAndComponent(Figure* component);
};

}  // namespace game
