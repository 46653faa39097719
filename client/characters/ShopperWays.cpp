// Where a customer goes, and the cell that is his.
#include "client/characters/IndoorRoleSystem.h"
#include "client/characters/Shopper.h"
#include "client/config/GameFacts.h"
#include "client/config/Pick.h"
#include "client/config/SaveManager.h"
#include "client/core/Logger.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/ShopDataProxy.h"

namespace game {

using State = MachineShopperState;

// Dereferenced without a check: whoever calls this needs the indoor map to exist.
static IndoorMap& Map() { return *IndoorMap::inst(); }

// ---- Ways

bool Shopper::Go(const MapCell& cell, bool ignoreBarrier) {
  // Already being there counts as a way of one cell, so it succeeds without a search.
  auto path = cell == currCellPos ? std::vector{cell}
              : ignoreBarrier     ? Map().FindPathSomehow(currCellPos, cell)
                                  : Map().FindPath(currCellPos, cell);
  // A failure leaves the goal and the present walk untouched, so a caller can simply try the next
  // cell.
  if (path.empty()) return false;
  goal = cell;
  move(path);
  return true;
}

bool Shopper::MoveIn(bool ignoreBarrier) {
  MapCell door = Map().GetIndoorPoint();
  // MapCell() means that there is no door. A special customer gets true in either case, so true
  // does not prove that a walk has begun.
  return (door != MapCell() && Go(door, ignoreBarrier)) || ignoreBarrier;
}

// Where the others stand or will stand.
std::vector<MapCell> Shopper::PlacesOfOthers() const {
  std::vector<MapCell> places;
  if (!IndoorRoleSystem::inst()) return places;
  // A walker counts where he is going, not where he passes: at (2, 3) on his way to (7, 4) he
  // blocks (7, 4) alone.
  for (Shopper* other : IndoorRoleSystem::inst()->GetAllShopperList())
    if (other != this) places.push_back(other->goal.value_or(other->currCellPos));
  return places;
}

// Cells where nobody stands or will stand, those with some room around them first.
void Shopper::SortByRoom(std::vector<MapCell>& cells) {
  std::vector<MapCell> others = PlacesOfOthers();
  std::erase_if(cells, [&](const MapCell& cell) { return std::ranges::count(others, cell) > 0; });
  cells = ListExstensions::Shuffle(cells);
  // The partition is stable, so the shuffled order survives within both groups. Of A, B, C and D
  // with B taken and D crowded, a shuffle to D, C, A ends as C, A, D.
  std::ranges::stable_partition(cells, [&](const MapCell& cell) {
    return std::ranges::none_of(others,
                                [&](const MapCell& other) { return MapUtils::AreCrowded(cell, other); });
  });
}

bool Shopper::MoveToCounter(bool ignoreBarrier) {
  auto counter = ShopDataProxy::inst()->GetCounter();
  Furniture* furniture = counter ? Map().GetFunitures(counter->uid) : nullptr;
  // Without a counter on the map a special customer passes all the same, and others fail and may
  // try again.
  if (!furniture) return ignoreBarrier;
  // Where the best place cannot be reached, another one may do.
  std::vector<MapCell> cells{Map().FindWaitingCell(PlacesOfOthers())}, beside = furniture->GetFreePos();
  if (!beside.empty()) cells.push_back(ListExstensions::GetRandomElement(beside));
  for (const MapCell& cell : cells) {
    // FindWaitingCell may have nothing to offer; (0, 0, 0) is skipped and the random cell beside
    // the counter gets its chance.
    if (cell == MapCell() || !Go(cell, ignoreBarrier)) continue;
    // Taken at the start of the walk, not at its end, so that the place is marked while he is
    // under way. Marks use indoor cells, ways use map cells, hence the conversion.
    TakeCell(MapUtils::MapCellPosToIndoorCellpos(cell));
    return true;
  }
  return ignoreBarrier;
}

bool Shopper::MoveLeave() {
  constexpr int kExits = 2;
  const auto& exits = Map().shopperEndPosList;
  if (exits.empty()) return false;
  // One of the first two exits at random, or the single one where there is just one.
  MapCell exit = exits[RandomBelow(std::min(kExits, int(exits.size())))];
  bool isBlocked;
  auto path = Map().FindPathSomehow(currCellPos, exit, &isBlocked);
  if (path.empty()) return false;
  // Freed once a way is found; after a failed search he still stands on his cell and keeps it.
  taken_.Free();
  goal = exit;
  move(path);
  // The way leads through something that blocks it; he walks it nevertheless, but remarks on it.
  if (isBlocked) {
    _attacher->SetVisible(isVisible);
    SetTalkSpacing(5);
    Talk(LocalText("想堵住我，没门！"));
  }
  return true;
}

bool Shopper::GoToOneOf(std::vector<MapCell> cells, const MapCell& aim) {
  // Where one of them cannot be reached, the others mostly cannot either.
  constexpr size_t kTries = 3;
  // Sorted before the cut, so that the three tries go to the roomiest cells. Of eight free cells
  // with one taken, seven are left and the first three are tried.
  SortByRoom(cells);
  if (cells.size() > kTries) cells.resize(kTries);
  // none_of stops at the first cell that can be reached, so one walk at most is started. An empty
  // list also ends here.
  if (std::ranges::none_of(cells, [this](const MapCell& cell) { return Go(cell, false); })) return false;
  // The aim is the thing he came for, not the cell he will stand on.
  moveTargetPos = aim;
  ++rambleCanMovePathNodeNum;
  return true;
}

bool Shopper::MoveToFurniture(int furnitureUid) {
  Furniture* furniture = Map().GetFunitures(furnitureUid);
  if (!furniture) return false;
  MapCell aim = MapUtils::IndoorCellposToMapCellPos(furniture->cellpos);
  if (GoToOneOf(furniture->GetFreePos(), aim)) return true;
  Logger::Debug("____无法前往该家具 当前位置：", currCellPos.x, " ", currCellPos.y, "   家具uid ： ",
                furnitureUid, "  家具位置：", aim.x, " ", aim.y, "   ", furniture->GetNode()->Name(),
                "   顾客uid ： ", shopperUid);
  return false;
}

bool Shopper::MoveToPet(int petUid) {
  Pet* pet = IndoorRoleSystem::inst() ? IndoorRoleSystem::inst()->GetPetByUid(petUid) : nullptr;
  if (!pet) return false;
  MapCell cell = pet->GetFreePos(), aim = pet->currCellPos;
  // A pet offers a single cell. If another customer stands there or is heading there, GoToOneOf
  // strikes it out and the visit fails.
  if (cell != MapCell() && GoToOneOf({cell}, aim)) return true;
  Logger::Debug("____无法前往该宠物 当前位置：", currCellPos.x, " ", currCellPos.y, "   宠物Id ： ", petUid,
                "  宠物位置：", aim.x, " ", aim.y, "   顾客uid ： ", shopperUid);
  return false;
}

void Shopper::stopMove() {
  IndoorRole::stopMove();
  // Otherwise PlacesOfOthers would go on keeping a cell for him that he no longer walks to.
  goal = currCellPos;
}

void Shopper::faceToCounter() {
  auto counter = ShopDataProxy::inst()->GetCounter();
  if (!_character || !counter) return;
  MapCell cell = MapUtils::IndoorCellposToMapCellPos({counter->x, counter->y, 0});
  // With the counter at y 5, a customer at y 5 or 6 looks right and one at y 4 looks left.
  _character->SetDirection(currCellPos.y >= cell.y ? RoleDirectionType::Right : RoleDirectionType::Left);
}

// ---- His cell

void Shopper::StepAside() {
  MapCell cell = MapUtils::MapCellPosToIndoorCellpos(currCellPos);
  SetCellPos(MapUtils::IndoorCellposToMapCellPos(Map()._FindFreeCell(cell, 1, 1, true, false)));
  UpdateSortingOrder();
}

void Shopper::RefreshCurCellPos() {
  MapCell cell = MapUtils::MapCellPosToIndoorCellpos(currCellPos);
  int value = Map().GetIndoorGridFlags(cell.x, cell.y);
  // A customer's mark is fine just when it is his own. If two end up on one cell, the one who
  // holds it stays, and the other finds a mark that is not his and steps aside.
  if (value != 0 && (value != kCustomerMark || !taken_.Is(cell))) StepAside();
  // Worked out again, because StepAside may have moved him. The goal, the saved position and the
  // direction below depend on the final cell too.
  TakeCell(MapUtils::MapCellPosToIndoorCellpos(currCellPos));
  goal = currCellPos;
  SavePosCache();
  faceToCounter();
}

// Who queues is put right at once; the others are marked and wait for a turn, which spreads the
// searches.
void Shopper::OnLayoutChanged() {
  if (GetCurState() == State::queuing) return RefreshCurCellPos();
  isWayOld_ = init;
  turn_.Restart();
}

void Shopper::FindNewWay() {
  isWayOld_ = false;
  MapCell cell = MapUtils::MapCellPosToIndoorCellpos(currCellPos);
  int value = Map().GetIndoorGridFlags(cell.x, cell.y);
  // Marks of customers and of the shopkeeper do not push him off while he is passing; any other
  // value does.
  if (isInDoor() && value != 0 && value != kCustomerMark && value != kShopkeeperMark) StepAside();
  // Nothing more to do if he stands still, has no goal, or finds a new way to the same goal. This
  // search respects barriers even for special customers.
  if (!isMoving() || !goal || Go(*goal, false)) return;
  // Where he wanted to look at something he goes on from here; any other way he begins anew.
  GetCurState() == State::ramble ? stopMove() : SetState(GetCurState());
}

// ---- From one visit of the player to the next

static std::string PosKey(int uid) { return Concat(uid, "_shopperPos"); }

void Shopper::SavePosCache() {
  SaveManager::inst()->SaveGameValue(PosKey(shopperUid), TempData_ShopperPos{shopperUid, currCellPos});
}

// Empty when nothing was saved for this uid, which differs from a saved cell (0, 0, 0).
std::optional<MapCell> Shopper::SavedCell(int uid) {
  TempData_ShopperPos saved;
  if (!SaveManager::inst()->GetGameValue(PosKey(uid), saved)) return {};
  return saved.cellPos;
}

void Shopper::Forget(int uid) {
  // DeleteKey is given the account in front of the key, whereas saving and reading use the bare
  // one, such as 12_shopperPos for uid 12.
  SaveManager::inst()->DeleteKey(gameFacts.account() + "_" + PosKey(uid));
  SaveManager::inst()->DeleteKey(ShopperDataProxy::VisitKey(uid));
}

void Shopper::Clear() {
  // On the way to the counter his position is dropped instead of saved.
  GetCurState() == State::toCounter ? ClearPosCache() : SavePosCache();
  DestroySelf();
}

// Gives back his place in the count and his cell before the node goes. After the leave state the
// count is taken back a second time, so CountAtCounter(false) has to bear repetition.
void Shopper::DestroySelf() {
  CountAtCounter(false);
  taken_.Free();
  GetNode()->Destroy();
}

}  // namespace game
