/*
 * Plays the real client against a real server through a host that spoils the traffic, then checks
 * that both still agree. BadHost passes each post on and rolls dice for its fate. The fixture
 * reads the tables and allows server commands, Act sends one random action, and Seen turns the
 * stores into text. After each round the client returns to the good address, and its picture is
 * compared with one asked for afresh.
 */
#include <random>

#include "client/messages/DeveloperMessages.h"
#include "client/messages/ExploreMessages.h"
#include "client/messages/HeroMessages.h"
#include "client/messages/UserMessages.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "tests/client/heroes/HeroTables.h"
#include "tests/client/net/RealServer.h"
#include "tests/engine/LocalHost.h"

namespace game {
namespace {

// Leads to a server and loses, doubles, damages and delays what passes, by chance.
class NOT_REFLECTED BadHost : public fixture::LocalHost {
 public:
  BadHost(const std::string& target, unsigned seed) : target_(target), chance_(seed) {
    // Of 100 rolls, 0 to 7 never reach the server, 8 to 15 reach it twice, 79 to 84 return half
    // the body, and 85 to 99 are carried out but answered with 503. The rest pass unharmed.
    server.Post("/(.+)", [this](const httplib::Request& request, httplib::Response& response) {
      // One request in three is delayed, by up to 249 milliseconds, either before the server sees
      // it or after.
      int fate = Dice(100), delay = Dice(3) ? 0 : Dice(250);
      bool isLateThere = Dice(2);
      if (isLateThere) Wait(delay);
      response.status = 503;
      if (fate < 8) return;
      httplib::Result answer = Forward(request);
      if (fate < 16) answer = Forward(request);
      if (!isLateThere) Wait(delay);
      if (!answer || fate > 84) return;  // it is done, but nobody hears of it
      response.status = answer->status;
      // Just these two headers are handed on, here and in Forward; a client behind this host sees
      // no others.
      for (const char* name : {"x-kv-token", "x-kv-numbers"})
        if (answer->has_header(name)) response.set_header(name, answer->get_header_value(name));
      response.set_content(fate > 78 ? answer->body.substr(0, answer->body.size() / 2) : answer->body,
                           "text/plain");
    });
  }
  // Stops the server while the members still live, because its handlers use the address, the mutex
  // and the generator.
  ~BadHost() { Stop(); }

 private:
  // Gives 0 to sides - 1. Handlers run on several threads and the generator is not made for that,
  // hence the lock. The seed fixes the rolls, but not which request gets which.
  int Dice(int sides) {
    std::lock_guard lock(mutex_);
    return int(chance_() % unsigned(sides));
  }
  static void Wait(int milliseconds) { std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds)); }
  // Makes a client for each call, so that handlers running side by side share no connection. The
  // result is empty if the server could not be reached.
  httplib::Result Forward(const httplib::Request& request) const {
    httplib::Client client(target_);
    httplib::Headers headers;
    for (const char* name : {"x-kv-token", "x-kv-numbers"})
      if (request.has_header(name)) headers.emplace(name, request.get_header_value(name));
    return client.Post(request.path, headers, request.body, "application/x-www-form-urlencoded");
  }

  const std::string target_;
  std::mutex mutex_;
  std::mt19937 chance_;
};

