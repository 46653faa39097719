/*
 * Leads the player through a jump, a list of steps that each ask for a touch. `Start` fills an
 * `OperationData` from the config, and `StartJumpOperation` ends the jump before it, adds the way
 * between shop and town and runs the first step. `runOperation` itself touches nothing: it turns a
 * step into an event that others carry out. `nextOperation` goes on to the end of the list.
 * `curData` is null while no jump runs, and the methods that continue one do nothing then.
 */
#include "client/steps/GoOperationManager.h"

#include "client/config/GameFacts.h"
#include "client/config/GuideConfig.h"
#include "client/core/EventController.h"
#include "client/steps/GuideManager.h"
#include "client/stores/MainLineDataProxy.h"
#include "client/ui/GUIManager.h"

namespace game {
namespace {

using Steps = GameEventType::MainlineTaskEvent;

// Rows of "operations_database" that lead from the shop to the town and back.
constexpr int kToTown = 1, kToShop = 2;

}  // namespace

// ---- OperationData

void OperationData::setData(K_Operation_DataType source, int cfgId) {
  type = source;
  // Emptied first, so that an id without a row leaves no steps; `StartJumpOperation` then goes to
  // the dialog and ends the jump. The other fields are written only when a row is found.
  operations.clear();
  auto take = [this](const std::string& scene, int object, const std::string& says,
                     std::initializer_list<int> steps) {
    task_scenes = scene;
    condition_id = object;
    dialog = says;
    // A 0 is an unused column. It is dropped and the order kept: 7, 0, 9 gives 7, 9.
    std::ranges::copy_if(steps, std::back_inserter(operations), [](int id) { return id != 0; });
  };
  if (source == K_Operation_DataType::MainLine) {
    if (const auto* row = TaskMainConfigManager::inst()->GetConfig(cfgId))
      take(row->task_scenes, row->condition_id, row->dialog,
           {row->task_guide_1, row->task_guide_2, row->task_guide_3, row->task_guide_4, row->task_guide_5});
  } else if (source == K_Operation_DataType::HyperLink) {
    if (const auto* row = GameHelpNavigationConfigManager::inst()->GetHelpLinkConfig(cfgId))
      take(row->task_scenes, row->jump_val, "",
           {row->jump_id_1, row->jump_id_2, row->jump_id_3, row->jump_id_4, row->jump_id_5});
  } else if (source == K_Operation_DataType::SevenDay) {
    // Two tables take part: the goal names its type, and the row of that type holds the steps. The
    // object is the goal's first parameter, or 0 if it has none.
    const auto* goal = SevenDayTaskConfigManger::inst()->GetConfig(cfgId);
    if (const auto* row = goal ? SevenDayTaskListConfigManager::inst()->GetConfig(goal->type) : nullptr)
      take(row->task_scenes, goal->parameter_1.empty() ? 0 : goal->parameter_1[0], row->dialog,
           {row->task_guide_1, row->task_guide_2, row->task_guide_3, row->task_guide_4, row->task_guide_5});
  }
}

// ---- GoOperationManager

void GoOperationManager::init() {
  EventController::inst()->AddListener(GameEventType::ShopperEvent::SHOPPERDATA_GETEND, this,
                                       &GoOperationManager::CustomersAreKnown);
}

void GoOperationManager::Start(K_Operation_DataType source, int id) {
  auto jump = std::make_shared<OperationData>();
  jump->setData(source, id);
  StartJumpOperation(jump);
}

void GoOperationManager::StartJumpOperation(const std::shared_ptr<OperationData>& data) {
  // Who wants to go somewhere has heard enough of a short guide.
  if (GuideManager::inst()->isInTriggerGuide) Trigger(GameEventType::GuideEvent::REALHIDEGUIDEUI);
  // Listeners hear the end of the old jump before the beginning of the new one, and `onEnd` fires
  // even if none ran. During `onBegin` the new data is not yet set.
  End();
  GUIManager::BackMainView();
  Trigger(GameEventType::HIDEUI_SHOPKEEPERPANEL);  // a place of its own, above the others
  onBegin.Fire();
  isInitOperation = false;
  isDoing = true;
  // One call of `setFingerTimeReset` is let pass; otherwise the touch that started a link or a
  // seven-day jump could end it at once.
  operationIsStart = 1;
  curData = data;
  // A copy, so that the way put in front of it does not get into the data of the caller.
  operationIds = data->operations;
  index = 0;
  // Some things can only be said.
  if (operationIds.empty()) return DissatisfactionDialog();
  InitOperationData();
  runOperation(operationIds[0]);
}

void GoOperationManager::InitOperationData() {
  if (!curData) return;
  // Steps 7, 9 for the shop, begun in the town, become 2, 7, 9. In states other than these two
  // nothing is added.
  if (curData->task_scenes == "IndoorScene" && gameFacts.state() == kGameState::Town)
    operationIds.insert(operationIds.begin(), kToShop);
  if (curData->task_scenes == "CityScene" && gameFacts.state() == kGameState::Shop)
    operationIds.insert(operationIds.begin(), kToTown);
}

void GoOperationManager::runOperation(int id) {
  const OperationConfigData* row = curData ? OperationConfigManager::inst()->GetConfig(id) : nullptr;
  // A step without a row sends no event, and the jump stays where it is.
  if (!row) return;
  using Type = K_Operation_Type;
  curOperationType = Type(row->type);
  // Written before the event goes out, so that a listener finds the offset of this step in
  // `CurData`.
  curData->offset = row->guide_btn_dev;
  int object = curData->condition_id;
  auto target = [&](const std::string& name) { return MainLineData(row->main_interface, name); };
  // Things in lists are found by their number as a name: object 12 is looked for as "12".
  MainLineData named = target(ToText(object));
  switch (curOperationType) {
    case Type::Normal:
      return Trigger(Steps::FINDTARGETTRANSFORM, row->btn.empty() ? named : target(row->btn));
    case Type::SelectSceneFuniture:
      return Trigger(Steps::SELECTSCENEFUR, object);
    case Type::BuyOrSetFurniture:
      return Trigger(Steps::SELECTUIFURN, named);
    case Type::RecruitHero:
      return Trigger(Steps::RECRUITHERO, target("recruitHero"));
    case Type::AddHeroSlot:
      return Trigger(Steps::ADDHEROSLOT, target("addSlot"));
    case Type::SelectHeroInfo:
      return Trigger(Steps::CLICKHEROINFO, target("heroData"));
    case Type::SelectShopper:  // what he wants; a row may say that it does not matter
      // A number in the row goes before the object, even 0; text that is not a number leaves the
      // object.
      return Trigger(Steps::CLICKSHOPPERPOP, ToNumber<int>(row->btn).value_or(object));
    case Type::OpenTargetTbox:
      return Trigger(Steps::OPENTARGETTBOX, object, target(row->btn));
    case Type::BuildInvest:
      return Trigger(Steps::BUILDINVEST, object);
    case Type::ClickScience:
      return Trigger(Steps::SCIENCEBUILDINVEST);
    case Type::SelectCanRecruitHero:
      return Trigger(Steps::SELECTCANRECRUITHERO, target(row->btn));
    case Type::SelectTargetEquipPage:
      return Trigger(Steps::SELECTTARGETEQUIPPAGE, object);
    case Type::SelectTargetWorker:
      return Trigger(Steps::SELECTTARGETWORKER, named);
    case Type::SelectTrasnferTargetHero:
      return Trigger(Steps::SELECTTARGETTRANSFERHERO, named);
    case Type::SelectTargetExplore:
      return Trigger(Steps::SELECTTARGETEXPLORE, named);
    case Type::SelectTransferTargetToggle:
      return Trigger(Steps::SELECTTARGETTRANSFERTOGGLE, object, target(row->btn));
    case Type::SelectTargetEquip:
      return Trigger(Steps::SELECTTARGETEQUIP, named);
  }
}

void GoOperationManager::RepeatOperation() {
  if (curData && index < int(operationIds.size())) runOperation(operationIds[size_t(index)]);
}

void GoOperationManager::nextOperation(bool isAdd) {
  if (!curData) return;
  if (isAdd) ++operationIsStart;
  // Of three steps, the call at index 2 makes it 3 and ends the jump.
  if (++index < int(operationIds.size())) return runOperation(operationIds[size_t(index)]);
  End();
  Trigger(Steps::SETTIMERRESET, true);
}

void GoOperationManager::End() {
  // Cleared before `onEnd`, so that its listeners already find no jump. The list and the index
  // stay, but `RepeatOperation` asks for the data first.
  curData = nullptr;
  isDoing = false;
  operationIsStart = 0;
  onEnd.Fire();
}

void GoOperationManager::DissatisfactionDialog() {
  if (!curData) return;
  // Said before `End`, which lets go of the data that holds the text.
  if (std::string says = curData->dialog; !says.empty()) Trigger(Steps::SHOWMAINLINEDIALOG, says);
  End();
}

void GoOperationManager::setFingerTimeReset(bool state) {
  if (GuideManager::inst()->isInTriggerGuide) return;
  // With a count of 1 the first call uses it up and does nothing more; the second one acts.
  if (operationIsStart > 0) {
    --operationIsStart;
    return;
  }
  // A touch that ends on a main screen breaks off the jumps of other sources, while one of the
  // main line goes on.
  if (state && curData && curData->type != K_Operation_DataType::MainLine) End();
  if (!MainLineDataProxy::inst()->MainTaskIsAllOver()) Trigger(Steps::SETTIMERRESET, state);
}

}  // namespace game
