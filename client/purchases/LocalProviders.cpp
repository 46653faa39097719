/*
 * Provides a till and adverts as panels of the game itself. ShowLocalProviders installs both as
 * functions of LocalPlatform, which calls them when something is sold or an advert is due. Each
 * panel reports back through EndSale or EndAdvert: true for a sale that was agreed to or an advert
 * watched to its end, false when it was closed before.
 */
#include "client/purchases/LocalProviders.h"

#include "client/config/GameFacts.h"
#include "client/config/Pick.h"
#include "client/config/WorkerConfig.h"
#include "client/core/TimeUtils.h"
#include "client/figures/FigureStand.h"
#include "client/stores/OffersDataProxy.h"
#include "client/ui/FGUI.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

// Above the sign that the game waits.
template <class Panel>
Panel* Build(const char* layout) {
  Node* panel = BuildLayout(layout, FGUI::inst()->golbalAwaitMask->Parent());
  panel->SetActive(true);
  return panel->Get<Panel>();
}

struct Advert {
  int npc;  // who speaks
  std::string icon, speech;
};

// Each praises what he is known for.
Advert AnyAdvert() {
  // The array is built at each call, so LocalText is asked anew each time.
  const Advert adverts[] = {
      {101, "hammer", LocalText("大锤，小锤，早餐锤：敲一下就知道！")},
      {102, "trousers", LocalText("我的裤子坐下不裂，吃饱了也不裂！")},
      {103, "bow", LocalText("我的弓：让每块木头梦想成真！")},
      {104, "potion_green", LocalText("我的茶包治百病。好奇心除外！")},
      {105, "breastplate", LocalText("舒服得能穿着睡觉的盔甲。我每晚都试！")},
      {106, "flame", LocalText("绝对安全的火药！什么？请大声一点！")},
      {107, "potion_red", LocalText("我的药水：眉毛三天就长回来！")},
      {108, "ring", LocalText("我的戒指只说您的好话！")},
      {109, "wrench", LocalText("坏了？我来拆！装回去的时候再说！")},
  };
  // The range is taken from the array, so a new entry takes part without any other change.
  return adverts[size_t(RandomBelow(int(std::size(adverts))))];
}

}  // namespace

// ---- The till

void TillPanel::Awake() {
  payBtn->clicked.Add(this, [this] { End(true); });
  for (Button* button : {cancelBtn.Get(), closeBtn.Get()}) button->clicked.Add(this, [this] { End(false); });
}

void TillPanel::Show(const LocalPlatform::Sale& sale) {
  sale_ = sale;
  nameTxt->text = LocalText(sale.name);
}

void TillPanel::End(bool isAgreed) {
  // The panel turns inactive with the first answer, so a second tap does not end the sale twice.
  if (!GetNode()->ActiveSelf()) return;
  GetNode()->SetActive(false);
  GetNode()->Destroy();
  LocalPlatform::EndSale(sale_, isAgreed);
}

// ---- Adverts

void AdvertPanel::Awake() {
  closeBtn->clicked.Add(this, [this] { End(false); });
}

void AdvertPanel::Show() {
  Advert advert = AnyAdvert();
  const ArtisanNPCConfigData* speaker = ArtisanNPCConfigManager::inst()->GetConfig(advert.npc);
  // Set before the check for a speaker: without one the advert still runs down and can end.
  left_ = kSeconds;
  speechTxt->text = advert.speech;
  ware->SetSprite("icons", advert.icon);
  if (!speaker) return;
  nameTxt->text = LocalText(speaker->name);
  person->GetOrAdd<FigureStand>()->ShowModel(speaker->model);
}

void AdvertPanel::Update() {
  // End puts left_ at 0, so an advert that was closed does not run on here.
  if (left_ <= 0) return;
  left_ -= Clock::Delta();
  // With a quarter of the time left the bar stands at 0.75. The last step can take left_ below 0,
  // and the clamp then holds the bar at 1.
  bar->fill = std::clamp(1 - left_ / kSeconds, 0.0f, 1.0f);
  if (left_ <= 0) End(true);
}

void AdvertPanel::End(bool isWatched) {
  if (!GetNode()->ActiveSelf()) return;
  left_ = 0;
  GetNode()->SetActive(false);
  GetNode()->Destroy();
  LocalPlatform::EndAdvert(isWatched);
}

void ShowLocalProviders() {
  LocalPlatform::sell = [panel = Ref<TillPanel>()](const LocalPlatform::Sale& sale) mutable {
    // The window of the packs says already that they are free.
    if (std::ranges::any_of(OffersDataProxy::inst()->packs, [&](const GeneralPurchase& pack) {
          return pack.payProduct.productId == sale.product;
        }))
      return LocalPlatform::EndSale(sale, true);
    // The lambda keeps the panel between sales, hence mutable; another is built only when the Ref
    // is empty.
    if (!panel) panel = Build<TillPanel>("LocalTill");
    panel->Show(sale);
  };
  LocalPlatform::showAdvert = [] { Build<AdvertPanel>("LocalAdvert")->Show(); };
}

}  // namespace game
