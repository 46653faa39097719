/*
 * Turns clothes into lists of dress ids, names the slots for weapons and shields, and builds
 * bodies out of pieces. It keeps no state of its own. MergeMaterials copies a body, lays the
 * pieces over its slots and lets OnOneTexture draw the pictures onto a common texture. Reading a
 * file again is left to CharacterManager.
 */
#include "client/figures/SpineUtils.h"

#include "client/core/StaticConstants.h"
#include "client/figures/CharacterManager.h"
#include "engine/app/App.h"
#include "engine/reflect/Alike.h"

namespace game {

// The pointer leads into dress itself, so a caller can write through it, but only while dress
// lives.
int* SpineUtils::FieldOf(RoleDress& dress, int type_2) {
  switch (type_2) {
    case 1:
      return &dress.modelColor;
    case 2:
      return &dress.hair;
    case 3:
      return &dress.hairColor;
    case 4:
      return &dress.face;
    case 5:
      return &dress.faceColor;
    case 8:
      return &dress.eyesColor;
    case 20:
      return &dress.upper;
    case 21:
      return &dress.lower;
    case 22:
      return &dress.headHat;
    case 23:
      return &dress.shoes;
    case 25:
      return &dress.weapon;
    default:
      return nullptr;
  }
}

int SpineUtils::GetDressIdByType_2(const RoleDress& roleDress, int type_02) {
  // FieldOf wants looks it may change, so it gets a copy; the value is read before the copy goes.
  RoleDress dress = roleDress;
  int* field = FieldOf(dress, type_02);
  return field ? *field : 0;
}

static std::vector<int> WithoutZeros(std::vector<int> ids) {
  // A part without a dress is 0. {5, 0, 7} becomes {5, 7}, so a place in the list does not tell
  // which part it is.
  std::erase(ids, 0);
  return ids;
}

std::vector<int> SpineUtils::RoleDressToUintList(const RoleDress& d) {
  return WithoutZeros({d.modelColor, d.face, d.faceColor, d.hair, d.hairColor, d.eyesColor, d.weapon, d.upper,
                       d.lower, d.shoes, d.headHat});
}

std::vector<int> SpineUtils::RoleDressToHeadDressIdList(const RoleDress& d) {
  // Weapon, lower part and shoes are left out.
  return WithoutZeros(
      {d.modelColor, d.face, d.faceColor, d.hair, d.hairColor, d.eyesColor, d.upper, d.headHat});
}

std::string SpineUtils::GetHandSlotName(EGender gender, EquipSubType type, bool isFront) {
  using Names = StaticConstants;
  bool isMan = gender == EGender::Male;
  if (type == EquipSubType::shield) {
    if (isFront) return isMan ? Names::man_shield_slotName : Names::woman_shield_slotName;
    return isMan ? Names::man_shield_slotName_back : Names::woman_shield_slotName_back;
  }
  if (isFront) return isMan ? Names::man_weapon_slotName : Names::woman_weapon_slotName;
  return isMan ? Names::man_weapon_slotName_back : Names::woman_weapon_slotName_back;
}

std::string SpineUtils::GetPlaceWeaponSlotName(EGender gender, EquipSubType type, bool isFront,
                                               std::string& placeWeaponAniName) {
  using Names = StaticConstants;
  // Emptied first, so that a kind that is refused below does not leave the caller an old motion.
  placeWeaponAniName.clear();
  bool isMan = gender == EGender::Male;
  if (type == EquipSubType::shield) {
    placeWeaponAniName = "putshield";
    if (isFront) return isMan ? Names::man_back_shield_slotName : Names::woman_back_shield_slotName;
    return isMan ? Names::man_back_shield_slotName_back : Names::woman_back_shield_slotName_back;
  }
  // Relies on the order of EquipSubType: everything from sharp to bomb counts as a weapon. Of
  // these, sharp and handgun hang in the slot for one hand and the rest in the one for two.
  if (type < EquipSubType::sharp || type > EquipSubType::bomb) {
    LogError("非武器类型");
    return "";
  }
  bool isOneHanded = type == EquipSubType::sharp || type == EquipSubType::handgun;
  placeWeaponAniName = isOneHanded ? "putgunone" : "putguntwo";
  if (!isMan && gender != EGender::Female) return "";
  // Men and women carry them in slots of the same names.
  if (isFront) return isOneHanded ? Names::man_back_one_slotName : Names::man_back_two_slotName;
  return isOneHanded ? Names::man_back_one_slotName_back : Names::man_back_two_slotName_back;
}

bool SpineUtils::MyEquals(const RoleDress* dress1, const RoleDress* dress2) {
  // Two nulls are not equal either.
  return dress1 && dress2 && AreAlike(*dress1, *dress2);
}

// ---- Bodies and pieces

void SpineUtils::ReLoadSkeletonDataAssetSync(DressUpBase* system, const FigureAsset& asset) {
  if (system) system->SetSkeletonDataAsset(asset);
}

// Measures the pictures, lays them out in rows, draws them and returns copies that point to the
// new texture. The result has the length and order of the input, empty entries included, so
// callers can match both by index. Where packing fails, the input comes back unchanged.
SpineUtils::Pictures SpineUtils::OnOneTexture(const Pictures& pictures, int side) {
  constexpr int kPadding = 2;
  struct Part {
    size_t index;
    int width, height, x = 0, y = 0;  // from the lower left
  };
  std::set<Texture*> textures;
  std::vector<Part> parts;
  for (size_t i = 0; i < pictures.size(); ++i) {
    if (!pictures[i] || !pictures[i]->texture) continue;
    const Sprite& sprite = *pictures[i];
    textures.insert(sprite.texture.get());
    // Texture coordinates are fractions: from 0.25 to 0.5 on a texture 512 wide makes 128 pixels.
    // Rounding keeps small float errors from costing a pixel.
    parts.push_back({i, int(std::round((sprite.u1 - sprite.u0) * float(sprite.texture->Width()))),
                     int(std::round((sprite.v1 - sprite.v0) * float(sprite.texture->Height())))});
  }
  if (textures.size() < 2) return pictures;

  // Row above row, the highest ones first.
  std::ranges::stable_sort(parts, std::greater(), &Part::height);
  int x = kPadding, y = kPadding, row = 0, width = 0;
  for (Part& part : parts) {
    // With a side of 100 and widths of 60 and 40, the first lies at 2 and moves x to 64. The
    // second would need 106, so it starts a new row; if the first is 30 high, y goes from 2 to 34.
    if (x + part.width + kPadding > side) {
      x = kPadding;
      y += std::exchange(row, 0) + kPadding;
    }
    part.x = x;
    part.y = y;
    x += part.width + kPadding;
    row = std::max(row, part.height);
    width = std::max(width, x);
  }
  int height = y + row + kPadding;
  // A picture wider than the side still gets a row of its own above, so the width has to be tested
  // as well as the height.
  if (width > side || height > side) return pictures;

  DrawList list;
  for (const Part& part : parts) {
    const Sprite& sprite = *pictures[part.index];
    float left = float(part.x), low = float(part.y), right = left + float(part.width),
          top = low + float(part.height);
    Vertex* corner = list.Add({}, sprite.texture, 1);
    // Here y grows upwards while v grows downwards, so the lower corners take v1.
    corner[0] = {left, low, sprite.u0, sprite.v1};
    corner[1] = {right, low, sprite.u1, sprite.v1};
    corner[2] = {right, top, sprite.u1, sprite.v0};
    corner[3] = {left, top, sprite.u0, sprite.v0};
  }
  auto texture = App::Picture(std::move(list), width, height);
  if (!texture) return pictures;
  // The sprites are shared and const, so changed copies take their places; entries without a
  // texture stay as they were.
  Pictures packed = pictures;
  for (const Part& part : parts) {
    Sprite sprite = *pictures[part.index];
    sprite.texture = texture;
    sprite.u0 = float(part.x) / float(width);
    sprite.u1 = float(part.x + part.width) / float(width);
    // Turned over for the same reason: a part at y 2, 30 high, on a texture 100 high runs from v
    // 0.68 to 0.98.
    sprite.v0 = 1 - float(part.y + part.height) / float(height);
    sprite.v1 = 1 - float(part.y) / float(height);
    packed[part.index] = std::make_shared<const Sprite>(sprite);
  }
  return packed;
}

SpineUtils::Pictures SpineUtils::GetRegions(const FigureAsset& asset) {
  Pictures found;
  if (!asset) return found;
  for (const FigureFile::Slot& slot : asset->slots) {
    if (slot.sprite) found.push_back(slot.sprite);
    for (auto& [name, sprite] : slot.pictures) found.push_back(sprite);
  }
  return found;
}

SpineUtils::FigureAsset SpineUtils::MergeMaterials(const FigureAsset& nude,
                                                   const std::vector<FigureAsset>& assetList, float scale) {
  constexpr int kSide = 2048;
  if (!nude || scale <= 0) return nullptr;
  // Works on a copy, so the body passed in stays as it is for others who use it.
  auto merged = std::make_shared<FigureData>(*nude);
  // Fewer pixels to a unit make it larger: with a scale of 2, 100 becomes 50 and the body is drawn
  // twice as large.
  merged->pixelsPerUnit /= scale;
  // The copied pointer still leads into the motions of nude. It is set to the motion of the same
  // name in the copy, or it would dangle once nude is gone.
  for (auto& [name, motion] : nude->motions)
    if (&motion == nude->always) merged->always = &merged->motions.find(name)->second;
  // Later pieces win over earlier ones in the same slot. Slots the body lacks are passed over, and
  // a slot without a picture leaves what is there. Only the Attachment part is copied, so whatever
  // else a slot holds stays the body's.
  for (const FigureAsset& piece : assetList)
    if (piece)
      for (const FigureFile::Slot& slot : piece->slots)
        if (int place = merged->FindSlot(slot.name); place >= 0 && slot.sprite)
          static_cast<Attachment&>(merged->slots[size_t(place)]) = slot;
  Pictures pictures;
  // One entry for each slot, also for empty ones, so that the index below fits both lists.
  for (const FigureFile::Slot& slot : merged->slots) pictures.push_back(slot.sprite);
  pictures = OnOneTexture(pictures, kSide);
  for (size_t i = 0; i < pictures.size(); ++i) merged->slots[i].sprite = pictures[i];
  return merged;
}

SpineUtils::FigureAsset SpineUtils::ReloadSkeletonDataAsset(const FigureAsset& asset) {
  return asset ? CharacterManager::inst()->ReadAgain(asset) : nullptr;
}

void SpineUtils::ReinitializeComponent(Figure* component) {
  if (component && SkeletonDataAssetIsValid(component->Data())) component->Reset();
}

void SpineUtils::ReloadSkeletonDataAssetAndComponent(Figure* component) {
  if (!component) return;
  component->SetData(ReloadSkeletonDataAsset(component->Data()));
}

}  // namespace game
