/*
 * Lets a pet wander through the shop, do tricks, stand still for admirers and wait at the doorway.
 * SetData asks for the figure, and once that is loaded onCharacterCreated puts it on a free cell
 * and starts the rambling. Each walk ends in moveEndCompleteHandler, which the current state sets:
 * rambling answers with tricks, a pause and the next walk. PetLook counts admirers up and down,
 * and the count switches between rambling and standing, except at the doorway.
 */
#include "client/characters/Pet.h"

#include "client/characters/PetStates.h"
#include "client/config/Pick.h"
#include "client/core/GameTimer.h"
#include "client/core/Logger.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"

namespace game {

// ---- What it does

void PetRambleState::onEnter(const StateInfo*) {
  Logger::Debug("PetRambleState.onEnter");
  // Set before the walk, because MoveToRandomPos calls the handler at once when there is no way to
  // go. The number of tricks is 0 to 3.
  _pet->moveEndCompleteHandler = [this, tricks = RandomBelow(4)] { Show(tricks); };
  _pet->MoveToRandomPos();
}

// Calls itself as each trick ends, with one less to do. With 2 it plays two motions drawn at
// random, then idles for two seconds and walks again.
void PetRambleState::Show(int tricks) {
  static constexpr const char* animStrs[] = {"call", "play", "rest", "rest_01", "rest_02", "rest_03"};
  if (tricks > 0)
    return _pet->Play(animStrs[RandomBelow(int(std::size(animStrs)))], false,
                      [this, tricks] { Show(tricks - 1); });
  _pet->Play("idle");
  // Rambling may have begun anew while a timer was still running. Two of them would lead to two
  // walks at once.
  GameTimer::inst()->RemoveTimer(timerId);
  timerId = GameTimer::inst()->AddTimer(_pet, 2, 1, [this] {
    // By then the pet may stand before an admirer or at the doorway, and must not walk off.
    if (_pet->GetCurState() == MachinePetState::ramble) onEnter(nullptr);
  });
}

void PetStayBySeeState::onEnter(const StateInfo*) {
  Logger::Debug("PetStayBySeeState.onEnter");
  _pet->stopMove();
}

void PetStayDoorWay::onEnter(const StateInfo*) {
  Logger::Debug("PetStayDoorWay.onEnter");
  // With no doorway, or no way of at least two cells to it, the pet goes back to rambling.
  if (!_pet->moveToDoorway()) return _pet->SetState(MachinePetState::ramble);
  // Takes the place of the rambling handler, so that the pet calls at the door and does not start
  // its tricks there.
  _pet->moveEndCompleteHandler = [this] { _pet->Play("call"); };
}

// ---- Pet

void Pet::Init() {
  IndoorRole::Init();
  GetNode()->SetName("Pet");
  _machine.Init(MakeStates<PetRambleState, PetStayBySeeState, PetStayDoorWay>(&PetState::_pet, this));
}

void Pet::SetData(const std::shared_ptr<PetData>& data) {
  // The record stays the same object when another kind moves in.
  bool isOther = std::exchange(kind_, data->petCfg) != data->petCfg;
  petData = data;
  petUid = data->petUid;
  // The same kind needs no new figure. The record and the uid above are taken over all the same.
  if (!data->petCfg || !isOther) return;
  if (_aStar) _aStar->SetMoveSpeed(data->petCfg->moveSpeed * 0.1f);
  CharacterManager* figures = CharacterManager::inst();
  if (figure_)
    return figures->ReSetCharacterByModel(figure_, data->petCfg->model, true,
                                          Bind(this, [this](DressUpBase*) {
                                            if (IsDesigningShop()) figure_->SetSkeletonAlpha(0);
                                          }));
  // The first figure is still loading. It is not asked for again, as the callback below compares
  // the model when it arrives.
  if (std::exchange(isAsked_, true)) return;
  figures->GetCharacterByModel<DressUpSystem>(
      data->petCfg->model, CharacterManager::characterScale, true,
      [self = Ref<Pet>(this), model = data->petCfg->model](DressUpSystem* figure) {
        // The pet went while its figure was loading, and nobody else would remove it.
        if (!self) return figure->GetNode()->Destroy();
        self->figure_ = figure;
        self->onCharacterCreated();
        // The kind changed during the loading: asked for as one model, the figure is changed to
        // the one that the record names now.
        if (self->petData->petCfg && self->petData->petCfg->model != model)
          CharacterManager::inst()->ReSetCharacterByModel(figure, self->petData->petCfg->model, true);
      });
}

void Pet::onCharacterCreated() {
  figure_->GetNode()->SetParent(_attacher->actorParent, false);
  figure_->GetNode()->SetPosition({});
  figure_->GetNode()->SetName("您的宠物" + petData->petInfo.petName);
  // The pet needs its cell before it rambles, because the first path starts from there.
  SetCellPos(MapUtils::IndoorCellposToMapCellPos(IndoorMap::inst()->GetFreeGridPos()));
  UpdateSortingOrder();
  SetState(MachinePetState::ramble);
  if (IsDesigningShop()) figure_->SetSkeletonAlpha(0);
}

void Pet::Play(const std::string& motion, bool loop, const std::function<void()>& over) {
  // Without a figure over is not called either, so a chain of tricks ends here.
  if (!figure_) return;
  figure_->Play(motion, loop, 1, 0, Bind(this, [over](std::shared_ptr<FigureTrack>) {
                  if (over) over();
                }));
}

// ---- Admirers

void Pet::SetStayBySeeCount(int count) {
  stayBySeeCount = std::max(count, 0);
  // At the doorway only the number is kept. From 0 to 1 the pet stops, from 1 to 2 nothing changes
  // as it stands already, and back at 0 it rambles again.
  if (GetCurState() == MachinePetState::stayDoorway || stayBySeeCount > 1) return;
  SetState(stayBySeeCount ? MachinePetState::stayBySee : MachinePetState::ramble);
}

void PetLook::Begin(Pet* pet) {
  // Gives back the look at the earlier pet, so one PetLook counts for one pet at most.
  End();
  pet_ = pet;
  isOn_ = true;
  Count(1);
}

void PetLook::End() {
  // The flag is cleared as it is read, so a second End takes nothing off.
  if (std::exchange(isOn_, false)) Count(-1);
}

// The shop may be on its way out, and with it every place where a pet could go.
void PetLook::Count(int change) {
  if (pet_ && IndoorMap::inst()) pet_->SetStayBySeeCount(pet_->StayBySeeCount() + change);
}

MapCell Pet::GetFreePos() {
  std::vector<MapCell> free;
  for (MapCell side : {MapCell{-1, 0}, {0, 1}, {1, 0}, {0, -1}}) {
    // Obstacles are looked up in indoor cells, while the pet's place and the result are in map
    // cells.
    MapCell cell = MapUtils::MapCellPosToIndoorCellpos(currCellPos + side);
    if (!IndoorMap::inst()->IsObstacleGrid(cell.x, cell.y)) free.push_back(currCellPos + side);
  }
  return ListExstensions::GetRandomElement(free);
}

// ---- Ways

void Pet::MoveToRandomPos() {
  MapCell free = IndoorMap::inst()->GetFreeGridPos();
  // The cell offered may be taken after all when its flags are not 0. The pet then stays without a
  // handler until AllMovedShopperRefreshPos sends it off again.
  canMoveToRandomPos = IndoorMap::inst()->GetIndoorGridFlags(free.x, free.y) == 0;
  if (!canMoveToRandomPos) {
    moveEndCompleteHandler = nullptr;
    return;
  }
  auto path = IndoorMap::inst()->FindPath(currCellPos, MapUtils::IndoorCellposToMapCellPos(free));
  if (path.size() > 1) return move(path);
  // The handler may set a new one while it runs. Calling a copy keeps the running one alive.
  if (auto handler = moveEndCompleteHandler) handler();
}

bool Pet::moveToDoorway() {
  MapCell door = IndoorMap::inst()->GetIndoorPoint();
  // An empty cell stands for no doorway, and no path is looked for.
  auto path = door == MapCell() ? std::vector<MapCell>() : IndoorMap::inst()->FindPath(currCellPos, door);
  if (path.size() < 2) return false;
  move(path);
  return true;
}

void Pet::stopMove() {
  IndoorRole::stopMove();
  Play("idle");
}

void Pet::onMoveStepComplete(const Vec3& curPos, const Vec3& nextPos) {
  IndoorRole::onMoveStepComplete(curPos, nextPos);
  if (figure_)
    figure_->SetDirection(getDir(MapUtils::WorldPosToCellPos(curPos), MapUtils::WorldPosToCellPos(nextPos)));
}

void Pet::onMoveEndComplete() {
  IndoorRole::onMoveEndComplete();
  if (auto handler = moveEndCompleteHandler) handler();
}

// From (3, 3) a step to (4, 3) or (3, 2) faces right, one to (2, 3) or (3, 4) left. No step at all
// gives left.
RoleDirectionType Pet::getDir(const MapCell& from, const MapCell& to) {
  MapCell way = to - from;
  return way.x > 0 || way.y < 0 ? RoleDirectionType::Right : RoleDirectionType::Left;
}

// ---- What is seen

bool Pet::SortFigure(int order, const std::string& sortingLayerName) {
  if (figure_) figure_->SetSortingAndOrderLayer(sortingLayerName, order);
  // Tells the caller whether there was a figure to sort, which is false while it is loading.
  return figure_;
}

void Pet::SetVisible(bool visible) {
  IndoorRole::SetVisible(visible);
  FadeFigure(figure_.Get(), visible);
}

}  // namespace game
