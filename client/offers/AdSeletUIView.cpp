/*
 * Offers a choice between watching an advert and paying with an item. updateUI copies the request
 * with its two callbacks into currInfo, a loop timer keeps the pause on the advert button up to
 * date, and both buttons go through Choose, which hides the window and runs the chosen callback.
 * The pause is reckoned from lastADPlayTime, which AdRewardedVideoSystem saves after a rewarded
 * video.
 */
#include "client/offers/AdSeletUIView.h"

#include "client/config/GameFacts.h"
#include "client/config/SaveManager.h"
#include "client/config/WorldPar.h"
#include "client/core/GameTimer.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/stores/ItemBagProxy.h"
#include "client/ui/Buttons.h"
#include "client/ui/GUIHelper.h"

namespace game {
namespace {

// Seconds of the device's clock. One that was set back keeps nobody waiting, nor does an advert that was watched
// already.
int PauseLeft(int type) {
  if (RewardedVideoDataProxy::inst()->IsWatched(type)) return 0;
  int last = SaveManager::inst()->GetInt("lastADPlayTime", true), pause = int(WorldPar(Par::AdvertPause));
  int passed = TimeUtils::GetNowSeconds() - last;
  // With a pause of 60, an advert 45 seconds ago leaves 15, and one 70 seconds ago leaves 0. A
  // last below 1 counts as no advert yet.
  return last < 1 || passed < 0 ? 0 : std::max(0, pause - passed);
}

}  // namespace

void AdSeletUIView::onInit() {
  contentPane->closebtn->clicked.Add(this, [this] { hide(); });
  contentPane->AdBtn->clicked.Add(this, [this] { Choose(currInfo.lookAdCall); });
  contentPane->okBtn->clicked.Add(this, [this] {
    if (Agreed(contentPane->confimImg)) Choose(currInfo.useResCall);
  });
  GameTimer::inst()->AddLoopTimerComp(contentPane->adBtntext->GetNode(), 1,
                                      engine::Bind(this, [this] { ShowPause(); }));
}

void AdSeletUIView::ShowPause() {
  int left = PauseLeft(currInfo.adtype);
  contentPane->AdBtn->interactable = left == 0;
  contentPane->adBtntext->text = left ? TimeUtils::timeSpan4Str(left) : LocalText("免费");
}

// Once, however often he presses.
void AdSeletUIView::Choose(const std::function<void()>& way) {
  // `way` refers to a member of currInfo, which the next line empties, so it has to be copied
  // first.
  auto chosen = way;
  currInfo.lookAdCall = currInfo.useResCall = {};
  hide();
  if (chosen) chosen();
}

void AdSeletUIView::updateUI(const admsgboxInfo& adInfo) {
  AdSeletUIComp& pane = *contentPane;
  currInfo = adInfo;
  // A first press left over from an earlier request must not count for this price.
  pane.confimImg->SetActive(false);
  ShowPause();
  pane.titleText->text = LocalText(adInfo.title);
  pane.msgText->text = LocalText(adInfo.msg);
  const itemConfig* row = ItemconfigManager::inst()->GetConfig(adInfo.resid);
  // Without a row there is neither icon nor price to show, so the window closes.
  if (!row) return hide();
  pane.resIcon->SetSprite(row->atlas, row->icon);
  int64_t held = ItemBagProxy::inst()->resItemCount(adInfo.resid);
  bool isGems = adInfo.resid == StaticConstants::gemID;
  // Gems show the price alone, other items what is held beside it: 3 held at a price of 5 reads
  // 3/5. Gems are never marked as short.
  pane.okBtnText->text = isGems ? ToText(adInfo.rescount) : Concat(held, "/", adInfo.rescount);
  bool isShort = !isGems && held < adInfo.rescount;
  GUIHelper::SetUIGrayColor(pane.okBtn->GetNode(), isShort ? 0.6f : 1, 1, true);
}

}  // namespace game
