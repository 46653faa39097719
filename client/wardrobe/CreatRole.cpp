/*
 * Lets a new player make a shopkeeper: choose the sex, dress him by part or at random, name him
 * and ask the server to create him. looks_ holds a look for each sex and is what counts; the
 * isSelect marks in the proxy's pieces are derived from it by ShowLook, and the rows are drawn
 * from those marks. The figure walks in first, and the buttons work once he stands. After the name
 * is checked they are locked again until CreatRoleSystem gets the answer, which leads to the
 * login, another name or a refusal.
 */
#include "client/wardrobe/CreatRole.h"

#include "client/config/GameFacts.h"
#include "client/config/Pick.h"
#include "client/config/RoleConfig.h"
#include "client/config/WrittenWords.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/Tips.h"
#include "client/figures/SpineUtils.h"
#include "client/localisation/WordFilter.h"
#include "client/net/FileUtils.h"
#include "client/platform/PlatformManager.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "engine/text/TextTags.h"

namespace game {
namespace {

constexpr int kPartsInARow = 4;
constexpr float kWalkSeconds = 1.6f;

}  // namespace

// ---- CreatRoleProxy

// Pieces that cost something are for later.
void CreatRoleProxy::AwakeInitDatas() {
  // Emptying the lists lets this run again without listing pieces twice.
  _manList.clear();
  _womanList.clear();
  for (const dressconfig* piece : dressconfigManager::inst()->GetAllConfig()) {
    if (piece->type_1 != int(PanelType::exterior) || piece->is_show != 1 || piece->guide != 1) continue;
    auto shown = std::make_shared<RoleSubTypeData>(false, piece);
    // A piece for both sexes is the same object in both lists, so its isSelect mark is shared. The
    // marks have to be set anew whenever the sex changes, as ShowLook does.
    if (piece->IsFor(int(EGender::Male))) _manList.push_back(shown);
    if (piece->IsFor(int(EGender::Female))) _womanList.push_back(shown);
  }
}

std::vector<CreatRoleProxy::Piece> CreatRoleProxy::GetSexListData(EGender sex) {
  // The list is copied but its pieces are not: a caller may drop entries freely, while a change to
  // a piece is seen everywhere.
  return sex == EGender::Male ? _manList : sex == EGender::Female ? _womanList : std::vector<Piece>();
}

std::vector<CreatRoleProxy::Piece> CreatRoleProxy::GetCurSexTypeSubDatas(FacadeType type, EGender sex) {
  std::vector<Piece> pieces = GetSexListData(sex);
  // This thins out the copy; the proxy's own list stays whole.
  std::erase_if(pieces, [type](auto& piece) { return piece->config->type_2 != int(type); });
  return pieces;
}

CreatRoleProxy::Piece CreatRoleProxy::RandomGetTypeData(FacadeType type, EGender sex) {
  return ListExstensions::GetRandomElement(GetCurSexTypeSubDatas(type, sex));
}

void CreatRoleProxy::InitSelectData(EGender sex) {
  for (auto& piece : GetSexListData(sex)) piece->isSelect = false;
}

void CreatRoleProxy::ChangeDataList(EGender sex, int id, bool iswear) {
  for (auto& piece : GetSexListData(sex))
    if (piece->config->id == id) piece->isSelect = iswear;
}

// Starts from the first model of the sex and makes sure that each part wears something that is
// offered here. If a part wears 120 and the offer is 101 and 102, it becomes 101. A part without
// any offer keeps what the model wears.
RoleDress CreatRoleProxy::DefaultLook(EGender sex) {
  auto& models = *CharacterModelConfigManager::inst();
  const modelconfig* model = models.GetConfig(sex == EGender::Male ? models.kFirstMan : models.kFirstWoman);
  RoleDress look = model ? model->ToRoleDress() : RoleDress();
  for (int type : StaticConstants::roleCreatIndex) {
    auto pieces = GetCurSexTypeSubDatas(FacadeType(type), sex);
    // This is a reference into look, so the assignment below changes the look that is returned.
    int& worn = *SpineUtils::FieldOf(look, type);
    bool isOffered = std::ranges::any_of(pieces, [&](auto& piece) { return piece->config->id == worn; });
    if (!isOffered && !pieces.empty()) worn = pieces[0]->config->id;
  }
  return look;
}

// ---- RoleSubItemComp

void RoleSubItemComp::Awake() {
  selfBtn->isItem = true;
  selfBtn->clicked.Add(this, [this] {
    if (clickHandler) clickHandler(this, true);
  });
}

void RoleSubItemComp::InitData(const std::shared_ptr<RoleSubTypeData>& shown, const ClickHandler& clickAction,
                               int row) {
  data = shown;
  clickHandler = clickAction;
  index = row;
  GetNode()->SetActive(true);
  for (Node* mark : {isSelect.Get(), highLightObj.Get()}) mark->SetActive(data->isSelect);
  const dressconfig& piece = *data->config;
  // A piece with a value is a colour and shows a swatch, and any other shows a picture. The nodes
  // are switched both ways, since the cell may have shown the other kind before.
  bool isColor = !piece.val.empty();
  color->GetNode()->SetActive(isColor);
  icon->GetNode()->SetActive(!isColor);
  auto* picture = icon->GetNode()->GetOrAdd<GUIIcon>();
  if (isColor)
    color->color = ReadColor(piece.val).value_or(Color());
  else if (data->IsNothing())
    picture->SetSprite(CreatRoleProxy::inst()->atlasName, "huanzhuang_buxuanze");
  else
    picture->SetSprite("ClotheIcon_atlas", piece.icon);
  // The selected piece reports itself after the cell is filled. The flag false tells the view that
  // the player did not click.
  if (data->isSelect && clickHandler) clickHandler(this, false);
}

void RoleSubItemComp::Clear() {
  data = nullptr;
  for (Node* mark : {isSelect.Get(), highLightObj.Get()}) mark->SetActive(false);
  GetNode()->SetActive(false);
}

void RoleSubItemComp::showAnim(int row) {
  constexpr int kFirst = 8;
  // Row 0 gets 0.05, row 7 gets 0.4, so the cells come in one after another. From row 8 on there
  // is no animation.
  if (row < kFirst) DoTweenUtil::PopIn(GetNode(), 0.05f * float(row + 1));
}

void RoleSubItemComp::clearAnim() {
  // The animation is brought to its end before hiding, so that the cell is not left half grown for
  // its next use.
  Tween::Complete(GetNode());
  GetNode()->SetActive(false);
}

// ---- CreatRoleView

void CreatRoleView::onInit() {
  CreatRoleComp& pane = *contentPane;
  auto on = [this](Button* button, void (CreatRoleView::*action)(), const char* event = "") {
    // The event's name is copied into the listener. An empty one, as for closing, logs nothing.
    button->clicked.Add(this, [this, action, event = std::string(event)] {
      if (!event.empty()) LogGameEvent(event);
      (this->*action)();
    });
  };
  on(pane.randomButton, &CreatRoleView::RandomClothe, "RandomSelect");
  on(pane.exteriorButton, &CreatRoleView::OpenPopupPanel, "Customize");
  on(pane.startGameButton, &CreatRoleView::EnterCreatName, "Play");
  on(pane.closeButton, &CreatRoleView::closeCreatRolePanel);
  on(pane.nameCloseBtn, &CreatRoleView::CloseCreatName);
  on(pane.nameRandomBtn, &CreatRoleView::onNameRandomBtnClick);
  on(pane.nameEnterButton, &CreatRoleView::EnterGame, "Role");
  pane.maleButton->clicked.Add(this, [this] { sexSelectChange(EGender::Male); });
  pane.femaleButton->clicked.Add(this, [this] { sexSelectChange(EGender::Female); });
  // The text is cut while it is typed, so refused characters do not wait for the check in
  // EnterGame.
  pane.nameInput->changed.Add(
      this, [this](const std::string& text) { contentPane->nameInput->SetValue(CutAtRefused(text)); });
  pane.subTypeGroup->OnSelectedIndexValueChange = [this](int index) { subTypeSelectChange(index); };

  pieces_ = SimpleScroller<RoleSubItemComp>(pane.scrollView, kPartsInARow);
  pieces_.setItemRenderer([this](int index, RoleSubItemComp* cell) {
    cell->InitData(
        needDatas[index],
        [this](RoleSubItemComp* item, bool byPlayer) { SmallItemClickHandler(item, byPlayer); }, index);
    // The tint comes after InitData and depends on the look being worn, not on the piece alone.
    cell->icon->color = CharacterManager::inst()->ColorOn(looks_[curGender], *needDatas[index]->config);
  });
  // Each sex has its own look, so trying the other one does not lose the choices made for the
  // first.
  for (EGender sex : {EGender::Male, EGender::Female})
    looks_.try_emplace(sex, CreatRoleProxy::inst()->DefaultLook(sex));
}

void CreatRoleView::onHide() {
  looks_.clear();
  isChoosing_ = isNaming_ = false;
}

// He has walked in before.
bool CreatRoleView::ShowAgain() {
  // A walk still under way is brought to its end first, because opening the panel moves the same
  // figure elsewhere.
  Tween::Complete(contentPane->roleTrans);
  if (isChoosing_) OpenPopupPanel();
  // This calls ShowNaming and not EnterCreatName, which would replace the name already typed with
  // a random one.
  if (isNaming_) ShowNaming(true);
  return true;
}

// The shopkeeper walks in.
void CreatRoleView::onShown() {
  contentPane->pupopObj->SetActive(false);
  contentPane->creatNameObj->SetActive(false);
  // The sex is applied before the walk begins, so the figure is dressed and the tabs are filled
  // when he appears.
  sexSelectChange(curGender);
  BtnStateChange(false);
  auto* figure = contentPane->roleTrans->GetOrAdd<FigureStand>();
  figure->Play("walk");
  // The linear ease keeps an even pace that suits the walking animation. The buttons wait for the
  // end of the move, so nothing else can send him off on the way.
  Tween::MoveBox(contentPane->roleTrans, contentPane->moveToTrans->GetBox()->Position(), kWalkSeconds)
      .Ease(Ease::kLinear)
      .OnEnd(this, [this, figure] {
        figure->Stand();
        BtnStateChange(true);
      });
}

// Gives a reference into the current look, so assigning to it changes what is worn. ShowLook must
// follow for the figure and the marks to agree with it.
int& CreatRoleView::Worn(FacadeType type) { return *SpineUtils::FieldOf(looks_[curGender], int(type)); }

void CreatRoleView::ShowLook() {
  CreatRoleProxy* pieces = CreatRoleProxy::inst();
  // The old marks are cleared before the worn ids are marked. Without that, the piece taken off
  // would stay marked beside the new one.
  pieces->InitSelectData(curGender);
  for (int id : SpineUtils::RoleDressToUintList(looks_[curGender]))
    pieces->ChangeDataList(curGender, id, true);
  contentPane->roleTrans->GetOrAdd<FigureStand>()->ShowPerson(curGender, looks_[curGender]);
}

void CreatRoleView::sexSelectChange(EGender gender) {
  // The sex is set first, because ShowLook at the end takes the look from it.
  curGender = gender;
  contentPane->maleSelect->SetActive(gender == EGender::Male);
  contentPane->femaleSelect->SetActive(gender == EGender::Female);
  contentPane->sexIcon->GetNode()->GetOrAdd<GUIIcon>()->SetSprite("icons",
                                                                  gender == EGender::Male ? "man" : "woman");
  for (auto& toggle : contentPane->subTypeGroup->togglesBtn())
    if (auto* tab = toggle->GetNode()->Get<RoleClothingItemComp>())
      tab->InitData(TabOf(toggle->GetNode()->Get<ItemSubType>()->subType, gender), int(gender));
  ShowLook();
}

void CreatRoleView::RandomClothe() {
  for (int type : StaticConstants::roleCreatIndex)
    if (auto piece = CreatRoleProxy::inst()->RandomGetTypeData(FacadeType(type), curGender))
      Worn(FacadeType(type)) = piece->config->id;
  ShowLook();
}

// ---- The parts of the body

// Where the panel does not hide him, so that every choice is seen.
void CreatRoleView::Step(bool aside) {
  for (Button* button : {contentPane->randomButton.Get(), contentPane->exteriorButton.Get(),
                         contentPane->startGameButton.Get()})
    button->GetNode()->SetActive(!aside);
  // The same two places serve both ways: beside the panel while parts are chosen, and otherwise
  // where his walk ended.
  Node* place = aside ? contentPane->besidePanelTrans : contentPane->moveToTrans;
  Tween::MoveBox(contentPane->roleTrans, place->GetBox()->Position(), 0.25f);
}

void CreatRoleView::OpenPopupPanel() {
  isChoosing_ = true;
  contentPane->pupopObj->SetActive(true);
  Step(true);
  BtnStateChange(false);
  contentPane->subTypeGroup->SetselectedIndex(0);
  // The first part is also opened directly. If index 0 was selected already, setting it again need
  // not report a change, and the list could be left from the other sex.
  subTypeSelectChange(0);
}

void CreatRoleView::closeCreatRolePanel() {
  isChoosing_ = false;
  contentPane->pupopObj->SetActive(false);
  Step(false);
  BtnStateChange(true);
}

void CreatRoleView::subTypeSelectChange(int index) {
  // The part comes from the tab's ItemSubType, not from its position, so tabs may stand in any
  // order.
  curType = FacadeType(
      contentPane->subTypeGroup->togglesBtn().at(size_t(index))->GetNode()->Get<ItemSubType>()->subType);
  // The titles begin with part 1 at index 0. Part 0 has none, so it must not be a tab of this
  // group.
  contentPane->titleText->text = LocalText(StaticConstants::types[int(curType) - 1]);
  // needDatas is replaced before ShowPieces, since the renderer indexes it.
  needDatas = CreatRoleProxy::inst()->GetCurSexTypeSubDatas(curType, curGender);
  ShowPieces();
  contentPane->scrollView->ScrollToStart();
  // The cells in view are animated after the scroll to the start, so that they are the first ones
  // of the new part.
  for (RoleSubItemComp* cell : pieces_.ItemsInView()) cell->showAnim(cell->index);
}

void CreatRoleView::ShowPieces() { pieces_.setCount(int(needDatas.size())); }

void CreatRoleView::SmallItemClickHandler(RoleSubItemComp* item, bool isAuto) {
  // Despite its name, isAuto carries the cell's byPlayer flag: true is a click. A selected cell
  // that reports itself while being drawn must be ignored, or Wear would redraw the list, which
  // would make the cell report again without end.
  if (isAuto) Wear(*item->Data()->config);
}

void CreatRoleView::Wear(const dressconfig& piece) {
  // The order matters: the look is changed, ShowLook derives the marks from it, and ShowPieces
  // draws the cells from the marks. Drawn earlier, the cells would still mark the former piece.
  Worn(curType) = piece.id;
  ShowLook();
  ShowPieces();
}

// ---- The name

void CreatRoleView::ShowNaming(bool isShown) {
  isNaming_ = isShown;
  contentPane->creatNameObj->SetActive(isShown);
  auto* figure = contentPane->roleTrans->GetOrAdd<FigureStand>();
  // Speed 0 holds the figure still behind the name's window. Closing it gives the speed back and
  // lets him stand.
  figure->SetSpeed(isShown ? 0 : 1);
  if (!isShown) figure->Stand();
}

void CreatRoleView::EnterCreatName() {
  ShowNaming(true);
  // The field is filled each time the player comes from the main buttons, so a name is ready to
  // accept.
  onNameRandomBtnClick();
}

void CreatRoleView::CloseCreatName() { ShowNaming(false); }

void CreatRoleView::onNameRandomBtnClick() {
  contentPane->nameInput->SetValue(LocalText(NameConfigManager::inst()->GetRandomName(int(curGender))), true);
}

void CreatRoleView::ProposeAnotherName() {
  constexpr int kFirst = 10, kEnd = 1000;
  // EnterGame closed the window when it sent the request, so it is opened again. The refused name
  // is still in the field and serves as the base of the new one.
  ShowNaming(true);
  InputField& input = *contentPane->nameInput;
  // The number runs from 10 to 999, so it has two or three digits.
  input.SetValue(NumberedName(input.Value(), kFirst + RandomBelow(kEnd - kFirst)), true);
}

void CreatRoleView::EnterGame() {
  // The checks and the request use the tidied name, while the field keeps what was typed.
  std::string name = TidyName(contentPane->nameInput->Value()), ignored;
  if (name.empty()) return ShowRefusal("名称不能为空");
  int length = NameLength(name);
  // Both limits are allowed lengths themselves. A name of the wrong length stays in the field to
  // be corrected.
  if (length < kShortestName || length > kLongestName) return ShowRefusal("名称长度需要处于2与14字符之间");
  // A name without letters and one that the filter stops get the same answer. Here the field is
  // emptied as well.
  if (!HasNameLetters(name) || WordFilter::inst()->filter(name, ignored)) {
    contentPane->nameInput->SetValue("", true);
    return ShowRefusal("名称中包含敏感词汇！");
  }
  // The buttons stay locked until the reply or its failure, so that a second click does not ask
  // for another shopkeeper.
  BtnStateChange(false);
  CloseCreatName();
  Request_User_Create request;
  request.nickName = name;
  request.gender = int(curGender);
  // Only the look of the chosen sex is sent; the other one is left behind.
  request.userDress = looks_[curGender];
  Send(request);
}

// The buttons for the sex disappear when the state is false, while the three main ones stay in
// place and merely stop responding.
void CreatRoleView::BtnStateChange(bool state) {
  contentPane->maleButton->GetNode()->SetActive(state);
  contentPane->femaleButton->GetNode()->SetActive(state);
  for (Button* button : {contentPane->randomButton.Get(), contentPane->exteriorButton.Get(),
                         contentPane->startGameButton.Get()})
    button->interactable = state;
}

// ---- CreatRolePopupView

void CreatRolePopupView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->group->OnSelectedIndexValueChange = [this](int index) { typeSelectChange(index); };
}

