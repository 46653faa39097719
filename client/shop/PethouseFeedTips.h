#pragma once
#include "client/core/InputEventListener.h"

namespace game {

// Over the house of a pet that is hungry; a tap leads there. Its layout is "shop/PetFeedTip".
class PethouseFeedTips : public Component {
  SCRIPTED
 public:
  Ref<InputEventListener> petFeedListener;
  int FUid = 0;  // of the house

  virtual void setSortingLayer(const std::string& layer);
  virtual void setSortingOrder(int order);
  virtual void onPetFeedBtnClick();

  void Start() override;
};

}  // namespace game
