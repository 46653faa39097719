#pragma once
#include "client/characters/CharacterAttacher.h"
#include "client/characters/RoleMoveByAStar.h"
#include "client/config/RoleConfig.h"
#include "client/figures/CharacterManager.h"

namespace game {

// Whoever walks the cells of the shop and its street: a figure, its way and what floats above its head.
class IndoorRole : public RoleBase {
  SCRIPTED
 public:
  void Init() override;

  // ---- Place
  virtual void SetCellPos(const MapCell& cell);
  // Notes the cell; the figure stays where it is.
  virtual void setworldPos(const Vec3& pos) { currCellPos = MapUtils::WorldPosToCellPos(pos); }
  // Among the furniture.
  virtual void UpdateSortingOrder();
  virtual void setOrder(int order, const std::string& sortingLayerName);

  // ---- Walking
  // In walking order.
  virtual void move(const std::vector<MapCell>& path);
  virtual void stopMove();
  virtual bool isMoving() { return _aStar && _aStar->isMoving(); }
  virtual void onMoveStart();
  virtual void onPosChgHandler(const Vec3& pos);
  virtual void onMoveStepComplete(const Vec3& curPos, const Vec3& nextPos);
  virtual void onMoveEndComplete();
  virtual RoleDirectionType getDir(const MapCell& from, const MapCell& to);

  // ---- Above the head; see CharacterAttacher
  virtual void SetBubbleClickHandler(const std::function<void()>& onClick) {
    _attacher->onClickHandler = onClick;
    _attacher->SetTouchable(true);
  }
  virtual void SetSpBgIcon(const std::shared_ptr<const Sprite>& sprite) { _attacher->SetSpBgIcon(sprite); }
  virtual void ShowSpPop(const std::shared_ptr<const Sprite>& sprite, int count, bool showCountTx,
                         bool outline, const Color& outlineColor, bool needTile, float spScale);
  virtual void Talk(const std::string& msg, const std::function<void()>& talkComplete = {}) {
    _attacher->Talk(msg, talkComplete);
  }
  virtual void Talk(const std::vector<std::string>& msgs, const std::function<void()>& stepComplete,
                    const std::function<void()>& endComplete) {
    _attacher->Talk(msgs, stepComplete, endComplete);
  }
  virtual void HidePopup(const std::function<void()>& handler = {}) { _attacher->HidePopup(handler); }
  virtual bool isTalking() { return _attacher->isTalking; }
  // Seconds that each line stays.
  virtual void SetTalkSpacing(float seconds);

  // Fades it with all that floats above it.
  virtual void SetVisible(bool visible);

  // ---- Movements of "action_shop" that fit the figure, any one of a kind; nothing before there is a figure
  virtual void PlayRandom(kIndoorRoleActionType action, float speed = 1);
  // Once, and then `over`; that comes at once when there is nothing to play.
  virtual void PlayOnce(kIndoorRoleActionType action, const std::function<void()>& over);

  virtual Component* Character() { return _character; }
  NOT_REFLECTED SpineCharacterController* Figure() { return _character; }  // that of people
  virtual RoleMoveByAStar* AStar() { return _aStar; }
  virtual CharacterAttacher* Attacher() { return _attacher; }

  MapCell currCellPos;
  int lastOrder = -1;
  bool isVisible = true;

 protected:
  // False while there is no figure.
  virtual bool SortFigure(int order, const std::string& sortingLayerName);
  // Hangs the figure below its head when that has been made.
  virtual void CreateFigure(const CharacterManager::Looks& looks, const std::function<void()>& ready);
  virtual void TakeFigure(SpineCharacterController* figure);
  // Once all is on, hangs his weapon over the shoulder or to the side, and his shield on the back.
  virtual void placeWeapon(const std::vector<EquipSubType>& carried, const std::function<void()>& over);
  template <class Figure>
  static void FadeFigure(Figure* figure, bool visible) {
    float alpha = visible ? 1 : 0;
    if (!figure) return;
    Tween::Kill(figure);  // it may just begin to come or go
    if (figure->skeletonAlpha() == alpha) return;
    Tween::Value(figure, figure->skeletonAlpha(), alpha, 0.35f,
                 Bind(figure, [figure](float value) { figure->SetSkeletonAlpha(value); }));
  }

  // Comes when its figure has been made.
  Ref<SpineCharacterController> _character;
  Ref<RoleMoveByAStar> _aStar;
  Ref<CharacterAttacher> _attacher;
};

}  // namespace game
