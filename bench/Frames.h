#pragma once
#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/render/Camera.h"
#include "engine/scene/World.h"

namespace bench {

// Of this thread on the processor, however busy the machine is.
inline double Milliseconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// One without its drawing calls. Gives how many pictures it has.
inline size_t Frame() {
  static engine::DrawList list;
  engine::World::Frame(0.016);
  list.Clear();
  engine::RecordFrame(list, {});
  benchmark::DoNotOptimize(list.Sorted());
  return list.Count();
}

}  // namespace bench
