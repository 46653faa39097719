#pragma once
#include "client/config/LookConfig.h"
#include "client/core/IDataModelProx.h"
#include "client/messages/UserMessages.h"
#include "client/net/NetworkEvent.h"
#include "engine/base/Signal.h"

namespace game {

// A piece of clothing as the dressing room lists it.
struct RoleSubTypeData {
  const dressconfig* config = nullptr;
  bool isSelect = false;  // worn

  bool IsNothing() const { return config->name.starts_with("无"); }  // leaves its part empty
  bool IsOwned() const { return config->guide == 1; }
};

// The shopkeeper's wardrobe: which pieces there are, which the player has, and what he is trying on.
class ShopkeeperDataProxy : public TSingletonHotfix<ShopkeeperDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Piece = std::shared_ptr<RoleSubTypeData>;

  void Init() override;
  void Clear() override;
  // Back to what the player wears; the other sex wears its first look.
  virtual void InitClotheOnRole();

  // ---- Trying on
  EGender curGender = EGender::Male;
  Signal<> lookChanged;
  Signal<> singleSold;             // a piece that was bought alone is his
  Signal<> notSold;                // the server has refused a purchase
  Signal<std::string> unanswered;  // no answer came: what the player reads then, a source text
  virtual const RoleDress& Look(EGender sex) { return sex == EGender::Female ? womanDress : manDress; }
  virtual void ChangeSex(EGender sex);
  virtual void TryOn(const dressconfig& piece);
  // What he wore there when he began.
  virtual void TakeOff(const dressconfig& piece);
  // Whether nothing would change.
  virtual bool IsSaved();

  // ---- Pieces
  // Of its picture: as it looks on the shopkeeper now.
  virtual Color ColorOf(const dressconfig& piece);
  // What the sex can wear there: the player's own, then by price.
  virtual std::vector<Piece> GetCurSexTypeSubDatas(PanelType type, int part, EGender sex);
  // What is tried on and still has to be paid.
  virtual std::vector<Piece> ReturnNotBuyIdList(EGender sex);
  virtual bool JudgeIsAllFreeOrBuy(EGender sex) { return ReturnNotBuyIdList(sex).empty(); }

  int buyType = 0;  // 0: the purchase under way is one of a single piece, which is announced

 private:
  virtual bool CompareByRule(const dressconfig& a, const dressconfig& b);
  virtual RoleDress& Tried() { return curGender == EGender::Female ? womanDress : manDress; }
  virtual void MarkOwned(const std::vector<int>& ids);
  virtual void GetDressListDatas(const Reply<Response_User_DressList>& reply);
  virtual void GetBuyDressList(const Reply<Response_User_BuyDress>& reply);
  virtual void GetUserCustomData(const Reply<Response_User_Custom>& reply);

  std::map<int, dressconfig> datas;  // of this player: `guide` is 1 for what is his
  RoleDress manDress, womanDress, manFirst, womanFirst;
};

}  // namespace game
