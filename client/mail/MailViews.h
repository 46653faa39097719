#pragma once
#include "client/stores/EmailDataProxy.h"
#include "client/ui/CommonReward.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "engine/ui/InputField.h"

namespace game {

// A letter in the list. Its layout is mail/Letter.
class EmailItem : public Holder {
  SCRIPTED
 public:
  Ref<Button> button;
  Ref<GUIIcon> icon;
  Ref<Text> titleTx, fromTx, dateTx, deadlineTx;
  Ref<Node> mask;  // over one that needs nothing more

  virtual void SetData(const std::shared_ptr<EmailData>& data);
  void Awake() override;

 private:
  std::shared_ptr<EmailData> _data;
};

struct EmailUIComp : Holder {
  Ref<Button> closeBtn, feedbackBtn, allReceiveBtn;
  Ref<ListView> superList;
  Ref<Node> nothingTipsObj;
  Ref<Animator> uiAnimator;
};

// The player's letters.
class EmailUI : public PopupView<EmailUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "EmailUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  virtual void Refresh();

 protected:
  bool ShowAgain() override;

 private:
  EmailDataProxy::Mails emailItemList;
  SimpleScroller<EmailItem> rows_;
};

// Something that came with a letter; ticked off once it is taken. Its layout is mail/Thing.
class AccessorieItem : public Holder {
  SCRIPTED
 public:
  Ref<CommonRewardItem> cell;
  Ref<GUIIcon> bgGrayIcon;
  Ref<Image> gouImg;

  virtual void SetData(const AccessoryData& data, EMailStatus state);
  virtual void Clear() { GetNode()->SetActive(false); }
};

struct EmailDetailsUIComp : Holder {
  Ref<Button> closeBtn, readBtn, delBtn;
  Ref<Text> titleTx, recipientTx, contentTx, addresserTx;
  Ref<ScrollView> scrollViewRect;
  Ref<Node> AccessoryObj;
  std::vector<Ref<AccessorieItem>> fourAccessorieItems;
  Ref<Animator> uiAnimator;
};

// One letter. Reading a plain one is all that it asks for; what others bring has to be taken.
class EmailDetailsUI : public PopupView<EmailDetailsUIComp> {
  SCRIPTED
 public:
  float hasAccessorysScrollViewHeight = 420, notHasAccessorysScrollViewHeight = 645;

  std::string viewID() override { return "EmailDetailsUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;

  virtual void SetData(const std::shared_ptr<EmailData>& data);
  virtual void checkState();
  virtual void NeedRefresh(int mailId);
  virtual void NeedHide(int mailId);
  // After a new list.
  virtual void RefreshOrHide();

 protected:
  bool ShowAgain() override;

 private:
  virtual void onClaimedBtnClick();
  virtual void onDelBtnClick();

  std::shared_ptr<EmailData> _data;
};

struct FeedbackUIComp : Holder {
  Ref<Button> closeBtn, sendBtn;
  Ref<InputField> inputField;
  Ref<Animator> uiAnimator;
};

// Where the player tells us what he thinks.
class FeedbackUI : public PopupView<FeedbackUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "FeedbackUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  virtual bool checkContent();

 private:
  virtual void onSendBtnClick();
};

}  // namespace game
