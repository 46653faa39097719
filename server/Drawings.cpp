// What the player can make: drawings are learned, activated, starred and marked as favourites.
#include "server/Drawings.h"

#include "client/config/MakingRules.h"
#include "server/Bag.h"
#include "server/Deeds.h"
#include "server/Now.h"
#include "server/Shop.h"
#include "server/Town.h"
#include "server/Turn.h"
#include "server/UnionGifts.h"
#include "server/Workers.h"

namespace server {
namespace {

// Two ways lead to a drawing: a worker who has at least the teacher's level, or enough pieces made
// from another drawing. With unlock_val_02 at 10, nine pieces do not do and the tenth does.
// Without that worker or drawing the answer is no.
bool IsLearned(Player& player, const EquipDrawingsConfig& row) {
  if (row.unlock_type == int(DrawingWay::kWorker)) {
    Maker teacher = TeacherOf(row);
    const WorkerInfo* worker = FindWorker(player, teacher.workerId);
    return worker && worker->workerLevel >= teacher.level;
  }
  const EquipInfo* other = FindDrawing(player, TaughtBy(row));
  return other && other->beenMake >= row.unlock_val_02;
}

// Knows how fast the player's people work.
class Workshop {
  using Effect = FurnitureBuffType;

 public:
  // What holds for all drawings is added up once here, in per cent. Engineering gives a fraction:
  // 0.15 counts as 15, and with 10 from decorations and 5 from the union fasterBy_ is 30.
  Workshop(const Player& player, const Rules& rules)
      : player_(player),
        rules_(rules),
        decorations_(DecorationEffects(player, rules)),
        fasterBy_(EffectOf(player, CityBuildingId::Engineering, rules) * 100 +
                  SumOfEffects(decorations_, Effect::make_allSpeedUp) +
                  float(GiftOf(player, EUnionScienceType::AccelSkill, rules))) {}

  // Adds what depends on the drawing, its makers and the decorations for its sub_type, and writes
  // the time into the drawing given. Without a row the time stays as it was.
  void ReckonTime(EquipInfo& drawing) const {
    const EquipDrawingsConfig* row = rules_.drawings.Find(drawing.equipDrawingId);
    if (!row) return;
    float percents = fasterBy_ + SpeedOfMakers(player_, *row, rules_) +
                     SumOfEffects(decorations_, Effect::make_subTypeSpeedUp, row->sub_type);
    drawing.makeNeedTime = SecondsToMake(*row, drawing.progressLevel, percents);
  }

