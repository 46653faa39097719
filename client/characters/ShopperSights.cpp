// What a customer goes to see, and what he says of it.
#include "client/characters/IndoorRoleSystem.h"
#include "client/config/HeroConfig.h"
#include "client/config/Pick.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/Logger.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/ShopDataProxy.h"

namespace game {

using Act = kIndoorRoleActionType;

// ---- His way

void Shopper::EstablishedLine(const std::vector<Shopper_PathData>& pathNodes, int index,
                              const SightHandler& stepCallback, const std::function<void()>& endCallback) {
  // An index outside the list ends the line, which is also how the walk finishes after the last
  // sight and how an empty list is handled.
  if (index < 0 || index >= int(pathNodes.size())) {
    if (endCallback) endCallback();
    return;
  }
  const Shopper_PathData& next = pathNodes[size_t(index)];
  bool isPet = next.type == Shopper_PathData::kPet;
  Logger::Debug("uid: ", shopperUid, "  ", index, "/", pathNodes.size(),
                isPet ? "  宠物: " : "  家具: ", next.id_param);
  // Holds its own copies of the list and the handlers, because it runs long after the caller has
  // returned. It serves as success and as failure alike, so a sight without a way is skipped: if
  // number 1 of 3 cannot be reached, he goes on to number 2.
  auto goOn = [=, this] { EstablishedLine(pathNodes, index + 1, stepCallback, endCallback); };
  isPet ? toPet(next, stepCallback, goOn, goOn) : toFurniture(next, stepCallback, goOn, goOn);
}

void Shopper::toFurniture(const Shopper_PathData& pathData, const SightHandler& stepCallback,
                          const std::function<void()>& succeeded, const std::function<void()>& failed) {
  // Only one walk may run at a time, so the earlier one is stopped before its id is overwritten.
  StopLine();
  line_ = Run(See(pathData, stepCallback, succeeded, failed));
}

void Shopper::toPet(const Shopper_PathData& pathData, const SightHandler& stepCallback,
                    const std::function<void()>& succeeded, const std::function<void()>& failed) {
  StopLine();
  line_ = Run(See(pathData, stepCallback, succeeded, failed));
}

void Shopper::StopLine() {
  // The id is set to 0 as it is handed over, so a second call has no old routine to stop. Ending
  // the look at the pet belongs here because the walk may be cut off before nearPet does it.
  StopRoutine(std::exchange(line_, 0));
  look_.End();
}

Routine Shopper::See(Shopper_PathData sight, SightHandler step, std::function<void()> succeeded,
                     std::function<void()> failed) {
  // The sight and the handlers are taken by value, since the routine outlives the references that
  // toFurniture and toPet were given.
  bool isPet = sight.type == Shopper_PathData::kPet;
  sightTurn_.Restart();
  // He waits for his turn before a way is sought, so the shop may have changed since the route was
  // made.
  co_await Until([this] { return sightTurn_.HasCome(); });
  if (!(isPet ? MoveToPet(sight.id_param) : MoveToFurniture(sight.id_param))) {
    // Cleared before the handler is called, for the same reason as at the end of the routine.
    line_ = 0;
    if (failed) failed();
    co_return;
  }
  // Begins as soon as he sets off, not when he arrives, and lasts until nearPet or StopLine ends
  // it.
  if (isPet) look_.Begin(IndoorRoleSystem::inst()->GetPetByUid(sight.id_param));
  co_await Until([this] { return !isMoving(); });
  // Turned only after he has stopped, because the direction is worked out from the cell where he
  // stands then.
  if (_character) _character->SetDirection(getLookDir(currCellPos, moveTargetPos));
  co_await Perform(isPet                                    ? Act::ornamental_pets
                   : sight.type == Shopper_PathData::kShelf ? Act::ornamental_furniture
                                                            : Act::ornamental_shelves);
  // For a pet the handler comes before the pause, for furniture after it, so he comments on a pet
  // at once but on a shelf or decoration only when he has looked at it.
  if (isPet && step) step(sight);
  PlayRandom(Act::normal_standby);
  co_await Seconds(WorldPar(Par::CustomerLooks));
  if (!isPet && step) step(sight);
  // Must be cleared before succeeded is called. That handler usually starts the next sight, whose
  // StopLine would otherwise stop this routine while it is still running; clearing it afterwards
  // would lose the id of the new one.
  line_ = 0;
  if (succeeded) succeeded();
}

RoleDirectionType Shopper::getLookDir(const MapCell& from, const MapCell& to) {
  MapCell way = to - from;
  // Right only when the target has a smaller y and no greater x. From (2,2), the cell (2,1) gives
  // Right, while (3,1) gives Left because of x, and his own cell gives Left too.
  return way.y >= 0 || way.x > 0 ? RoleDirectionType::Left : RoleDirectionType::Right;
}

// ---- What he thinks of it

void Shopper::SayMaybe(int chance, TalkConditionType condition) {
  // The draw comes before Say, so a line that fails it does not count against his limit.
  if (randomResult(chance)) Say(condition);
}

void Shopper::MoveToPathNodeBehavior(const Shopper_PathData& pathData) {
  if (pathData.type == Shopper_PathData::kPet) return nearPet(pathData.id_param);
  // Looked up again on arrival, as the piece may have been taken away while he walked; then
  // nothing happens.
  auto item = Shop().GetFuriture(pathData.id_param);
  if (item && item->type == kTileGroupType::Furniture) nearOrnamental(item->uid);
  if (item && item->type == kTileGroupType::Shelf) nearShelf(item->uid);
}

void Shopper::nearPet(int petUid) {
  SayMaybe(rambleTalkPointByPet, TalkConditionType::lookPet);
  Trigger(GameEventType::ShopperEvent::SHOPPER_LookOrnamental, shopperUid, 0, petUid);
  // He has seen the pet, so the look that began with his walk ends here, whether he said anything
  // or not.
  look_.End();
}

void Shopper::nearOrnamental(int furnitureUid) {
  SayMaybe(rambleTalkPointByDecor, TalkConditionType::lookSomething);
  Furniture* furniture = IndoorMap::inst()->GetFunitures(furnitureUid);
  // He may speak in any case, but the piece is admired and the event sent only if his record has
  // energyTimes left and the piece is still on the map.
  if (shopperData->data.energyTimes < 1 || !furniture) return;
  furniture->Admire();
  Trigger(GameEventType::ShopperEvent::SHOPPER_LookOrnamental, shopperUid, furnitureUid, 0);
}

void Shopper::nearShelf(int furnitureUid) {
  auto shelf = Shop().GetFuriture(furnitureUid);
  if (!shelf) return;
  const OneShopper& record = shopperData->data;
  // An empty shelf gets its own remark and ends the visit, even if it is the one he was heading
  // for.
  if (shelf->equipList.empty()) return SayMaybe(rambleTalkPointByShelf, TalkConditionType::shelfIsNull);
  bool hasWish = std::ranges::count(shelf->equipList, record.targetEquipId, &ShelfEquip::equipId) > 0;
  // Both are needed: the kind has to lie on this shelf, and the bag must still count at least one
  // of it.
  if (hasWish && ItemBagProxy::inst()->getEquipNumber(record.targetEquipId) > 0) {
    rambleTargetEquipUid = record.targetEquipUid;
    rambleTargetEquipId = record.targetEquipId;
    return SayMaybe(rambleTalkPointByShelf, TalkConditionType::optGood);
  }
  // On a shelf that he merely passes he only remarks that nothing suits him. He settles for
  // something else just at the shelf he came for, and only if his type is a common one.
  if (furnitureUid != rambleTargetShelfUid)
    return SayMaybe(rambleTalkPointByShelf, TalkConditionType::notOptGood);
  if (IsCommon(record.shopperType)) ChooseOther(furnitureUid);
}

void Shopper::ChooseOther(int shelfUid) {
  // The kinds of equipment that his profession can use; what he takes instead has to be one of
  // them.
  auto kinds = HeroProfessionConfigManager::inst()->GetAllFieldEquipId(shopperData->data.shopperId);
  auto shelf = Shop().GetFuriture(shelfUid);
  if (!shelf) return;
  std::vector<const ShelfEquip*> fitting;
  for (const ShelfEquip& equip : shelf->equipList) {
    auto* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfgByEquipId(equip.equipId);
    // A piece fits if its drawing is known, it is still in the bag and its kind is among those he
    // can use. The list holds pointers into the shelf's own list, so they are good only while that
    // list is unchanged.
    if (drawing && ItemBagProxy::inst()->GetEquipItem(equip.equipUid) &&
        std::ranges::count(kinds, drawing->sub_type))
      fitting.push_back(&equip);
  }
  const ShelfEquip* choice = ListExstensions::GetRandomElement(fitting);
  // Nothing fits, so both target fields keep their values and the event at the end names his
  // original wish.
  if (!choice) return SayMaybe(rambleTalkPointByShelf, TalkConditionType::notOptGood);
  // Stored on the customer and not in his record; shopperRambleEndComplete prefers this id when it
  // asks for the counter.
  rambleTargetEquipUid = choice->equipUid;
  rambleTargetEquipId = choice->equipId;
  SayMaybe(rambleTalkPointByShelf, TalkConditionType::optGood);
}

}  // namespace game
