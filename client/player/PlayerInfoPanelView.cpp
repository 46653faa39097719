/*
 * Shows one player's card, either the player's own from UserDataProxy or one the server described
 * in PlayerInfoData. ShowSelfInfo and RefreshUIData both translate their source into a Card and
 * pass it to Fill, then add what differs, such as the VIP countdown or the time away. The field
 * data decides whose card it is: null, or data with the player's own id, means his own. Union
 * pushes refill an open card, so the buttons for jobs and impeachment follow changes made
 * meanwhile.
 */
#include "client/player/PlayerInfoPanelView.h"

#include "client/config/PeopleNames.h"
#include "client/config/Pick.h"
#include "client/config/UnionRules.h"
#include "client/config/Wording.h"
#include "client/config/WorldPar.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/figures/FigureStand.h"
#include "client/messages/OfferKinds.h"
#include "client/stores/ChatDataProxy.h"
#include "client/stores/PetDataProxy.h"
#include "client/ui/Buttons.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"

namespace game {
namespace {

constexpr Color kVipColor{1, 0xDF / 255.0f, 0x2D / 255.0f, 1};

// Seconds a president must be away before he can be impeached; the fallback of 259200 is three
// days.
int AwaySeconds() { return int(WorldPar(Par::PresidentAway, 259200)); }

void SetGrey(Component* component, bool grey) { component->GetNode()->GetOrAdd<Tint>()->SetGrey(grey); }

}  // namespace

std::string PlayerInfoPanelView::getUnionJobTx(int64_t job, int gender) { return UnionJobName(job, gender); }

void PlayerInfoPanelView::onInit() {
  Send(Request_User_DressList());
  PlayerInfoPanelComp& pane = *contentPane;
  pane.visitTF->SetActive(false);
  if (const auto* cost = WorldParConfigManager::inst()->GetConfig(int(Par::VotingOutGems)))
    pane.impeachGemCostTx->text = ToText(int(cost->parameters));
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  for (Button* button : {pane.headBtn.Get(), pane.headCircleBtn.Get(), pane.customBtn.Get()})
    button->clicked.Add(this, [this] { showShopkeeperPanel(); });
  pane.changeNameBtn->clicked.Add(this, [] { Trigger(GameEventType::SHOWUI_CHANGENAME); });
  pane.setMemberJobBtn->clicked.Add(this, [this] { onSetMemberJobBtnClick(); });
  pane.impeachPresidentBtn->clicked.Add(this, [this] { onBtn_impeachPresidentClick(); });
  pane.vipBtn->clicked.Add(this, [] { Tell("ShowUI_BuyVipUI", 0); });
  pane.VisitBtn->clicked.Add(this, [this] { Visit(); });
  pane.blockBtn->clicked.Add(this, [this] { ChangeBlocked(); });
  // Pushes are ignored while the card is closed, since shiftIn fills it from the current stores
  // anyway.
  User().onUnion.Add(&pane, [this] {
    if (isShowing) IsOwn() ? ShowSelfInfo() : RefreshUIData(data);
  });
  User().onUnionDetail.Add(&pane, [this] {
    if (isShowing && !IsOwn()) FollowUnion();
  });
}

void PlayerInfoPanelView::onShown() {
  // Visit switches this button off and nothing there switches it on again, so each showing has to.
  contentPane->VisitBtn->interactable = true;
  Tween::Kill(contentPane->petTrans);  // the card may only show somebody else now
  // Every 8 seconds a visible pet makes one of four motions at random. The loop goes on until
  // onHide kills it, and the kill above keeps a second one from running beside it.
  Tween::Wait(contentPane->petTrans, 8).Loops(-1).OnLoop(this, [this] {
    static constexpr const char* kMotions[] = {"call", "idle", "play", "rest"};
    if (contentPane->petTrans->ActiveSelf())
      contentPane->petTrans->GetOrAdd<FigureStand>()->Play(kMotions[RandomBelow(int(std::size(kMotions)))],
                                                           false);
  });
}

void PlayerInfoPanelView::onHide() {
  // Impeachment starts from nothing at the next opening, so a confirmation begun on one
  // president's card does not carry over to another's.
  impeachPresidentTimeEnough = false;
  contentPane->impeachPresidentGemAffirmObj->SetActive(false);
  contentPane->impeachPresidentBtn->GetNode()->SetActive(false);
  Tween::Kill(contentPane->petTrans);
  Tween::Kill(contentPane->vipText);
}

void PlayerInfoPanelView::shiftIn() {
  PopupView::shiftIn();
  IsOwn() ? ShowSelfInfo() : RefreshUIData(data);
}

void PlayerInfoPanelView::ShowSelfInfo() {
  // Dropping data is what marks the card as the player's own: IsOwn and curUserId go by it, so it
  // comes before Fill.
  data = nullptr;
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  // The main pet may be missing; petId then becomes 0.
  auto pet = PetDataProxy::inst()->GetPetDataByPetUid(player.mainPetUid);
  Fill({.name = player.playerName(),
        .uid = player.userUid,
        .level = player.level,
        .vipState = player.vipState,
        .unionId = player.unionId,
        .unionName = player.unionName,
        .unionLevel = std::max(player.unionLevel, User().UnionLevel()),  // it may have risen since the login
        .job = player.memberJob,
        .worth = player.worth,
        .invest = player.invest,
        .help = player.unionHelpCount,
        .crowns = player.unionTaskCrownCount,
        .masters = player.masterCount,
        .gender = int(player.gender),
        .dress = player.userDress,
        .petId = pet ? pet->petInfo.petId : 0},
       true, false);
  ShowVip(player.isVip(), "未开通");
}

void PlayerInfoPanelView::RefreshUIData(const std::shared_ptr<PlayerInfoData>& shown) {
  // Stored first, because IsOwn, MaySetJob and ShowBlocked below read the field and would
  // otherwise still judge the last player.
  data = shown;
  const UserData& user = data->userData;
  const UnionData& theUnion = data->unionData;
  // The check for an empty id matters: two players without a union have equal ids but are no
  // comrades.
  bool isComrade =
      !IsOwn() && !theUnion.unionId.empty() && theUnion.unionId == UserDataProxy::inst()->playerData->unionId;
  Fill({.name = NameOf(data->userUid, user.nickName),
        .uid = data->userUid,
        .level = user.level,
        .vipState = data->vipInfo.state,
        .unionId = theUnion.unionId,
        .unionName = theUnion.unionName,
        .unionLevel = theUnion.unionLevel,
        .job = theUnion.memberJob,
        .worth = user.worth,
        .invest = user.invest,
        .help = user.unionHelpCount,
        .crowns = user.unionTaskCrownCount,
        .masters = user.masterCount,
        .gender = user.gender,
        .dress = user.userDress,
        .petId = data->petInfo.petId},
       IsOwn(), isComrade);
  // Data with the player's own id can arrive here too. The rest concerns others only, so it ends
  // with the VIP text.
  if (IsOwn()) return ShowVip(data->vipInfo.state == int(EVIPState::Buy), "到期");
  SetGrey(contentPane->setMemberJobBtn, !MaySetJob());
  // A value of -1 means present, so the time is written only from one second upwards.
  bool isAway = data->lastActiveTime >= 1;
  contentPane->awayObj->SetActive(isAway);
  contentPane->playerStateText->text =
      isAway ? TimeUtils::pasttimeSpanStrip(data->lastActiveTime) : LocalText("在线");
  // Fill has already hidden the impeachment button, so leaving here keeps it hidden for anyone but
  // the president of the player's own union.
  if (!isComrade || theUnion.memberJob != int(EUnionJob::President)) return;
  impeachPresidentTimeEnough = data->lastActiveTime >= AwaySeconds();
  contentPane->impeachPresidentBtn->GetNode()->SetActive(true);
  // The button is greyed but can still be pressed; the click then explains how long the president
  // must be away.
  SetGrey(contentPane->impeachPresidentBtn, !impeachPresidentTimeEnough);
}

// A comrade may have another job by now, or be gone; and the player himself may have risen.
void PlayerInfoPanelView::FollowUnion() {
  UnionData& his = data->unionData;
  // The loaded details may belong to another union than the one on this card and then say nothing
  // about him.
  if (his.unionId != User().unionDetailInfo.unionId) return;
  auto member = User().unionDetailInfo.Member(data->userUid);
  // His job is unchanged, but the player's own may not be, so the right to set jobs is judged anew
  // without refilling the card.
  if (member && member->memberJob == his.memberJob)
    return SetGrey(contentPane->setMemberJobBtn, !MaySetJob());
  // his refers into data itself. A member who is gone gets empty union data, which makes the
  // refill treat him as no comrade and hide the union part.
  member ? void(his.memberJob = member->memberJob) : void(his = {});
  RefreshUIData(data);
}

// Sets each part for both kinds of card, visible or not, because the same view is reused and would
// otherwise keep traces of the last player.
void PlayerInfoPanelView::Fill(const Card& card, bool isOwn, bool isComrade) {
  PlayerInfoPanelComp& pane = *contentPane;
  pane.titleTxt->text = CallingText("店主", card.gender);
  pane.nameText->text = card.name;
  pane.uidText->text = "#" + card.uid;
  pane.levelText->text = ToText(card.level);

  pane.impeachPresidentBtn->GetNode()->SetActive(false);
  pane.impeachPresidentGemAffirmObj->SetActive(false);  // it was about the last one
  pane.changeNameBtn->GetNode()->SetActive(isOwn);
  pane.selfObj->SetActive(isOwn);
  pane.expTf->SetActive(isOwn);
  pane.playerStateObj->SetActive(!isOwn);
  pane.unionMemberObj->SetActive(isComrade);
  pane.blockBtn->GetNode()->SetActive(!isOwn);
  ShowBlocked();
  // No visit is offered on one's own card, nor while already visiting a shop.
  pane.visitTF->SetActive(!isOwn && gameFacts.state() != kGameState::VisitShop);
  pane.vipBtn->interactable = isOwn;
  pane.vipBtn->greyWhenOff = false;
  pane.vipText->GetNode()->SetActive(isOwn);
  // For another player this is final; on one's own card ShowVip sets the grey again by the seconds
  // left.
  SetGrey(pane.vipBtn, card.vipState != int(EVIPState::Buy));
  if (isOwn) ShowExperience();

  pane.unionInfoObj->SetActive(!card.unionId.empty());
  pane.unionLvTx->text = ToText(card.unionLevel);
  pane.unionNameTx->text = UnionNameOf(card.unionId, card.unionName);
  pane.unionJobTx->text = getUnionJobTx(card.job, card.gender);
  pane.worthTx->text = Grouped(card.worth);
  pane.investTx->text = Grouped(card.invest);
  pane.helpTx->text = Grouped(card.help);
  pane.rewardTx->text = Grouped(card.crowns);
  pane.monsterTx->text = Grouped(card.masters);
  ShowFigures(card.gender, card.dress, card.petId);
  if (IsOwn()) SetGreyBelow(contentPane->customBtn->GetNode(), Par::WardrobeLevel);
}

// A small part is always filled, so that the bar is seen as one.
void PlayerInfoPanelView::ShowExperience() {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  contentPane->levelSliderText->text =
      player.MaxExp > 0 ? Concat(Grouped(player.CurrExp), "/", Grouped(player.MaxExp)) : LocalText("已满级");
  contentPane->levelSlider->maximum = float(std::max<int64_t>(1, player.MaxExp));
  // With 1000 points needed and 20 earned the bar stands at 50, while the text still reads the
  // true 20. At the highest level MaxExp is not above 0, and the maximum of 1 keeps the range from
  // being empty.
  contentPane->levelSlider->SetValue(std::max(float(player.MaxExp) * 0.05f, float(player.CurrExp)));
}

// Writes the remaining VIP time and counts it down each second. endText appears when an active VIP
// has no seconds left; an inactive one gets the fixed text instead.
void PlayerInfoPanelView::ShowVip(bool isActive, const std::string& endText) {
  Text* text = contentPane->vipText;
  // An earlier countdown must end first, or two of them would lower vipSeconds together and the
  // time would run twice as fast.
  Tween::Kill(text);
  vipSeconds = isActive ? HotfixBridge::inst()->GetVipRemainTime() : 0;
  auto write = [this, text, over = isActive ? endText : "未开通"] {
    bool isRunning = vipSeconds > 0;
    text->color = isRunning ? kVipColor : Color{};
    text->text = isRunning ? TimeUtils::timeSpanStrip(vipSeconds, true) : LocalText(over);
    SetGrey(contentPane->vipBtn, !isRunning);
  };
  write();
  // One loop per second left: starting at 3, the text goes through 2 and 1, and the last loop
  // reaches 0 and writes the end text.
  if (vipSeconds > 0)
    Tween::Wait(text, 1).Loops(vipSeconds).OnLoop(this, [this, write] {
      --vipSeconds;
      write();
    });
}

void PlayerInfoPanelView::ShowFigures(int gender, const RoleDress& dress, int petId) {
  auto* person = contentPane->roleTrans->GetOrAdd<FigureStand>();
  // Any value other than Female is shown as Male, so an unset gender still gives a figure.
  person->ShowPerson(gender == int(EGender::Female) ? EGender::Female : EGender::Male, dress);
  person->Stand();
  const PetConfig* pet = PetConfigManager::inst()->GetConfig(petId);
  contentPane->petTrans->SetActive(pet);
  Box* place = contentPane->roleTrans->GetBox();
  // The person moves 150 to the left to make room for a pet and back to the middle without one;
  // the height is kept.
  place->SetPosition({pet ? -150.0f : 0.0f, place->Position().y});
  if (pet) contentPane->petTrans->GetOrAdd<FigureStand>()->ShowModel(pet->model);
}

void PlayerInfoPanelView::showShopkeeperPanel() {
  // The head buttons are on everyone's card, so a press on another player's is simply ignored.
  if (!IsOwn()) return;
  float level = WorldPar(Par::WardrobeLevel);
  if (level > float(UserDataProxy::inst()->playerData->level))
    return ShowRefusal("{0}级解锁自定义装扮功能", {Grouped(level)});
  Send(Request_User_DressList());  // the list may have been lost
  Trigger(GameEventType::SHOWUI_SHOPKEEPERPANEL);
}

// Needs data, since the other's job is read from it; callers make sure of that first.
bool PlayerInfoPanelView::MaySetJob() const {
  const PlayerData& player = *User().playerData;
  return MayRuleMember(player.unionId, player.memberJob, data->unionData.memberJob);
}

void PlayerInfoPanelView::onSetMemberJobBtnClick() {
  // One's own card may have no data, and the other may have left the union since the card was
  // filled.
  if (!data || data->unionData.unionId != User().playerData->unionId) return;
  if (!MaySetJob()) return ShowRefusal("您没有更改这些设置的权限");
  Trigger(GameEventType::UnionEvent::SHOWUI_UNIONMEMBERSETTING, data->userUid, data->unionData.memberJob);
}

void PlayerInfoPanelView::onBtn_impeachPresidentClick() {
  if (!impeachPresidentTimeEnough)
    return ShowRefusal("会长离线时间超过{0}小时方可弹劾", {Grouped(AwaySeconds() / TimeUtils::HOUR_SECS)});
  // The click goes no further until the confirmation object has been agreed to; gems are counted
  // after that.
  if (!Agreed(contentPane->impeachPresidentGemAffirmObj)) return;
  // Positive when gems are lacking: a cost of 200 with 150 owned gives 50, which the hint
  // receives. At 0 or below the request goes out.
  int64_t missing = int64_t(WorldPar(Par::VotingOutGems)) - UserDataProxy::inst()->playerData->gem;
  if (missing > 0)
    Tell("ShowUI_GameHintUI", 31, ScriptValue(), missing);
  else
    Tell("Request_ImpeachPresident", data->userUid);
}

void PlayerInfoPanelView::ShowBlocked() {
  contentPane->blockTx->text =
      LocalText(ChatDataProxy::inst()->IsBlocked(curUserId()) ? "取消屏蔽" : "屏蔽发言");
}

void PlayerInfoPanelView::ChangeBlocked() {
  ChatDataProxy* chat = ChatDataProxy::inst();
  // Reads the present state and turns it round, so the same button both blocks and unblocks; the
  // label is rewritten after the store has changed.
  bool isBlocked = !chat->IsBlocked(curUserId());
  chat->SetBlocked(curUserId(), isBlocked);
  ShowBlocked();
  ShowTip(isBlocked ? "您不会再看到{0}的发言" : "您又能看到{0}的发言了", {contentPane->nameText->text});
}

void PlayerInfoPanelView::Visit() {
  // The id is copied before the windows close, and the delayed call captures that copy instead of
  // the view, whose data may be another player's a second later.
  std::string user = curUserId();
  contentPane->VisitBtn->interactable = false;
  GUIManager::BackMainView();
  // The wait is tied to FGUI rather than to this card, which goes back along with the other
  // windows.
  Tween::Wait(FGUI::inst(), 1).OnEnd([user] {
    Trigger(GameEventType::VisitShopEvent::VISIT_ENTER_SHOP, user);
  });
}

}  // namespace game
