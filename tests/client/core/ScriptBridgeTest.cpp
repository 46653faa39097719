/*
 * Checks both directions between the client and its Lua scripts. HotfixBridge turns calls of the
 * client into calls of script functions, and modules can replace operations of client classes.
 * Components can also be driven by a script. The sources come from the map named scripts, which a
 * test fills before the first load; some tests put the game's real scripts into it. One test runs
 * no script and compares the texts of client and scripts instead.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <regex>
#include <set>

#include "client/core/HotfixBridge.h"
#include "client/core/LuaManager.h"
#include "client/ui/LuaBehaviour.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "tests/client/core/CoreFixture.h"

namespace fixture {
namespace {

class ScriptBridge : public testing::Test {
 protected:
  ScriptBridge() { UseScripts(); }
  ~ScriptBridge() override {
    // The bridge is a single object that outlives the test, so it lets go of its script before the
    // script state is closed.
    HotfixBridge::inst()->Release();
    LuaManager::SetScripts(nullptr);
    Script::Close();
    World::Clear();
  }
  void UseScripts() {
    LuaManager::SetScripts([this](const std::string& key) -> std::optional<std::string> {
      auto found = scripts.find(key);
      return found == scripts.end() ? std::nullopt : std::optional(found->second);
    });
    Script::SetList(nullptr);  // classes of these tests are on none
  }
  // Reads the real scripts relative to the working directory; a missing one throws in value(). The
  // map has to be filled before _init, which binds the bridge to its script.
  void UseScriptsOfTheGame() {
    for (const char* script : {"HotfixBridge", "Events", "Hints", "States", "Windows"})
      scripts[script] = ReadFile(Concat("data/lua/", script, ".lua")).value();
    bridge->_init();
  }

  std::map<std::string, std::string> scripts;
  HotfixBridge* bridge = HotfixBridge::inst();
};

// Without _init the bridge has no script to ask. Questions then get false, null, -1, an empty text
// or nil, and messages have no effect, so callers need not check whether it is bound.
TEST_F(ScriptBridge, AnswersNeutrallyUntilItIsBound) {
  const TypeInfo& view = *InfoOf<Hearer>();
  EXPECT_FALSE(bridge->Showing(view));
  EXPECT_EQ(bridge->OpenView(view, {}), nullptr);
  EXPECT_EQ(bridge->GetLuxuryBuff(3), -1);
  EXPECT_EQ(bridge->GetCurrWindowViewID(), "");
  EXPECT_TRUE(bridge->GetDirectPurchaseDataById(1).IsNil());
  bridge->ChangeState({kGameState::Shop, true});
  bridge->TriggerLuaEvent("NEWS", 1, "two");
}

TEST_F(ScriptBridge, CallsTheFunctionsOfItsScript) {
  // Stands in for the real bridge script. It keeps what it is told in the globals state and news,
  // so that later questions show whether the call and its arguments arrived.
  scripts["HotfixBridge"] = R"(
    local views = {}
    function OnChangeState(transition) state = transition.state == kGameState.Shop and transition.loading end
    function OpenView(class, opened)
      views[class] = views[class] or class()
      opened(views[class])
      return views[class]
    end
    function Showing(class) return views[class] ~= nil end
    function GetVipRemainTimeFunc() return state and 60 or 0 end
    function HasDirectPurchaseDataFunc(id) return id == 7 end
    function GetDirectPurchaseDataFunc(id) return {price = id * 2} end
    function Bridge_onBridgeEventP2(name, a, b) news = name .. a .. b end
    function GetActivity_WorkerGameString(kind) return news end
    function Bridge_onBridgeEvent(name) error(name) end
  )";
  bridge->_init();
  bridge->ChangeState({kGameState::Shop, true});
  // Gives 60 because ChangeState set state: the state was Shop and loading was true.
  EXPECT_EQ(bridge->GetVipRemainTime(), 60);

  const TypeInfo& view = *InfoOf<Hearer>();
  Ref<Object> opened;
  // The script makes the view on first use, passes it to the callback and returns it, so both ways
  // must lead to the same object.
  Object* made = bridge->OpenView(view, [&](Object* o) { opened = o; });
  EXPECT_TRUE(dynamic_cast<Hearer*>(made));
  EXPECT_EQ(opened, made);
  EXPECT_TRUE(bridge->Showing(view));
  EXPECT_FALSE(bridge->Showing(*InfoOf<Indoors>()));

  // The bridge asks HasDirectPurchaseDataFunc first. It accepts 7, whose price is 7 * 2 = 14; for
  // 8 the answer is nil, although the script's getter would have given a table.
  EXPECT_EQ(bridge->GetDirectPurchaseDataById(7).Get("price").As<int>(), 14);
  EXPECT_TRUE(bridge->GetDirectPurchaseDataById(8).IsNil());
  // News with two arguments goes to Bridge_onBridgeEventP2, which joins name and arguments into
  // "NEWS1two".
  bridge->TriggerLuaEvent("NEWS", 1, "two");
  EXPECT_EQ(bridge->GetActivity_WorkerGameStr(EOperatingActivityStringType::Name), "NEWS1two");
  Script::Run("HotfixBridge.Instance():TriggerLuaEvent('OWN', 2, 'three')", "a script's own news");
  EXPECT_EQ(bridge->GetActivity_WorkerGameStr(EOperatingActivityStringType::Name), "OWN2three");
  // Without arguments the news goes to Bridge_onBridgeEvent, which raises an error; the test
  // passes if the error does not get out of the call.
  bridge->TriggerLuaEvent("an error that ends nothing");
}

TEST_F(ScriptBridge, FeaturesAnswerTheQuestionsOfTheClient) {
  UseScriptsOfTheGame();
  HotfixBridge& b = *bridge;
  // Each row holds a question as the scripts know it, a Lua expression for the answer, in which id
  // is the first argument, and a check made through the client's method. The answer of a new row
  // must differ from what the bridge says when nobody answers, or the first check in the loop
  // fails. The coin count of 1 << 40 would not survive a 32-bit number.
  struct {
    const char *question, *answer;
    std::function<bool()> isHeard;
  } cases[] = {
      {"HasBuyLevelGrowthFunc", "true", [&] { return b.HasBuyLevelGrowth(); }},
      {"GetRefugeDataFunc", "{}", [&] { return bool(b.GetRefugeData()); }},
      {"GetVipRemainTimeFunc", "60", [&] { return b.GetVipRemainTime() == 60; }},
      {"GetTriggerIsTrig", "id == 5", [&] { return b.GetTriggerIsTrig(5); }},
      {"GetCurTriggerData", "{}", [&] { return bool(b.GetTriggerData()); }},
      {"GetRuinsBattleData", "{}", [&] { return bool(b.GetRuinsBattleData()); }},
      {"GetLuxuryBuff", "id", [&] { return b.GetLuxuryBuff(5) == 5; }},
      {"GetActivity_WorkerGameFlag", "true", [&] { return b.GetActivity_WorkerGameFlag(); }},
      {"GetActivity_WorkerGameEquipCanAddRateByDrawingId", "id == 5",
       [&] { return b.GetActivity_WorkerGameEquipCanAddRateByDrawingId(5); }},
      {"GetActivity_WorkerGameEquipMakeIntegralByDrawingId", "id",
       [&] { return b.GetActivity_WorkerGameEquipMakeIntegralByDrawingId(5) == 5; }},
      {"GetActivity_WorkerGameCoinCount", "1 << 40",
       [&] { return b.GetActivity_WorkerGameCoinCount() == 1LL << 40; }},
      {"GetActivity_WorkerGameString", "'name' .. id",
       [&] { return b.GetActivity_WorkerGameStr(EOperatingActivityStringType::Name) == "name1"; }},
      {"GetActivity_GoldenCityFlag", "true", [&] { return b.GetActivity_GoldenCityFlag(); }},
      {"GetActivity_GoldenCityCanRewardCount", "3",
       [&] { return b.GetActivity_GoldenCityCanRewardCount() == 3; }},
      {"GetActivity_GoldenCityCurScoreLv", "3", [&] { return b.GetActivity_GoldenCityCurScoreLv() == 3; }},
      {"HaveTimeLimitActivitySelfScore", "true", [&] { return b.HaveTimeLimitActivitySelfScore(); }},
      {"GetShopkeeperCanMoveToCounter", "true", [&] { return b.GetShopkeeperCanMoveToCounter(); }},
      {"GetShopkeeperExist", "true", [&] { return b.GetShopkeeperExist(); }},
      {"GetShopkeeperIsMoving", "true", [&] { return b.GetShopkeeperIsMoving(); }},
  };
  // Every question is asked twice: before a feature has registered, when the check must fail, and
  // after On has registered the answer.
  for (auto& [question, answer, isHeard] : cases) {
    EXPECT_FALSE(isHeard()) << question;
    Script::Run(Concat("require('Events').On('", question, "', function(id) return ", answer, " end)"),
                "feature");
    EXPECT_TRUE(isHeard()) << question;
  }
}

TEST_F(ScriptBridge, TheLogTellsOnceOfNewsThatNobodyKnows) {
  UseScriptsOfTheGame();
  std::string log;
  // Writes to the local log by reference and is therefore removed before the test ends. Joining
  // the entries with ';' makes repeated or extra lines visible.
  int listener = AddLogListener([&](const LogEntry& entry) { log += entry.text + ";"; });
  Script::Run("require('Events').On('Heard', function() end)", "feature");
  // 'Heard' has a listener, and HideUI_GuideTask causes no entry although nobody listens here.
  // 'Misspelt' is sent twice but logged once.
  for (const char* news : {"Misspelt", "Heard", "HideUI_GuideTask", "Misspelt"})
    bridge->TriggerLuaEvent(news);
  RemoveLogListener(listener);
  EXPECT_EQ(log, "No script hears Misspelt;");
}

// Gathers the names that client sources pass to Tell as string literals and looks for each in the
// scripts. A name that is renamed on one side alone is found here without running the game.
TEST(ScriptNews, StandsInTheScriptsAsTheClientWritesIt) {
  std::string scripts;
  for (auto& file : std::filesystem::directory_iterator("data/lua")) scripts += ReadFile(file.path()).value();
  // Captures a literal that directly follows the bracket, also across a line break. Names passed
  // in variables are not seen.
  const std::regex told("\\bTell\\(\\s*\"([^\"]+)\"");
  std::set<std::string> names;
  for (auto& file : std::filesystem::recursive_directory_iterator("client")) {
    if (!file.is_regular_file()) continue;
    // Needs a variable of its own, as the regex iterator points into the text while it runs.
    std::string text = ReadFile(file.path()).value();
    for (std::sregex_iterator at(text.begin(), text.end(), told), end; at != end; ++at)
      names.insert((*at)[1]);
  }
  // Guards against a pass without any checking, should the search find few names or none.
  EXPECT_GT(names.size(), 100);
  // The quotes are part of the search, so a name that merely begins another one does not count as
  // found.
  for (const std::string& name : names)
    EXPECT_NE(scripts.find("'" + name + "'"), scripts.npos) << name << " is heard by none and on no list";
}

// The module is found by the class name followed by "Hotfix" and is loaded once, though two
// objects are made. Its replaced constructor calls Plain, which is replaced as well, so a new
// object already holds "replaced ".
TEST_F(ScriptBridge, AModuleReplacesOperationsBeforeTheFirstUse) {
  scripts["hotfix/HearerHotfix"] = R"(
    loads = (loads or 0) + 1
    Replace(Hearer, "Plain", function(self) self.heard = self.heard .. "replaced " end)
    Replace(Hearer, ".ctor", function(self) self:Plain() end)
  )";
  // Does not compile, to show that the class still works without its module.
  scripts["hotfix/IndoorsHotfix"] = "nonsense(";
  std::unique_ptr<Hearer> first(New<Hearer>()), second(New<Hearer>());
  EXPECT_EQ(second->heard, "replaced ");
  EXPECT_EQ(Script::Global("loads").As<int>(), 1);
  // A broken module is logged and does no further harm.
  Node::Create("indoors")->Add<Indoors>();
  EXPECT_TRUE(Indoors::inst());
}

TEST_F(ScriptBridge, AModuleMayComeAfterTheFirstUse) {
  std::unique_ptr<Hearer> early(New<Hearer>());
  scripts["hotfix/HearerHotfix"] = "Replace(Hearer, 'Plain', function(self) self.heard = 'replaced' end)";
  // Setting the supplier again makes the new module count for a class already in use. The
  // replacement also reaches the object made before it.
  UseScripts();
  early->Plain();
  EXPECT_EQ(early->heard, "replaced");
}

TEST_F(ScriptBridge, AComponentFollowsItsScript) {
  // Gives the script all six functions; each adds its name to steps and writes the list into the
  // node's name, where the test can read the order of calls.
  scripts["lamp"] = R"(
    local steps = {}
    for _, name in ipairs{"awake", "start", "update", "onEnable", "onDisable", "ondestroy"} do
      _ENV[name] = function() steps[#steps + 1] = name; self:GetNode():SetName(table.concat(steps, " ")) end
    end
  )";
  Node* node = Node::Create("lamp");
  auto* lamp = node->Add<LuaBehaviour>();
  lamp->setluaTxt("lamp");
  // A component keeps its first script: the second name has no effect, and the functions of "lamp"
  // go on running.
  lamp->setluaTxt("other");
  World::Frame(0.1);
  node->SetActive(false);
  // onEnable is missing because the script arrives after Add has put the component on an active
  // node.
  EXPECT_EQ(node->Name(), "awake start update onDisable");
  lamp->DestroyNow();
  EXPECT_EQ(node->Name(), "awake start update onDisable ondestroy");
}

TEST_F(ScriptBridge, AWindowOfAScriptIsATableInIt) {
  scripts["ui/lamp"] = R"(
    Lamp = {}
    function Lamp:Awake() self.steps = "awake" end
    function Lamp:OnDisable() _G.lamp = self.steps .. " off" end
  )";
  Node* node = Node::Create("lamp");
  // The window needs its name and path before it wakes, so the node stays inactive until both are
  // set.
  node->SetActive(false);
  auto* window = node->Add<UILuaBehaviour>();
  window->mLuaName = "Lamp";
  window->mLuaPath = "ui/lamp";
  node->SetActive(true);
  // OnDisable reads the steps that Awake stored in self, so both must get the same table. It
  // writes through _G to make the result a global that the test can read.
  node->SetActive(false);
  EXPECT_EQ(Script::Global("lamp").As<std::string>(), "awake off");
}

TEST_F(ScriptBridge, ComponentsShareTheLatestTable) {
  Script::Open();
  Script::Run(R"(
    heard = ""
    local function Table(name) return {update = function() heard = heard .. name end} end
    one, two = Node.Create("one"), Node.Create("two")
    LuaComponent.Add(one, Table("1"))
    LuaComponent.Add(two, Table("2"))
  )",
              "two components");
  World::Frame(0.1);
  // Two components run in the frame, but both call the table added last: "22", not "12".
  EXPECT_EQ(Script::Global("heard").As<std::string>(), "22");
  // Ending one component stops the shared table for both: the second node still exists, yet the
  // next frame adds nothing to heard.
  Script::Run("one:DestroyNow()", "one ends");
  World::Frame(0.1);
  EXPECT_EQ(Script::Global("heard").As<std::string>(), "22");
}

TEST_F(ScriptBridge, ScriptsAskTheClientForSmallThings) {
  Script::Open();
  // The questions about chance use extreme values, so their answers are certain. With weights 0,
  // 5, 0 index 1, counted from zero, is the sole choice; without any weight the result is -1.
  for (const char* truth : {
           "Helper.GetStringRealLen('商店abc。') == 7",
           "Helper.getRandomValuefromweights({0, 5, 0}) == 1",
           "Helper.getRandomValuefromweights({0, 0}) == -1",
           "not Helper.randomResult(0) and Helper.randomResult(100)",
           "IsNull(gone)",
           "ObjectUtils.IfNullThenEmpty(nil) == ''",
       }) {
    // After DestroyNow the variable gone still refers to the ended node, and IsNull must see
    // through that.
    Script::Run("gone = Node.Create('gone'); gone:DestroyNow()", "setup");
    EXPECT_EQ(Script::Run(Concat("return ", truth), "question").As<bool>(), true) << truth;
  }
}

}  // namespace
}  // namespace fixture
