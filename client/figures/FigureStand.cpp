/*
 * Keeps one figure on a node of a window, makes it for the first look and dresses the same one
 * again for later looks. Dressing ends in a callback, so motions and mirroring asked for before
 * that are kept in fields and applied there. A looping motion is what the figure returns to; one
 * that does not loop plays once over it.
 */
#include "client/figures/FigureStand.h"

#include "client/config/RoleConfig.h"
#include "client/figures/SpineUtils.h"

namespace game {

// Figures that are widgets are measured in hundreds of a window's units.
static constexpr float kScale = DressUpSystem::kInWindow / 100;

void FigureStand::Start() {
  if (CharacterModelConfigManager::inst()->GetConfig(model)) ShowModel(model);
}

void FigureStand::ShowPerson(EGender gender, const RoleDress& dress) {
  Show({CharacterManager::inst()->GetPeopleShapeNudeSpinePath(gender), SpineUtils::RoleDressToUintList(dress),
        gender});
}

void FigureStand::ShowModel(int modelId, const std::string& figure) {
  Show(figure.empty() ? CharacterManager::inst()->LooksOfModel(modelId)
                      : CharacterManager::Looks{figure, {}, EGender::Male});
}

void FigureStand::Show(const CharacterManager::Looks& looks) {
  CharacterManager* manager = CharacterManager::inst();
  gender_ = looks.gender;
  once_.clear();
  isDressing_ = true;
  if (!figure_) {
    figure_ = manager->CreateFigureObjectSync(nullptr, true);
    Borrow(figure_);
  }
  manager->ReSetCharacter(figure_, looks.body, looks.dressIds, looks.gender, true,
                          Bind(this, [this, asked = ++asked_](DressUpBase*) {
                            // Each call takes a new number. If look 2 is asked for while look 1 is
                            // being put on, the callback of 1 finds asked_ at 2 and leaves the
                            // rest to the later one.
                            if (asked != asked_) return;
                            // Has to come before Play: with it still set, the looping call below
                            // would empty once_.
                            isDressing_ = false;
                            Play(motion_);
                            if (!once_.empty()) Play(std::exchange(once_, {}), false);
                            SetMirrored(mirrored_);
                          }));
}

void FigureStand::Borrow(DressUpBase* figure) {
  Node* node = figure->GetNode();
  node->SetParent(GetNode(), false);
  node->SetPosition({});
  node->SetScale(kScale);
  node->SetLayer(GetNode()->Layer());
}

void FigureStand::Play(const std::string& motion, bool loop) {
  if (loop) motion_ = motion;
  // The newest wish counts, so a loop asked for while dressing drops the single motion that was
  // waiting.
  if (isDressing_) once_ = loop ? "" : motion;
  if (!figure_ || (isDressing_ && !loop)) return;
  if (loop) return figure_->Play(motion, true);
  figure_->Play(motion, false, 1, 0, Bind(this, [this](std::shared_ptr<FigureTrack>) { Play(motion_); }));
}

void FigureStand::Stand() {
  Play(
      IndoorRoleActionConfigManager::inst()->GetRandomAction(gender_, kIndoorRoleActionType::normal_standby));
}

void FigureStand::SetSpeed(float speed) {
  if (figure_) figure_->SetAnimationSpeed(speed);
}

void FigureStand::SetMirrored(bool mirrored) {
  mirrored_ = mirrored;
  if (figure_ && figure_->isInit)
    figure_->SetDirection(mirrored ? RoleDirectionType::Right : RoleDirectionType::Left);
}

}  // namespace game
