/*
 * Sets up a small workshop for the crafting tests: tables with two drawings, a smith, three slots
 * and 40 iron, plus an EquipSystem that listens. Requests the game sends are caught in sent and
 * tips in tips, while Answer plays the server by handing a reply to NetworkEvent. The proxies are
 * shared singletons, so the constructor fills them and the destructor empties them.
 */
#pragma once
#include <gmock/gmock.h>

#include "client/config/MakingRules.h"
#include "client/config/WorkerConfig.h"
#include "client/crafting/EquipSystem.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/ui/ScriptsFixture.h"

namespace fixture {

using namespace game;

enum { kSword = 1, kMachete, kIron = 5, kSmith = 101 };

// Two drawings of a smith: a sword of six iron, and a machete, which the sword's third milestone teaches and which takes
// four good swords. Three slots.
class Crafting : public WindowsWithScripts {
 protected:
  // The members are made before this body runs, so the tables are in place when the configs read
  // them. The player's data, bag, roles and drawings follow, and then the system starts.
  Crafting() {
    ItemconfigManager::inst()->InitCSVConfig();
    EquipConfigManager::inst()->InitCSVConfig();
    WorkerConfigManager::inst()->InitCSVConfig();
    WorkerUpConfigManager::inst()->InitCSVConfig();
    GuideDataProxy::inst()->CurInfo().isAllOver = true;
    UserDataProxy::inst()->playerData = std::make_shared<PlayerData>();
    ItemBagProxy::inst()->Init();
    RoleDataProxy::inst()->Init();
    EquipDataProxy::inst()->Init();
    NetworkEvent::inst()->onSendRequest.Add(
        listener, [this](const std::shared_ptr<HttpMsgRqstBase>& request) { sent.push_back(request); });
    EventController::inst()->AddListener(GameEventType::SHOWUI_TEXTMSGTIP, listener,
                                         [this](const std::string& text, Color) { tips.push_back(text); });
    system->OnEnter();
    // The machete asks for artisan_lv 3, so a smith of a lower level wouldn't do.
    Hire(3);
    Learn({.equipDrawingId = kSword, .equipState = 2, .makeNeedTime = 25});
    Learn({.equipDrawingId = kMachete, .equipState = 2, .makeNeedTime = 60});
    for (int id : {1, 2, 3}) store->AddMakeSlot(id);
    // Enough for six swords at 6 iron each, with 4 left over.
    bag->updateItemNum(kIron, 40);
  }
  ~Crafting() override {
    EquipDataProxy::inst()->Clear();
    ItemBagProxy::inst()->Clear();
    RoleDataProxy::inst()->Clear();
    UserDataProxy::inst()->playerData = nullptr;
    GuideDataProxy::inst()->CurInfo().Clear();
    // The system leaves before NetworkEvent and the events are cleared.
    system->OnExit();
    NetworkEvent::inst()->clear();
    EventController::inst()->Cleanup();
  }

  void Learn(const EquipInfo& info) { store->updateEquipInfo(info, false); }
  void Hire(int level) {
    RoleDataProxy::inst()->SetWorkerInfo({.workerId = kSmith, .workerState = 2, .workerLevel = level}, true,
                                         -1);
  }
  template <class Message>
  void Answer(Message message) {
    NetworkEvent::inst()->OnSuccess(Message::wCmd, std::make_shared<Message>(std::move(message)));
  }
  // A refusal also arrives through OnSuccess: it is a reply that carries an error code, not a lost
  // connection.
  template <class Message>
  void Refuse(int code) {
    Message message;
    message.errorCode = code;
    Answer(message);
  }
  // How often such a request was sent.
  template <class Request>
  int Sent() const {
    // Counts since the fixture began or since a test last cleared sent.
    return int(std::ranges::count(sent, int(Request::wCmd), [](auto& one) { return one->GetCMD(); }));
  }
  // The clock jumps first, so whatever runs during the wait already sees the new time.
  void Later(double seconds) {
    GameTimer::inst()->setServerTime(GameTimer::inst()->serverNow() + seconds);
    Wait(1.1f);
  }
  // Gives the states in the order of the slots' ids; the three slots must exist, as the pointers
  // aren't checked.
  std::vector<int> States() const {
    std::vector<int> states;
    for (int id : {1, 2, 3}) states.push_back(store->GetMakeSlot(id)->makeState);
    return states;
  }

  // Sword 1 takes 6 of item 5 and its progress3 reward is drawing 2. The machete takes 4 iron and,
  // as its component, 4 of equip 12, the sword of quality 2. In artisan_update the experience is a
  // total: 120 stands at level 4.
  tablefixture::Tables tables{
      {"equip_property",
       "id,name,type,sub_type,level,unlock_val_01,artisan_id,artisan_lv,material_id,material_num,component1_"
       "type,"
       "component1_id,component1_num,speed_up_energy,production_time,progress1_reward_type,progress1_reward_"
       "id,"
       "progress1_reward_val,progress1_exp,progress2_reward_type,progress2_reward_val,progress2_exp,"
       "progress3_reward_type,progress3_reward_id,progress3_exp,progress4_reward_type,progress4_reward_id,"
       "progress4_reward_val,progress4_exp,progress5_exp\n"
       "1,sword,1,1,1,,101,1,5,6,,,,100,3600,1,5,2,3,5,110,10,7,2,15,1,5,1,30,60\n"
       "2,machete,1,1,2,1,101,3,5,4,1,12,4,,60,,,,3,,,10,,,15,,,,30,60\n"},
      {"equip",
       "id,equip_id,quality,price_gold\n11,1,1,50\n12,1,2,60\n13,1,3,70\n112,1,102,90\n21,2,1,200\n"},
      {"equipment_classification", "id,name\n1,swords\n"},
      {"item", "id,name,type\n5,iron,5\n"},
      {"artisan_item", "id,name\n101,smith\n"},
      {"artisan_update",
       "artisan_lv,artisan_exp,crafting_speed_bonus\n1,0,100\n2,50,200\n3,80,300\n4,120,400\n"}};
  // The node under which the fixture's own listeners are registered.
  Node* listener = Node::Create("listener");
  std::vector<std::shared_ptr<HttpMsgRqstBase>> sent;
  std::vector<std::string> tips;
  EquipDataProxy* store = EquipDataProxy::inst();
  ItemBagProxy* bag = ItemBagProxy::inst();
  std::unique_ptr<EquipSystem> system{New<EquipSystem>()};
};

}  // namespace fixture
