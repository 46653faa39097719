#pragma once
#include "client/config/LookConfig.h"
#include "client/messages/RoleDress.h"
#include "engine/animation/Figure.h"

namespace game {

// Where a figure looks: on the map up-right, down-left, up-left and down-right.
enum class RoleDirectionType { Positive, Negative, Left, Right, max };

// Turns the figure on its node into a dressed person: pieces of the table "dress" on a bare body, one for each part
// of it. A piece gives slots of the body a colour, or brings pictures for them. CharacterManager makes such figures.
class DressUpBase : public Component {
  SCRIPTED
 public:
  using FigureAsset = std::shared_ptr<const FigureData>;
  using CompleteHandler = std::function<void(std::shared_ptr<FigureTrack>)>;

  // Begins a new figure on the body that was set. With `initRepacked` it is hidden until all pieces are on. One half of
  // a figure with two sides leaves that to its owner.
  virtual void Init(EGender gender, const std::string& nudeBodyAssetPath,
                    const std::vector<int>& defaultDress, bool initRepacked,
                    const std::function<void()>& repackedCallback, bool isFront = true,
                    bool isFullSpineCharacter = false);
  // Takes everything off and gives it back. The figure counts as busy until the next Init.
  virtual void Clear();

  // ---- Dressing
  // Of two pieces for one part the one nearer the front stays on. Calls back when all have arrived.
  virtual void OverallClothing(const std::vector<int>& ids, const std::function<void()>& callback = {});
  virtual void SwitchClothingByCfg(const dressconfig* cfg);
  virtual void SwitchClothingByEquipId(int equipId);
  // Takes a piece off by its `atlas`.
  virtual void TakeOutClothingByAssetPath(const std::string& assetPath, int type_1);
  // Puts all that it wears on one picture, where that lies on several. An effect of Material may go with it.
  virtual void Repacked() { Repacked(repackedShaderPath()); }
  virtual void Repacked(const std::string& shaderPath);
  virtual std::string repackedShaderPath() { return ""; }
  // Several slots are joined by "/".
  virtual void changeClotheColor(const std::string& slotName, const std::string& color);

  // ---- Facing and movement
  // Left as drawn, Right mirrored; the others are only remembered.
  virtual void SetDirection(RoleDirectionType direct);
  virtual void ReSetDirection();
  // What already goes on is not begun anew. Calls back at every end of the movement, or at once when none begins.
  virtual void Play(const std::string& aniName, bool isLoop, float speed = 1, float trackTime = 0,
                    const CompleteHandler& completeDele = {});
  virtual float AnimationSpeed() { return Skeleton() ? Skeleton()->speed : 0; }
  virtual void SetAnimationSpeed(float speed);
  // Figures may call their movements otherwise.
  virtual std::string getAniFullName(const std::string& aniName) { return aniName; }
  // 0 when there is no such movement.
  virtual float GetAnimTimeByName(const std::string& animName);
  virtual std::string GetRandomAnimName();

  // ---- Slots; unknown names change nothing
  // Null for these.
  virtual Figure::Slot* getSlotByName(const std::string& slotName);
  virtual void SetSlotAlpha(const std::string& slotName, float alpha);
  virtual void SetSlotRot(const std::string& slotName, float rotation);
  virtual void SetSlotPos(const std::string& slotName, Vec2 pos);
  virtual void SetSlotScale(const std::string& slotName, Vec2 scale);
  virtual void TakeOutSlotAttachment(const std::string& slotName);
  // Moves what the first one shows into the second one.
  virtual void AttToAnotherSlot(const std::string& slot1Name, const std::string& slot2Name);
  virtual void AttToAnotherSlot(const std::string& slot1Name, const std::string& slot2Name, float slot2Rot,
                                Vec2 pos, Vec2 scale);

  // ---- The figure itself
  // Null when the node has none.
  virtual Figure* Skeleton();
  virtual FigureAsset SkeletonDataAsset() { return Skeleton() ? Skeleton()->Data() : nullptr; }
  virtual void SetSkeletonDataAsset(const FigureAsset& asset);
  // The body as it was loaded; one that is in use only with `overwrite`.
  virtual void Initialize(bool overwrite);
  virtual bool EqualsNudeAsset(const FigureAsset& asset) { return asset && SkeletonDataAsset() == asset; }
  virtual float skeletonAlpha() { return skeletonColor().a; }
  virtual void SetSkeletonAlpha(float alpha) { SetSkeletonColor(skeletonColor().WithAlpha(alpha)); }
  virtual Color skeletonColor() { return Skeleton() ? Skeleton()->color : Color(); }
  virtual void SetSkeletonColor(const Color& color);
  virtual bool CheckSex() { return gender == EGender::Male; }

  void Awake() override;
  void OnDestroy() override;

  EGender gender = EGender::Male;
  // What it wears now.
  RoleDress curDress;
  RoleDirectionType direction = RoleDirectionType::max;
  // The other side has pieces of its own: their addresses end in "_back".
  bool isFront = true;
  bool isInDressing = false;
  bool isInit = false, isError = false;
  // Grows whenever the figure begins anew; pieces asked for before are not put on any more.
  int _iterationID = -202020;
  // What Repacked has made.
  std::shared_ptr<Texture> runtimeAtlas;
  std::shared_ptr<Material> runtimeMaterial;

 private:
  virtual std::string PieceAddress(const std::string& atlas, int type_1);
  virtual std::map<int, int>& WornOf(int type_1) {
    return type_1 == 1 ? _facadeDressDic : _fashionOrEquipDressDic;
  }
  // `clothing` names the OverallClothing that it is a part of, 0 none.
  virtual void Dress(const dressconfig& cfg, int clothing);
  virtual void CheckInDressing(int clothing);
  virtual bool IsWorn(const dressconfig& cfg);
  virtual void PutOn(const dressconfig* cfg, const FigureAsset& asset, const std::string& address);
  virtual void CheckDress(const dressconfig& cfg);
  virtual void SwitchClothingByAsset(const FigureAsset& asset);
  virtual void PressHair();
  // Changes of slots wait for the end of a dressing, so that a figure that is seen changes at once.
  virtual void Change(const std::function<void()>& change);
  virtual void ApplyChanges();
  virtual void EndDressing();
  virtual void unLoadSkeletonDataAssets();
  virtual void continueCurAni();

  Ref<Figure> figure_;
  std::shared_ptr<FigureTrack> curTrackEntry;
  CompleteHandler curComplete_;
  // Dress ids by part: looks, and what is worn over them.
  std::map<int, int> _facadeDressDic, _fashionOrEquipDressDic;
  // The hair, and how it looks below a hat if that does not cover it.
  NOT_REFLECTED std::shared_ptr<const Sprite> hair_, pressedHair_;
  // The piece that each part is to have: an older one that arrives later is not put on.
  std::map<std::pair<bool, int>, int> wanted_;
  std::string nudeBodyAssetPath;
  bool initRepacked = false, isFullSpineCharacter = false;
  int overallClothing_ = 0, inDressingCount = 0;
  std::function<void()> pubOverAllClothingEndHandler;
  std::vector<std::function<void()>> overallClothingEndHandle;
};

}  // namespace game
