#pragma once
#include "client/figures/CharacterManager.h"

namespace game {

// Where a person or an animal stands in a window. Of several looks the last one asked for is shown.
class FigureStand : public Component {
 public:
  int model = 0;  // a row of "outward_database" to begin with

  void Start() override;
  void ShowPerson(EGender gender, const RoleDress& dress);
  // A row of "outward_database", or the figure of that name where there is one.
  void ShowModel(int modelId, const std::string& figure = "");
  void Show(const CharacterManager::Looks& looks);
  // A figure that somebody else dresses and may take away again.
  void Borrow(DressUpBase* figure);

  // Also before the figure is there. One that does not loop goes over into the one before it.
  void Play(const std::string& motion, bool loop = true);
  // Stands as people do: a movement of "action_shop".
  void Stand();
  // 0 holds it still.
  void SetSpeed(float speed);
  void SetMirrored(bool mirrored);

 private:
  Ref<DressUpBase> figure_;
  EGender gender_ = EGender::Male;
  std::string motion_ = "idle";
  std::string once_;  // waits until the figure is dressed
  bool isDressing_ = false;
  int asked_ = 0;  // for looks, so often
  bool mirrored_ = false;
};

}  // namespace game
