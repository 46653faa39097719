// What residents say to each other: it follows from the clock, the same for all players.
#include "server/Chance.h"
#include "server/Now.h"
#include "server/People.h"
#include "server/Talk.h"
#include "server/Traders.h"
#include "server/Turn.h"

namespace server {
namespace {

enum About { kOffer = 1, kWish, kMastery, kAnything };

// The channels that residents speak in, each a second after the other.
constexpr EChatChannel kChannels[] = {EChatChannel::World, EChatChannel::Union, EChatChannel::System};
constexpr int kSayings = int(std::size(kChannels));
// Deeds of residents for their union's news: one in so many rounds.
constexpr int kDeedOneIn = 15;
constexpr int kDearShare = 3;  // what the black marketeer pays
constexpr int kRemembered = 3 * kDaySeconds;

struct Speaker {
  const Resident& resident;
  UserData data;
};

// What he deals in, up to what is common at his level; the plain pieces come up most.
const EquipDrawingsConfig* AnyDrawingOf(const Speaker& speaker, std::minstd_rand& fate, const Rules& rules) {
  int tier = rules.TierAt(speaker.data.level);
  auto drawings = rules.drawings.Where([&](const EquipDrawingsConfig& row) {
    return row.level <= tier && std::ranges::count(speaker.resident.trade, row.sub_type);
  });
  auto *one = AnyOf(drawings, fate), *other = AnyOf(drawings, fate);
  return one && other->level < one->level ? other : one;
}

// What residents ask or give for it at that time; 0 when nobody trades it.
int64_t PriceThen(const EquipDrawingsConfig& drawing, About about, int time, const Rules& rules) {
  Player anybody;
  anybody.data.level = rules.levels.All().back()->level;
  auto side = about == kOffer ? kMarketTradingHallType::selfBuy : kMarketTradingHallType::selfSell;
  return StandOf(side, {kMarketEquipment, drawing.id, 1}, anybody, time, rules).gold;
}

std::string Saying(const Speaker& speaker, int time, std::minstd_rand& fate, const Rules& rules) {
  const EquipDrawingsConfig* drawing = AnyDrawingOf(speaker, fate, rules);
  if (!drawing) return "";
  auto about = About(Random(kOffer, kAnything, fate));
  int64_t price = about >= kMastery ? 0 : PriceThen(*drawing, about, time, rules);
  if (!price && about < kMastery) about = kAnything;
  auto rows = rules.townTalk.Where([&](const TalkRow& one) { return one.about == about; });
  if (rows.empty()) return "";
  // One after the other: nobody says what somebody else has just said.
  return Concat(rows[size_t(time / kTalkSeconds) % rows.size()]->text, "|", drawing->name,
                price ? Concat("|", price) : "");
}

std::string Deed(const Speaker& speaker, std::minstd_rand& fate, const Rules& rules) {
  const EquipDrawingsConfig* drawing = AnyDrawingOf(speaker, fate, rules);
  const EquipQualityConfig* piece = drawing ? rules.PieceOf(drawing->id, Random(1, 3, fate)) : nullptr;
  if (!piece || Random(1, kDeedOneIn, fate) > 1) return "";
  if (Random(0, 1, fate)) return Concat(int(ESystemMsgType::UnionMakeMastered), "|", drawing->id);
  int64_t price = int64_t(piece->auction_price) * kDearShare;
  return Concat(int(ESystemMsgType::UnionHighPriceSold), "|", piece->id, "|", price);
}

// Those who belonged to the union by then. Unions of residents are older than the town's first player.
std::vector<const Resident*> ResidentsIn(int unionId, int time, const Turn& turn) {
  std::vector<const Resident*> residents;
  auto found = turn.game.unions.All().find(unionId);
  if (found == turn.game.unions.All().end()) return residents;
  const Union& home = found->second;
  int latest = home.IsOfResidents() ? std::max(time, home.founded) : time;
  for (const Comrade& comrade : home.members)
    if (const Resident* resident = FindResident(comrade.userId, turn.rules);
        resident && comrade.since <= latest)
      residents.push_back(resident);
  return residents;
}

}  // namespace

int TalkMomentOf(int round, EChatChannel channel) {
  auto fate = Fate({round});
  int place = int(std::ranges::find(kChannels, channel) - kChannels);
  return round * kTalkSeconds + Random(0, kTalkSeconds - kSayings, fate) + place;
}

bool IsTalkMoment(int time) {
  int since = time - TalkMomentOf(time / kTalkSeconds, EChatChannel::World);
  return since >= 0 && since < kSayings;
}

std::vector<ChatContent> TalkOfResidents(const Turn& turn, const TalkRoom& room, int after, size_t most) {
  const Rules& rules = turn.rules;
  Talk& talk = turn.game.talk;
  int unionId = ToNumber<int>(room.name).value_or(0);
  int64_t place = unionId * 10 + int(room.channel);
  int latest = turn.now / kTalkSeconds;
  int first = (turn.now - kRemembered) / kTalkSeconds;
  std::vector<ChatContent> lines;
  std::map<int, UserData> known;
  for (int round = latest; round >= first && lines.size() < most; --round) {
    int time = TalkMomentOf(round, room.channel);
    if (time > turn.now) continue;
    int number = talk.NumberAt(room, time);
    if (number <= after) break;
    auto fate = Fate({place, round});
    const Resident* resident =
        AnyOf(unionId ? ResidentsIn(unionId, time, turn) : rules.townspeople.All(), fate);
    if (!resident) continue;
    UserData& data = known[resident->id];
    if (!data.level) data = PublicData(*resident, turn);
    bool isDeed = room.channel == EChatChannel::System;
    std::string text =
        isDeed ? Deed({*resident, data}, fate, rules) : Saying({*resident, data}, time, fate, rules);
    // Nobody tells the same thing every day.
    std::string userId = ToText(resident->id);
    bool isKnown = std::ranges::any_of(
        lines, [&](const ChatContent& line) { return line.userId == userId && line.content == text; });
    if (text.empty() || isKnown) continue;
    lines.push_back(LineOf(userId, data, text));
    lines.back().chatIndex = number;
    lines.back().chatTime = time;
  }
  std::ranges::reverse(lines);
  return lines;
}

}  // namespace server
