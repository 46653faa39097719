/*
 * Drives a window in which two figures are dressed, animated, turned and have single slots
 * changed. The figures are asked for in onInit and arrive through callbacks, so man and woman can
 * still be empty while the window is in use. sexIndex, set by the toggle group, decides through
 * Chosen which of them clothing, movements and slot changes reach. The slot buttons share
 * ChangeSlot, which splits the typed text and hands its first two words to the button's own
 * function.
 */
#include "client/game/SpineTestUI.h"

#include "client/figures/CharacterManager.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

constexpr int kMan = 30001, kWoman = 40001;  // models
constexpr float kScale = 0.75f;

// Takes exactly two numbers with a comma between them: "1.4,5" becomes {1.4, 5}, while "1.4" and
// "1,2,3" give nothing.
std::optional<Vec2> ReadPoint(const std::string& text) {
  auto parts = Split(text, ',');
  if (parts.size() != 2) return std::nullopt;
  auto x = ToNumber<float>(parts[0]), y = ToNumber<float>(parts[1]);
  return x && y ? std::optional(Vec2{*x, *y}) : std::nullopt;
}

}  // namespace

void SpineTestUI::onInit() {
  SpineTestUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  // Asks for one figure and stores it in the given member when it arrives. Place skips a figure
  // that is not there yet, so whichever comes later, the figure or onShown, puts it on its stand.
  auto make = [this](int model, Ref<SpineCharacterController> SpineTestUI::*figure, Node* stand) {
    CharacterManager::inst()->GetFullCharacterByModel<DressUpSystem>(
        model, CharacterManager::characterScale, true,
        engine::Bind(stand, [this, figure, stand](SpineCharacterController* made) {
          this->*figure = made;
          Place(made, stand);
          // The list is made from the man's movements alone, and only after the member is set,
          // because ListMovements reads man.
          if (figure == &SpineTestUI::man) ListMovements();
        }));
  };
  make(kMan, &SpineTestUI::man, pane.manTf);
  make(kWoman, &SpineTestUI::woman, pane.womanTf);

  pane.aniDropDown->changed.Add(this, [this](int index) { Play(contentPane->aniDropDown->options[index]); });
  // Each listener copies the pointer to its name; the names are literals, so they outlive the
  // loop.
  for (auto [button, motion] : {std::pair(pane.idle_1Btn.Get(), "idle_1"),
                                {pane.idle_2Btn.Get(), "idle_2"},
                                {pane.walkBtn.Get(), "walk"},
                                {pane.happyBtn.Get(), "happy"}})
    button->clicked.Add(this, [this, motion = motion] { Play(motion); });
  pane.leftBtn->clicked.Add(this, [this] { changeDirection(true); });
  pane.rightBtn->clicked.Add(this, [this] { changeDirection(false); });
  pane.dressUpBtn->clicked.Add(this, [this] { onDressUpBtnClick(); });
  pane.toggleGroup->OnSelectedIndexValueChange = [this](int index) { OnSelectedValueChange(index); };

  pane.attToAnotherSlotBtn->clicked.Add(this, [this] { onAttToAnotherSlotBtnClick(); });
  pane.slotRotBtn->clicked.Add(this, [this] { onSlotRotBtnClick(); });
  pane.slotPosBtn->clicked.Add(this, [this] { onSlotPosBtnClick(); });
  pane.slotScaleBtn->clicked.Add(this, [this] { onSlotScaleBtnClick(); });
}

// Puts the sample values back at each showing, so what was typed into the slot fields is lost.
// sexIndex keeps its value.
void SpineTestUI::onShown() {
  SpineTestUIComp& pane = *contentPane;
  Place(man, pane.manTf);
  Place(woman, pane.womanTf);
  pane.modelToggle->SetOn(false);
  pane.isFrontToggle->SetOn(true);
  pane.attToAnotherSlotInput->SetValue("woman_shield_front woman_shield_front2");
  pane.slotRotInput->SetValue("woman_shield_front2 -150");
  pane.slotPosInput->SetValue("woman_shield_front2 1.4,5");
  pane.slotScaleInput->SetValue("woman_shield_front2 1,1");
}

void SpineTestUI::Place(SpineCharacterController* figure, Node* stand) {
  if (!figure) return;
  figure->SetUIPosition(stand, sortingLayerName(), int(UIorder) + 1, kScale);
  figure->Play("idle_1", true);
}

// man must be set before this is called. Without a front skeleton the template button and the old
// options stay as they are.
void SpineTestUI::ListMovements() {
  SpineTestUIComp& pane = *contentPane;
  Figure* figure = man->system_front ? man->system_front->Skeleton() : nullptr;
  if (!figure) return;
  // The drop-down's listener plays the option text itself, so the options must be the plain names
  // of the movements.
  pane.aniDropDown->options = figure->Motions();
  pane.aniDropDown->SetValue(0, true);
  // Only the copies are to be seen, so the template is hidden and each copy is switched on at the
  // end.
  pane.animBtnPfb->GetNode()->SetActive(false);
  for (const std::string& motion : figure->Motions()) {
    Node* button = pane.animBtnPfb->GetNode()->Copy(pane.content);
    button->SetName(motion);
    button->GetAll<Text>(true)[0]->text = motion;
    button->Get<Button>()->clicked.Add(this, [this, motion] { Play(motion); });
    button->SetActive(true);
  }
}

