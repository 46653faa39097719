/*
 * Turns the server's message about a worker and his level into what windows read: the experience
 * he needs, his speed, whether he is shown and his place in lists. SetInfo, and SetLevel on a
 * change, both end in TakeLevel, which keeps maxExp and addSpeed in step with the level.
 */
#include "client/stores/WorkerData.h"

#include "client/config/GameFacts.h"

namespace game {
namespace {

// Nothing for levels that the table lacks.
WorkerUpConfig LevelRow(int level) {
  const WorkerUpConfig* row =
      WorkerUpConfigManager::inst()->GetConfig(std::min(level, WorkerData::kMaxLevel));
  return row ? *row : WorkerUpConfig();
}

// The table has hundredths of a per cent.
float SpeedOf(int level) { return LevelRow(level).crafting_speed_bonus / 100; }

}  // namespace

void WorkerData::SetInfo(const WorkerInfo& info) {
  config = WorkerConfigManager::inst()->GetConfig(info.workerId);
  if (!config) LogError("没找到工匠id所对应的config  workerId :", info.workerId);
  id = info.workerId;
  exp = info.exp;
  state = EWorkerState(info.workerState);
  TakeLevel(info.workerLevel);
}

void WorkerData::SetLevel(int value) {
  if (value != level) TakeLevel(value);
}

void WorkerData::TakeLevel(int value) {
  constexpr int kMost = 1'000'000;
  level = std::clamp(value, 0, kMost);
  // The need comes from the row of the next level: level 5 reads row 6, and 40 or more reads row
  // 40.
  maxExp = LevelRow(level + 1).artisan_exp;
  addSpeed = level >= 1 ? SpeedOf(level) : 0;
}

bool WorkerData::canShow() const {
  return state != EWorkerState::Locked || (config && gameFacts.playerLevel() >= config->show_level);
}

float WorkerData::lastSpeed() const { return SpeedOf(std::max(level - 1, 1)); }
float WorkerData::nextSpeed() const { return SpeedOf(level + 1); }

// The higher state stands first. Within Unlock the lower id does; in the other states two workers
// tie.
int WorkerData::CompareTo(const WorkerData& other) const {
  if (state != other.state) return state < other.state ? 1 : -1;
  return state != EWorkerState::Unlock || id == other.id ? 0 : id < other.id ? -1 : 1;
}

}  // namespace game
