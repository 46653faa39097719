// How he treats those who come in.
#include "career/Do.h"
#include "client/config/CustomerRules.h"
#include "client/messages/PiggyBankMessages.h"
#include "server/Bag.h"
#include "server/Customers.h"
#include "server/Shop.h"

namespace career {

// Tells the server at most once in five seconds who is there, as ids joined by "|", and remembers
// when each was first seen. Serve and Deal measure their waiting from that time. The result is
// false even on success, so that Sit can let a second pass.
bool Shopkeeper::Meet() {
  constexpr int kEvery = 5;
  if (Now() < nextMeeting_) return false;
  nextMeeting_ = Now() + kEvery;
  std::string there;
  for (const server::Customer& customer : Me().customers) {
    const OneShopper& shopper = customer.shown;
    if (shopper.shopperState == kShopperFinished) continue;
    there += Concat(there.empty() ? "" : "|", shopper.shopperUid);
    // emplace leaves an existing entry alone, so the first sighting stands.
    seenAt_.emplace(shopper.shopperUid, Now());
  }
  Request_Shopper_Coming request;
  request.shopperUidList = there;
  return Do<Response_Shopper_Coming>("coming", request, 0) && false;
}

// Ends with true at the first customer dealt with, and Sit then begins a new round. One at the
// counter who waits on does not hold up those behind him.
bool Shopkeeper::Serve() {
  // A copy, as the requests in the loop may change the player's own list while it is being walked.
  auto customers = Me().customers;
  for (const server::Customer& customer : customers) {
    const OneShopper& shopper = customer.shown;
    if (shopper.shopperState == kShopperAtCounter && Deal(shopper)) return true;
    bool isLooking = shopper.shopperState != kShopperAtCounter && shopper.shopperState != kShopperFinished;
    auto seen = seenAt_.find(shopper.shopperUid);
    // Nobody is sent to the queue before Meet has noted him and `kLook` seconds have passed since.
    if (!isLooking || seen == seenAt_.end() || Now() < seen->second + kLook) continue;
    Admire(shopper);
    Request_Shopper_Queue request;
    request.shopperUid = shopper.shopperUid;
    request.equipId = shopper.targetEquipId;
    Do<Response_Shopper_Queue>("queue", request, 0);
  }
  return false;
}

// Most find something that they like.
void Shopkeeper::Admire(const OneShopper& shopper) {
  // Only decorations that stand in the shop count, not stored ones. The first that fits is taken,
  // whoever the customer is.
  auto isDecoration = [&](const OneFurniture& piece) {
    const FurnitureConfig* kind = rules_.furniture.Find(piece.furnitureId);
    return kind && kind->type_1 == server::kDecoration && piece.state != server::kStored;
  };
  auto liked = std::ranges::find_if(Me().furniture, isDecoration);
  if (shopper.energyTimes < 1 || liked == Me().furniture.end()) return;
  Request_Shopper_Energy request;
  request.shopperUid = shopper.shopperUid;
  request.furnitureUid = liked->furnitureUid;
  Do<Response_Shopper_Energy>("admired", request, 0);
}

// False: he waits on.
bool Shopkeeper::Deal(const OneShopper& shopper) {
  const EquipQualityConfig* piece = rules_.pieces.Find(shopper.targetEquipId);
  Request_Shopper_Checkout deal;
  deal.shopperUid = shopper.shopperUid;
  auto refuse = [&] {
    Request_Shopper_Refuse request;
    request.shopperUid = shopper.shopperUid;
    return Do<Response_Shopper_Refuse>("refuse", request, kTap);
  };
  // This customer offers something. It is bought only if five times the price is still below his
  // gold: a price of 100 needs more than 500. Equipment must also cost less than its worth and
  // leave the bag under three quarters full, below 75 pieces at a limit of 100. If the purchase
  // fails, the customer is refused as well.
  if (!IsTaking(shopper.shopperType)) {
    // Bought to be sold again, or used.
    bool isWorthIt = shopper.price * 5 < Me().data.gold &&
                     (!piece || (server::PiecesOf(Me()) + shopper.targetCount < Me().data.bagLimit * 3 / 4 &&
                                 shopper.price < piece->price_gold * shopper.targetCount));
    return isWorthIt && Do<Response_Shopper_Checkout>("buying", deal, kDeal, false) ? true : refuse();
  }
  // Unlike InStock this counts only the exact piece, quality included, since that is what the
  // customer asks for.
  int stock = 0;
  for (const BagEquip& stack : Me().equips)
    if (stack.equipId == shopper.targetEquipId) stock += stack.count;
  bool isInStock = piece && stock >= shopper.targetCount;
  // Tried even when the wanted piece is there. If it is not, its worth is 0, as no sale would be
  // lost by the change.
  if (Suggest(shopper, isInStock ? piece->price_gold : 0)) return true;
  if (!isInStock) {
    // He waits while it can still be made.
    auto seen = seenAt_.find(shopper.shopperUid);
    // He is kept for 180 seconds from the first sighting, unless five or more stand at the
    // counter. While he waits the result is false, and Serve goes on to the others.
    constexpr int kPatience = 180;
    bool isFull = server::CountAtCounter(Me()) >= 5;
    return (isFull || (seen != seenAt_.end() && Now() > seen->second + kPatience)) && refuse();
  }
  if (IsCommon(shopper.shopperType) && !shopper.hasChat) {
    Request_Shopper_Chat chat;
    chat.shopperUid = shopper.shopperUid;
    Do<Response_Shopper_Chat>("chat", chat, kTap);
  }
  // The price is lowered only when a goal or the main task asks for it. Otherwise it is doubled if
  // the energy is half as much again as that costs: 60 for a cost of 40. A customer who already
  // has either gets neither.
  bool isCheap = IsCommon(shopper.shopperType) &&
                 (Lacks(SevenDayTaskType::kDiscount) || IsAsked(MainTaskType::kDiscount));
  if (isCheap && !shopper.hasDisCount && !shopper.hasDouble) {
    Request_Shopper_Discount less;
    less.shopperUid = shopper.shopperUid;
    Do<Response_Shopper_Discount>("discount", less, kTap);
  } else if (IsCommon(shopper.shopperType) && !shopper.hasDisCount && !shopper.hasDouble &&
             Me().data.energy >= piece->double_energy * 3 / 2) {
    Request_Shopper_Double more;
    more.shopperUid = shopper.shopperUid;
    Do<Response_Shopper_Double>("surcharge", more, kTap);
  }
  bool isSold = Do<Response_Shopper_Checkout>("sales", deal, kDeal);
  diary_.now.served += isSold;
  // If the sale fails he is refused, so that he does not keep his place at the counter.
  return isSold || refuse();
}

// Another piece that suits him, when that brings more for its energy than to double its price. `worth` is the price of what
// he wants now.
bool Shopkeeper::Suggest(const OneShopper& shopper, int worth) {
  if (Leaves("suggestions")) return false;
  bool isAsked = IsAsked(MainTaskType::kSuggest);
  const HeroProfessionConfigData* profession = rules_.professions.Find(shopper.shopperId);
  Request_Shopper_Recommend other;
  other.shopperUid = shopper.shopperUid;
  // Not 0, because when the main task asks for a suggestion even a loss will do. With `worth` 500,
  // a price of 400 and 10 energy the gain is -10.
  double most = std::numeric_limits<double>::lowest();
  for (const BagEquip& stack : Me().equips) {
    const EquipQualityConfig* piece = rules_.pieces.Find(stack.equipId);
    const EquipDrawingsConfig* drawing = piece ? rules_.drawings.Find(piece->equip_id) : nullptr;
    if (!drawing || stack.onShelfCount < 1 || stack.isLock || piece->recommend_energy > Me().data.energy ||
        !CanSuggest(shopper, profession, piece->id, *drawing))
      continue;
    // Gold won per energy. A price of 900 against a worth of 300 for 30 energy gives 20; doubling
    // that piece for 60 energy would give 15, so the suggestion is good.
    double gain = double(piece->price_gold - worth) / piece->recommend_energy;
    bool isGood = gain > double(piece->price_gold) / piece->double_energy;
    if ((!isGood && !isAsked) || gain <= most) continue;
    most = gain;
    other.equipUid = stack.equipUid;
  }
  // No uid means that no piece passed, and nothing is asked.
  bool isDone = !other.equipUid.empty() && Do<Response_Shopper_Recommend>("suggestion", other, kTap);
  diary_.now.suggested += isDone;
  return isDone;
}

// Waits until the box has reached its target, and a target of 0 means there is nothing to empty.
bool Shopkeeper::EmptyMoneyBox() {
  const server::MoneyBox& box = Me().moneyBox;
  return !Leaves("money box") && box.target > 0 && box.stored >= box.target &&
         Do<Response_PiggyBank_Props>("money box", Request_PiggyBank_Props(), kDeal);
}

// Puts up one piece per call: the first in the bag, neither locked nor without a free copy, whose
// kind suits the place. Places are numbered from 1. Whatever the server answers, no other piece is
// tried in this call.
bool Shopkeeper::FillShelves() {
  auto furniture = Me().furniture;
  for (const OneFurniture& shelf : furniture)
    for (int place = 1; place <= server::ShelfUpgradeConfig::kPlaces; ++place) {
      std::vector<int> kinds = server::KindsAt(shelf, place, rules_);
      if (kinds.empty()) continue;
      for (const BagEquip& stack : Me().equips) {
        const EquipQualityConfig* piece = rules_.pieces.Find(stack.equipId);
        const EquipDrawingsConfig* drawing = piece ? rules_.drawings.Find(piece->equip_id) : nullptr;
        if (!drawing || stack.isLock || server::FreeCount(stack) < 1 ||
            std::ranges::find(kinds, drawing->sub_type) == kinds.end())
          continue;
        Request_Design_OnShelf request;
        request.designType = server::kShelf;
        request.shelfUid = shelf.furnitureUid;
        request.fieldId = place;
        request.equipUid = stack.equipUid;
        return Do<Response_Design_OnShelf>("shelf", request, kTap);
      }
    }
  return false;
}

}  // namespace career
