/*
 * Peoples the hall with the union's members and keeps them moving. UnionMap walks through the
 * member list, one member for each Update, and gives the one at index i the place and the figure
 * at index i; figures are kept and dressed anew when RefreshRoles starts the walk again. A
 * UnionRole holds a copy of the member's data, has its figure dressed with a callback that turns
 * it and lets it stand, and from then on draws something to do every few seconds. Its name plate
 * shares its layer, order and click handler.
 */
#include "client/union/UnionMap.h"

#include "client/config/GameFacts.h"
#include "client/config/Pick.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/figures/CharacterManager.h"
#include "client/figures/SpineUtils.h"
#include "client/stores/UserDataProxy.h"
#include "engine/base/Clock.h"
#include "engine/scene/Collider.h"

namespace game {

using Action = kIndoorRoleActionType;

// ---- UnionRoleAttacher

void UnionRoleAttacher::SetInfo(int level, const std::string& nickName) {
  constexpr float kLeast = 110, kBeside = 46, kMost = 240;
  lvTx->text = ToText(level);
  nameTx->text = nickName;
  Box& back = *attacherBgRender->GetNode()->GetBox();
  // The text must be set first, as its width is measured here. A name 50 wide would need 96 and
  // gets 110, one of 150 gets 196, and one of 220 would need 266 and gets 240.
  back.SetSize({std::clamp(nameTx->PreferredWidth() + kBeside, kLeast, kMost), back.Size().y});
  // Taken after the resize, or a finger would still meet the old width.
  inputEventListener->GetNode()->Get<Collider>()->area = back.Area();
}

// Names can be read also where somebody with a tall hat stands before them.
void UnionRoleAttacher::SetLayerAndSortingOrder(const std::string& layerName, int sortingOrder) {
  constexpr int kAboveFigures = 10;
  auto* canvas = GetNode()->GetOrAdd<Canvas>();
  canvas->SetLayer(layerName);
  canvas->SetOrder(sortingOrder + kAboveFigures);
}

// ---- UnionRole

void UnionRole::Init() {
  // The id is read when the tap comes, so the same handler serves whichever member is shown here
  // later.
  inputListener->OnClick = Bind(this, [this](Vec2) {
    if (isSeen_) Trigger(GameEventType::SocialEvent::REQUEST_OTHERUSERDATA, _info.userId);
  });
  // Hands over the handler as it is now, so OnClick must be set before.
  _attacher->SetClickHandler(inputListener->OnClick);
}

void UnionRole::SetData(const UnionMemberInfo& info, Node* slot, const std::string& sortingLayer, int order) {
  // Comes first because Dress works from _info. The parent is set before any turning, since Turn
  // reads the side from the parent's name.
  _info = info;
  GetNode()->SetParent(slot, false);
  GetNode()->SetPosition({});
  Dress();
  _character->SetSortingAndOrderLayer(sortingLayer, order);
  // Dress leaves a figure alone that looks as before, and then no callback turns it, though the
  // new place may face the other way. One that is not ready yet is turned by the callback.
  if (_character->isInit) Turn();
  _attacher->SetInfo(info.level,
                     LocalText("{0}[{1}]", {info.nickName(), UnionJobName(info.memberJob, info.gender)}));
  _attacher->crown->SetActive(EUnionJob(info.memberJob) == EUnionJob::President);
  _attacher->SetLayerAndSortingOrder(sortingLayer, order);
}

// Whoever looks as before goes on with what he does.
void UnionRole::Dress() {
  CharacterManager* figures = CharacterManager::inst();
  auto gender = EGender(_info.gender);
  std::vector<int> clothes = SpineUtils::RoleDressToUintList(_info.roleDress);
  // The gender counts too: the same clothes on the other gender need another body.
  if (_character && _character->gender == gender && worn_ == clothes) return;
  if (!_character) {
    _character = static_cast<DressUpSystem*>(figures->CreateFigureObjectSync(nullptr, false));
    _character->GetNode()->SetParent(GetNode(), false);
    _character->GetNode()->SetPosition({});
    _character->GetNode()->SetScale(CharacterManager::characterScale);
  }
  // Noted before the figure is ready, so that the same clothes asked for again meanwhile don't
  // start the dressing anew.
  worn_ = clothes;
  figures->ReSetCharacter(_character, figures->GetPeopleShapeNudeSpinePath(gender), clothes, gender, true,
                          Bind(this, [this](DressUpBase*) {
                            Turn();
                            Play(Action::normal_standby);
                          }));
}

void UnionRole::Turn() {
  bool isLeftOfPair = GetNode()->Parent()->Name().ends_with("-1");
  _character->SetDirection(isLeftOfPair ? RoleDirectionType::Right : RoleDirectionType::Left);
}

void UnionRole::SetActive(bool active) {
  isSeen_ = active;
  if (_character) _character->SetActive(active);
  _attacher->GetNode()->SetActive(active);
}

bool UnionRole::isOtherSideHasPeople() const {
  // Two steps up is the node that holds both places of the pair. The count includes this member,
  // hence more than 1.
  return GetNode()->Parent()->Parent()->GetAll<UnionRole>().size() > 1;
}

void UnionRole::Play(Action action) {
  _character->Play(IndoorRoleActionConfigManager::inst()->GetRandomAction(_character->gender, action), true);
}

void UnionRole::Update() {
  if (!isSeen_ || !_character || !_character->isInit) return;
  // Below zero means that no wait is drawn yet. Each wait is drawn afresh, 5 to 8 seconds by
  // default, so the figures don't move in step.
  if (curTime < 0) curTime = RandomBetween(time_min, time_max);
  timer += Clock::Delta();
  if (timer <= curTime) return;
  timer = 0;
  curTime = -1;
  DoSomething();
}

void UnionRole::DoSomething() {
  // Of the draws 0 to 9, 0 to 4 start a talk, 5 to 7 a special motion and 8 or 9 plain standing.
  // Without a partner a talk is skipped and he goes on as before.
  int what = RandomBelow(10);
  if (what < 5) {
    if (!isOtherSideHasPeople()) return;
    isChating = true;
    Play(Action::haggle);
  } else if (what < 8) {
    auto motion =
        IndoorRoleActionConfigManager::inst()->GetRandomAction(_character->gender, Action::special_standby);
    // Played once, not in a loop, so the callback has to bring him back to standing.
    _character->Play(motion, false, 1, 0,
                     Bind(this, [this](std::shared_ptr<FigureTrack>) { Play(Action::normal_standby); }));
  } else {
    isChating = false;
    Play(Action::normal_standby);
  }
}

// ---- UnionMap

void UnionMap::Start() {
  RefreshRoles();
  LookAtMembers();
}

void UnionMap::LookAtMembers() {
  // Remembered so that Update moves the camera again just when the screen has been turned.
  lies_ = gameFacts.isLandscape();
  Node* begin = lies_ ? cameraPointL : cameraPoint;
  if (D2DragCamera* camera = D2DragCamera::inst(); camera && begin)
    camera->setCameraPositionAndSaveLastPos(begin->WorldPosition());
}

// They come one after another, so that no frame has to dress them all.
void UnionMap::RefreshRoles() {
  // Update begins again at the first member. Figures beyond the last place are hidden now; the
  // others stay in view until their turn comes.
  arrived_ = 0;
  for (size_t i = Places(); i < roles.size(); ++i) roles[i]->SetActive(false);
}

size_t UnionMap::Places() const {
  return std::min(User().unionDetailInfo.memberList.size(), roleCreatPosTfs.size());
}

void UnionMap::Update() {
  if (lies_ != gameFacts.isLandscape()) LookAtMembers();
  if (arrived_ >= Places()) return;
  size_t i = arrived_++;
  // Since arrived_ counts up from 0, one new figure is enough to make roles[i] exist.
  if (i == roles.size()) roles.emplace_back(BuildScene("union/Member", GetNode())->Get<UnionRole>());
  roles[i]->SetData(User().unionDetailInfo.memberList[i], roleCreatPosTfs[i], "Default",
                    getOrderByRank(int(i)));
  // Follows SetData, which creates the figure and puts it in place, so that it isn't switched on
  // with the last member's looks.
  roles[i]->SetActive(true);
}

int UnionMap::getOrderByRank(int rankIndex) const {
  constexpr int kLast[] = {-1, 0, 4, 8, 10, 14, 16};  // the ranks with which each order begins and ends
  // Each order covers the ranks above one entry up to the next: rank 0 gets 6, 1 to 4 get 5, 5 to
  // 8 get 4, 9 and 10 get 3, 11 to 14 get 2, 15 and 16 get 1. Later ranks get 0. Rank 9, for
  // example, is above 8 and not above 10, so the loop stops at 3.
  for (int order = 6; order > 0; --order)
    if (rankIndex > kLast[6 - order] && rankIndex <= kLast[7 - order]) return order;
  return 0;
}

}  // namespace game
