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
#include "client/net/NetworkEvent.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/ViewPrefabName.h"
#include "client/ui/WindowEvents.h"

namespace game {
namespace {

using Events = GameEventType::RoleEvent;

}  // namespace

// Ties events to the handlers below, with this object as the listener. A handler's parameters have
// to match what the sender passes: HeroOfferComp triggers BUYSLOT_SHOWUI with heroFieldCount,
// which arrives as the int of showBuyRoleSlotUI.
void RoleSystem::ListenForWindows() {
  // The auto parameter lets handlers with different parameter lists go through one helper.
  auto on = [this](std::string_view event, auto operation) {
    EventController::inst()->AddListener(event, this, operation);
  };
  // Answers come first. Their handlers work on windows that are already there; only
  // response_HeroTypeChange may open one.
  on(Events::RESPONSE_RECRUITLIST, &RoleSystem::responseRecruitRoleListData);
  on(Events::RESPONSE_RECRUITLISTBAR, &RoleSystem::responseRecruitRoleListRecruitData);
  on(Events::RESPONSE_SETHEROINFODATA, &RoleSystem::response_SetHeroInfoData);
  on(Events::RESPONSE_RESTINGSETDATA, &RoleSystem::response_SetRestingData);
  on(Events::RESPONSE_EXPLORESHIFTIN, &RoleSystem::response_ExploreShiftIn);
  on(Events::RESPONSE_HEROSHIFTIN, &RoleSystem::response_HeroShiftIn);
  on(Events::RESPONSE_HEROTYPECHANGE, &RoleSystem::response_HeroTypeChange);
  on(Events::RESPONSE_HEROEQUIPAUTO, &RoleSystem::roleEquipAutoEnd);
  on(Events::RESPONSE_REPAIREQUIPDATA, &RoleSystem::response_RepairEquip);

  on(Events::ROLE_SHOWUI, &RoleSystem::showRoleUI);
  on(Events::ROLEISSHOWING_SHOWUI, &RoleSystem::showShowingRoleUI);
  on(Events::ROLE_HIDEUI, &RoleSystem::hideRoleUI);
  on(Events::BUYSLOT_SHOWUI, &RoleSystem::showBuyRoleSlotUI);
  on(Events::BUYSLOT_HIDEUI, &RoleSystem::hideBuyRoleSlotUI);
  on(Events::ROLERECRUIT_SHOWUI, &RoleSystem::showRoleRecruitUI);
  on(Events::ROLERECRUIT_HIDEUI, &RoleSystem::hideRoleRecruitUI);
  on(Events::ROLERECRUITSUB_SHOWUI, &RoleSystem::showRecruitSubUI);
  on(Events::ROLERECRUITSUB_HIDEUI, &RoleSystem::hideRecruitSubUI);
  on(Events::GETHERO_SHOWUI, &RoleSystem::showGetHeroUI);

  // showRoleInfoUI has two overloads, and an auto parameter cannot be deduced from an overloaded
  // name, so the casts choose. ROLEINFO_SHOWUI brings a hero's uid, ROLEINFO_SHOW brings nothing.
  on(Events::ROLEINFO_SHOWUI, static_cast<void (RoleSystem::*)(int)>(&RoleSystem::showRoleInfoUI));
  on(Events::ROLEINFO_SHOW, static_cast<void (RoleSystem::*)()>(&RoleSystem::showRoleInfoUI));
  on(Events::ROLEINFO_HIDEUI, &RoleSystem::hideRoleInfoUI);
  on(Events::SHOWUI_ROLEHEROATTVIEW, &RoleSystem::showHeroAttributeInfo);
  on(Events::ROLEINTRODUCE_SHOWUI, &RoleSystem::showRoleIntroduceUI);
  on(Events::ROLETALENTINTRODUCE_SHOWUI, &RoleSystem::showRoleTalentIntroduceUI);
  on(Events::ROLEWEAREQUIP_SHOWUI, &RoleSystem::showHeroWearEquipUI);
  on(Events::ROLEWEAREQUIP_HIDEUI, &RoleSystem::hideHeroWearEquipUI);
  on(Events::ROLEEQUIP_SHOWUI, &RoleSystem::showRoleEquipUI);
  on(Events::ROLEEQUIP_HIDEUI, &RoleSystem::hideRoleEquipUI);
  on(Events::ROLEUSEEXPITEM_SHOWUI, &RoleSystem::showRoleUseExpItemUI);
  on(Events::ROLEUSEITEMANIM_SHOW, &RoleSystem::showUseExpItemAnim);
  on(Events::ROLEUPGRADE_SHOWUI, &RoleSystem::showRoleUpgradeUI);
  on(Events::ROLETRANSFERCOM_SHOWUI, &RoleSystem::showRoleTransferComUI);
  on(Events::ROLETRANSFER_SHOWUI, &RoleSystem::showRoleTransferUI);
  on(Events::ROLETRANSFER_HIDEUI, &RoleSystem::hideRoleTransferUI);
  on(Events::ROLETRANSFERJUMPTOTOGGLE, &RoleSystem::roleTransferJumpToToggle);
  on(Events::SHOWUI_TRANSFERPREVIEW, &RoleSystem::showTransferPreview);

  on(Events::ALLROLERESTING_SHOWUI, &RoleSystem::showAllRoleRestingUI);
  on(Events::SINGLEROLERESTING_SHOWUI, &RoleSystem::showSingleRoleRestingUI);
  on(Events::ROLERESTING_HIDEUI, &RoleSystem::hideRoleRestingUI);
  on(Events::SHOWUI_EQUIPDAMAGED, &RoleSystem::showEquipDamagedUI);
  on(Events::HIDEUI_EQUIPDAMAGED, &RoleSystem::hideEquipDamagedUI);
  on(Events::SETDAMAGEDEQUPINTRODUCE, &RoleSystem::setDamagedEquipIntroduce);
  on(Events::SHOWUI_EQUIPDAMAGEDINFO, &RoleSystem::showEquipDamagedInfoUI);
  on(Events::REFRESHUI_EQUIPDAMAGEDINFO, &RoleSystem::refreshEquipDamagedInfoUI);
  on(Events::HIDEUI_EQUIPDAMAGEDINFO, &RoleSystem::hideEquipDamagedInfoUI);
  on(Events::ROLEADVENTUREBYSLOT_SHOWUI, &RoleSystem::showAdventureUIBySlot);
  on(Events::ROLEADVENTURE_HIDEUI, &RoleSystem::hideAdventureUI);
}

// ---- What has come

void RoleSystem::responseRecruitRoleListData() {
  FillShown(&RoleRecruitBarView::InitRecruitHeroData);
  hideRecruitSubUI();  // who is seen there has gone
  // The slot window stays when it was opened for another purpose: HeroOfferComp sets slotComType
  // to 2, so a new recruit list arriving meanwhile does not shut it.
  if (Heroes().slotComType == 0) hideBuyRoleSlotUI();
}

void RoleSystem::responseRecruitRoleListRecruitData() { FillShown(&RoleRecruitBarView::doCardsAnim); }

// The player may have moved to another hero before the answer came. An answer for hero 7 while the
// window shows hero 9 leaves that window alone, yet the repair step after it runs in either case.
void RoleSystem::response_SetHeroInfoData(int heroUid) {
  auto* view = GUIManager::Shown<RoleHeroInfoView>();
  if (view && view->heroUid == heroUid) view->setHeroInfoData(heroUid);
  response_RepairEquip();  // the answer that told of a repair may have been lost
}

void RoleSystem::response_SetRestingData(const Hero& heroData, int isFromHeroInfo) {
  FillShown(&RoleRestingView::Refresh, heroData, isFromHeroInfo);
}

// One that is covered hears of it when it comes back.
void RoleSystem::response_ExploreShiftIn() {
  // Looked up by prefab name, so only the base window type is needed. A window can count as
  // showing while its content is switched off, hence both tests, after the one for null.
  uiWindow* view = GUIManager::GetWindowByViewId(ViewPrefabName::ExploreSelectHeroUI);
  if (view && view->isShowing && view->contentObject->ActiveSelf()) view->shiftIn();
}

void RoleSystem::response_HeroShiftIn() { FillShown(&RoleHeroInfoView::shiftIn); }

// With the list on show only its tab changes, and _rolePanelUI stays as it was. Otherwise the list
// is opened and given the index at once.
void RoleSystem::response_HeroTypeChange(int index) {
  if (auto* view = GUIManager::Shown<RolePanelUIView>()) return view->toggleIndexSet(index);
  _rolePanelUI = OpenWith(&RolePanelUIView::toggleIndexSet, index);
}

void RoleSystem::roleEquipAutoEnd(int heroUid) { FillShown(&RoleHeroInfoView::RoleEquipAutoEnd, heroUid); }

// Called for the repair answer and also after each hero data answer, so ResponseRepairData has to
// bear being run when nothing was repaired.
void RoleSystem::response_RepairEquip() { FillShown(&RoleEquipDamagedInfoView::ResponseRepairData); }

// ---- The list, the tavern, a new hero

void RoleSystem::showRoleUI() { _rolePanelUI = GUIManager::OpenView<RolePanelUIView>(); }
// Refills the list through FillShown, where showRoleUI opens it.
void RoleSystem::showShowingRoleUI() { FillShown(&RolePanelUIView::setData); }
// Hiding goes by the view's type and does not reset _rolePanelUI. To learn whether the list is on
// show, ask GUIManager::Shown, as response_HeroTypeChange does.
void RoleSystem::hideRoleUI() { GUIManager::HideView<RolePanelUIView>(); }

// While one is on its way, what the player wanted it for last follows it.
void RoleSystem::showBuyRoleSlotUI(int fieldCount) {
  // Only the window is skipped here. HeroOfferComp writes slotComType and exchangeHeroId to the
  // store before it triggers the event, so the newest wish is kept although this returns early.
  if (NetworkEvent::inst()->IsWaiting(Request_Hero_FieldUnlock::wCmd, "")) return;
  _buySlotUI = OpenWith(&RoleBuySlotView::Init, fieldCount);
}
void RoleSystem::hideBuyRoleSlotUI() { GUIManager::HideView<RoleBuySlotView>(); }

// Opens without data; the heroes are handed over by responseRecruitRoleListData when the list
// arrives.
void RoleSystem::showRoleRecruitUI() { _roleRecruitUI = GUIManager::OpenView<RoleRecruitBarView>(); }
void RoleSystem::hideRoleRecruitUI() { GUIManager::HideView<RoleRecruitBarView>(); }

void RoleSystem::showRecruitSubUI(const std::shared_ptr<RoleRecruitData>& heroData, int index) {
  _roleRecruitSubUI = OpenWith(&RoleRecruitSubView::setData, heroData, index);
}
// Also called for each new recruit list without asking whether the window is open.
void RoleSystem::hideRecruitSubUI() { GUIManager::HideView<RoleRecruitSubView>(); }

// GetHeroPanelView::InitData hides the window again if the store does not know the uid, so a set
// _getHeroUI does not prove that the panel is on show.
void RoleSystem::showGetHeroUI(int heroUid) { _getHeroUI = OpenWith(&GetHeroPanelView::InitData, heroUid); }

// ---- One hero

void RoleSystem::showRoleInfoUI(int heroUid) {
  // Refill first, look up second: the field should hold the window as it is after RefillWith has
  // run. showRoleUseExpItemUI keeps the same order.
  RefillWith(&RoleHeroInfoView::setHeroInfoData, heroUid);
  _roleInfoUI = GUIManager::GetWindow<RoleHeroInfoView>();
}
// No uid is passed, so which hero appears is left to the window.
void RoleSystem::showRoleInfoUI() { _roleInfoUI = GUIManager::OpenView<RoleHeroInfoView>(); }
void RoleSystem::hideRoleInfoUI() { GUIManager::HideView<RoleHeroInfoView>(); }

void RoleSystem::showHeroAttributeInfo(const HeroPropertyData& data) {
  _roleHeroAttributeUI = OpenWith(&RoleHeroAttributeView::setData, data);
}

void RoleSystem::showRoleIntroduceUI(Node* pos, const HeroSkillShowConfig* skillData) {
  _roleIntroduceUI = OpenWith(&RoleIntroducePanelView::SetTextAndVectorPos, pos, skillData);
}
// Shares the panel and the field _roleIntroduceUI with showRoleIntroduceUI; only the filling
// method differs. The talent button of GetHeroPanelView leads here, with its own node as pos.
void RoleSystem::showRoleTalentIntroduceUI(Node* pos, const HeroTalentDataBase* talentData) {
  _roleIntroduceUI = OpenWith(&RoleIntroducePanelView::SetTalentData, pos, talentData);
}

// Three ints stand side by side, so a sender that swaps heroUid and equipFieldId still compiles.
// Keep the order the same in the event, here and in GetItemLists.
void RoleSystem::showHeroWearEquipUI(const std::vector<int>& ids, int heroUid, int equipFieldId,
                                     int onOrOff) {
  _heroWearEquipView = OpenWith(&HeroWearEquipView::GetItemLists, ids, heroUid, equipFieldId, onOrOff);
}
void RoleSystem::hideHeroWearEquipUI() { GUIManager::HideView<HeroWearEquipView>(); }

void RoleSystem::showRoleEquipUI(const HeroEquip& heroEquip, int heroUid) {
  _roleEquipUI = OpenWith(&RoleEquipView::setEquipData, heroEquip, heroUid);
}
void RoleSystem::hideRoleEquipUI() { GUIManager::HideView<RoleEquipView>(); }

void RoleSystem::showRoleUseExpItemUI(int heroUid) {
  RefillWith(&RoleUseExpItemView::setData, heroUid);
  _roleUseExpUI = GUIManager::GetWindow<RoleUseExpItemView>();
}
void RoleSystem::showUseExpItemAnim(const HeroInfo& curInfo) {
  FillShown(&RoleUseExpItemView::useExpItemAnim, curInfo);
}

// The event carries only the uid. The second argument is fixed here, so a sender cannot ask for
// another kind through this event.
void RoleSystem::showRoleUpgradeUI(int heroUid) {
  _roleUpgradeUI = OpenWith(&RoleUpgradeView::setData, heroUid, int(RoleUpgradeView::kExperienceItems));
}
// Uses the same window and field as showRoleUpgradeUI, filled by setTransferData instead. The
// window for choosing a profession is the one of showRoleTransferUI.
void RoleSystem::showRoleTransferComUI(int heroUid) {
  _roleUpgradeUI = OpenWith(&RoleUpgradeView::setTransferData, heroUid);
}

// RoleTransferView::setData hides the window when the hero is unknown or has no profession to go
// to, so senders need not test that first.
void RoleSystem::showRoleTransferUI(int heroUid) {
  _roleTransferUI = OpenWith(&RoleTransferView::setData, heroUid);
}
void RoleSystem::hideRoleTransferUI() { GUIManager::HideView<RoleTransferView>(); }
// Here heroId is the id of a profession row, not a hero's uid. It is sought among the rows that
// RoleTransferView::setData stored, so the event has an effect only after ROLETRANSFER_SHOWUI has
// filled the window.
void RoleSystem::roleTransferJumpToToggle(int heroId) {
  FillShown(&RoleTransferView::jumpToTargetToggle, heroId);
}
// Again a profession id: the preview looks it up in the profession table and closes if there is no
// such row.
void RoleSystem::showTransferPreview(int heroId) {
  previewUI = OpenWith(&RoleTransferPreviewUI::setData, heroId);
}

// ---- Rest, broken pieces, journeys

void RoleSystem::showAllRoleRestingUI() { _roleRestingUI = OpenWith(&RoleRestingView::setAllData); }
// One window serves both a single hero and all of them, and _roleRestingUI holds it in both cases.
// isFromHeroInfo is passed on unchanged, as in response_SetRestingData.
void RoleSystem::showSingleRoleRestingUI(const Hero& roleData, int isFromHeroInfo) {
  _roleRestingUI = OpenWith(&RoleRestingView::setSingleData, roleData, isFromHeroInfo);
}
void RoleSystem::hideRoleRestingUI() { GUIManager::HideView<RoleRestingView>(); }

void RoleSystem::showEquipDamagedUI() { equipDamagedUI = OpenWith(&RoleEquipDamagedView::setData); }
void RoleSystem::hideEquipDamagedUI() { GUIManager::HideView<RoleEquipDamagedView>(); }
// Adds the piece's introduction to the window that showEquipDamagedUI opened; it does not open
// that window itself.
void RoleSystem::setDamagedEquipIntroduce(Node* trans, int equipId) {
  FillShown(&RoleEquipDamagedView::setIntroduceData, trans, equipId);
}

void RoleSystem::showEquipDamagedInfoUI() {
  equipDamagedInfoUI = OpenWith(&RoleEquipDamagedInfoView::setData);
}
// Runs refreshBuyVip alone, not the whole setData that showEquipDamagedInfoUI uses.
void RoleSystem::refreshEquipDamagedInfoUI() { FillShown(&RoleEquipDamagedInfoView::refreshBuyVip); }
void RoleSystem::hideEquipDamagedInfoUI() { GUIManager::HideView<RoleEquipDamagedInfoView>(); }

// Goes by prefab name like response_ExploreShiftIn, so the base type's hide is enough. Without
// such a window nothing happens.
void RoleSystem::hideAdventureUI() {
  if (auto* view = GUIManager::GetWindowByViewId(ViewPrefabName::RoleAdventureUI)) view->hide();
}

}  // namespace game
