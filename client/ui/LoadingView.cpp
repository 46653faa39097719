/*
 * Fills a loading bar by a timer that starts from 0 at each showing, and shows a tip with a
 * picture of the city or the shop.
 */
#include "client/ui/LoadingView.h"

#include "client/config/GameFacts.h"
#include "client/core/TimeUtils.h"
#include "client/ui/FGUI.h"

namespace game {

static constexpr float kStep = 0.036f, kStepSeconds = 0.05f;

void LoadingView::onLoadProgress(float progress, int loaded, int total) {
  contentPane->loadingSlider->SetValue(progress);
  // The small addition keeps rounding from costing a percent: 28.9999 still shows as 29.
  contentPane->loadingText->text = Concat(
      LocalText("正在加载......"), Percent(std::floor(contentPane->loadingSlider->Value() * 100 + 1e-3f)));
  if (total > 0) contentPane->loadingText->text += Concat(" (", Grouped(loaded), "/", Grouped(total), ")");
}

void LoadingView::onShown() {
  // A routine left from the last showing would fill the bar alongside the new one.
  StopRoutine(filling_);
  contentPane->loadingSlider->SetValue(0);
  filling_ = contentPane->Run(LoadingSliderStart());
}

Routine LoadingView::LoadingSliderStart() {
  // From 0 it takes 28 steps of 0.036 to reach 1, about 1.4 seconds.
  while (contentPane->loadingSlider->Value() < 1) {
    onLoadProgress(contentPane->loadingSlider->Value() + kStep);
    co_await Seconds(kStepSeconds);
  }
}

void GameLoadingTips::Show(const std::string& tip, bool gotoShop) {
  GetNode()->SetActive(true);
  cityImage->GetNode()->SetActive(!gotoShop);
  shopImage->GetNode()->SetActive(gotoShop);
  tipText->text = LocalText(tip);
}

}  // namespace game
