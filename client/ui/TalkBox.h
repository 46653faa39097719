#pragma once
#include "client/figures/FigureStand.h"
#include "engine/animation/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// Somebody who talks: the text comes letter by letter, a tap leads to the next page, and after the last one he has
// finished; whoever hears that takes the box away. Its layout is theme/TalkBox.
class TalkBox : public Holder {
  SCRIPTED
 public:
  Ref<Button> bgNextBtn;
  Ref<FigureStand> graphicDressUp;
  Ref<Text> contentText;

  Signal<> onEnd;  // the last page has been read
  std::vector<std::string> contents;
  int index = 0;
  int model = 60000;   // who talks; the guide of the tutorial
  std::string figure;  // or who has no model
  float typingSeconds = 0.3f;

  // A source text; its translation holds the pages, separated by "|".
  virtual void setData(const std::string& talkStr);
  virtual void nextContentData();

  void Awake() override;

 protected:
  Tween typing_;

 private:
  virtual void ShowPage();

  int shownModel_ = 0;
  std::string shownFigure_;
};

}  // namespace game
