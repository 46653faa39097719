/*
 * Splits a translated text into pages at "|" and types them out one after another beside a figure.
 * setData comes first: it fills `contents` and shows page 0. Each click on bgNextBtn then leads
 * through nextContentData to ShowPage or, past the last page, to onEnd.
 */
#include "client/ui/TalkBox.h"

#include "client/config/GameFacts.h"
#include "client/config/RoleConfig.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Sounds.h"

namespace game {

void TalkBox::Awake() {
  bgNextBtn->clicked.Add(this, [this] { nextContentData(); });
}

void TalkBox::setData(const std::string& talkStr) {
  GetNode()->SetActive(true);
  if (std::exchange(shownModel_, model) != model || shownFigure_ != figure)
    graphicDressUp->ShowModel(model, shownFigure_ = figure);
  graphicDressUp->Stand();
  std::string all = LocalText(talkStr);
  auto pages = Split(all, '|');
  contents.assign(pages.begin(), pages.end());
  index = 0;
  if (!contents.empty()) ShowPage();
}

void TalkBox::ShowPage() {
  const std::string& page = contents[size_t(index)];
  bool isLong = GUIHelper::CalculateLengthOfText(page, contentText) > contentText->Area().w;
  contentText->align = isLong ? Align::kLeft : Align::kCenter;
  graphicDressUp->Play(
      IndoorRoleActionConfigManager::inst()->GetRandomAction(EGender::Female, kIndoorRoleActionType::haggle));
  // A click during the typing would otherwise leave two tweens at work on the same text.
  typing_.Kill();
  typing_ = DoTweenUtil::DOText(contentText, page, typingSeconds).OnEnd(this, [this] {
    contentText->shown = -1;
    graphicDressUp->Stand();
  });
}

void TalkBox::nextContentData() {
  if (contents.empty()) return;
  PlaySound(kNextSound);
  if (++index < int(contents.size())) return ShowPage();
  index = 0;
  typing_.Kill();
  graphicDressUp->Stand();
  // Emptied before onEnd, so that a listener may call setData at once; until then further clicks
  // do nothing.
  contents.clear();
  onEnd.Fire();
}

}  // namespace game
