#pragma once
#include "client/messages/UnionMessages.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutFile.h"

namespace game {

// Whom a union takes in: everybody or nobody, from which level and which investment on. Its layout is union/Entry.
class UnionEntryEditor : public Holder {
  SCRIPTED
 public:
  Ref<Button> enterLeftBtn, enterRightBtn, lvLeftBtn, lvRightBtn;
  Ref<Text> enterTx;
  Ref<InputField> lowestLvField, investField;
  int arrowSound = 0;

  void Awake() override;
  virtual void Show(int setting, int level, int64_t invest);

  virtual int rangeIndex() const { return _rangeIndex; }
  virtual int enterlevel() const { return _enterlevel; }
  virtual int64_t joinInvsetVal() const { return _joinInvsetVal; }

 private:
  // Round and round.
  virtual void SetRange(int index);
  virtual void SetLevel(int level);
  virtual void TakeLevel(const std::string& text);
  virtual void TakeInvest(const std::string& text);

  int _rangeIndex = 0, _enterlevel = 1;
  int64_t _joinInvsetVal = 0;
};

}  // namespace game
