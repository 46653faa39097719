/*
 * Shows what a new level has unlocked and explains single entries in a second popup. ShowLevel
 * looks up the table row of level_, ParseConfig turns it into a list of entries, and a fixed set
 * of cells is filled from that list. A tap on a cell sends its entry out with an event, and
 * closing the explanation sends another that asks for the level window. GoOn repeats the cycle for
 * the next level until the player's own is reached. Both windows take their pictures from LooksOf.
 */
#include "client/player/PlayerUpView.h"

#include "client/config/FurnitureConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/WorkerConfig.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/figures/FigureStand.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Buttons.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Kind = PlayerUpItemData;

// The picture of an unlocked thing, and its own name when it has one.
struct Looks {
  std::string sprite, name;
};

// Only furniture, decoration and workers are looked up by id; the other kinds have one picture
// each. A missing row is logged and gives empty looks, so callers have to test the sprite before
// they use it.
Looks LooksOf(int type, int id) {
  if (type == Kind::kFurniture || type == Kind::kDecoration) {
    const auto* row = FurnitureConfigManager::inst()->getConfig(id);
    if (!row) LogError("家具表中无此ID：", id);
    return row ? Looks{row->atlas + "/" + row->icon, row->name} : Looks{};
  }
  if (type == Kind::kWorker) {
    const auto* row = WorkerConfigManager::inst()->GetConfig(id);
    if (!row) LogError("工匠表中无此ID：", id);
    return row ? Looks{"portrait_atlas/" + row->icon, ""} : Looks{};
  }
  // The kind is used as the index, so the table needs an entry for each kind that gets here. An
  // empty entry stays empty, because the bare atlas prefix would pass the callers' test for a
  // picture.
  std::string icon = StaticConstants::PlayerUpTypeSprites[type];
  return {icon.empty() ? icon : "PlayerUp_atlas/" + icon, ""};
}

template <class Item>
std::vector<Ref<Item>> CopyItems(Node* item, Node* parent, int count) {
  std::vector<Ref<Item>> items;
  item->SetActive(false);
  for (int i = 0; i < count; ++i) items.push_back(item->Copy(parent)->Get<Item>());
  return items;
}

}  // namespace

// ---- PlayerUpItem

void PlayerUpItem::Awake() {
  selfBtn->clicked.Add(this, [this] {
    if (data) Trigger(GameEventType::SHOWUI_MSGBOXPLAYERUPITEMUI, data);
  });
}

// Fills a cell and starts its animation. The index only sets the animation's number: 0.46 for the
// first cell, 0.66 for the third.
void PlayerUpItem::SetData(const std::shared_ptr<PlayerUpItemData>& shown, int index) {
  data = shown;
  GetNode()->SetActive(true);
  Looks looks = LooksOf(data->mainType, data->mainValue);
  goldIcon->SetActive(data->IsBought());
  orderIcon->SetActive(data->mainType == Kind::kMarket);
  orderText->text = ToText(data->mainValue);
  // Furniture and decoration show their own name. Where LooksOf gives none, as for workers, the
  // general words for the kind are used.
  explainText->text =
      LocalText(looks.name.empty() ? StaticConstants::PlayerUpitemDesc[data->mainType] : looks.name);
  if (!looks.sprite.empty()) typeIcon->SetSprite(looks.sprite);
  doAnim(index);
}

void PlayerUpItem::doAnim(int index) { DoTweenUtil::PopIn(GetNode(), 0.46f + 0.1f * float(index)); }

void PlayerUpItem::Clear() {
  data = nullptr;
  GetNode()->SetActive(false);
}

// ---- PlayerUpView

void PlayerUpView::onInit() {
  for (Button* button : {contentPane->continueBtn.Get(), contentPane->shade.Get()})
    button->clicked.Add(this, [this] { GoOn(); });
  // The cells are made once and used again for each level. ShowLevel hides those it has no entry
  // for, and entries beyond kItems get no cell.
  playerUpItemList = CopyItems<PlayerUpItem>(contentPane->resItem, contentPane->content, kItems);
}

void PlayerUpView::onShown() {
  PlaySound(kPlayerUpSound);
  ShowLevel();
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  auto* keeper = contentPane->shopKeeperTf->GetOrAdd<FigureStand>();
  // Any value other than Female is drawn as male.
  keeper->ShowPerson(player.gender == uint32_t(EGender::Female) ? EGender::Female : EGender::Male,
                     player.userDress);
  keeper->Stand();
}

void PlayerUpView::Show(int before) {
  // With 4 as the level before and a player at level 7, the window begins at 5, and GoOn leads
  // through 6 to 7.
  if (before > 0) level_ = before + 1;
  ShowLevel();
}

bool PlayerUpView::ShowAgain() { return true; }  // onShown did

void PlayerUpView::ShowLevel() {
  // Zero is replaced by the real level here, so that GoOn has a number to count on from.
  if (!level_) level_ = int(UserDataProxy::inst()->playerData->level);
  contentPane->lvTipText->text = LocalText("恭喜，您已经达到等级{0}!", {ToText(level_)});
  contentPane->lvText->text = ToText(level_);
  config = ShopkeeperUpconfigManager::inst()->GetConfig(level_);
  ParseConfig();
  for (int i = 0; i < int(playerUpItemList.size()); ++i)
    i < int(datas.size()) ? playerUpItemList[i]->SetData(datas[i], i) : playerUpItemList[i]->Clear();
}

