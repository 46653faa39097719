/*
 * Shows the player's places for pets and the single pet house, and sends to the server what the
 * player chooses there. MainPetView fetches the pets in Refresh, draws them through
 * PetPlaceComp::Show and leads the taps on a cell to Act, which opens the chooser, puts the house
 * up or goes to look at it. PetHouseDesignView remembers the pet's uid and looks the pet up at
 * each Refresh, so it must have its uid from setData first.
 */
#include "client/pets/PetViews.h"

#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/figures/FigureStand.h"
#include "client/pets/PetSystem.h"
#include "client/stores/ShopDataProxy.h"
#include "client/stores/ShopperDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"
#include "client/ui/NameCheck.h"

namespace game {
namespace {

// The house that comes with the next place; null when there is none.
const FurnitureConfig* NextHouse() {
  auto pets = PetDataProxy::inst()->GetAllPetDatas();
  // A house counts as taken when the furniture of some pet has its id. A pet whose furniture is
  // not found takes none.
  return NextPetHouse(FurnitureConfigManager::inst()->getList(), [&](int id) {
    return std::ranges::any_of(pets, [id](auto& pet) {
      auto house = ShopDataProxy::inst()->GetFuriture(pet->petInfo.furnitureUid);
      return house && house->id == id;
    });
  });
}

std::string KindName(const PetConfig& kind) {
  const modelconfig* model = CharacterModelConfigManager::inst()->GetConfig(kind.model);
  return model ? LocalText(model->name) : "";
}

}  // namespace

// ---- MainPetView

void PetPlaceComp::Show(const std::shared_ptr<PetData>& pet, const std::function<void()>& act) {
  const PetConfig* kind = pet->petCfg;
  // There are three cases: somebody lives here, and figure, name and level are shown; only the
  // house is known, and its icon and name stand in; or neither, and the name stays empty.
  stand->SetActive(kind);
  if (kind) stand->GetOrAdd<FigureStand>()->ShowModel(kind->model);
  auto piece = ShopDataProxy::inst()->GetFuriture(pet->petInfo.furnitureUid);
  const FurnitureConfig* house = piece ? piece->config : nullptr;
  houseIcon->GetNode()->SetActive(!kind && house);
  if (house) houseIcon->SetSprite(house->atlas, house->icon);
  nameTxt->text = kind ? pet->petInfo.petName : house ? LocalText(house->name) : "";
  levelTxt->text = kind ? LocalText("{0}级", {Grouped(pet->petInfo.petLevel)}) : LocalText("选谁搬进来");
  star->SetActive(pet->petUid == UserDataProxy::inst()->playerData->mainPetUid);
  chooseBtn->GetNode()->SetActive(!kind);
  putUpBtn->GetNode()->SetActive(kind && pet->isStored());
  lookBtn->GetNode()->SetActive(kind && pet->isInShop());
  // A cell can be shown again for another pet, so the old handler has to go first, or one tap
  // would act for both. The three buttons share one action, because MainPetView::Act decides by
  // the state of the pet and not by the button.
  for (Button* button : {chooseBtn.Get(), putUpBtn.Get(), lookBtn.Get()}) {
    button->clicked.Clear();
    button->clicked.Add(this, act);
  }
}

void MainPetView::onInit() {
  MainPetUIComp& my = *contentPane;
  // From the choice of who moves in, one step back.
  my.closeBtn->clicked.Add(
      this, [this] { contentPane->chooser->ActiveSelf() ? contentPane->chooser->SetActive(false) : hide(); });
  my.chooserCloseBtn->clicked.Add(this, [this] { contentPane->chooser->SetActive(false); });
  my.createBtn->clicked.Add(this, [this] { MoveIn(); });
  my.kinds->OnSelectedIndexValueChange = [this](int index) { ShowKind(index); };
  my.placeBtn->onBuy = [] {
    if (const FurnitureConfig* house = NextHouse())
      SendOnce(PetDataProxy::inst(), Of(&Request_User_BuyPetSlot::costType, house->cost_type));
  };
  places_ = SimpleScroller<PetPlaceComp>(my.places, 1);
  // The pet is captured by value, so a tap acts on the one that the cell showed, even after
  // Refresh has replaced pets_.
  places_.setItemRenderer([this](int index, PetPlaceComp* cell) {
    cell->Show(pets_[index], [this, pet = pets_[index]] { Act(pet); });
  });
}

void MainPetView::Refresh() {
  // The list has to be replaced before the count is set, because the renderer uses the index on
  // pets_.
  pets_ = PetDataProxy::inst()->GetAllPetDatas();
  places_.setCount(int(pets_.size()));
  contentPane->nullItem->SetActive(pets_.empty());
  // First somebody moves in, so that no second tap buys one more.
  bool hasRoom = std::ranges::any_of(pets_, [](auto& pet) { return !pet->petCfg; });
  // With two places and one of them empty, the offer stays hidden. Once both are lived in, the
  // house from NextHouse is offered, if there is one.
  const FurnitureConfig* house = hasRoom ? nullptr : NextHouse();
  contentPane->nextPlace->SetActive(house);
  if (!house) return;
  contentPane->nextHouseTxt->text = LocalText(house->name);
  contentPane->placeBtn->SetLevel(house->unlock_lv);
  contentPane->placeBtn->SetPrice(
      house->cost_type == house->kGold ? StaticConstants::glodID : StaticConstants::gemID, house->cost_num);
}

void MainPetView::Act(const std::shared_ptr<PetData>& pet) {
  if (!pet->petCfg) {
    // MoveIn sends this uid later, when the player has chosen a kind and a name.
    petUid_ = pet->petUid;
    contentPane->chooser->SetActive(true);
    contentPane->kinds->SetselectedIndex(0);
    // Called directly as well, so that kind_, the figure and the name are set even if the toggle
    // already stood at 0.
    return ShowKind(0);
  }
  hide();
  if (pet->isStored()) return PetSystem::PutUp(pet->petInfo.furnitureUid);
  Trigger(GameEventType::ShopDesignEvent::LOOKPETHOUSE,
          ShopDataProxy::inst()->GetFuriture(pet->petInfo.furnitureUid));
}

void MainPetView::ShowKind(int index) {
  auto& kinds = PetDataProxy::inst()->canChangePetIds;
  // With three ids, index 3 finds no kind, and kind_ stays as it was. A kind that is found also
  // puts its own name into the input, over one that the player has typed.
  const PetConfig* kind =
      index < int(kinds.size()) ? PetConfigManager::inst()->GetConfig(kinds[index].petId) : nullptr;
  if (!kind) return;
  kind_ = kind->id;
  contentPane->kindStand->GetOrAdd<FigureStand>()->ShowModel(kind->model);
  contentPane->petNameInput->SetValue(KindName(*kind), true);
}

void MainPetView::MoveIn() {
  Request_User_SetPetSlot request;
  request.petUid = petUid_;
  request.petId = kind_;
  request.petName = TidyName(contentPane->petNameInput->Value());
  // The check is made on the tidied name, the same one that is sent. When it fails, the chooser
  // stays open for another try.
  if (!IsNameAllowed(request.petName)) return;
  SendOnce(this, request);
}

// ---- PetHouseDesignView

void PetHouseDesignView::onInit() {
  LookView::onInit();
  pet_ = GetRootTf()->Get<PetHouseUIComp>();
  PetHouseUIComp& my = *pet_;
  // The argument only carries the type of the request. Each tap fills a fresh one with the petUid_
  // of that moment, so handlers added once serve the pets shown later too.
  auto ask = [this]<class Request>(Request) {
    return [this] {
      Request request;
      request.petUid = petUid_;
      SendOnce(this, request, petUid_);
    };
  };
  my.feedBtn->clicked.Add(this, ask(Request_User_PetFeed()));
  my.mainPetBtn->clicked.Add(this, ask(Request_User_SetMainPet()));
  for (bool isLeft : {true, false})
    (isLeft ? my.leftBtn : my.rightBtn)->clicked.Add(this, [this, isLeft] {
      // The false leaves out pets whose houses are stored.
      Trigger(GameEventType::PetCompEvent::PET_TURNPAGE, false, isLeft, petUid_);
    });
  my.renameBtn->clicked.Add(this, [this] {
    auto pet = PetDataProxy::inst()->GetPetDataByPetUid(petUid_);
    pet_->nameObj->SetActive(true);
    if (pet) pet_->petNameInput->SetValue(pet->petInfo.petName, true);
  });
  my.nameCloseBtn->clicked.Add(this, [this] { pet_->nameObj->SetActive(false); });
  my.nameEnterBtn->clicked.Add(this, [this] {
    Request_User_PetChangeName request;
    request.petUid = petUid_;
    request.petName = TidyName(pet_->petNameInput->Value());
    if (!IsNameAllowed(request.petName)) return;
    SendOnce(this, request, petUid_);
    pet_->nameObj->SetActive(false);
  });
}

void PetHouseDesignView::setData(const std::shared_ptr<PetData>& pet) {
  int uid = pet ? pet->petUid : 0;
  // A name that was being written was for the pet before.
  if (uid != petUid_) pet_->nameObj->SetActive(false);
  // Set after the comparison above, which needs the old uid, and before Refresh, which looks the
  // pet up by the new one.
  petUid_ = uid;
  Refresh();
}

void PetHouseDesignView::Refresh() {
  auto pet = PetDataProxy::inst()->GetPetDataByPetUid(petUid_);
  // A place without petCfg has no inhabitant yet and is shown like no pet at all, with the general
  // name and level 0.
  bool lives = pet && pet->petCfg;
  lives ? Show(pet->petInfo.petName, pet->petInfo.petLevel) : Show(LocalText("宠物"), 0);
  for (Button* button : {pet_->feedBtn.Get(), pet_->renameBtn.Get(), pet_->mainPetBtn.Get()})
    button->GetNode()->SetActive(lives);
  bool hasOthers = PetDataProxy::inst()->GetNotStorePetDatas().size() > 1;
  for (Button* button : {pet_->leftBtn.Get(), pet_->rightBtn.Get()}) button->GetNode()->SetActive(hasOthers);
  if (!lives) return;
  pet_->mainPetMark->SetActive(petUid_ == UserDataProxy::inst()->playerData->mainPetUid);
  // It eats again when it is hungry.
  bool isHungry = pet->petNextFeedTime() < 1;
  pet_->feedBtn->interactable = isHungry;
  pet_->feedTxt->GetNode()->SetActive(!isHungry);
  // The end of the countdown calls Refresh, which checks the time again and enables the button,
  // without waiting for the server.
  if (!isHungry) pet_->feedTxt->CountTo(pet->hungry.Time(), [this] { Refresh(); });
}

void PetHouseDesignView::GoBack() { Trigger(GameEventType::ShopDesignEvent::EXITPETHOUSE); }

}  // namespace game
