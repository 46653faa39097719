#pragma once
#include "client/stores/UserDataProxy.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// Another player, as the server told of him.
struct PlayerInfoData {
  UserData userData;
  UnionData unionData;
  OnePetInfo petInfo;
  VIPInfo vipInfo;
  int lastActiveTime = -1;  // seconds since he was last active; below 1 he is here now
  std::string userUid;
};

struct PlayerInfoPanelComp : Holder {
  Ref<Node> roleTrans, petTrans;
  Ref<Text> titleTxt, nameText, uidText, levelText;
  Ref<Node> playerStateObj, awayObj;
  Ref<Text> playerStateText;
  Ref<Node> expTf;
  Ref<Slider> levelSlider;
  Ref<Text> levelSliderText;
  Ref<Node> unionInfoObj;
  Ref<Text> unionLvTx, unionNameTx, unionJobTx;
  Ref<Text> worthTx, investTx, helpTx, rewardTx, monsterTx;
  Ref<Node> selfObj, unionMemberObj, visitTF;
  Ref<Button> VisitBtn, impeachPresidentBtn, setMemberJobBtn;
  Ref<Node> impeachPresidentGemAffirmObj;
  Ref<Text> impeachGemCostTx;
  Ref<Button> headBtn, headCircleBtn, customBtn, changeNameBtn, closeBtn, vipBtn;
  Ref<Button> blockBtn;
  Ref<Text> blockTx;
  Ref<Text> vipText;
  Ref<Animator> uiAnimator;
};

// The card of a player: one's own, a member's of the same union, or a stranger's.
class PlayerInfoPanelView : public PopupView<PlayerInfoPanelComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "PlayerInfoPanel"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  void shiftIn() override;

  // Empty on one's own card.
  virtual std::string curUserId() { return data ? data->userUid : ""; }
  virtual void ShowSelfInfo();
  virtual void RefreshUIData(const std::shared_ptr<PlayerInfoData>& shown);
  virtual std::string getUnionJobTx(int64_t job, int gender);

 private:
  // What both ways to fill the card have in common.
  struct NOT_REFLECTED Card {
    std::string name, uid;
    int64_t level = 0;
    int vipState = 0;
    std::string unionId, unionName;
    int unionLevel = 0;
    int64_t job = 0;
    int64_t worth = 0, invest = 0, help = 0, crowns = 0, masters = 0;
    int gender = 0;
    RoleDress dress;
    int petId = 0;
  };
  NOT_REFLECTED void Fill(const Card& card, bool isOwn, bool isComrade);
  virtual void FollowUnion();
  virtual void ShowExperience();
  virtual void ShowVip(bool isActive, const std::string& endText);
  virtual void ShowFigures(int gender, const RoleDress& dress, int petId);
  virtual void showShopkeeperPanel();
  virtual bool MaySetJob() const;
  virtual void onSetMemberJobBtnClick();
  virtual void onBtn_impeachPresidentClick();
  virtual void Visit();
  // Whether the player hears what he says.
  virtual void ShowBlocked();
  virtual void ChangeBlocked();
  virtual bool IsOwn() { return !data || data->userUid == UserDataProxy::inst()->playerData->userUid; }

  std::shared_ptr<PlayerInfoData> data;
  bool impeachPresidentTimeEnough = false;
  int vipSeconds = 0;
};

}  // namespace game
