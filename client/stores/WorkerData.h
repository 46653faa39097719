#pragma once
#include "client/config/WorkerConfig.h"
#include "client/messages/WorkerMessages.h"

namespace game {

// One worker of the player. Windows hold on to it: it stays the same object all through the session.
struct WorkerData {
  static constexpr int kMaxLevel = 40;

  WorkerData() = default;
  explicit WorkerData(const WorkerInfo& info) { SetInfo(info); }

  int id = 0;
  int level = 0;
  int exp = 0, maxExp = 0;  // within the level
  EWorkerState state = EWorkerState::Locked;
  const WorkerConfig* config = nullptr;  // null without a row of that id
  float addSpeed = 0;                    // per cent
  bool isNew = false;                    // can be hired since the player looked last

  void SetInfo(const WorkerInfo& info);
  void SetExp(int value) { exp = value; }
  void SetLevel(int value);

  bool canShow() const;
  // The speed one level lower and one higher.
  float lastSpeed() const;
  float nextSpeed() const;
  // Below 0 when this one stands before the other in lists.
  int CompareTo(const WorkerData& other) const;

 private:
  void TakeLevel(int value);
};

// What a worker has learned by a making; 0 when he cannot learn more for now.
struct WorkerExpData {
  int id = 0;
  int changeExp = 0;
};

}  // namespace game
