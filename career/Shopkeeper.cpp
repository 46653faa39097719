/*
 * Plays a shopkeeper's days against the server on a clock that is moved by hand, so no real
 * waiting takes place. The constructor logs in, PlayDay then sits him down at his hours, and Sit
 * tries one action after another until the time is up. Pass moves the clock, while Note books
 * gold, refusals and levels in the diary. LookBack comes after the last day and adds what he never
 * got to.
 */
#include "career/Shopkeeper.h"

#include "client/config/MakingRules.h"
#include "client/messages/LoginMessages.h"
#include "engine/base/Clock.h"
#include "server/Drawings.h"
#include "server/Shop.h"
#include "server/Workers.h"

namespace career {
namespace {

constexpr int kDay = 24 * 3600, kHour = 3600;

}  // namespace

// The name of his habits serves as device id. `userId_` is known only from the reply, so a refused
// login throws.
Shopkeeper::Shopkeeper(server::Game& game, const Habits& habits)
    : game_(game), rules_(game.rules), habits_(habits), line_(game), diary_(game.rules, habits.name) {
  Request_User_Login login;
  login.deviceId = habits.name;
  auto welcome = line_.Ask<Response_User_Login>(login);
  if (!welcome) throw std::runtime_error("nobody lets him in");
  userId_ = welcome->userId;
  begun_ = Clock::WallSeconds();
  // Note closes chapters from this level upwards, so it has to start at the first.
  diary_.now.level = 1;
}

int Shopkeeper::Now() const { return int(Clock::WallSeconds()); }

// Only time passed here counts as played; the jumps between sittings in PlayDay set the clock
// directly. The product is 64-bit, as an int would overflow beyond 2,147,483 seconds.
void Shopkeeper::Pass(int seconds) {
  Clock::SetWall(Clock::WallMillis() + seconds * int64_t(1000));
  diary_.now.seconds += seconds;
}

// Gold is signed: 50 is income, and -30 adds 30 to the costs. A refusal is counted only with
// `isSure`, and it is read from the last request on the line, so no other may come in between.
void Shopkeeper::Note(const char* what, int64_t gold, bool isSure) {
  if (gold > 0) diary_.income[what] += gold, diary_.now.earned += gold, diary_.today.gold += gold;
  if (gold < 0) diary_.costs[what] -= gold, diary_.now.spent -= gold;
  if (isSure && line_.refused != server::Refused{})
    ++diary_.refused[Concat(what, ", error ", int(line_.refused))];
  diary_.now.days = double(Clock::WallSeconds() - begun_) / kDay;
  diary_.now.held = Me().data.gold;
  // A rise from level 3 to 5 closes two chapters, 3 and 4. EndChapter has to raise `now.level`, or
  // this would not end.
  while (diary_.now.level < Me().data.level) {
    Chapter& chapter = diary_.now;
    chapter.openTier = rules_.TierAt(chapter.level);
    chapter.areas = int(Me().areas.size());
    chapter.drawings = int(Me().drawings.size());
    chapter.fragments = Me().data.drawing;
    chapter.tier = 0;
    for (const EquipInfo& drawing : Me().drawings)
      if (drawing.beenMake)
        chapter.tier = std::max(chapter.tier, rules_.drawings.Find(drawing.equipDrawingId)->level);
    for (const WorkerInfo& worker : Me().workers)
      chapter.bestWorker = std::max(chapter.bestWorker, worker.workerLevel);
    diary_.EndChapter();
  }
}

void Shopkeeper::PlayDay() {
  // The disk need not know every minute of it.
  server::Database::Change day(game_.accounts.Storage());
  int64_t morning = Clock::WallSeconds() / kDay * kDay;
  if (morning < begun_) morning = begun_;
  for (size_t i = 0; i < habits_.hours.size(); ++i) {
    int64_t from = morning + habits_.hours[i] * kHour;
    // The clock only moves forward here; if the last sitting ran past this hour, the next begins
    // at once.
    if (from > Clock::WallSeconds()) Clock::SetWall(from * 1000);
    Sit(habits_.minutes * 60);
    // What is begun now is done when he comes back.
    int next = habits_.hours[(i + 1) % habits_.hours.size()];
    // The hours wrap round midnight: from 21 to 9 is (9 - 21 + 24) % 24 = 12. A single hour gives
    // 0, which stands for a whole day below.
    int away = ((next - habits_.hours[i] + 24) % 24) * kHour;
    while (!(habits_.onlyTrades && CanTrade()) && Make(away ? away : kDay)) {
    }
  }
  diary_.today.level = Me().data.level;
  diary_.today.news = CountNews();
  diary_.EndDay();
  Clock::SetWall((morning + kDay) * 1000);
  day.Keep();
}

// All that he has for the first time stays with him.
int Shopkeeper::CountNews() const {
  const server::Player& me = Me();
  // Sets, so that a second piece of the same kind is no news: the ids 4, 4 and 7 count as two.
  std::set<int> furniture, callings;
  for (const OneFurniture& piece : me.furniture) furniture.insert(piece.furnitureId);
  for (const HeroInfo& hero : me.heroes) callings.insert(hero.heroId);
  size_t places = me.slots.size() + me.expeditions.size() + size_t(me.heroSlots);
  return int(me.drawings.size() + me.areas.size() + me.workers.size() + me.dresses.size() + furniture.size() +
             callings.size() + places) +
         me.data.level + me.shop.shopLevel;
}

const Diary& Shopkeeper::LookBack() {
  auto note = [&](const std::string& what) { diary_.blocked.insert(what); };
  // The newest tier may still be ahead of him.
  int tier = rules_.TierAt(Me().data.level) - 1;
  for (const EquipDrawingsConfig* drawing : rules_.drawings.All()) {
    const EquipInfo* known = server::FindDrawing(Me(), drawing->id);
    if (drawing->level > tier || drawing->unlock_type == int(DrawingWay::kElsewhere) ||
        (known && known->beenMake))
      continue;
    // The words name what did not happen: "made" for a drawing he knows but never used, "learned"
    // for one he does not know.
    note(Concat(known ? "made " : "learned ", diary_.NameOf(drawing->name), " of tier ", drawing->level));
  }
  for (const SevenDayTaskConfigData* goal : rules_.sevenDayGoals.All())
    if (!diary_.goals.contains(goal->id)) note(Concat("reached goal ", goal->id, " of the first days"));
  // Whatever ends more than a week from now is taken as stuck.
  int later = Now() + 7 * kDay;
  for (const MakingSlot& slot : Me().slots)
    if (slot.equipDrawingId && slot.endTime > later) note(Concat("done: the piece in slot ", slot.slotId));
  for (const HeroInfo& hero : Me().heroes)
    if (hero.stateEndTime > later) note(Concat("free again: the hero ", hero.nickName));
  for (const OneFurniture& piece : Me().furniture)
    if (piece.state == server::kBusy && piece.stateEndTime > later)
      note(Concat("built: ", piece.furnitureId));
  return diary_;
}

void Shopkeeper::Sit(int seconds) {
  line_.Ask<Response_Shopper_Data>(Request_Shopper_Data());
  // Looking and patience are measured from this sitting, not from an earlier one.
  seenAt_.clear();
  for (int end = Now() + seconds; Now() < end;) {
    if (habits_.onlyTrades && CanTrade()) {
      if (!Trade()) Pass(kLook);
      continue;
    }
    // The order is the priority: the first action that returns true sends the round back to the
    // top. Such an action must pass time or use something up, or the sitting would not end. Meet
    // comes last and runs only when nothing else was done.
    if (FollowDays() || Collect() || EmptyMoneyBox() || TeachHeroes() || Explore() || Serve() || Make(0) ||
        FillShelves() || DressHeroes() || FreeHouse() || HelpUnion() || TakeAchievements() ||
        TakePresents() || SpendGems() || Spend() || Trade() || PickUp() || Meet())
      continue;
    // With all slots busy he waits for customers; a slot that Make could not fill means he lacks
    // materials. One count is one second.
    bool isMaking = std::ranges::all_of(Me().slots, &MakingSlot::equipDrawingId);
    ++diary_.now.waits[isMaking ? "customers" : "materials"];
    Pass(1);
  }
}

}  // namespace career