 private:
  const Player& player_;
  const Rules& rules_;
  // Has to stay above fasterBy_: members are initialised in the order of their declaration, and
  // fasterBy_ sums over this list.
  std::vector<const FurnitureBuffConfigData*> decorations_;
  float fasterBy_;  // all of them, in per cent
};

// Until it is made it stands where it would if it had been made now: the player's list begins with the latest.
void MakeActive(EquipInfo& drawing, int now) {
  drawing.equipState = drawing.kActive;
  drawing.activateTime = drawing.lastMakeTime = now;
}

struct Drawing {
  EquipInfo& known;
  const EquipDrawingsConfig& row;
};
Drawing FindKnown(Turn& turn, int drawingId) {
  EquipInfo* known = FindDrawing(turn.Change(), drawingId);
  const EquipDrawingsConfig* row = turn.rules.drawings.Find(drawingId);
  Demand(known && row, Refused::kNotYours);
  return {*known, *row};
}

}  // namespace

// Gives the drawing without taking fragments. One that was only unlocked becomes active and keeps
// its unlockTime; an active one is left alone and gives false. An unknown id counts as the
// server's fault, not the player's.
bool Learn(Player& player, int drawingId, const Rules& rules) {
  Demand(rules.drawings.Find(drawingId), Refused::kServerFault, Concat("drawing ", drawingId));
  if (IsActive(player, drawingId)) return false;
  EquipInfo* drawing = FindDrawing(player, drawingId);
  int now = int(Now());
  if (!drawing) {
    drawing = &player.drawings.emplace_back();
    drawing->equipDrawingId = drawingId;
    drawing->unlockTime = now;
  }
  MakeActive(*drawing, now);
  return true;
}

// At least 1, even for rows that ReckonDrawings activates for nothing: 0 gives 1, 5 gives 5, and
// an unknown id gives 1.
int FragmentsFor(int drawingId, const Rules& rules) {
  const EquipDrawingsConfig* row = rules.drawings.Find(drawingId);
  return row ? std::max(1, row->activate_drawing) : 1;
}

void ReckonDrawings(Player& player, int now, const Rules& rules) {
  // Only adds what is missing, so it can run again: known drawings keep their state and times. A
  // new one waits for Activate unless its row asks for no fragments.
  for (const EquipDrawingsConfig* row : rules.drawings.All()) {
    EquipInfo* drawing = FindDrawing(player, row->id);
    if (!drawing) {
      if (!IsLearned(player, *row)) continue;
      drawing = &player.drawings.emplace_back();
      drawing->equipDrawingId = row->id;
      drawing->equipState = drawing->kUnlocked;
      drawing->unlockTime = now;
      if (row->activate_drawing < 1) MakeActive(*drawing, now);
    }
  }
  player.data.masterCount = int(std::ranges::count(player.drawings, kMilestones, &EquipInfo::progressLevel));
}

std::vector<EquipInfo> DrawingsOf(const Player& player, const Rules& rules) {
  Workshop workshop(player, rules);
  // The times are reckoned in a copy; the player's record is not touched.
  std::vector<EquipInfo> drawings = player.drawings;
  for (EquipInfo& drawing : drawings) workshop.ReckonTime(drawing);
  return drawings;
}

EquipInfo ShowDrawing(const Player& player, int drawingId, const Rules& rules) {
  const EquipInfo* known = FindDrawing(player, drawingId);
  EquipInfo drawing = known ? *known : EquipInfo();
  Workshop(player, rules).ReckonTime(drawing);
  return drawing;
}

void TellDrawings(Turn& turn, const Player& before, const Player& after) {
  auto state = [](const EquipInfo& drawing) {
    // makeNeedTime is reckoned for both sides, so whatever changes the speed of work tells the
    // drawings concerned, even if nothing else in them changed.
    return std::tuple(drawing.equipState, drawing.beenMake, drawing.lastMakeTime, drawing.isFavorite,
                      drawing.starLevel, drawing.makeNeedTime);
  };
  std::vector<EquipInfo> old = DrawingsOf(before, turn.rules);
  for (const EquipInfo& drawing : DrawingsOf(after, turn.rules)) {
    const EquipInfo* known = FindIn(old, drawing.equipDrawingId, &EquipInfo::equipDrawingId);
    // A drawing that was missing before is told too; that check comes first because state follows
    // the pointer.
    turn.Tell(drawing.equipDrawingId, !known || state(*known) != state(drawing), [&] {
      Response_Equip_EquipInfoChange change;
      change.equipInfo = drawing;
      // The new worker shows them, or the window of the prize; and the list what nobody here can make yet.
      const EquipDrawingsConfig* row = turn.rules.drawings.Find(drawing.equipDrawingId);
      change.quiet =
          turn.hired != 0 || turn.reason == EItemLogReason::Prize || (!known && row && !CanMake(after, *row));
      return change;
    });
  }
}

namespace {

Response_Equip_Activate Activate(Turn& turn, const Request_Equip_Activate& request) {
  auto [drawing, row] = FindKnown(turn, request.equipDrawingId);
  // Only an unlocked drawing passes, so a second request is refused before it takes fragments
  // again.
  Demand(drawing.equipState == drawing.kUnlocked, Refused::kNotNow);
  UserData& data = turn.Change().data;
  Demand(data.drawing >= row.activate_drawing, Refused::kNoMoney);
  turn.reason = EItemLogReason::EquipInfoActivate;
  data.drawing -= row.activate_drawing;
  MakeActive(drawing, turn.now);
  Response_Equip_Activate reply;
  reply.equipInfo = ShowDrawing(turn.Me(), row.id, turn.rules);
  return reply;
}

Response_Equip_FavoriteEquip MarkFavorite(Turn& turn, const Request_Equip_FavoriteEquip& request) {
  FindKnown(turn, request.equipDrawingId).known.isFavorite = request.favorite == 1;
  return {};
}

Response_Hero_UseEquipItem AddStar(Turn& turn, const Request_Hero_UseEquipItem& request) {
  auto [drawing, row] = FindKnown(turn, request.equipId);
  auto steps = row.GetStarUpProgressItemInfos();
  Demand(drawing.equipState == drawing.kActive && drawing.starLevel < int(steps.size()), Refused::kNotNow);
  turn.reason = EItemLogReason::ItemUse;
  // starLevel is also the index of the next step: with two stars steps[2] is paid, the price of
  // the third. So it is read before the ++ below, and with as many stars as steps there is no
  // further one.
  TakeItems(turn.Change(), kStarItem, steps[size_t(drawing.starLevel)].needNum);
  Did(turn.Change(), Deed::kAddStar);
  Response_Hero_UseEquipItem reply;
  reply.equipDrawingId = row.id;
  reply.starCount = ++drawing.starLevel;
  return reply;
}

const Commands kCommands{Activate, MarkFavorite, AddStar};

}  // namespace
}  // namespace server
