// Which event opens, fills or closes which window of the heroes.
#include "client/core/EventController.h"
#include "client/heroes/EquipViews.h"
#include "client/heroes/GrowthViews.h"
#include "client/heroes/HeroInfoViews.h"
#include "client/heroes/HeroListViews.h"
#include "client/heroes/IntroduceViews.h"
#include "client/heroes/RecruitViews.h"
#include "client/heroes/RepairViews.h"
#include "client/heroes/RestViews.h"
#include "client/heroes/RoleSystem.h"
#include "client/heroes/TransferViews.h"
#include "client/heroes/WelcomeView.h"
#include "client/ui/WindowEvents.h"

namespace game {
namespace {

using Events = GameEventType::RoleEvent;

}  // namespace

void RoleSystem::ListenForWindows() {
  auto on = [this](std::string_view event, auto listener) {
    EventController::inst()->AddListener(event, this, listener);
  };
  on(Events::ROLE_SHOWUI, [] { GUIManager::OpenView<RolePanelUIView>(); });
  on(Events::ROLE_HIDEUI, Hides<RolePanelUIView>());
  on(Events::ROLEISSHOWING_SHOWUI, Fills(&RolePanelUIView::setData));
  on(Events::RESPONSE_HEROTYPECHANGE, [this](int index) { response_HeroTypeChange(index); });

  on(Events::ROLERECRUIT_SHOWUI, [] { GUIManager::OpenView<RoleRecruitBarView>(); });
  on(Events::ROLERECRUIT_HIDEUI, Hides<RoleRecruitBarView>());
  on(Events::RESPONSE_RECRUITLIST, Fills(&RoleRecruitBarView::InitRecruitHeroData));
  on(Events::RESPONSE_RECRUITLIST, Hides<RoleRecruitSubView>());  // who is seen there has gone
  on(Events::RESPONSE_RECRUITLISTBAR, Fills(&RoleRecruitBarView::doCardsAnim));
  on(Events::ROLERECRUITSUB_SHOWUI, Opens(&RoleRecruitSubView::setData));
  on(Events::ROLERECRUITSUB_HIDEUI, Hides<RoleRecruitSubView>());
  on(Events::GETHERO_SHOWUI, Opens(&GetHeroPanelView::InitData));
  on(Events::BUYSLOT_SHOWUI, Opens(&RoleBuySlotView::Init));
  on(Events::BUYSLOT_HIDEUI, Hides<RoleBuySlotView>());

  on(Events::ROLEINFO_SHOWUI, Refills(&RoleHeroInfoView::setHeroInfoData));
  on(Events::ROLEINFO_SHOW, [] { GUIManager::OpenView<RoleHeroInfoView>(); });
  on(Events::ROLEINFO_HIDEUI, Hides<RoleHeroInfoView>());
  on(Events::RESPONSE_SETHEROINFODATA, [](int heroUid) {
    auto* view = GUIManager::Shown<RoleHeroInfoView>();
    if (view && view->heroUid == heroUid) view->setHeroInfoData(heroUid);
  });
  on(Events::RESPONSE_HEROSHIFTIN, Fills(&RoleHeroInfoView::shiftIn));
  on(Events::RESPONSE_HEROEQUIPAUTO, Fills(&RoleHeroInfoView::RoleEquipAutoEnd));
  on(Events::ROLEWEAREQUIP_SHOWUI, Opens(&HeroWearEquipView::GetItemLists));
  on(Events::ROLEWEAREQUIP_HIDEUI, Hides<HeroWearEquipView>());
  on(Events::ROLEEQUIP_SHOWUI, Opens(&RoleEquipView::setEquipData));
  on(Events::ROLEEQUIP_HIDEUI, Hides<RoleEquipView>());
  on(Events::SHOWUI_ROLEHEROATTVIEW, Opens(&RoleHeroAttributeView::setData));
  on(Events::ROLEINTRODUCE_SHOWUI, Opens(&RoleIntroducePanelView::SetTextAndVectorPos));
  on(Events::ROLETALENTINTRODUCE_SHOWUI, Opens(&RoleIntroducePanelView::SetTalentData));

  on(Events::ROLEUSEEXPITEM_SHOWUI, Opens(&RoleUseExpItemView::setData));
  on(Events::ROLEUSEITEMANIM_SHOW, Fills(&RoleUseExpItemView::useExpItemAnim));
  on(Events::ROLEUPGRADE_SHOWUI, [fill = Opens(&RoleUpgradeView::setData)](int heroUid) {
    fill(heroUid, RoleUpgradeView::kExperienceItems);
  });
  on(Events::ROLETRANSFERCOM_SHOWUI, Opens(&RoleUpgradeView::setTransferData));
  on(Events::ROLETRANSFER_SHOWUI, Opens(&RoleTransferView::setData));
  on(Events::ROLETRANSFER_HIDEUI, Hides<RoleTransferView>());
  on(Events::ROLETRANSFERJUMPTOTOGGLE, Fills(&RoleTransferView::jumpToTargetToggle));
  on(Events::SHOWUI_TRANSFERPREVIEW, Opens(&RoleTransferPreviewUI::setData));

  on(Events::ALLROLERESTING_SHOWUI, Opens(&RoleRestingView::setAllData));
  on(Events::SINGLEROLERESTING_SHOWUI, Opens(&RoleRestingView::setSingleData));
  on(Events::RESPONSE_RESTINGSETDATA, Fills(&RoleRestingView::Refresh));
  on(Events::ROLERESTING_HIDEUI, Hides<RoleRestingView>());
  on(Events::SHOWUI_EQUIPDAMAGED, Opens(&RoleEquipDamagedView::setData));
  on(Events::HIDEUI_EQUIPDAMAGED, Hides<RoleEquipDamagedView>());
  on(Events::SHOWUI_EQUIPDAMAGEDINFO, Opens(&RoleEquipDamagedInfoView::setData));
  on(Events::HIDEUI_EQUIPDAMAGEDINFO, Hides<RoleEquipDamagedInfoView>());
  on(Events::REFRESHUI_EQUIPDAMAGEDINFO, Fills(&RoleEquipDamagedInfoView::refreshBuyVip));
  on(Events::RESPONSE_REPAIREQUIPDATA, Fills(&RoleEquipDamagedInfoView::ResponseRepairData));
  // Also when that answer was lost.
  on(Events::RESPONSE_SETHEROINFODATA, Fills(&RoleEquipDamagedInfoView::ResponseRepairData));
}

void RoleSystem::response_HeroTypeChange(int index) {
  if (auto* view = GUIManager::Shown<RolePanelUIView>()) return view->toggleIndexSet(index);
  GUIManager::OpenView<RolePanelUIView>([index](RolePanelUIView* view) { view->toggleIndexSet(index); });
}

}  // namespace game
