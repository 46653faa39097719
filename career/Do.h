/*
 * Sends one request, lets its time pass and books under one name what came of it: seconds, gems,
 * fragments and gold. Files that ask with their own reply type include this template.
 */
#pragma once
#include "career/Shopkeeper.h"

namespace career {

template <class Reply>
bool Shopkeeper::Do(const char* what, const HttpMsgRqstBase& request, int seconds, bool isSure) {
  // Read before the request, so that the differences below can be taken.
  int64_t before = Me().data.gold;
  int gems = Me().data.gem;
  int64_t fragments = Me().data.drawing;
  bool isDone = line_.Ask<Reply>(request) != nullptr;
  if (!isDone) seconds = kTap;  // what does not work is soon seen
  Pass(seconds);
  diary_.time[what] += seconds;
  if (Me().data.gem > gems)
    diary_.gems[what] += Me().data.gem - gems, diary_.today.gems += Me().data.gem - gems;
  if (Me().data.drawing > fragments) diary_.fragments[what] += Me().data.drawing - fragments;
  Note(what, Me().data.gold - before, isSure);
  return isDone;
}

}  // namespace career
