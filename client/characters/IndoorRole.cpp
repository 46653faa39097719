/*
 * Joins three parts into one person: a figure, a mover that follows a path of cells, and an
 * attacher for what floats above the head. Init finds the mover and the attacher and hooks this
 * role to the mover's callbacks; the figure arrives later through CreateFigure, and until then its
 * movements and sorting are skipped. On the way, each change of position renews the cell and the
 * figure's order, and each finished step renews the direction and the order of what floats above.
 */
#include "client/characters/IndoorRole.h"

namespace game {
namespace {

constexpr const char* kLayer = "map_Actor";

// A figure counts a little below its feet: it stands before what is behind it.
int OrderAt(const Vec3& feet) {
  // Feet at y = 3 are sorted as if they stood at 2.8.
  constexpr float kLift = 0.2f;
  return MapUtils::GetTileMapOrder(feet.y - kLift, feet.x, 1, 1);
}

}  // namespace

void IndoorRole::Init() {
  _aStar = GetNode()->Get<RoleMoveByAStar>();
  _attacher = GetNode()->Get<CharacterAttacher>();
  // Fingers pass through until SetBubbleClickHandler gives a tap something to do and turns this on
  // again.
  if (_attacher) _attacher->SetTouchable(false);
  if (!_aStar) return;
  _aStar->setOnStartHandler(Bind(this, [this] { onMoveStart(); }));
  _aStar->setOnPosChangedHandler(Bind(this, [this](const Vec3& pos) { onPosChgHandler(pos); }));
  _aStar->setOnStepCompleteHandler(
      Bind(this, [this](const Vec3& from, const Vec3& to) { onMoveStepComplete(from, to); }));
  _aStar->setOnMoveEndCompleteHandler(Bind(this, [this] { onMoveEndComplete(); }));
}

void IndoorRole::CreateFigure(const CharacterManager::Looks& looks, const std::function<void()>& ready) {
  CharacterManager::inst()->MakeFullCharacter(
      false, looks, CharacterManager::characterScale, true,
      [self = Ref<IndoorRole>(this), ready](SpineCharacterController* figure) {
        // `self` is empty if the role went away while its figure was being made. Nobody would own
        // the figure then, so it is destroyed and `ready` is not called.
        if (!self) return figure->GetNode()->Destroy();
        self->TakeFigure(figure);
        ready();
      });
}

void IndoorRole::TakeFigure(SpineCharacterController* figure) {
  _character = figure;
  figure->GetNode()->SetParent(_attacher->actorParent, false);
  figure->GetNode()->SetPosition({});
}

void IndoorRole::placeWeapon(const std::vector<EquipSubType>& carried, const std::function<void()>& over) {
  // The lambda captures nothing: a coroutine keeps its parameters in its own frame, while captures
  // would die with the lambda object at the end of this statement. The list and the callback are
  // therefore passed by value.
  Run([](IndoorRole* self, std::vector<EquipSubType> kinds, std::function<void()> ready) -> Routine {
    // Having no figure ends the wait too; `ready` still comes, with nothing put away.
    co_await Until([self] { return !self->_character || !self->_character->isInDressing(); });
    for (EquipSubType kind : kinds)
      if (self->_character) self->_character->PutAway(kind);
    ready();
  }(this, carried, over));
}

// Leaves the drawing order alone. UpdateSortingOrder reads the node's position and so has to be
// called after this.
void IndoorRole::SetCellPos(const MapCell& cell) {
  Vec3 centre = MapUtils::CellPosToCenterPos(cell);
  setworldPos(centre);
  GetNode()->SetWorldPosition(centre);
}

void IndoorRole::UpdateSortingOrder() { setOrder(OrderAt(GetNode()->WorldPosition()), kLayer); }

bool IndoorRole::SortFigure(int order, const std::string& sortingLayerName) {
  if (_character) _character->SetSortingAndOrderLayer(sortingLayerName, order);
  return _character;
}

void IndoorRole::setOrder(int order, const std::string& sortingLayerName) {
  // Only the number is compared; an equal order returns before the layer name is looked at.
  if (order == lastOrder) return;
  // Without a figure `lastOrder` stays as it was, so the same order gets through again once the
  // figure has come.
  if (SortFigure(order, sortingLayerName)) lastOrder = order;
  if (!_attacher || !_attacher->nodeRoot) return;
  auto* above = _attacher->nodeRoot->GetOrAdd<Canvas>();
  above->SetLayer("outdoorActor");  // over all that stands on the map
  above->SetOrder(order);
  _attacher->SortTouch(order);
}

void IndoorRole::move(const std::vector<MapCell>& path) {
  if (_aStar) _aStar->moveTo(path);
}

void IndoorRole::stopMove() {
  if (_aStar) _aStar->stopMove();
  PlayRandom(kIndoorRoleActionType::normal_standby, 1);
}

void IndoorRole::PlayRandom(kIndoorRoleActionType action, float speed) {
  if (_character)
    _character->Play(IndoorRoleActionConfigManager::inst()->GetRandomAction(_character->gender, action), true,
                     speed);
}

void IndoorRole::PlayOnce(kIndoorRoleActionType action, const std::function<void()>& over) {
  std::string motion =
      _character ? IndoorRoleActionConfigManager::inst()->GetRandomAction(_character->gender, action) : "";
  // With no figure, or a motion without length, `over` comes now, so a caller who goes back to
  // standby in it is not left waiting. `over` must be callable.
  if (!_character || _character->GetAnimTimeByName(motion) <= 0) return over();
  // Both sides of the figure come to the end.
  _character->Play(motion, false, 1, 0,
                   Bind(this, [over, isOver = std::make_shared<bool>(false)](std::shared_ptr<FigureTrack>) {
                     // The shared flag lets the first end call `over` and swallows the second.
                     if (!std::exchange(*isOver, true)) over();
                   }));
}

void IndoorRole::onMoveStart() {
  // Steps keep pace with the ground: a move speed of 0.8 plays the motion at 1.1, and 1.6 plays it
  // at 2.2.
  PlayRandom(kIndoorRoleActionType::normal_walking, _aStar->MoveSpeed() / 0.8f * 1.1f);
}

// The figure passes every piece at the right moment; what floats above its head follows with the next step.
void IndoorRole::onPosChgHandler(const Vec3& pos) {
  setworldPos(pos);
  SortFigure(OrderAt(pos), kLayer);
  // The figure was sorted without setOrder, so `lastOrder` no longer tells its order. With -1 the
  // next setOrder is not taken for a repetition and reaches the canvas above the head too.
  lastOrder = -1;
}

void IndoorRole::onMoveStepComplete(const Vec3& curPos, const Vec3& nextPos) {
  UpdateSortingOrder();
  if (_character)
    _character->SetDirection(
        getDir(MapUtils::WorldPosToCellPos(curPos), MapUtils::WorldPosToCellPos(nextPos)));
}

void IndoorRole::onMoveEndComplete() {
  UpdateSortingOrder();
  PlayRandom(kIndoorRoleActionType::normal_standby, 1);
}

RoleDirectionType IndoorRole::getDir(const MapCell& from, const MapCell& to) {
  MapCell d = to - from;
  // A difference in x outweighs one in y: from (2, 5) to (3, 6) gives Positive. Two equal cells
  // end in Right, as 0 is not above 0.
  if (d.x) return d.x > 0 ? RoleDirectionType::Positive : RoleDirectionType::Negative;
  return d.y > 0 ? RoleDirectionType::Left : RoleDirectionType::Right;
}

void IndoorRole::ShowSpPop(const std::shared_ptr<const Sprite>& sprite, int count, bool showCountTx,
                           bool outline, const Color& outlineColor, bool needTile, float spScale) {
  _attacher->ShowSpIcon(sprite, count, showCountTx, outline, outlineColor, needTile, spScale);
}

void IndoorRole::SetTalkSpacing(float seconds) {
  // A negative value keeps the old spacing; 0 is accepted.
  if (seconds >= 0) _attacher->talkSpacing = seconds;
}

void IndoorRole::SetVisible(bool visible) {
  // Kept apart from the figure, because FadeFigure does nothing while there is none.
  // IndoorCanLockWorker looks at it when its figure arrives.
  isVisible = visible;
  _attacher->SetVisible(visible);
  FadeFigure(_character.Get(), visible);
}

}  // namespace game
