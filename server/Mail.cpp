// Letters that players get, and what they write to whoever runs the server.
#include "server/Mail.h"

#include "client/config/PeopleNames.h"
#include "client/config/WorldPar.h"
#include "client/messages/MailMessages.h"
#include "server/Bag.h"
#include "server/Deeds.h"
#include "server/News.h"
#include "server/Now.h"
#include "server/Told.h"

namespace server {
namespace {

// IsOver and the expireTime that Show sends both rest on this, so the client sees the same end
// that the server keeps to.
constexpr int kLasts = 30 * kDaySeconds;
constexpr size_t kMostLetters = 100;

// A letter is over in the very second of its expireTime: one sent at 1000 is gone at 1000 +
// kLasts.
bool IsOver(const Letter& letter, int now) { return letter.sentTime + kLasts <= now; }
bool IsTaken(const Letter& letter) { return game::IsTaken(EMailStatus(letter.state)); }

// What came with it, as much of it as the tables still know.
std::vector<OneRewardItem> ThingsIn(const Letter& letter, const Rules& rules) {
  constexpr size_t kMost = 4;
  std::vector<OneRewardItem> things;
  const LetterRow* row = rules.letters.Find(letter.row);
  // Items and counts are two lists side by side, read as far as the shorter one goes: three items
  // with two counts give two things. The row is tested first, so a letter without one has no
  // things.
  for (size_t i = 0; row && i < std::min({row->items.size(), row->counts.size(), kMost}); ++i)
    if (rules.items.Find(row->items[i]) || rules.pieces.Find(row->items[i]))
      things.push_back(RewardOf(row->items[i], row->counts[i], rules));
  return things;
}

// Needs the row of the letter in the tables: Write makes no letter without one, and BringLetters
// drops those whose row is gone.
OneMail Show(Turn& turn, const Letter& letter) {
  OneMail mail;
  mail.mailId = letter.id;
  mail.createTime = letter.sentTime;
  mail.expireTime = letter.sentTime + kLasts;
  mail.mailStatus = letter.state;
  mail.itemList = ThingsIn(letter, turn.rules);
  const LetterRow& row = *turn.rules.letters.Find(letter.row);
  const ArtisanNPCConfigData* sender = turn.rules.residents.Find(row.sender);
  Translations& texts = turn.game.translations;
  // The letter goes out in every language at once, each entry with the number of its language.
  for (int i = 0; i < int(LanguageType::NONE); ++i) {
    auto say = [&](const std::string& source, const std::vector<std::string>& values = {}) {
      return texts.Say(source, LanguageType(i), values);
    };
    const std::string& name = turn.Me().data.nickName;
    std::string receiver = say("致{0}：", {name == kUnnamed ? say(name) : name});
    mail.detailList.push_back({i, sender ? say(sender->name) : "", receiver, say(row.title, letter.values),
                               say(row.text, letter.values)});
  }
  return mail;
}

// Write appends with the current time, so the last letter is the newest.
int64_t LatestOf(Turn& turn) { return turn.Me().letters.empty() ? 0 : turn.Me().letters.back().sentTime; }
const News kNews{&Response_Heartbeat::newMailEvent, LatestOf, &Response_Heartbeat::mailTime};

Response_Mail_List ShowLetters(Turn& turn, const Request_Mail_List&) {
  Response_Mail_List reply;
  for (const Letter& letter : turn.Me().letters)
    if (!IsOver(letter, turn.now)) reply.mailList.push_back(Show(turn, letter));
  kNews.Fetched(turn);
  return reply;
}

// Goes through Change, so the caller may write to the letter. The reference points into the
// player's list and ends when something is erased from it.
Letter& Find(Turn& turn, int id) {
  Letter* letter = FindIn(turn.Change().letters, id, &Letter::id);
  Demand(letter && !IsOver(*letter, turn.now), Refused::kNotYours, "no such letter");
  return *letter;
}

Response_Mail_Read Read(Turn& turn, const Request_Mail_Read& request) {
  Letter& letter = Find(turn, request.mailId);
  // Read is also the state that Claim leaves behind. If a letter with things in it could be marked
  // here, Claim would pass it over and they would be lost.
  Demand(IsTaken(letter) || ThingsIn(letter, turn.rules).empty(), Refused::kNotNow, "its things wait");
  letter.state = int(EMailStatus::Read);
  Response_Mail_Read reply;
  reply.mailId = letter.id;
  return reply;
}

// ---- What came with them

// Nothing of it may get lost.
bool HasRoom(const Player& player, const std::vector<OneRewardItem>& things, const Rules& rules) {
  // Pieces share one limit, that of the bag, and are added up over the whole letter; items have a
  // cap each.
  int64_t pieces = 0;
  for (const OneRewardItem& thing : things) {
    const itemConfig* item = rules.items.Find(thing.itemId);
    if (!item) {
      pieces += thing.count;
    } else if (item->amount_cap && ValueOf(player.items, item->id) + thing.count > item->amount_cap) {
      // An amount_cap of 0 means that there is none.
      return false;
    }
  }
  // A letter without pieces fits even into an overfull bag. With a limit of 50 and 48 pieces
  // there, two more fit and three don't.
  return !pieces || PiecesOf(player) + pieces <= player.data.bagLimit;
}

// Five of a thing from one letter and five from another appear in the reply as one entry of ten.
void Add(std::vector<OneRewardItem>& all, const OneRewardItem& thing) {
  auto same = std::ranges::find_if(
      all, [&](auto& one) { return one.itemId == thing.itemId && one.itemType == thing.itemType; });
  if (same == all.end())
    all.push_back(thing);
  else
    same->count += thing.count;
}

// Of one letter, or of all of them that there is room for.
Response_Mail_Claimed Claim(Turn& turn, const Request_Mail_Claimed& request) {
  Player& player = turn.Change();
  turn.reason = EItemLogReason::MailReward;
  // Find refuses an id that he doesn't have or that is over. An id of 0 asks for all letters.
  if (request.mailId) Demand(!IsTaken(Find(turn, request.mailId)), Refused::kNotNow, "it is taken already");
  Response_Mail_Claimed reply;
  bool isFull = false;
  for (Letter& letter : player.letters) {
    if ((request.mailId && letter.id != request.mailId) || IsTaken(letter) || IsOver(letter, turn.now))
      continue;
    std::vector<OneRewardItem> things = ThingsIn(letter, turn.rules);
    // Asked letter by letter, after the things of the earlier ones are in the bag. One that
    // doesn't fit stays whole for later, while a smaller one behind it may still be taken.
    if (!HasRoom(player, things, turn.rules)) {
      isFull = true;
      continue;
    }
    for (const OneRewardItem& thing : things)
      Add(reply.itemList, Give(player, thing.itemId, thing.count, turn.rules));
    // Set before Show, so that the reply already carries the new state.
    letter.state = int(EMailStatus::Read);
    reply.mailList.push_back(Show(turn, letter));
  }
  // A full bag is reported only when nothing at all could be taken.
  Demand(!reply.mailList.empty(), isFull ? Refused::kNoRoom : Refused::kNotNow);
  return reply;
}

Response_Mail_Delete Delete(Turn& turn, const Request_Mail_Delete& request) {
  const Letter& letter = Find(turn, request.mailId);
  Demand(IsTaken(letter) || ThingsIn(letter, turn.rules).empty(), Refused::kNotNow, "its things wait");
  // From here on the letter is no longer there to refer to, so the reply takes its id from the
  // request.
  std::erase_if(turn.Change().letters, [&](auto& one) { return one.id == request.mailId; });
  Response_Mail_Delete reply;
  reply.mailId = request.mailId;
  return reply;
}

// ---- What players think

// Each player's last ones are kept, and the last two files: nobody can fill the disk, or drive out what others think.
void Note(const Path& folder, const std::string& userId, const std::string& line) {
  constexpr size_t kLargest = 1 << 20;
  constexpr int kOfOne = 3;
  const Path file = folder / "feedback.txt";
  std::string before = ReadFile(file).value_or("");
  // Past this size the file becomes the one before, and a new one begins with this line.
  if (before.size() > kLargest) {
    std::error_code none;
    std::filesystem::rename(file, folder / "feedback_before.txt", none);
    before.clear();
  }
  // These are views into before, which must stay untouched until text is put together.
  std::vector<std::string_view> lines = Split(before, '\n');
  auto isHis = [&](std::string_view one) {
    // A line is time, id, version, words. It is cut at its first space, so "1700 42 1.0 hi"
    // becomes " 42 1.0 hi" and is that of player 42; the same number among somebody's words
    // doesn't count.
    return one.substr(std::min(one.find(' '), one.size())).starts_with(Concat(" ", userId, " "));
  };
  // New lines go to the end, so the first one found is his oldest. With three there, one goes and
  // the new one makes three again.
  if (std::ranges::count_if(lines, isHis) >= kOfOne) lines.erase(std::ranges::find_if(lines, isHis));
  std::string text;
  for (std::string_view one : lines)
    if (!one.empty()) text.append(one).append("\n");
  Demand(WriteFile(file, text + line + "\n"), Refused::kServerFault, "feedback cannot be written");
}

Response_Mail_Feedback TakeFeedback(Turn& turn, const Request_Mail_Feedback& request) {
  constexpr int kClocksDiffer = 2, kLongestVersion = 20;
  Demand(HasFeedbackLength(request.feedback), Refused::kNotUnderstood);
  Player& player = turn.Change();
  // The rate of the address is asked only when his own pause is over.
  Demand(player.letterBox.nextFeedbackTime <= turn.now &&
             turn.game.rates.Allow(Rates::kFeedback, turn.origin.address),
         Refused::kTooMany);
  // The pause ends two seconds early on the server, so a client whose clock is slightly ahead
  // isn't refused.
  player.letterBox.nextFeedbackTime =
      turn.now + int(turn.rules.Parameter(Par::FeedbackPause)) - kClocksDiffer;
  std::string line = Concat(turn.now, " ", player.userId, " ", CutUtf16(request.ver, kLongestVersion), " ",
                            request.feedback);
  // One line whatever stands in it.
  std::ranges::replace_if(
      line, [](unsigned char c) { return c < ' '; }, ' ');
  // Must come after the control characters are replaced: Note splits the file at line ends and
  // takes each line for one message.
  Note(turn.game.places.saved, player.userId, line);
  return {};
}

const Commands kCommands{ShowLetters, Read, Claim, Delete, TakeFeedback};
const Told kTold{ShowLetters, &Player::letters};

}  // namespace

void Write(Player& player, int row, int now, const Rules& rules) {
  if (!rules.letters.Find(row)) return;
  auto& letters = player.letters;
  if (letters.size() >= kMostLetters) {
    // When the box is full, the oldest letter with nothing left to take goes first; only without
    // such a one does the oldest of all go.
    auto settled = std::ranges::find_if(letters, IsTaken);
    letters.erase(settled == letters.end() ? letters.begin() : settled);
  }
  // Ids count on and are not used again after a letter is deleted. The number of his sales is
  // written down as it is now and doesn't grow with later ones.
  letters.push_back({.id = ++player.letterBox.lastId,
                     .row = row,
                     .values = {ToText(TimesDone(player, Deed::kSell))},
                     .sentTime = now});
}

void BringLetters(Player& player, int now, const Rules& rules) {
  std::erase_if(player.letters,
                [&](const Letter& letter) { return IsOver(letter, now) || !rules.letters.Find(letter.row); });
  // A reference: what is assigned at the end stays in the letter box as the level up to which
  // letters have been written.
  int& level = player.letterBox.level;
  // 0 means that none were ever brought. Then only those of level 1 come, not all that he has
  // outgrown: a player of level 8 gets those of level 1, the box notes 8, and at level 10 those of
  // 9 and 10 follow.
  int until = level ? player.data.level : 1;
  for (const LetterRow* row : rules.letters.All())
    if (row->level > level && row->level <= until) Write(player, row->id, now, rules);
  // Never goes down, so no row is written twice.
  level = std::max(level, player.data.level);
}

}  // namespace server
