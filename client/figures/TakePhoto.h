#pragma once
#include "client/figures/CharacterManager.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"

namespace game {

// A picture that is still to be taken.
struct takedata {
  int key = 0, sex = 0;
  std::vector<int> dressIds, equips;
};

// Takes still pictures of people, one after another, for windows that show many of them. It keeps them by a number.
class TakePhoto : public SingletonMono<TakePhoto> {
  SCRIPTED
 public:
  static constexpr int kSize = 512;

  // The dresses are joined by those of the equipment. A new picture takes the place of an older one.
  virtual void TakeToPhoto(int key, EGender gender, const std::vector<int>& dressIds,
                           const std::vector<int>& equips);
  // Null while there is none.
  virtual std::shared_ptr<const Sprite> GetTexture2D(int key);
  virtual void clearTexture2d() { texture2dlist.clear(); }
  // For scripts to fill.
  virtual void RemovePhoto(int key) { (void)key; }

  void OnDisable() override;

  Ref<Camera> targetCamera;
  Ref<Node> photoPoint;

 protected:
  void init() override;

 private:
  NOT_REFLECTED Routine Take();

  // Stands in the picture; others put on their clothes after each other.
  Ref<DressUpSystem> dressUpClr;
  bool taking = false;
  std::map<int, std::shared_ptr<const Sprite>> texture2dlist;
  std::vector<takedata> takesList;
};

// Shows such a picture in the image on its node, as soon as it has been taken.
class TakePhotoToImage : public Component {
  SCRIPTED
 public:
  // A number below 1 shows nothing.
  virtual void setTexture(int heroKey, EGender sex, const std::vector<int>& dressIds,
                          const std::vector<int>& equips);
  virtual void ClearTexture();
  virtual void setTexByTex(const std::shared_ptr<const Sprite>& tex);

  void Awake() override;
  void Update() override;
  void OnDestroy() override { ClearTexture(); }

 private:
  Ref<Image> _taregetTexture;
  bool updateTexture = false;
  int tKey = 0;
};

}  // namespace game
