#pragma once
#include "client/config/LookConfig.h"
#include "client/core/IDataModelProx.h"
#include "client/figures/DressUpSystem.h"
#include "client/messages/UserMessages.h"
#include "client/net/NetworkEvent.h"
#include "engine/base/Signal.h"

namespace game {

// A piece of clothing as the dressing room lists it.
struct RoleSubTypeData {
  const dressconfig* config = nullptr;
  bool isSelect = false;  // worn

  RoleSubTypeData() = default;
  explicit RoleSubTypeData(bool isWorn, const dressconfig* row = nullptr) : config(row), isSelect(isWorn) {}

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

  // ---- Two figures that try things on. Windows borrow them; between that they wait out of sight, whatever the scene
  Ref<DressUpSystem> Man, Woman;
  virtual DressUpSystem* RoleOf(EGender sex) { return sex == EGender::Female ? Woman : Man; }
  // Of the player's own sex.
  virtual DressUpSystem* curRole();
  virtual void createRole();
  // Gives one back.
  virtual void Hide(DressUpSystem* role);

  // ---- Trying on
  EGender curGender = EGender::Male;
  Signal<> lookChanged;
  Signal<> singleSold;             // a piece that was bought alone is his
  Signal<> batchSold;              // several that were bought together are
  Signal<> notSold;                // the server has refused a purchase
  Signal<std::string> unanswered;  // no answer came: what the player reads then, a source text
  virtual const RoleDress& Look(EGender sex) { return sex == EGender::Female ? womanDress : manDress; }
  virtual void ChangeSex(EGender sex);
  virtual void TryOn(const dressconfig& piece);
  // What he wore there when he began.
  virtual void TakeOff(const dressconfig& piece);
  // Whether nothing would change.
  virtual bool IsSaved();
  virtual bool JudgeIsEquale(const RoleDress& last, const RoleDress& cur);

  // ---- Pieces
  // Of its picture: as it looks on the shopkeeper now.
  virtual Color ColorOf(const dressconfig& piece);
  // What the sex can wear there: the player's own, then by price.
  virtual std::vector<Piece> GetCurSexTypeSubDatas(PanelType type, int part, EGender sex);
  // What is tried on and still has to be paid.
  virtual std::vector<Piece> ReturnNotBuyIdList(EGender sex);
  virtual bool JudgeIsAllFreeOrBuy(EGender sex) { return ReturnNotBuyIdList(sex).empty(); }
  // All that the sex can wear of a kind.
  virtual std::vector<Piece> GetSexListData(EGender sex, PanelType type);
  virtual std::vector<int> GetCurSexDressList(EGender sex);
  // Marks as worn, until something is tried on.
  virtual void ChangeState(int id, bool iswear);
  virtual void ChangeListState(const std::vector<int>& ids, bool iswear);
  virtual void ResetSameTypeState(const std::vector<Piece>& pieces);

  std::vector<int> dressList;               // what the player owns besides what everybody has
  std::string atlasName = "dressup_atlas";  // signs of the windows where he dresses

  int buyType = 0;  // 0: the purchase under way is one of a single piece, which is announced

 private:
  // Less than 0 when the first one stands before the other.
  virtual int CompareByRule(const Piece& c1, const Piece& c2);
  virtual RoleDress& Tried() { return curGender == EGender::Female ? womanDress : manDress; }
  // Dresses the figure as well, and marks what is worn.
  virtual void ShowLook(EGender sex);
  virtual void clearRole();
  virtual void MarkOwned(const std::vector<int>& ids);
  virtual void GetDressListDatas(const Reply<Response_User_DressList>& reply);
  virtual void GetBuyDressList(const Reply<Response_User_BuyDress>& reply);
  virtual void GetUserCustomData(const Reply<Response_User_Custom>& reply);

  // Of this player: `guide` is 1 for what is his. The rows stay, as scripts may hold them.
  std::map<int, dressconfig> datas;
  std::map<int, Piece> pieces_;  // the same as the windows list them
  RoleDress manDress, womanDress, manFirst, womanFirst;
};

}  // namespace game
