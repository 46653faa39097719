#include "client/stores/ShopkeeperDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/figures/CharacterManager.h"
#include "client/figures/SpineUtils.h"
#include "client/stores/UserDataProxy.h"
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
  for (const dressconfig* row : dressconfigManager::inst()->GetAllConfig())
    if (row->type_1 == int(PanelType::exterior) || row->type_1 == int(PanelType::fashion))
      datas[row->id] = *row;
}

void ShopkeeperDataProxy::Clear() { datas.clear(); }

void ShopkeeperDataProxy::InitClotheOnRole() {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  curGender = player.gender == uint32_t(EGender::Female) ? EGender::Female : EGender::Male;
  manFirst =
      curGender == EGender::Male ? player.userDress : FirstLook(CharacterModelConfigManager::kFirstMan);
  womanFirst =
      curGender == EGender::Female ? player.userDress : FirstLook(CharacterModelConfigManager::kFirstWoman);
  manDress = manFirst;
  womanDress = womanFirst;
  lookChanged.Fire();
}

// ---- Trying on

void ShopkeeperDataProxy::ChangeSex(EGender sex) {
  curGender = sex;
  lookChanged.Fire();
}

void ShopkeeperDataProxy::TryOn(const dressconfig& piece) {
  int* worn = SpineUtils::FieldOf(Tried(), piece.type_2);
  if (!worn) return;
  *worn = piece.id;
  lookChanged.Fire();
}

void ShopkeeperDataProxy::TakeOff(const dressconfig& piece) {
  const RoleDress& first = curGender == EGender::Female ? womanFirst : manFirst;
  int* worn = SpineUtils::FieldOf(Tried(), piece.type_2);
  if (!worn) return;
  *worn = SpineUtils::GetDressIdByType_2(first, piece.type_2);
  lookChanged.Fire();
}

bool ShopkeeperDataProxy::IsSaved() {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  return uint32_t(curGender) == player.gender && SpineUtils::RoleDressToUintList(Look(curGender)) ==
                                                     SpineUtils::RoleDressToUintList(player.userDress);
}

// ---- Pieces

Color ShopkeeperDataProxy::ColorOf(const dressconfig& piece) {
  return ReadColor(piece.val).value_or(CharacterManager::inst()->ColorOn(Look(curGender), piece));
}

std::vector<ShopkeeperDataProxy::Piece> ShopkeeperDataProxy::GetCurSexTypeSubDatas(PanelType type, int part,
                                                                                   EGender sex) {
  int worn = SpineUtils::GetDressIdByType_2(Look(sex), part);
  std::vector<Piece> pieces;
  for (auto& [id, row] : datas)
    if (row.type_1 == int(type) && row.type_2 == part && (row.is_show == 1 || row.guide == 1) &&
        row.IsFor(int(sex)))
      pieces.push_back(std::make_shared<RoleSubTypeData>(RoleSubTypeData{&row, id == worn}));
  std::ranges::stable_sort(pieces,
                           [this](auto& a, auto& b) { return CompareByRule(*a->config, *b->config); });
  return pieces;
}

bool ShopkeeperDataProxy::CompareByRule(const dressconfig& a, const dressconfig& b) {
  if (a.guide != b.guide) return a.guide > b.guide;
  if (a.guide == 1) return a.id < b.id;
  auto price = [](const dressconfig& row) {
    return row.get_type == row.kForGold   ? row.price_money
           : row.get_type == row.kForGems ? row.price_diamond
                                          : 0;
  };
  return std::tuple(a.get_type, price(a), a.id) < std::tuple(b.get_type, price(b), b.id);
}

std::vector<ShopkeeperDataProxy::Piece> ShopkeeperDataProxy::ReturnNotBuyIdList(EGender sex) {
  std::vector<Piece> pieces;
  for (int id : SpineUtils::RoleDressToUintList(Look(sex)))
    if (auto row = datas.find(id); row != datas.end() && row->second.guide != 1)
      pieces.push_back(std::make_shared<RoleSubTypeData>(RoleSubTypeData{&row->second, true}));
  return pieces;
}

// ---- Replies

void ShopkeeperDataProxy::MarkOwned(const std::vector<int>& ids) {
  for (int id : ids)
    if (auto row = datas.find(id); row != datas.end()) row->second.guide = 1;
}

void ShopkeeperDataProxy::GetDressListDatas(const Reply<Response_User_DressList>& reply) {
  if (!reply->errorCode) MarkOwned(reply->dressList);
}

void ShopkeeperDataProxy::GetBuyDressList(const Reply<Response_User_BuyDress>& reply) {
  if (reply->errorCode) return notSold.Fire();
  MarkOwned(reply->dressList);
  if (buyType != 0) return;
  singleSold.Fire();
  Tell("CHANGECLOTHE");
}

void ShopkeeperDataProxy::GetUserCustomData(const Reply<Response_User_Custom>& reply) {
  // Some of it is still to be paid: the player may go on with it, or not.
  if (reply->errorCode) return Trigger(GameEventType::JUDGESHOPKEEPERDRESS, IsSaved());
  PlayerData& player = *UserDataProxy::inst()->playerData;
  player.userDress = reply->userDress;
  player.gender = uint32_t(reply->gender);
  InitClotheOnRole();
  Trigger(GameEventType::DressUpEvent::USERCUSTOM);
  Tell("CHANGECLOTHE");
}

}  // namespace game
