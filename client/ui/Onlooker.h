#pragma once
#include "client/figures/FigureStand.h"
#include "engine/animation/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// Somebody who belongs to a window: he comes up behind its frame, or round its left edge when the screen lies, and has a
// word to say now and then. Every theme/Popup has a place for him: theme/Onlooker.
class Onlooker : public Holder {
 public:
  int model = 0;                   // a row of "outward_database"
  std::vector<std::string> lines;  // source texts

  Ref<FigureStand> stand;
  Ref<Node> words, back;
  Ref<Text> wordsTxt;

  void OnEnable() override;
  void OnDisable() override;
  void LateUpdate() override;

 private:
  void Say(const std::string& line);
  bool IsUpright() const;
  float RoomForWords() const;

  Ref<Node> panel_, header_;  // his window and its name
  float shown_ = 0;           // 0 behind the frame, 1 above it
};

}  // namespace game