// The index says who is left out: 1 the man, 2 the woman, 0 nobody. The result is empty while no
// chosen figure has arrived.
std::vector<SpineCharacterController*> SpineTestUI::Chosen() {
  std::vector<SpineCharacterController*> figures;
  if (man && sexIndex != 1) figures.push_back(man);
  if (woman && sexIndex != 2) figures.push_back(woman);
  return figures;
}

void SpineTestUI::Play(const std::string& animName) {
  for (auto* figure : Chosen()) figure->Play(animName, true);
}

void SpineTestUI::changeDirection(bool isLeft) {
  for (SpineCharacterController* figure : {man.Get(), woman.Get()})
    if (figure) figure->SetDirection(isLeft ? RoleDirectionType::Left : RoleDirectionType::Right);
}

void SpineTestUI::OnSelectedValueChange(int index) {
  PlaySound(kTabSound);
  sexIndex = index;
  index == 0 ? bothShow() : index == 1 ? justGrilShow() : justBoyShow();
}

void SpineTestUI::bothShow() { ShowFigures(-200, 300, true, true); }
void SpineTestUI::justGrilShow() { ShowFigures(0, 0, false, true); }
void SpineTestUI::justBoyShow() { ShowFigures(0, 0, true, false); }

// Moves the stands sideways and keeps their height: x is -200 and 300 for two figures, 0 for one
// alone. The other figure is only switched off, so bringing it back needs no new loading.
void SpineTestUI::ShowFigures(float manX, float womanX, bool hasMan, bool hasWoman) {
  Box &manBox = *contentPane->manTf->GetBox(), &womanBox = *contentPane->womanTf->GetBox();
  manBox.SetPosition({manX, manBox.Position().y});
  womanBox.SetPosition({womanX, womanBox.Position().y});
  if (man) man->SetActive(hasMan);
  if (woman) woman->SetActive(hasWoman);
}

// One field serves two kinds of id: with modelToggle on the number is a model, otherwise a row of
// the clothing table. Text that is not a number does nothing.
void SpineTestUI::onDressUpBtnClick() {
  auto id = ToNumber<int>(contentPane->equipInpuField->Value());
  if (!id) return;
  if (contentPane->modelToggle->IsOn()) {
    for (auto* figure : Chosen()) CharacterManager::inst()->ReSetFullCharacterByModel(figure, *id, true);
    return;
  }
  // Looked up once, before the loop, so an unknown id is logged once and changes nobody.
  const dressconfig* dress = dressconfigManager::inst()->GetConfig(*id);
  if (!dress) return LogError("未找到对应dressid的换装配置 dressid：", *id);
  for (auto* figure : Chosen()) figure->SwitchClothingByCfg(dress);
}

// ---- Slots

bool SpineTestUI::ChangeSlot(
    InputField* input, const char* example,
    const std::function<bool(DressUpBase*, const std::string&, const std::string&)>& change) {
  // Words after the second are ignored: "weapon_onehand 55 x" is read as "weapon_onehand" and
  // "55".
  auto words = Split(Trim(input->Value()), ' ');
  bool isGood = words.size() >= 2;
  // After the first refusal the remaining figures are not tried. A figure without the chosen half
  // is passed over and does not count as an error.
  for (auto* figure : Chosen()) {
    DressUpBase* half = contentPane->isFrontToggle->IsOn() ? figure->system_front : figure->system_back;
    if (isGood && half) isGood = change(half, std::string(words[0]), std::string(words[1]));
  }
  if (!isGood) LogError("格式不正确 请重试  示例  ", example);
  return isGood;
}

void SpineTestUI::onAttToAnotherSlotBtnClick() {
  InputField* input = contentPane->attToAnotherSlotInput;
  // The function passed here accepts every pair of names, so only a text of fewer than two words
  // is reported and cleared.
  bool isGood = ChangeSlot(input, "woman_pistol_front_r weapon_onehand",
                           [](DressUpBase* half, const std::string& slot, const std::string& other) {
                             half->AttToAnotherSlot(slot, other);
                             return true;
                           });
  if (!isGood) input->SetValue("");
}

void SpineTestUI::onSlotRotBtnClick() {
  InputField* input = contentPane->slotRotInput;
  bool isGood = ChangeSlot(input, "weapon_onehand 55",
                           [](DressUpBase* half, const std::string& slot, const std::string& value) {
                             auto degrees = ToNumber<int>(value);
                             if (degrees) half->SetSlotRot(slot, float(*degrees));
                             return degrees.has_value();
                           });
  if (!isGood) input->SetValue("");
}

void SpineTestUI::onSlotPosBtnClick() { ChangePoint(contentPane->slotPosInput, &DressUpBase::SetSlotPos); }
void SpineTestUI::onSlotScaleBtnClick() {
  ChangePoint(contentPane->slotScaleInput, &DressUpBase::SetSlotScale);
}

// Ignores the answer of ChangeSlot, so a wrong text stays in the field and can be corrected,
// unlike in the two handlers above.
void SpineTestUI::ChangePoint(InputField* input, void (DressUpBase::*set)(const std::string&, Vec2)) {
  ChangeSlot(input, "weapon_onehand 66,77",
             [set](DressUpBase* half, const std::string& slot, const std::string& value) {
               // A value without a comma, as in "weapon_onehand 66", changes nothing and logs
               // nothing. "1,2,3" gets past this line, fails in ReadPoint and has the example
               // logged.
               if (Split(value, ',').size() < 2) return true;
               auto point = ReadPoint(value);
               if (point) (half->*set)(slot, *point);
               return point.has_value();
             });
}

}  // namespace game
