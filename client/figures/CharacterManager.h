#pragma once
#include "client/core/Singleton.h"
#include "client/figures/SpineCharacterController.h"
#include "engine/animation/Tween.h"

namespace game {

// Which slots a piece of clothing fills: enough to take it off.
struct DeserializeSlot {
  std::string name, attachmentName;
};
struct DeserializeDataAsset {
  std::string address;
  float assetScale = 1;
  std::map<std::string, DeserializeSlot> slotsData;  // by their numbers
};

// Makes and re-dresses all people and animals, and keeps the bodies and pieces that they share.
//   CharacterManager::inst()->GetCharacterByModel<DressUpSystem>(30101, kScale, true, Bind(this, [](auto* smith) {..}));
// The kind is DressUpSystem for the world or GraphicDressUpSystem for a window; there, a FigureStand does the rest.
// `repacked...` handlers run when all pieces are on.
class CharacterManager : public TSingletonHotfix<CharacterManager> {
  SCRIPTED
 public:
  using FigureAsset = DressUpBase::FigureAsset;
  using AssetHandler = std::function<void(const FigureAsset&)>;
  using DressHandler = std::function<void(DressUpBase*)>;
  using FullHandler = SpineCharacterController::ReadyHandler;

  // Of figures in the shop.
  static constexpr float characterScale = 0.14f;

  // What a figure is made of.
  struct Looks {
    std::string body;
    std::vector<int> dressIds;
    EGender gender = EGender::Male;
  };
  virtual std::string GetPeopleShapeNudeSpinePath(EGender gender);
  // Of a row of "outward_database"; the first one stands in for one that is missing.
  virtual Looks LooksOfModel(int modelId);
  virtual Looks LooksOfHero(EGender gender, const std::vector<int>& equipIdList,
                            const std::vector<int>& dressIdList);
  // Anybody in the street: a piece for each part that players may choose.
  virtual Looks RandomLooks();
  virtual std::vector<int> EquipIdsToDressIds(const std::vector<int>& equipIdList);
  // Of a piece on somebody with that look: hair and beards have the colour of his hair.
  virtual Color ColorOn(const RoleDress& look, const dressconfig& piece);

  // ---- New figures; they stand at the top of the scene until `callback` moves them
  template <class T>
  void GetCharacter(const std::string& spinePath, const std::vector<int>& dressIds, EGender gender,
                    float scale, bool initRepacked, const std::function<void(T*)>& callback,
                    const std::function<void(T*)>& repackedCallback = {}) {
    MakeCharacter(IsWidget<T>(), {spinePath, dressIds, gender}, scale, initRepacked, As(callback),
                  As(repackedCallback));
  }
  template <class T>
  void GetCharacterByHero(EGender gender, const std::vector<int>& equipIdList,
                          const std::vector<int>& dressIdList, float scale, bool initRepacked,
                          const std::function<void(T*)>& callback,
                          const std::function<void(T*)>& repackedCallback = {}) {
    MakeCharacter(IsWidget<T>(), LooksOfHero(gender, equipIdList, dressIdList), scale, initRepacked,
                  As(callback), As(repackedCallback));
  }
  template <class T>
  void GetCharacterByModel(int modelId, float scale, bool initRepacked,
                           const std::function<void(T*)>& callback,
                           const std::function<void(T*)>& repackedCallback = {}) {
    MakeCharacter(IsWidget<T>(), LooksOfModel(modelId), scale, initRepacked, As(callback),
                  As(repackedCallback));
  }
  // With two sides. T is the kind of both halves.
  template <class T>
  void GetFullCharacter(const std::string& spinePath, const std::vector<int>& dressIds, EGender gender,
                        float scale, bool initRepacked, const FullHandler& callback) {
    MakeFullCharacter(IsWidget<T>(), {spinePath, dressIds, gender}, scale, initRepacked, callback);
  }
  template <class T>
  void GetFullCharacterByHero(EGender gender, const std::vector<int>& equipIdList,
                              const std::vector<int>& dressIdList, float scale, bool initRepacked,
                              const FullHandler& callback) {
    MakeFullCharacter(IsWidget<T>(), LooksOfHero(gender, equipIdList, dressIdList), scale, initRepacked,
                      callback);
  }
  template <class T>
  void GetFullCharacterByModel(int modelId, float scale, bool initRepacked, const FullHandler& callback) {
    MakeFullCharacter(IsWidget<T>(), LooksOfModel(modelId), scale, initRepacked, callback);
  }
  // What the above come down to.
  virtual void MakeCharacter(bool isWidget, const Looks& looks, float scale, bool initRepacked,
                             const DressHandler& callback, const DressHandler& repackedCallback = {});
  virtual void MakeFullCharacter(bool isWidget, const Looks& looks, float scale, bool initRepacked,
                                 const FullHandler& callback);
  // Bare.
  virtual void CreateFigureObject(const std::string& assetPath, bool isWidget,
                                  const DressHandler& callBackHandler);
  // The same at once; without an asset it waits to be re-dressed.
  virtual DressUpBase* CreateFigureObjectSync(const FigureAsset& asset, bool isWidget);

