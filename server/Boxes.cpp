// Treasure boxes: what the player has of them, and what they hold.
#include "client/messages/TreasureBoxMessages.h"
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/Deeds.h"
#include "server/Drawings.h"
#include "server/Turn.h"

namespace server {
namespace {

constexpr int kPrizes = 3;

using Row = TreasureBoxConfigData;

std::vector<const Row*> RowsOf(int group, const Rules& rules) {
  return rules.boxes.Where([group](const Row& row) { return row.box_group == group; });
}

TreasureBox ShowBox(const Player& player, int group, const Rules& rules) {
  TreasureBox box;
  for (const Row* row : RowsOf(group, rules)) {
    // The rows of a group repeat what box and key it needs, so each row sets the same fields and
    // the last one stays. A group without rows gives an empty box.
    box.boxGroupId = group;
    box.boxItemId = row->box_item_id;
    box.boxCount = ValueOf(player.items, row->box_item_id);
    box.keyId = row->key_item_id;
    box.keyCount = ValueOf(player.items, row->key_item_id);
    box.costGem = row->cost_num;
    const itemConfig* item = rules.items.Find(row->reward_item_id1);
    // Only drawings go into the exclusive list, each with whether he can use it already.
    if (!item || item->type != int(ItemType::EquipmentDrawing)) continue;
    box.exclusiveData.push_back({item->id, IsActive(player, item->effect)});
  }
  return box;
}

Response_TreasureBox_Data ShowBoxes(Turn& turn, const Request_TreasureBox_Data&) {
  // A group has many rows; the set names it once, and in the order of the numbers.
  std::set<int> groups;
  for (const Row* row : turn.rules.boxes.All()) groups.insert(row->box_group);
  Response_TreasureBox_Data reply;
  for (int group : groups) reply.treasureBox.push_back(ShowBox(turn.Me(), group, turn.rules));
  return reply;
}

// What takes the place of a drawing that he knows is no rarity.
OneRewardItem TakeOut(Player& player, const std::vector<const Row*>& rows, const Rules& rules) {
  std::vector<float> chances;
  for (const Row* row : rows) chances.push_back(float(row->probability));
  const Row* drawn = rows[size_t(Draw(chances))];
  // Not the rarity of the last box once more, where there is another of its kind.
  auto isAnother = [&](const Row* one) {
    // Another row with the same type of prize and the same rarity, so that changing over does not
    // make the prize better or worse in kind.
    return one != drawn && one->reward_type1 == drawn->reward_type1 && one->rarity == drawn->rarity;
  };
  auto other = std::ranges::find_if(rows, isAnother);
  // The search above looks at drawn by reference and has to be finished before drawn changes here.
  if (drawn->id == player.lastBoxRarity && other != rows.end()) drawn = *other;
  const Row& row = *drawn;
  // Common prizes are not remembered, so the last rarity still counts when common ones came in
  // between.
  if (row.rarity > 1) player.lastBoxRarity = row.id;
  OneRewardItem prize = Give(player, row.reward_item_id1, row.reward_item_num1, rules);
  // The quality tells the rarity of the row, but if Give has turned a known drawing into fragments
  // the id differs and it counts as 1. RowsOfLast relies on this to see whether something rare was
  // really among the prizes.
  prize.quality = prize.itemId == row.reward_item_id1 ? row.rarity : 1;
  return prize;
}

// What the last prize is drawn from: the first box of a kind holds its drawing, later ones have something rare.
std::vector<const Row*> RowsOfLast(const std::vector<const Row*>& rows,
                                   const std::vector<OneRewardItem>& others, bool isFirst,
                                   const Player& player, const Rules& rules) {
  std::vector<const Row*> drawings, rare;
  for (const Row* row : rows) {
    const itemConfig* item = rules.items.Find(row->reward_item_id1);
    bool isDrawing = item && item->type == int(ItemType::EquipmentDrawing);
    // Drawings that he can use already are left out, so that the first box does not hold one of
    // them as its special prize.
    if (isDrawing && !IsActive(player, item->effect)) drawings.push_back(row);
    if (row->rarity > 1 && !isDrawing) rare.push_back(row);
  }
  if (isFirst && !drawings.empty()) return drawings;
  // If one of the others is rare already, the last is drawn from all rows; if not, from the rare
  // ones alone. Prizes of quality 1, 1 therefore bring a rare third one, and 1, 2 leave it to
  // chance. Without rare rows all of them stay in play.
  bool hasRare = std::ranges::any_of(others, [](const OneRewardItem& prize) { return prize.quality > 1; });
  return hasRare || rare.empty() ? rows : rare;
}

Response_TreasureBox_Open OpenBox(Turn& turn, const Request_TreasureBox_Open& request) {
  auto rows = RowsOf(request.boxGroupId, turn.rules);
  Demand(!rows.empty(), Refused::kNotYours, "no such box");
  Player& player = turn.Change();
  turn.reason = EItemLogReason::Prize;  // the client shows them one after another
  // The box and its price go first, so whoever lacks one of them is refused before anything is
  // drawn.
  TakeItems(player, rows[0]->box_item_id, 1);
  request.useGem ? turn.Pay(0, rows[0]->cost_num) : TakeItems(player, rows[0]->key_item_id, 1);
  Response_TreasureBox_Open reply;
  auto& prizes = reply.rewardItemList;
  while (int(prizes.size()) < kPrizes - 1) prizes.push_back(TakeOut(player, rows, turn.rules));
  // Asked before Did counts this box; afterwards no box would be the first. The last prize also
  // comes after the others, as its rows depend on what they were.
  bool isFirst = !TimesDone(player, Deed::kOpenBox, request.boxGroupId);
  prizes.push_back(TakeOut(player, RowsOfLast(rows, prizes, isFirst, player, turn.rules), turn.rules));
  Did(player, Deed::kOpenBox, request.boxGroupId);
  reply.treasureBox = ShowBox(player, request.boxGroupId, turn.rules);
  return reply;
}

const Commands kCommands{ShowBoxes, OpenBox};

}  // namespace
}  // namespace server