class BadNetworkTest : public RealServerTest {
 protected:
  BadNetworkTest() {
    tablefixture::ReadHeroTables();
    for (IConfigManager* table : std::initializer_list<IConfigManager*>{
             ExploreInstanceConfigManager::inst(), FieldConfigManager::inst(),
             ExploreInstanceLvConfigManager::inst()})
      table->InitCSVConfig();
    // Without these settings the server would not take the commands that Order sends.
    WriteFile(folder / "server/server.json", "{\"takesCommands\": true, \"givesCharacters\": true}");
    StartStores();
  }
  ~BadNetworkTest() override {
    ExploreDataProxy::inst()->Clear();
    RoleDataProxy::inst()->Clear();
    ItemBagProxy::inst()->Clear();
  }
  static void StartStores() {
    UserDataProxy::inst()->Init();
    ItemBagProxy::inst()->Init();
    RoleDataProxy::inst()->Init();
    ExploreDataProxy::inst()->Init();
  }
  void AskForAll() {
    Send(Request_User_Data());
    Send(Request_Hero_Data());
    Send(Request_ExploreSlot_Data());
    Wait(2);
  }
  static void Order(const std::string& command) {
    Request_Gm_Command request;
    request.command = command;
    Send(request);
  }
  static std::string Seen() {
    auto& me = *UserDataProxy::inst()->playerData;
    auto& people = *RoleDataProxy::inst();
    std::string seen = Concat("gold ", me.gold, ", gems ", me.gem, ", level ", me.level, ", places ",
                              people.heroFieldCount, " and ", ExploreDataProxy::inst()->slotCount());
    // Sorted by id, so that two pictures are equal even if the lists came in another order.
    std::map<int, std::string> heroes, slots;
    for (auto& hero : people.HeroList) heroes[hero->uid] = Concat(hero->id, " is ", int(hero->currentState));
    for (auto& slot : ExploreDataProxy::inst()->exploreSlotList())
      slots[slot->slotId] = slot->isIdle() ? "idle" : ToText(slot->exploreId);
    for (auto& [uid, hero] : heroes) seen += Concat("; hero ", uid, ": ", hero);
    for (auto& [id, slot] : slots) seen += Concat("; party ", id, ": ", slot);
    return seen;
  }
  // Something that costs or changes a lot; often it is refused.
  static void Act(int what) {
    auto& heroes = RoleDataProxy::inst()->HeroList;
    // Either may be missing; slot 1 is then named all the same, and the server has to refuse what
    // does not fit.
    auto idle = ExploreDataProxy::inst()->GetFreeSlotData(),
         first = ExploreDataProxy::inst()->GetSlotDataById(1);
    Request_Hero_BuyListRefresh others;
    Request_Hero_FieldUnlock place;
    Request_Explore_BuySlot exit;
    Request_Hero_UseItem contract;
    Request_Hero_Fire farewell;
    Request_Explore_Start start;
    Request_Explore_Immediately home;
    Request_Explore_End end;
    others.refreshCostType = int(EGoldOrGem::Gem);
    place.useGem = exit.useGem = 1;
    contract.itemId = 181001;
    farewell.heroUid = heroes.empty() ? 0 : heroes.front()->uid;
    start.exploreSlotId = idle ? idle->slotId : 1;
    start.exploreId = 111;
    start.exploreType = 1;
    // Sends the last hero while the first is the one to be fired, so the two actions meet only
    // when one hero is left.
    start.heroInfoUIds = {heroes.empty() ? 0 : heroes.back()->uid};
    home.slotId = end.exploreSlotId = first ? first->slotId : 1;
    switch (what) {
      case 0:
        return Order("gold 70");
      case 1:
        return Send(others);
      case 2:
        return Send(place);
      case 3:
        return Send(exit);
      case 4:
        return Send(contract);
      case 5:
        return Send(farewell);
      case 6:
        return Send(start);
      // Takes both 7 and 8 of the nine rolls. The end is sent right behind the way home, without
      // waiting for its answer.
      default:
        Send(home);
        Send(end);
    }
  }
};

// The player sees what is true as soon as he can be reached, though he has never asked for it again.
TEST_F(BadNetworkTest, BothAgree) {
  LogIn();
  // Means enough for the costly actions; the item is the contract that Act uses.
  for (const char* command : {"level 18", "gem 30000", "item 181001 9"}) Order(command);
  AskForAll();
  std::string good = NetworkConfig::Host;
  for (unsigned seed : {1u, 2u, 3u}) {
    // Separate from the host's generator, so the choice of actions is the same in each run,
    // however the requests overlap.
    std::mt19937 chance(seed);
    {
      BadHost bad(server->Address(), seed);
      NetworkConfig::SetHost(bad.Url());
      for (int i = 0; i < 25; ++i) {
        Act(int(chance() % 9));
        // Waits 0.1 to 0.28 seconds, often less than a delayed answer needs, so actions overtake
        // each other.
        Wait(0.1f + float(chance() % 10) / 50);
      }
      // Has to happen before the block ends and the bad host is gone, so that open requests are
      // repeated at the good address.
      NetworkConfig::SetHost(good);
      Wait(8);  // what is on its way is tried there
    }
    // One plain request over a good line. The data itself is not asked for again before the
    // picture is taken, so the client must already have caught up.
    Send(Request_Heartbeat());
    Wait(1);
    std::string seen = Seen();
    // Starts the stores again and asks for everything, which gives the server's own view to
    // compare with.
    StartStores();
    AskForAll();
    EXPECT_EQ(seen, Seen()) << "seed " << seed;
  }
  // Guards against an agreement about nothing: heroes must have been part of the pictures.
  EXPECT_GT(RoleDataProxy::inst()->HeroList.size(), 0u);
}

}  // namespace
}  // namespace game