  // ---- Other looks for a figure; a newer call makes an older one that still loads pointless
  virtual void ReSetCharacter(DressUpBase* system, const std::string& spinePath,
                              const std::vector<int>& dressIdList, EGender gender, bool initRepacked,
                              const DressHandler& repackedCallback = {}, bool isFirst = true,
                              bool isFullSpineCharacter = false);
  virtual void ReSetCharacterByModel(DressUpBase* system, int modelId, bool initRepacked,
                                     const DressHandler& repackedCallback = {});
  virtual void ReSetCharacterByHero(DressUpBase* system, EGender gender, const std::vector<int>& equipIdList,
                                    const std::vector<int>& dressIdList, bool initRepacked,
                                    const DressHandler& repackedCallback = {});
  // The front tells of the end.
  virtual void ReSetFullCharacter(SpineCharacterController* system, const std::string& spinePath,
                                  const std::vector<int>& dressIdList, EGender gender, bool initRepacked,
                                  const DressHandler& repackedCallback = {});
  virtual void ReSetFullCharacterByModel(SpineCharacterController* system, int modelId, bool initRepacked,
                                         const DressHandler& repackedCallback = {});
  virtual void ReSetFullCharacterByHero(SpineCharacterController* system, EGender gender,
                                        const std::vector<int>& equipIdList,
                                        const std::vector<int>& dressIdList, bool initRepacked,
                                        const DressHandler& repackedCallback = {});

  // ---- Bodies and pieces by address, shared by all who use them
  // Answers at once when it is here, and with null when there is none. Each one handed out is given back by UnLoad...
  virtual void GetSkeletonDataAsset(const std::string& assetPath, const AssetHandler& callBackHandler);
  virtual void UnLoadSkeletonDataAsset(const std::string& assetPath);
  virtual void UnLoadAllSkeletonDataAsset();
  // As its file has it now, for all who ask from now on.
  virtual FigureAsset ReadAgain(const FigureAsset& asset);
  // Null when the piece is not listed.
  virtual const DeserializeDataAsset* GetDeserializeDataAsset(const std::string& assetPath);

 protected:
  void init() override;

 private:
  static constexpr size_t kManyAssets = 50;

  template <class T>
  static constexpr bool IsWidget() {
    static_assert(std::is_same_v<T, DressUpSystem> || std::is_same_v<T, GraphicDressUpSystem>);
    return std::is_same_v<T, GraphicDressUpSystem>;
  }
  template <class T>
  static DressHandler As(const std::function<void(T*)>& handler) {
    if (!handler) return {};
    return [handler](DressUpBase* figure) { handler(static_cast<T*>(figure)); };
  }
  virtual void deserialize();
  virtual void Dress(DressUpBase* system, const Looks& looks, bool initRepacked,
                     const DressHandler& repackedCallback, bool isFront, bool isHalf);
  virtual void CountUse(const std::string& assetPath);
  virtual void checkClearAssetPool();
  virtual void ClearDataAssetCache();

  NOT_REFLECTED std::map<std::string, FigureAsset> _assetPool;
  std::map<std::string, int> _assetDependNumDic;  // who uses them
  std::map<std::string, DeserializeDataAsset> _aseeDeserializeDic;
  std::vector<std::string> _needCacheAddreessList;  // never counted and so never unloaded
  NOT_REFLECTED Tween check_;
};

}  // namespace game
