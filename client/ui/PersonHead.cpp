/*
 * Draws a head anew only when its side or pieces differ from the last ones; a level of 0 hides the
 * level, and a gender number other than Female counts as male.
 */
#include "client/ui/PersonHead.h"

#include "client/figures/SpineUtils.h"

namespace game {

void PersonHead::Show(int gender, const RoleDress& dress, int level) {
  levelObj->SetActive(level > 0);
  levelTx->text = ToText(level);
  EGender side = gender == int(EGender::Female) ? EGender::Female : EGender::Male;
  std::vector<int> pieces = SpineUtils::RoleDressToHeadDressIdList(dress);
  if (shown_ == std::pair(side, pieces)) return;
  shown_ = {side, pieces};
  headStand->Show({CharacterManager::inst()->GetPeopleShapeNudeSpinePath(side), pieces, side});
}

}  // namespace game
