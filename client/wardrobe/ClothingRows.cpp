/*
 * Fills the tabs and rows from which clothes are chosen and bought, and passes the player's
 * choices on to handlers that their owner sets. A tab keeps the data it was filled with and hands
 * its part to the handler once its toggle turns on. A row takes its state from a shared piece:
 * picture, selection, and a price, an offer's badge or a lock. Rows are made to be filled again,
 * so filling and clearing them must undo what the previous piece left.
 */
#include "client/wardrobe/ClothingRows.h"

#include "client/config/GameFacts.h"
#include "client/core/GameTimer.h"
#include "client/core/TimeUtils.h"
#include "client/stores/ShopkeeperDataProxy.h"
#include "client/ui/PackBadge.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

constexpr const char* kPieces = "ClotheIcon_atlas";
constexpr int kRowsThatMove = 8;

void SetSprite(Image* image, const std::string& atlas, const std::string& name) {
  // The picture goes through a GUIIcon on the same node, which is added at the first use.
  image->GetNode()->GetOrAdd<GUIIcon>()->SetSprite(atlas, name);
}

// Colours have tabs of their own.
bool IsForColours(uint32_t part) { return part == 1 || part == 3 || part == 5 || part == 7 || part == 8; }

void WhenChosen(Component* tab, const std::function<void()>& act) {
  // Without a Toggle on the node the tab reports nothing.
  if (auto* toggle = tab->GetNode()->Get<Toggle>())
    toggle->changed.Add(tab, [act](bool isOn) {
      // The toggle also reports being turned off; without this test the tab that is left would
      // open its part again.
      if (isOn) act();
    });
}

}  // namespace

// ---- Tabs

RoleTypeData TabOf(int part, EGender sex) {
  bool isWoman = sex == EGender::Female;
  const char *person = isWoman ? "woman" : "man", *face = isWoman ? "face_woman" : "face";
  const std::map<int, const char*> kIcons{{0, person},      {1, "hand"},        {2, "hair"},   {3, "hair"},
                                          {4, face},        {5, face},          {8, "eye"},    {20, "shirt"},
                                          {21, "trousers"}, {22, "wizard_hat"}, {23, "boots"}, {25, "sword"}};
  // A part that is not in the table, such as 24, gets an empty icon name but keeps its number, so
  // its tab still opens the right part.
  auto icon = kIcons.find(part);
  return {"icons", icon == kIcons.end() ? "" : icon->second, "", uint32_t(part)};
}

void RoleClothingItemComp::Awake() {
  WhenChosen(this, [this] {
    // The handler is looked up at the moment of the choice, so it may be set after Awake.
    if (typeClickHandle) typeClickHandle(FacadeType(data.typeStr), this);
  });
}

void RoleClothingItemComp::InitData(const RoleTypeData& shown, int) {
  data = shown;
  colorLogo->SetActive(IsForColours(data.typeStr));
  SetSprite(icon, data.atlasName, data.iconName);
}

void ShopTypeItemComp::Awake() {
  WhenChosen(this, [this] {
    if (changeTypeHandler) changeTypeHandler(bigType_, int(data.typeStr), GetNode());
  });
}

void ShopTypeItemComp::InitData(const ShopkeeperData& shown, int bigType) {
  data = shown;
  bigType_ = bigType;
  // Part numbers mean colours only in the exterior panel. Part 3 gets the mark there, and part 3
  // of another panel does not.
  colorLogo->SetActive(bigType == int(PanelType::exterior) && IsForColours(data.typeStr));
  SetSprite(icon, data.atlasName, data.iconName);
}

// ---- ShopClothingItemComp

void ShopClothingItemComp::Awake() {
  selfBtn->isItem = true;
  btnAnim = selfBtn->GetNode()->Get<Animator>();
  selfBtn->clicked.Add(this, [this] {
    PlaySound(kTabSound);
    OnPointerClick();
    if (clickHandler) clickHandler(this, true);
  });
}

