/*
 * Answers one request on copies: handlers read the player through Me and alter drafts from Change
 * and ChangeOther, while the accounts go on holding the old state. Commands::Try runs the handler,
 * Keep, the answer and KeepAnswer within one database change, and only then lets Settle put the
 * drafts into the accounts; an exception leads to Forget instead. What the client hears comes from
 * comparing the account's player with the draft, so reckoning has to precede TellClient, and
 * Settle has to follow it.
 */
#include "server/Turn.h"

#include "client/messages/UserMessages.h"
#include "client/net/MessageBody.h"
#include "server/Achievements.h"
#include "server/Bag.h"
#include "server/Customers.h"
#include "server/Drawings.h"
#include "server/Game.h"
#include "server/Materials.h"
#include "server/Now.h"
#include "server/Pets.h"
#include "server/Shop.h"
#include "server/Tasks.h"
#include "server/Till.h"
#include "server/Told.h"
#include "server/Town.h"
#include "server/UnionAid.h"
#include "server/UnionGifts.h"
#include "server/UnionTasks.h"
#include "server/Wheel.h"
#include "server/Workers.h"

namespace server {

// ---- Turn

Turn::Turn(Game& game_, std::shared_ptr<Session> session_)
    : game(game_),
      rules(game.rules),
      now(int(Now())),
      session(std::move(session_)),
      unions(game_.unions, rules, now) {}

// Once there is a draft it is the one returned, so a handler sees its own changes; a reference
// taken earlier still shows the old player. When something is due, the draft is in place before
// Advance runs, so a call of Me from there gets it instead of starting over.
const Player& Turn::Me() {
  if (draft_) return *draft_;
  if (!me_) {
    Demand(session != nullptr, Refused::kNotLoggedIn);
    game.Admit(*session);
    me_ = game.accounts.Find(session->userId);
    if (IsShopDue(*me_, now) || IsUnionDue(*this, *me_) || IsCardOver(*me_, now))
      Advance(draft_.emplace(*me_));
  }
  return draft_ ? *draft_ : *me_;
}

Player& Turn::Change() {
  // Asked once in a turn: with forgotten at 7, request 7 is refused and 8 goes on. Requests
  // without a session or a number skip that test.
  if (!std::exchange(isAllowed_, true)) {
    Demand(!session || !number || number > session->forgotten, Refused::kOutOfStep, "it comes too late");
    game.Allow();
  }
  // Me may fill draft_ itself when something is due, and then Advance runs on it twice. What
  // Advance calls must therefore come to the same when repeated at the same moment.
  if (!draft_) {
    draft_ = Me();
    Advance(*draft_);
  }
  return *draft_;
}

Player Turn::MeByNow() {
  Player player = Me();
  GrowMaterials(player, now, rules);
  return player;
}

void Turn::Advance(Player& player) {
  FollowUnion(*this, player);
  if (IsShopDue(player, now)) AdvanceShop(player, now);
  GrowMaterials(player, now, rules);
  if (IsCardOver(player, now)) EndCard(player, now);
}

// Whoever asks gets his own draft here too, so that his changes are not split between two.
// References stay valid while further players are added, as std::map does not move its elements.
Player& Turn::ChangeOther(const std::string& userId) {
  if (Me().userId == userId) return Change();
  Change();  // who asks is the one to be allowed
  auto held = others_.find(userId);
  if (held != others_.end()) return held->second;
  const Player* other = game.accounts.Find(userId);
  Demand(other, Refused::kNotYours, "no such player");
  Player& draft = others_[userId] = *other;
  Advance(draft);
  return draft;
}

std::string Turn::Begin(const Player& player) {
  draft_ = player;
  return player.userId;
}

// What others have a part in is for those whom they can know.
void Turn::DemandLevel(Par level) {
  Demand(!Me().awaitsCharacter && rules.IsOpen(level, Me().data.level), Refused::kLowLevel);
}

// A negative amount would add money. Both sums are checked before either is taken: with 100 gold
// and 5 gems, Pay(100, 6) refuses and takes no gold.
void Turn::Pay(int64_t gold, int64_t gems) {
  Demand(gold >= 0 && gems >= 0, Refused::kNotUnderstood);
  UserData& purse = Change().data;
  Demand(purse.gold >= gold && purse.gem >= gems, Refused::kNoMoney);
  purse.gold -= gold;
  purse.gem -= int(gems);
}

void Turn::PayPlace(FieldCostConfig::Kind kind, int number, bool useGem) {
  const FieldCostConfig* price = rules.PlacePrice(kind, number);
  Demand(price, Refused::kTooMany);
  Demand(useGem || Me().data.level >= price->level, Refused::kLowLevel);
  useGem ? Pay(0, price->diamond) : Pay(price->money, 0);
}

std::string Turn::TextOf(HttpMsgRspdBase& message) const {
  message.timestamp = now;
  return MessageText(message);
}

void Turn::Push(HttpMsgRspdBase& message) { messages.push_back(TextOf(message)); }
void Turn::PushAfter(HttpMsgRspdBase&& message) { after_.push_back(TextOf(message)); }

void Turn::Answer(HttpMsgRspdBase& message) {
  Push(message);
  std::ranges::move(after_, std::back_inserter(messages));
  after_.clear();
  if (known_) known_->SetTold();
}

// Not even a late copy of the request is carried out.
void Turn::Refuse(HttpMsgRspdBase& message, const Refusal& refusal) {
  TellClient();
  message.errorCode = int(refusal.code);
  message.message = refusal.what();
  Answer(message);
  // Forget has emptied after_, so the last message is the refusal itself.
  if (session && number) game.accounts.KeepRefusal(*session, number, messages.back());
}

void Turn::Keep() {
  // What follows from the values that handlers have changed. It has to be done before telling and
  // saving, or both would lack it.
  auto reckon = [&](Player& player) {
    FollowUnion(*this, player);
    ReckonShop(player, rules);
    GrowMaterials(player, now, rules);
    ReckonDrawings(player, now, rules);
    ReckonMainTask(player, rules);
    ReckonDailyTasks(player, now);
    ReckonSevenDays(player, rules);
    OfferOthers(player, rules);
    BringLetters(player, now, rules);
  };
  if (draft_) reckon(*draft_);
  TellClient();
  if (draft_) {
    draft_->lastActive = now;
    game.accounts.Save(*draft_);
  }
  for (auto& [userId, draft] : others_) {
    reckon(draft);
    TellOther(draft);
    game.accounts.Save(draft);
  }
  TellTales(*this);
  unions.Keep();
  game.talk.Write(said, now);
}

// Only what must not happen twice: anything else is told again by itself.
void Turn::KeepAnswer() {
  // Has to come after Answer, to store it with its messages, and before Settle, which empties the
  // draft and said that are looked at here.
  if (session && session->id && number && (draft_ || !said.empty()))
    game.accounts.KeepAnswer(*session, number, text, {messages, Numbers()});
}

void Turn::Settle() {
  // Moved drafts are dropped at once, or Me would go on returning the emptied player.
  if (draft_) game.accounts.Replace(std::move(*draft_));
  for (auto& [userId, draft] : others_) game.accounts.Replace(std::move(draft));
  draft_.reset();
  others_.clear();
  unions.Settle();
  game.talk.Hold(said);
  said.clear();
  if (!newcomer.empty()) game.RememberNewcomer(text, newcomer, origin.address);
}

void Turn::Forget() {
  // me_ stays, so that Refuse can still tell its player what he has missed.
  draft_.reset();
  others_.clear();
  unions.Forget();
  messages.clear();
  after_.clear();
  told_.clear();
  change_ = 0;
  shelfNews.clear();
  said.clear();
  newSession.clear();
}

// ---- What clients know

// Whoever logs in asks for everything.
void Turn::TellClient() {
  if (!session || !newSession.empty() || (!me_ && !draft_)) return;
  const Player& before = *game.accounts.Find(session->userId);
  known_ = &game.accounts.KnownBy(session->userId, origin.known);
  numbers_ = {.since = known_->SeenBy(origin.known), .first = messages.size()};
  // With since at 7 and Latest at 9 this runs even without a draft: old and new are then the same,
  // and a value is told only if it was missed.
  if (draft_ || numbers_.since < known_->Latest()) TellChanges(before, draft_ ? *draft_ : before);
  numbers_.latest = known_->Latest();
  // In the order in which it has happened.
  std::ranges::stable_sort(told_, {}, &std::pair<int64_t, std::string>::first);
  // Number and message go in pairs: told[i] belongs to messages[first + i], provided that nothing
  // is pushed while TellChanges runs.
  for (auto& [change, message] : told_) {
    numbers_.told.push_back(change);
    messages.push_back(std::move(message));
  }
  told_.clear();
}

void Turn::TellOther(const Player& after) {
  // Sends nothing: it only marks in his Known what has changed. The accounts must still hold his
  // old state for the comparison.
  Turn his(game, nullptr);
  his.known_ = game.accounts.FindKnown(after.userId);
  his.isForLater_ = true;
  if (his.known_) his.TellChanges(*game.accounts.Find(after.userId), after);
}

// All parts that one request changes share a number, drawn at the first of them. A part that the
// answer itself says is marked but gives 0, unless the client had missed it before: with missed at
// 8 and change_ at 12 it is told as 12.
int64_t Turn::Note(const Known::Part& part, bool hasChanged, bool isSaid) {
  int64_t missed = isForLater_ ? 0 : known_->ChangeOf(part, numbers_.since);
  if (!hasChanged) return missed;
  if (!change_) change_ = known_->Next();
  known_->SetChange(part, change_);
  return missed || (!isSaid && !isForLater_) ? change_ : 0;
}

void Turn::TellOf(int64_t change, HttpMsgRspdBase&& message) { told_.emplace_back(change, TextOf(message)); }

void Turn::TellBesides(HttpMsgRspdBase&& message) {
  if (!isForLater_) TellOf(change_ ? change_ : known_->Latest(), std::move(message));
}

// Takes copies because it grows both to the same moment, so that what time alone has added does
// not look like a change.
void Turn::TellChanges(Player before, Player after) {
  // The client lets materials grow by itself.
  for (Player* player : {&before, &after}) GrowMaterials(*player, now, rules);
  using Kind = EUserDataChangeType;
  // From 500 to 380 gold gives a change of -120. If that is missed and told again later, old and
  // new are both 380 and the change is 0, so newValue is what counts.
  auto tell = [&](Kind kind, int64_t old, int64_t value) {
    Tell(int(kind), old != value, [&] {
      Response_User_DataChange change;
      change.dataType = int(kind);
      change.oldValue = old;
      change.changeValue = value - old;
      change.newValue = value;
      change.reason = int(reason);
      return change;
    });
  };
  auto data = [&](Kind kind, auto field) { tell(kind, before.data.*field, after.data.*field); };
  auto uses = [&](Kind kind, auto field) { tell(kind, before.freeUses.*field, after.freeUses.*field); };
  data(Kind::Exp, &UserData::exp);
  data(Kind::Level, &UserData::level);
  data(Kind::Gold, &UserData::gold);
  data(Kind::Gem, &UserData::gem);
  data(Kind::EnergyLimit, &UserData::energyLimit);
  data(Kind::Energy, &UserData::energy);
  data(Kind::Drawing, &UserData::drawing);
  data(Kind::Worth, &UserData::worth);
  data(Kind::Invest, &UserData::invest);
  data(Kind::Prosperity, &UserData::prosperity);
  data(Kind::MasterCount, &UserData::masterCount);
  data(Kind::BagLimit, &UserData::bagLimit);
  data(Kind::PileLimit, &UserData::pileLimit);
  tell(Kind::Pet, before.mainPetUid, after.mainPetUid);
  tell(Kind::MemberJob, before.membership.job, after.membership.job);
  data(Kind::UnionCoin, &UserData::unionCoin);
  data(Kind::UnionHelpCount, &UserData::unionHelpCount);
  data(Kind::UnionTaskCrownCount, &UserData::unionTaskCrownCount);
  uses(Kind::FreeDesignBuyCount, &FreeData::freeDesignBuyCount);
  uses(Kind::FreeHeroBuyCount, &FreeData::freeHeroBuyCount);
  uses(Kind::FreeEquipImproveCount, &FreeData::freeEquipImproveCount);
  uses(Kind::FreeExploreImmediateCount, &FreeData::freeExploreImmediateCount);
  // In the order in which the client needs them.
  for (auto tell :
       {TellBag, TellFurniture, TellPets, TellWorkers, TellTown, TellDrawings, TellMaterials, TellCustomers,
        TellMainTask, TellDailyTasks, TellSevenDays, TellPleas, TellUnionTask, TellAchievements})
    tell(*this, before, after);
  Told::TellAll(*this, before, after);
}

// ---- Commands

std::map<int, Commands::Handler>& Commands::All() {
  // Tables in other files fill this while globals are built, in no fixed order among files; a
  // static in here exists as soon as the first one asks.
  static std::map<int, Handler> all;
  return all;
}

const Commands::Handler* Commands::Find(int command) {
  auto found = All().find(command);
  return found == All().end() ? nullptr : &found->second;
}

std::optional<Refusal> Commands::Try(Turn& turn, const std::function<void()>& handle,
                                     const std::function<void()>& answer) {
  Database::Change change(turn.game.accounts.Storage());
  try {
    handle();
    turn.Keep();
    answer();
    turn.KeepAnswer();
    change.Keep();
    turn.Settle();
    return std::nullopt;
  } catch (const Refusal& refusal) {
    // Refusal derives from std::exception too, so it has to be caught first, or its code would
    // turn into kServerFault.
    turn.Forget();
    return refusal;
  } catch (const std::exception& fault) {
    LogError("Server: ", fault.what());
    turn.Forget();
    return Refusal(Refused::kServerFault);
  }
}

}  // namespace server
