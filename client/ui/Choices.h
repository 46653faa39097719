#pragma once
#include "client/Client.h"
#include "engine/scene/Node.h"

namespace game {

// What the player has chosen in a window: tabs, places in lists, amounts and written texts. A window's other layout has
// widgets of the same names, where they are chosen again as if by hand.
class Choices {
 public:
  void Note(Node* layout);
  void Restore(Node* layout) const;

 private:
  std::map<std::string, int> tabs_;
  std::map<std::string, float> places_, amounts_;
  std::map<std::string, std::string> texts_;
};

}  // namespace game
