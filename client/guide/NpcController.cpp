/*
 * Brings a tutorial figure into the shop, lets it show a sign that can be clicked, and walks it
 * out again. The looks are finished through a callback, which then tells the guide that the figure
 * is there. A direction asked for before that waits in facing_. The figure takes touches only from
 * ShowPrompt until the click or the leaving.
 */
#include "client/guide/NpcController.h"

#include "client/assets/AtlasAssetHandler.h"
#include "client/core/EventController.h"
#include "client/steps/GuideManager.h"
#include "client/ui/Sounds.h"

namespace game {

void NpcController::Init() {
  IndoorRole::Init();
  GetNode()->SetName("我是npc");
}

void NpcController::setData(int modelId, const MapCell& npcPos, bool needShowPrompt, RoleDirectionType dir) {
  promptIsShow = !needShowPrompt;
  SetCellPos(npcPos);
  SetBubbleClickHandler(Bind(this, [this] { clickPopup(); }));
  _attacher->TouchBody();
  _attacher->SetTouchable(false);
  CreateFigure(CharacterManager::inst()->LooksOfModel(modelId), [this, dir] {
    UpdateSortingOrder();
    // A direction asked for while _character was still null wins over dir, and exchange empties
    // facing_ so that it counts once.
    ChangeRoleDirection(std::exchange(facing_, {}).value_or(dir));
    PlayRandom(kIndoorRoleActionType::normal_standby);
    GuideDataProxy::inst()->CurInfo().isCreatFinish = true;
    GuideManager::inst()->GuideManager_OnCheckGuide(K_Guide_End::CreatNpcFinish, 0);
  });
}

void NpcController::ChangeRoleDirection(RoleDirectionType dir) {
  _character ? _character->SetDirection(dir) : void(facing_ = dir);
}

void NpcController::ShowPrompt() {
  // The flag is read and set in one step, so a second call stops here, as does the first when no
  // prompt was wanted.
  if (std::exchange(promptIsShow, true)) return;
  _attacher->SetTouchable(true);
  AtlasAssetHandler::inst()->GetAtlasSprite("main_atlas", "zhuejiemian_tishitanhao",
                                            Bind(this, [this](const std::shared_ptr<GSprite>& sprite) {
                                              constexpr float kSize = 0.67f;
                                              ShowSpPop(sprite->sprite(), 1, false, false, {}, true, kSize);
                                            }));
}

void NpcController::clickPopup() {
  PlaySound(kNextSound);
  Trigger(GameEventType::GuideEvent::FINGERACTIVEFALSE);
  _attacher->SetTouchable(false);
  HidePopup();
}

void NpcController::Leave(const std::vector<MapCell>& way) {
  _attacher->SetTouchable(false);
  HidePopup();
  // Set before move, because onMoveEndComplete reads it to tell the last walk from an ordinary
  // one.
  isLeaving_ = true;
  way.empty() ? GetNode()->Destroy() : move(way);
}

void NpcController::onMoveEndComplete() {
  if (isLeaving_) return GetNode()->Destroy();
  IndoorRole::onMoveEndComplete();
}

}  // namespace game