void ShopClothingItemComp::InitData(const std::shared_ptr<RoleSubTypeData>& shown, int,
                                    const ClickHandler& clickAction, int row) {
  clickTime = false;
  GetNode()->SetActive(true);
  data = shown;
  clickHandler = clickAction;
  index = row;
  selectImg->SetActive(data->isSelect);
  select->GetNode()->SetActive(data->isSelect);
  ShowPicture();
  buySelectObj->SetActive(data->isSelect);
  // A worn piece reports itself while the row is being filled. Price, badge and lock are set
  // further down, so the handler must not read them yet.
  if (data->isSelect && clickHandler) clickHandler(this, false);

  const dressconfig& piece = *data->config;
  buyObj->SetActive(piece.guide == 0);
  // All marks are turned off before the switch, which turns on just what this piece needs. Without
  // this, a row would keep the lock of the piece before it.
  for (Image* image : {saleBgIcon->iconImage(), saleIcon->iconImage(), grayImg.Get()})
    image->SetEnabled(false);
  lockText->SetEnabled(false);
  switch (piece.get_type) {
    case dressconfig::kForGold:
      ShowPrice(piece.price_money, false);
      break;
    case dressconfig::kForGems:
      ShowPrice(piece.price_diamond, true);
      break;
    case dressconfig::kInOffer:
      buyObj->SetActive(false);
      // An owned piece of an offer shows neither price nor badge nor lock.
      if (!data->IsOwned()) ShowOffer();
      break;
    case dressconfig::kElsewhere:
      if (data->IsOwned()) break;
      buyObj->SetActive(false);
      Lock("大亨之路解锁");
      break;
  }
  // Rows 0 to 7 are animated; those further down appear at once.
  if (index < kRowsThatMove) showAnim(index);
}

void ShopClothingItemComp::ShowPicture() {
  const dressconfig& piece = *data->config;
  const std::string& signs = ShopkeeperDataProxy::inst()->atlasName;
  icon->color = ShopkeeperDataProxy::inst()->ColorOf(piece);
  // Pieces with a colour value share one picture, and the tint set above tells them apart. The
  // others show a picture of their own, or the sign for wearing nothing.
  if (piece.type_1 == int(PanelType::exterior) && !piece.val.empty())
    SetSprite(icon, signs, "dianzhu_chunbaiyuan");
  else
    data->IsNothing() ? SetSprite(icon, signs, "huanzhuang_buxuanze") : SetSprite(icon, kPieces, piece.icon);
}

void ShopClothingItemComp::ShowPrice(int64_t price, bool isGem) {
  buyGemText->text = Grouped(price);
  glodIcon->SetActive(!isGem);
  gemIcon->SetActive(isGem);
}

void ShopClothingItemComp::ShowOffer() {
  // If no badge can be shown for the offer, the row says that it is locked.
  if (!ShowPackBadge(saleBgIcon, saleIcon, data->config->sale_id)) Lock("未解锁");
}

void ShopClothingItemComp::Lock(const std::string& reason) {
  grayImg->SetEnabled(true);
  lockText->SetEnabled(true);
  lockText->text = LocalText(reason);
}

void ShopClothingItemComp::Clear() {
  data = nullptr;
  icon->sprite = nullptr;
  select->GetNode()->SetActive(false);
  selectImg->SetActive(false);
  GetNode()->SetActive(false);
}

void ShopClothingItemComp::clearAnim() {
  GetNode()->SetActive(false);
  // The exchange empties timerId along with the removal, so a second call does not remove the same
  // timer again.
  GameTimer::inst()->RemoveTimer(std::exchange(timerId, 0));
}

// ---- CustomBuyItemComp

void CustomBuyItemComp::InitData(const std::shared_ptr<RoleSubTypeData>& shown, int) {
  GetNode()->SetActive(true);
  _data = shown;
  const dressconfig& piece = *_data->config;
  if (piece.Price() > 0) {
    glodIcon->SetActive(piece.IsForGold());
    // Gold and gems exclude each other, so exactly one icon stands beside the price.
    gemIcon->SetActive(!piece.IsForGold());
    priceText->text = Grouped(piece.Price());
  }
  goodText->text = LocalText(piece.name);
  SetSprite(iconImage, kPieces, piece.icon);
  iconImage->color = ShopkeeperDataProxy::inst()->ColorOf(piece);
}

void CustomBuyItemComp::ClearData() {
  GetNode()->SetActive(false);
  _data = nullptr;
  // This drops all listeners of the button. Without it a row that is used again would also delete
  // for its former piece; whoever fills the row must add a listener afterwards.
  deleteBtn->clicked.Clear();
}

}  // namespace game