// ---- CreatRoleSystem

void CreatRoleSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::SHOWUI_CREATROLEPANEL, this, &CreatRoleSystem::ShowCreatRolePanelView);
  events->AddListener(GameEventType::HIDEUI_CREATROLEPANEL, this, &CreatRoleSystem::HideCreatRolePanelView);
  // Without a proper reply Created does not run, so the buttons are released here; otherwise the
  // player would be stuck.
  OnReply(this, &CreatRoleSystem::Created, [] {
    Trigger(GameEventType::SHOWUI_MSGBOX, LocalText("登录失败!"));
    if (auto* view = GUIManager::Shown<CreatRoleView>()) view->BtnStateChange(true);
  });
}

void CreatRoleSystem::ShowCreatRolePanelView() { GUIManager::OpenView<CreatRoleView>(); }
void CreatRoleSystem::HideCreatRolePanelView() { GUIManager::HideView<CreatRoleView>(); }

void CreatRoleSystem::Created(const Reply<Response_User_Create>& reply) {
  // If the login fails, the button tries it again.
  auto* view = GUIManager::Shown<CreatRoleView>();
  if (view) view->BtnStateChange(true);
  if (reply->errorCode) {
    auto why = Refused(reply->errorCode);
    // Only a refused name can be mended here, and only while the view is open to offer another.
    // Any other reason is just told.
    if (!view || why != Refused::kWrongName) return TellRefusal(why);
    view->ProposeAnotherName();
    return ShowRefusal("这个名字已经有人用了。这个怎么样？");
  }
  FileUtils::OverrideEncByDkk();
  // The login follows only after a creation without an error.
  Trigger(GameEventType::AccountEvent::UI_LoginServer, "", "");
}

}  // namespace game
