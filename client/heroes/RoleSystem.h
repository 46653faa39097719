/*
 * Declares the hub of the hero windows, built on the one for workers. Its methods fall into three
 * groups: requests that go to the server, responses that hand news to an open window, and pairs
 * that show or hide windows. They are virtual, so scripts and derived classes can replace single
 * steps. A handler's parameters are also what its event must carry, so changing a signature means
 * changing whoever triggers that event.
 */
#pragma once
#include "client/config/SkillConfig.h"
#include "client/messages/HeroMessages.h"
#include "client/stores/HeroOffers.h"
#include "client/stores/RoleHeroData.h"
#include "client/workers/WorkerSystem.h"

namespace game {

// Named only, so this header needs none of the window headers. Code that looks inside a window
// must include its header itself, as RoleSystem.cpp does to read heroUid of RoleHeroInfoView.
class GetHeroPanelView;
class HeroWearEquipView;
class RoleBuySlotView;
class RoleEquipDamagedInfoView;
class RoleEquipDamagedView;
class RoleEquipView;
class RoleHeroAttributeView;
class RoleHeroInfoView;
class RoleIntroducePanelView;
class RolePanelUIView;
class RoleRecruitBarView;
class RoleRecruitSubView;
class RoleRestingView;
class RoleTransferPreviewUI;
class RoleTransferView;
class RoleUpgradeView;
class RoleUseExpItemView;

// Asks the server for what the windows of the heroes want, and leads from one window to the next; the same for workers.
class RoleSystem : public WorkerSystem {
  SCRIPTED
 public:
  using Hero = std::shared_ptr<RoleHeroData>;

  // ---- Requests. What costs something goes out once until it is answered.
  virtual void requestRoleData();
  // The value goes into the useGem field of the request.
  virtual void requestBuyNewSlot(int buyType);
  virtual void requestRecruitRoleListData();
  virtual void requestRecruitRefresh(int costType);
  virtual void requestHeroBuy(int index, int costType);
  // `onOrOff`: 0 puts the piece on, 1 takes it off.
  virtual void requestWearEquip(int heroUid, int equipFieldId, int onOrOff, const std::string& equipUid);
  // Sends the whole list in one request, keyed by the hero.
  virtual void requestWearAllEquips(int heroUid, const std::vector<HeroEquipAuto>& equips);
  virtual void requestHeroRename(const std::string& nickName, int heroUid);
  virtual void requestDismissalHero(int heroUid);
  // With a uid of 0 the item is used for no hero, and the next such request waits for the answer.
  virtual void requestUseHeroItem(int itemId, int heroUid);
  virtual void requestRecoverHero(int heroUid, int costType);  // 0: all who rest
  virtual void requestHeroTransfer(int heroUid, int targetHeroId);
  virtual void requestHeroRefresh(int heroUid);
  // Sent from the repair window, which has already checked the gold or the toolboxes where those
  // are the price.
  virtual void requestRepairEquip(int heroUid, int costType);
  virtual void requestHeroExchangeList();
  virtual void requestHeroExchange(int id);

  // ---- What has come goes to the window that shows it, if it is open. Windows: see RoleSystemWindows.cpp
  virtual void responseRecruitRoleListData();
  virtual void responseRecruitRoleListRecruitData();
  // Also told for heroes who are not on screen, since each changed hero is reported; the uid says
  // whose page is meant.
  virtual void response_SetHeroInfoData(int heroUid);
  // The hero object itself matters: RoleRestingView::Refresh compares pointers, so a copy with the
  // same uid would be ignored.
  virtual void response_SetRestingData(const Hero& heroData, int isFromHeroInfo);
  virtual void response_ExploreShiftIn();
  virtual void response_HeroShiftIn();
  virtual void response_HeroTypeChange(int index);
  virtual void roleEquipAutoEnd(int heroUid);
  virtual void response_RepairEquip();

  // ---- The list, the tavern, a new hero
  virtual void showRoleUI();
  virtual void showShowingRoleUI();
  virtual void hideRoleUI();
  virtual void showBuyRoleSlotUI(int fieldCount);
  virtual void hideBuyRoleSlotUI();
  virtual void showRoleRecruitUI();
  virtual void hideRoleRecruitUI();
  virtual void showRecruitSubUI(const std::shared_ptr<RoleRecruitData>& heroData, int index);
  virtual void hideRecruitSubUI();
  virtual void showGetHeroUI(int heroUid);