void PlayerUpView::ParseConfig() {
  datas.clear();
  // A level without a row leaves the list empty, and ShowLevel then clears all cells.
  if (!config) return;
  auto add = [&](int type, int value, std::vector<int> ids) {
    datas.push_back(std::make_shared<PlayerUpItemData>(PlayerUpItemData{type, value, std::move(ids)}));
  };
  // Counts along with the columns below, whose order must therefore be that of Kind, from kMarket
  // to kWorker. It also moves on past a -1, which stands for nothing unlocked: -1 for market_level
  // and 2 for hero_slot give one entry of kind 1 with value 2.
  int type = 0;
  for (int value : {config->market_level, config->hero_slot, config->trade, config->maker_slot,
                    config->shopSize_slot, config->adventur_slot, config->warrior_id, config->worker_id}) {
    if (value != -1) add(type, value, {});
    ++type;
  }
  // A list that begins with -1 counts as empty.
  auto has = [](const std::vector<int>& ids) { return !ids.empty() && ids[0] != -1; };
  // All professions share one entry, whereas furniture and decoration get one for each id. Those
  // entries also carry the whole list: ids 11 and 12 give two entries, and the explanation of
  // either shows both.
  if (has(config->hero_occupation)) add(Kind::kOccupation, -1, config->hero_occupation);
  for (auto* ids : {&config->furniture, &config->decoration})
    if (has(*ids))
      for (int id : *ids) add(ids == &config->furniture ? Kind::kFurniture : Kind::kDecoration, id, *ids);
}

void PlayerUpView::GoOn() {
  // Closes only once the player's level has been shown; until then each tap moves on by one.
  if (level_ >= int(UserDataProxy::inst()->playerData->level))
    return Trigger(GameEventType::HIDEUI_PLAYERUPUI);
  ++level_;
  ShowLevel();
  TapGuard::Renew(contentPane);
}

void PlayerUpView::onHide() {
  // Without this the next opening would stay at the level shown last, since ShowLevel asks for the
  // player's level only when this is 0.
  level_ = 0;
  Trigger(GameEventType::ReceiveEvent::GO_ON);
}

// ---- MsgBoxPlayerUpItemUIView

void LevelUpShowItem::SetData(int mainType, int itemId, int mainValue) {
  // A passing record, made so that the rule in IsBought also serves here.
  PlayerUpItemData data{mainType, mainValue, {}};
  GetNode()->SetActive(true);
  GoldIcon->SetActive(data.IsBought());
  type_bg->SetActive(data.mainType == Kind::kMarket);
  orderTx->text = data.mainType == Kind::kMarket ? ToText(data.mainValue) : "";
  workerBg->SetEnabled(data.mainType == Kind::kWorker);
  // Goes by itemId, not mainValue: cells that explain the same piece of furniture show different
  // pieces of its list.
  std::string sprite = LooksOf(data.mainType, itemId).sprite;
  // Cells are used again, so one without a picture is switched off instead of keeping the last
  // one.
  contentGuiIcon->SetEnabled(!sprite.empty());
  if (!sprite.empty()) contentGuiIcon->SetSprite(sprite);
}

void MsgBoxPlayerUpItemUIView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { CloseBtnOnClick(); });
  items = CopyItems<LevelUpShowItem>(contentPane->resItem, contentPane->content, kItems);
}

void MsgBoxPlayerUpItemUIView::CloseBtnOnClick() {
  hide();
  Trigger(GameEventType::SHOWUI_PLAYERUPUI);
}

void MsgBoxPlayerUpItemUIView::setMsgText(const PlayerUpItemData& data) {
  std::string title = StaticConstants::PlayerUpMsgBoxTip_Top[data.mainType];
  std::string explanation = StaticConstants::PlayerUpMsgBoxTip_Bottom[data.mainType];
  contentPane->top_tip_text->text = LocalText(title);
  contentPane->bottom_tip_text->text = LocalText(explanation);
  // Some have the same words for both: nobody reads them twice.
  contentPane->bottom_tip_text->GetNode()->SetActive(title != explanation);
  RefreshItems(data);
  for (Node* node : {contentPane->bottom_moneyIcon.Get(), contentPane->bottom_moneyTips.Get(),
                     contentPane->bottom_unlockTips.Get()})
    node->SetActive(data.IsBought());
}

// A warrior gets the long item in place of the list. Furniture and decoration fill a cell for each
// id unlocked with them, up to kItems; other kinds fill one. With ids 11 and 12, two cells are
// filled and two cleared.
void MsgBoxPlayerUpItemUIView::RefreshItems(const PlayerUpItemData& data) {
  bool isLong = data.mainType == Kind::kWarrior;
  contentPane->longItem->SetActive(isLong);
  contentPane->content->SetActive(!isLong);
  bool isList = data.mainType == Kind::kFurniture || data.mainType == Kind::kDecoration;
  std::vector<int> ids = isList ? data.subtypes : std::vector{data.mainValue};
  for (size_t i = 0; i < items.size(); ++i)
    i < ids.size() ? items[i]->SetData(data.mainType, ids[i], data.mainValue) : items[i]->Clear();
}

}  // namespace game
