/*
 * Keeps two figures of the shopkeeper, a man and a woman, with the clothes tried on them and the
 * pieces there are to wear. Trying on, taking off and changing sex alter the state kept here, then
 * ShowLook redraws the figure and marks the worn pieces, and lookChanged tells the listeners. The
 * player's saved dress stays untouched until the server's custom reply, which writes it and starts
 * both looks anew. The entries in pieces_ point to the config rows in datas, so a row marked as
 * owned there is seen through them too.
 */
#include "client/stores/ShopkeeperDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/core/Containers.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/figures/CharacterManager.h"
#include "client/figures/SpineUtils.h"
#include "client/stores/UserDataProxy.h"
#include "engine/scene/World.h"
#include "engine/text/TextTags.h"

namespace game {
namespace {

RoleDress FirstLook(int model) {
  const modelconfig* row = CharacterModelConfigManager::inst()->GetConfig(model);
  return row ? row->ToRoleDress() : RoleDress();
}

}  // namespace

void ShopkeeperDataProxy::Init() {
  auto fails = [this](const char* text) { return [this, text] { unanswered.Fire(text); }; };
  OnReply(this, &ShopkeeperDataProxy::GetDressListDatas, fails("获取装备列表失败!"));
  OnReply(this, &ShopkeeperDataProxy::GetBuyDressList, fails("获取购买时装列表失败!"));
  OnReply(this, &ShopkeeperDataProxy::GetUserCustomData, fails("获取自定义回调失败!"));
  // Rows are copied because MarkOwned writes to guide, which must not reach the shared config.
  // Running Init again overwrites the copies and so drops the owned marks.
  for (const dressconfig* row : dressconfigManager::inst()->GetAllConfig())
    if (row->type_1 == int(PanelType::exterior) || row->type_1 == int(PanelType::fashion))
      datas[row->id] = *row;
  // The pieces keep the addresses of rows in datas, so those rows must stay where they are as long
  // as a piece is in use.
  for (auto& [id, row] : datas) pieces_[id] = std::make_shared<RoleSubTypeData>(false, &row);
  createRole();
}

void ShopkeeperDataProxy::Clear() {
  pieces_.clear();
  dressList.clear();
  clearRole();
}

// ---- The figures

DressUpSystem* ShopkeeperDataProxy::curRole() {
  // Goes by the saved gender and not by curGender, so trying the other sex does not change the
  // answer.
  return RoleOf(EGender(UserDataProxy::inst()->playerData->gender));
}

void ShopkeeperDataProxy::createRole() {
  clearRole();
  for (EGender sex : {EGender::Male, EGender::Female}) {
    CharacterManager* figures = CharacterManager::inst();
    figures->GetCharacter<DressUpSystem>(
        figures->GetPeopleShapeNudeSpinePath(sex), SpineUtils::RoleDressToUintList(Look(sex)), sex,
        CharacterManager::characterScale, true, Bind(this, [this, sex](DressUpSystem* role) {
          Ref<DressUpSystem>& place = sex == EGender::Female ? Woman : Man;
          // If createRole ran again while a figure was loading, two can arrive for one place, and
          // the earlier one is removed.
          if (place) place->GetNode()->Destroy();
          place = role;
          role->GetNode()->SetName(sex == EGender::Female ? "Woman" : "Man");
          Hide(role);
          // The look may have changed while the figure was loading, so the current one is drawn
          // again.
          ShowLook(sex);
          lookChanged.Fire();
        }));
  }
}

void ShopkeeperDataProxy::clearRole() {
  for (DressUpSystem* role : {Man.Get(), Woman.Get()})
    if (role) role->GetNode()->Destroy();
}

void ShopkeeperDataProxy::Hide(DressUpSystem* role) {
  if (!role) return;
  role->SetActive(false);
  role->GetNode()->SetParent(World::KeptRoot(), false);
  role->GetNode()->SetPosition({1000, 0});
}

void ShopkeeperDataProxy::ShowLook(EGender sex) {
  const RoleDress& look = Look(sex);
  // Both sexes share pieces_, so only the sex being dressed may set the marks. A piece is marked
  // when the look wears its id at its part.
  if (sex == curGender)
    for (auto& [id, piece] : pieces_)
      piece->isSelect = SpineUtils::GetDressIdByType_2(look, piece->config->type_2) == id;
  CharacterManager* figures = CharacterManager::inst();
  if (DressUpSystem* role = RoleOf(sex))
    figures->ReSetCharacter(role, figures->GetPeopleShapeNudeSpinePath(sex),
                            SpineUtils::RoleDressToUintList(look), sex, true);
}

void ShopkeeperDataProxy::InitClotheOnRole() {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  curGender = player.gender == uint32_t(EGender::Female) ? EGender::Female : EGender::Male;
  // The player's own sex starts from the saved dress, the other one from its model's look. TakeOff
  // returns to these, so they are kept apart from the looks being tried.
  manFirst =
      curGender == EGender::Male ? player.userDress : FirstLook(CharacterModelConfigManager::kFirstMan);
  womanFirst =
      curGender == EGender::Female ? player.userDress : FirstLook(CharacterModelConfigManager::kFirstWoman);
  manDress = manFirst;
  womanDress = womanFirst;
  ShowLook(EGender::Male);
  ShowLook(EGender::Female);
  lookChanged.Fire();
}

// ---- Trying on

void ShopkeeperDataProxy::ChangeSex(EGender sex) {
  // Set first, because ShowLook marks pieces only for curGender. What was tried on the other sex
  // is kept for a change back.
  curGender = sex;
  ShowLook(sex);
  lookChanged.Fire();
}

void ShopkeeperDataProxy::TryOn(const dressconfig& piece) {
  // FieldOf points into the tried look at the place for this part, or is null where there is none.
  // Writing through it replaces whatever was worn there.
  int* worn = SpineUtils::FieldOf(Tried(), piece.type_2);
  if (!worn) return;
  *worn = piece.id;
  ShowLook(curGender);
  lookChanged.Fire();
}

// Goes back to the first look instead of leaving the part bare: with 12 worn at first and 30 tried
// on, 12 is worn again.
void ShopkeeperDataProxy::TakeOff(const dressconfig& piece) {
  const RoleDress& first = curGender == EGender::Female ? womanFirst : manFirst;
  int* worn = SpineUtils::FieldOf(Tried(), piece.type_2);
  if (!worn) return;
  *worn = SpineUtils::GetDressIdByType_2(first, piece.type_2);
  ShowLook(curGender);
  lookChanged.Fire();
}

bool ShopkeeperDataProxy::IsSaved() {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  return uint32_t(curGender) == player.gender && JudgeIsEquale(player.userDress, Look(curGender));
}

bool ShopkeeperDataProxy::JudgeIsEquale(const RoleDress& last, const RoleDress& cur) {
  return SpineUtils::MyEquals(&last, &cur);
}

// ---- Pieces

Color ShopkeeperDataProxy::ColorOf(const dressconfig& piece) {
  return ReadColor(piece.val).value_or(CharacterManager::inst()->ColorOn(Look(curGender), piece));
}

std::vector<ShopkeeperDataProxy::Piece> ShopkeeperDataProxy::GetCurSexTypeSubDatas(PanelType type, int part,
                                                                                   EGender sex) {
  std::vector<Piece> pieces = GetSexListData(sex, type);
  std::erase_if(pieces, [part](auto& piece) { return piece->config->type_2 != part; });
  SortByAny(pieces, [this](const Piece& a, const Piece& b) { return CompareByRule(a, b) < 0; });
  return pieces;
}

std::vector<ShopkeeperDataProxy::Piece> ShopkeeperDataProxy::GetSexListData(EGender sex, PanelType type) {
  std::vector<Piece> pieces;
  if (sex != EGender::Male && sex != EGender::Female) return pieces;
  for (auto& [id, piece] : pieces_) {
    const dressconfig& row = *piece->config;
    // A piece that is not on show still appears once it is owned.
    if (row.type_1 == int(type) && (row.is_show == 1 || row.guide == 1) && row.IsFor(int(sex)))
      pieces.push_back(piece);
  }
  return pieces;
}

std::vector<int> ShopkeeperDataProxy::GetCurSexDressList(EGender sex) {
  return SpineUtils::RoleDressToUintList(Look(sex));
}

void ShopkeeperDataProxy::ChangeState(int id, bool iswear) {
  if (auto piece = pieces_.find(id); piece != pieces_.end()) piece->second->isSelect = iswear;
}

void ShopkeeperDataProxy::ChangeListState(const std::vector<int>& ids, bool iswear) {
  for (int id : ids) ChangeState(id, iswear);
}

void ShopkeeperDataProxy::ResetSameTypeState(const std::vector<Piece>& pieces) {
  for (auto& piece : pieces) piece->isSelect = false;
}

int ShopkeeperDataProxy::CompareByRule(const Piece& c1, const Piece& c2) {
  const dressconfig &a = *c1->config, &b = *c2->config;
  // Owned pieces come first: guide 1 against 0 gives 0 - 1 = -1. They are ordered by id, the
  // others by get_type, then price, then id. The price counts as 0 unless it is in gold or gems,
  // so pieces got in another way fall back to their id.
  if (a.guide != b.guide) return b.guide - a.guide;
  if (a.guide == 1) return a.id - b.id;
  auto price = [](const dressconfig& row) {
    return row.get_type == row.kForGold   ? row.price_money
           : row.get_type == row.kForGems ? row.price_diamond
                                          : 0;
  };
  auto order = std::tuple(a.get_type, price(a), a.id) <=> std::tuple(b.get_type, price(b), b.id);
  return (order > 0) - (order < 0);
}

// Makes new entries instead of handing out those of pieces_, so changing isSelect on them leaves
// the marks there alone. Worn ids without a row in datas are left out.
std::vector<ShopkeeperDataProxy::Piece> ShopkeeperDataProxy::ReturnNotBuyIdList(EGender sex) {
  std::vector<Piece> pieces;
  for (int id : GetCurSexDressList(sex))
    if (auto row = datas.find(id); row != datas.end() && row->second.guide != 1)
      pieces.push_back(std::make_shared<RoleSubTypeData>(true, &row->second));
  return pieces;
}

// ---- Replies

void ShopkeeperDataProxy::MarkOwned(const std::vector<int>& ids) {
  dressList = ids;
  for (int id : ids)
    if (auto row = datas.find(id); row != datas.end()) row->second.guide = 1;
}

void ShopkeeperDataProxy::GetDressListDatas(const Reply<Response_User_DressList>& reply) {
  if (!reply->errorCode) MarkOwned(reply->dressList);
}

void ShopkeeperDataProxy::GetBuyDressList(const Reply<Response_User_BuyDress>& reply) {
  if (reply->errorCode) return notSold.Fire();
  MarkOwned(reply->dressList);
  if (buyType != 0) return batchSold.Fire();
  singleSold.Fire();
  Tell("CHANGECLOTHE");
}

void ShopkeeperDataProxy::GetUserCustomData(const Reply<Response_User_Custom>& reply) {
  // Some of it is still to be paid: the player may go on with it, or not.
  if (reply->errorCode) return Trigger(GameEventType::JUDGESHOPKEEPERDRESS, IsSaved());
  PlayerData& player = *UserDataProxy::inst()->playerData;
  // A server that has begun anew tells everything once.
  if (reply->gender == int(player.gender) && JudgeIsEquale(reply->userDress, player.userDress)) return;
  // Written before InitClotheOnRole, which reads the player data and makes this dress the one that
  // TakeOff returns to.
  player.userDress = reply->userDress;
  player.gender = uint32_t(reply->gender);
  curGender = EGender(reply->gender);
  Trigger(GameEventType::DressUpEvent::USERCUSTOM);
  Tell("CHANGECLOTHE");
  InitClotheOnRole();
}

}  // namespace game