  // ---- One hero
  virtual void showRoleInfoUI(int heroUid);
  // Shares its name with the one above, so a pointer to either must be cast to the wanted
  // signature before a generic helper can take it.
  virtual void showRoleInfoUI();
  virtual void hideRoleInfoUI();
  virtual void showHeroAttributeInfo(const HeroPropertyData& data);
  virtual void showRoleIntroduceUI(Node* pos, const HeroSkillShowConfig* skillData);
  virtual void showRoleTalentIntroduceUI(Node* pos, const HeroTalentDataBase* talentData);
  // The ids are the pieces to choose from. The repair window asks for this with onOrOff 0 when a
  // broken piece in a slot is to be changed.
  virtual void showHeroWearEquipUI(const std::vector<int>& ids, int heroUid, int equipFieldId, int onOrOff);
  virtual void hideHeroWearEquipUI();
  virtual void showRoleEquipUI(const HeroEquip& heroEquip, int heroUid);
  virtual void hideRoleEquipUI();
  virtual void showRoleUseExpItemUI(int heroUid);
  virtual void showUseExpItemAnim(const HeroInfo& curInfo);
  virtual void showRoleUpgradeUI(int heroUid);
  virtual void showRoleTransferComUI(int heroUid);
  virtual void showRoleTransferUI(int heroUid);
  virtual void hideRoleTransferUI();
  virtual void roleTransferJumpToToggle(int heroId);
  virtual void showTransferPreview(int heroId);

  // ---- Rest, broken pieces, journeys
  virtual void showAllRoleRestingUI();
  // News from the store passes 0 for isFromHeroInfo.
  virtual void showSingleRoleRestingUI(const Hero& roleData, int isFromHeroInfo);
  virtual void hideRoleRestingUI();
  virtual void showEquipDamagedUI();
  virtual void hideEquipDamagedUI();
  virtual void setDamagedEquipIntroduce(Node* trans, int equipId);
  virtual void showEquipDamagedInfoUI();
  virtual void refreshEquipDamagedInfoUI();
  virtual void hideEquipDamagedInfoUI();
  // Does nothing unless overridden, so triggering it without a script has no effect.
  virtual void showAdventureUIBySlot(int) {}  // for scripts to fill
  virtual void hideAdventureUI();

  // ---- For scripts: the windows that were opened last
  Ref<RolePanelUIView> _rolePanelUI;
  // Being opened last does not mean being open: the handler for a dismissed hero asks
  // GUIManager::Shown for the page instead of reading _roleInfoUI.
  Ref<RoleBuySlotView> _buySlotUI;
  Ref<GetHeroPanelView> _getHeroUI;
  Ref<RoleRestingView> _roleRestingUI;
  Ref<RoleHeroInfoView> _roleInfoUI;
  Ref<RoleRecruitBarView> _roleRecruitUI;
  Ref<RoleIntroducePanelView> _roleIntroduceUI;
  Ref<RoleTransferView> _roleTransferUI;
  Ref<RoleUseExpItemView> _roleUseExpUI;
  Ref<HeroWearEquipView> _heroWearEquipView;
  Ref<RoleEquipView> _roleEquipUI;
  Ref<RoleUpgradeView> _roleUpgradeUI;
  Ref<RoleRecruitSubView> _roleRecruitSubUI;
  Ref<RoleHeroAttributeView> _roleHeroAttributeUI;
  Ref<RoleEquipDamagedView> equipDamagedUI;
  Ref<RoleEquipDamagedInfoView> equipDamagedInfoUI;
  Ref<RoleTransferPreviewUI> previewUI;

 protected:
  // An override must call this one, or the requests, windows and news of the heroes stay
  // unconnected.
  void AddListeners() override;

 private:
  virtual void ListenForRequests();
  virtual void ListenForWindows();
  // What the store tells leads to windows and sounds.
  virtual void ListenForNews();
  // Expects the heroes of one answer together: a single one goes on to the place chosen for him,
  // several only refresh the preparation windows, and none does nothing.
  virtual void HeroesRested(const std::vector<HeroInfo>& rested);
};

}  // namespace game
