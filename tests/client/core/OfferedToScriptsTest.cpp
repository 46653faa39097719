/*
 * Runs small Lua chunks against the classes that the client offers to scripts and checks what they
 * leave behind. A test usually builds its objects in one chunk and keeps them in Lua globals;
 * Expect then evaluates Lua expressions over those globals. Modules that a script loads by path
 * come from the map named scripts, and tables come from texts given in the test. Scripts, world
 * and clock are shared state, which the fixture clears after each test.
 */
#include <gmock/gmock.h>

#include "client/config/FurnitureUpgradeConfig.h"
#include "client/config/ItemConfig.h"
#include "client/core/LuaManager.h"
#include "client/core/ScriptList.h"
#include "client/core/Singleton.h"
#include "engine/base/Clock.h"
#include "engine/input/Touches.h"
#include "engine/scene/World.h"
#include "tests/client/config/GameTables.h"

// What the client offers to scripts alone, called from one.
namespace game {
namespace {

class OfferedToScripts : public testing::Test {
 protected:
  OfferedToScripts() {
    Touches::Step();  // a finger that another test has lifted is gone
    // Looks the key up at the moment of loading, so a test may add modules after the fixture is
    // built. An unknown key gives nullopt.
    LuaManager::SetScripts([this](const std::string& key) -> std::optional<std::string> {
      auto found = scripts.find(key);
      return found == scripts.end() ? std::nullopt : std::optional(found->second);
    });
    // Defines two global helpers for the expressions below: fails is true if the function raises
    // an error, and drained queues its items and joins them in the order they come out.
    Script::Run(R"(
      function fails(code) return not pcall(code) end
      function drained(queue, ...)
        for _, item in ipairs{...} do queue:enqueue(item) end
        local text = ''
        while queue:Count() > 0 do text = text .. queue:dequeue() end
        return text
      end)",
                "test");
  }
  ~OfferedToScripts() override {
    // The supplier refers to this fixture's map, so it is taken away before the map is destroyed.
    LuaManager::SetScripts(nullptr);
    Script::Close();
    World::Clear();
    Clock::Reset();
  }
  // Each fact is a Lua expression that must yield true. A result that is no bool counts as false,
  // and the text of the fact is printed with the failure.
  void Expect(std::initializer_list<const char*> facts) {
    for (const char* fact : facts)
      EXPECT_TRUE(Script::Run(Concat("return ", fact), "test").As<bool>().value_or(false)) << fact;
  }

  std::map<std::string, std::string> scripts;
};

TEST_F(OfferedToScripts, Containers) {
  // The cache holds two entries. After Get('a'), 'b' is the least used and makes room for 'c'.
  // Then 'a' and 'c' have one Put and one Get each, and 'd' drives out 'a', whose last use is
  // older: gone is 'ba'. The buffer takes 3 characters from position 1, counted from zero: '靴bo',
  // which is 3 + 1 + 1 = 5 bytes in UTF-8.
  Script::Run(R"(
    gone = ''
    cache = LFUCache(2, function(key) gone = gone .. key end)
    cache:Put('a', 1) cache:Put('b', {2}) cache:Get('a')
    cache:Put('c', 3) cache:Get('c') cache:Put('d', 4)
    buffer = ConcurrentBuffer()
    written = buffer:write('皮靴boots', 1, 3))",
              "test");
  // Equal items all come out again, as the two threes in '8533' show, and peeking into an empty
  // queue is an error. Shuffle has a random order, so its length alone is compared.
  Expect({"drained(MinPriorityQueue(), 5, 3, 8, 1, 4) == '13458'",
          "drained(MaxPriorityQueue(), 'b', 'c', 'a') == 'cba'",
          "drained(MaxPriorityQueueInt(), 5, 3, 8, 3) == '8533'",
          "fails(function() MinPriorityQueue():peek() end)", "gone == 'ba'", "cache:Get('b') == nil",
          "written == 5", "#buffer:read(4) == 4", "fails(function() buffer:read(600000) end)",
          "#ListExstensions.Shuffle{1, 2, 3} == 3"});
}

TEST_F(OfferedToScripts, TextsDatesAndFingers) {
  // Lies far enough inside its month that the checks of year and month hold in every time zone.
  Clock::SetWall(1766649600000);
  // An empty text gives nil instead of an empty array, an empty piece between two separators is
  // kept as '', and a piece that is no number raises an error. The day check leaves out midnight
  // itself but accepts the second after it. 3700 seconds are 1 hour, 1 minute and 40 seconds, and
  // timeSpan drops the 40.
  Expect({"Helper.StringParseTointArray('1:2:3', ':')[3] == 3",
          "Helper.StringParseTointArray('', ':') == nil",
          "fails(function() Helper.StringParseTofloatArray('1:x', ':') end)",
          "Helper.StringParseTostringArray('a::b', ':')[2] == ''",
          "Helper.StringParseTostringArray('皮，靴', '，')[2] == '靴'", "not Helper.singleTouch()",
          "not Helper.moveMultiTouch()", "Helper.V3_Distance(Vec3(0, 3, 0), Vec3(4, 0, 0)) == 5",
          "TimeUtils.getDateTimeBySecs(TimeUtils.GetNowSeconds()).year == 2025",
          "TimeUtils.getDateTimeStr():sub(1, 8) == '2025-12-'", "#TimeUtils.GetTime_yyyyMMdd_HHmm() == 13",
          "TimeUtils.checkIsSameDay(TimeUtils.GetTodayStartSecs() + 1)",
          "not TimeUtils.checkIsSameDay(TimeUtils.GetTodayStartSecs())",
          "TimeUtils.timeSpan(3700) == '1\"1\\''"});
}

TEST_F(OfferedToScripts, Nodes) {
  // Return switches the node off, so rests has to be read before Get hands the same node out
  // again, active and at the position asked for.
  Script::Run(R"(
    top = Node.Create('top')
    hidden = Node.Create('hidden', top)
    hidden:Add('Text')
    top:Add('GameObjectPoolManager')
    pool = GameObjectPoolManager.inst()
    thing = Node.Create('thing')
    pool:Return('thing', thing)
    rests = not thing:IsActive()
    back = pool:Get('thing', Vec3(1, 2, 0), Vec3())
    copy = Helper.DeepCopy(Vec3(1, 2, 3))
    copy.x = 5)",
              "test");
  // The pool held a single 'thing', which back has taken, so another Get finds nothing and gives
  // nil. Components can be asked for by name, as with 'Text', or by class, as with Text.
  Expect({"#LuaGenericHelper.GetComponentsInChildren(top, 'Text') == 1",
          "LuaGenericHelper.GetText(hidden) == LuaGenericHelper.GetComponent(hidden, Text)", "rests",
          "back == thing", "back:IsActive() and back:WorldPosition().y == 2",
          "pool:Get('thing', Vec3(), Vec3()) == nil", "copy.x == 5 and copy.z == 3",
          "Helper.DeepCopy('text') == 'text'"});
  // Switched off only now, after the checks above, to show that the search by name also finds an
  // inactive child.
  Script::Run("hidden:SetActive(false) ObjectUtils.setLocalX(hidden, 7)", "test");
  Expect({"ObjectUtils.FindHideChildGameObject(top, 'hidden'):Position().x == 7"});
}

TEST_F(OfferedToScripts, RecordsAsTexts) {
  Script::Run(R"(
    one = OneRewardItem{itemId = 5, count = 7}
    text = RecordText.Encode(one)
    other = OneRewardItem()
    RecordText.Decode(other, text))",
              "test");
  // Encode writes short keys: itemId 5 becomes "c":5 and count 7 becomes "e":7. GetJsonData writes
  // the field names in full. Decode fills an existing record and gives a false result, not an
  // error, for a text that is no JSON.
  Expect({"text == '{\"_\":0,\"c\":5,\"e\":7}'", "other.itemId == 5 and other.count == 7",
          "one:Encode() == text", "AccessoryData(one).count == 7",
          "queueItem(ReceiveInfoUIType.GetItem, '', 0, 5, 7).itemid == 5",
          "RecordText.GetJsonData(one):find('itemId') ~= nil", "not RecordText.Decode(other, 'no json')",
          "UniversalNetworkRequest{texts = {'a', 'b'}}:getParams() == 'ab'",
          "fails(function() Request_Heartbeat():getParams() end)"});
}

TEST_F(OfferedToScripts, ModulesByPath) {
  // Counts its own runs in a global, so that a module that was never loaded can be told from one
  // that was loaded twice.
  scripts["lua/system/BagSystem"] = "runs = (runs or 0) + 1";
  // The first HotfixSystem comes before the path is on the list and loads nothing, so before stays
  // nil. After SetHotfixList the same call runs the module with the target as its self. own must
  // be read before DisposeHotfixSystem, which empties script_table.
  Script::Run(R"(
    target = Node.Create('bag')
    LuaManager.HotfixSystem('BagSystem', target, true)
    before = runs
    LuaManager.inst():SetHotfixList{'lua/system/BagSystem'}
    LuaManager.HotfixSystem('BagSystem', target, true)
    own = LuaManager.m_hotfixMarkDict['lua/system/BagSystem'].script_table.self
    LuaManager.DisposeHotfixSystem('BagSystem'))",
              "test");
  Expect({"before == nil", "runs == 1", "own == target",
          "LuaManager.m_hotfixMarkDict['lua/system/BagSystem'].script_table == nil"});
}

// An operation in their place would not be noticed: `if mails.needShowRedPoint` is always true then.
TEST_F(OfferedToScripts, ValuesThatTheClientFindsOut) {
  tablefixture::UseGameTables();
  scripts["row"] = "function refresh() return self.index end";
  // Each entry pairs an object with names divided by spaces or line breaks. Reading a name must
  // give a value; those that give a function are gathered in operations. The proxies need
  // UserDataProxy to be initialised and a timer to exist, so both come first. A property that is
  // added to the client belongs in this list.
  Script::Run(R"(
    Node.Create('timer'):Add('GameTimer')
    local user = UserDataProxy.inst()
    user:Init()
    local kind = FurnitureConfig()
    local values = {
      {user.playerData, 'playerName hasMainPet hasUnion'},
      {user, [[taskList activeBoxList task_nextTime task_refreshTime task_needShowRedPoint selfUnionTask
               task_dailyNeedShowRedPoint task_unionTaskNeedShowRedPoint UnionTaskList
               unionTaskRefreshEndTime unionTaskCancelCoolEndTime]]},
      {UnionTaskData(OneUnionTaskData()), 'strParam_2 StrParam_2 remainTime endTime'},
      {OneSysRewardedVideoAdData(), 'isVip'},
      {EmailDataProxy.inst(), 'needShowRedPoint canSendFeedback'},
      {EmailData(), 'title receiver content from hasAccessories'},
      {AcheivementDataProxy.inst(), [[NeedRedPoint acheivementList acheivementRoadList AcheivementRoadId
                                      AchievementRoadPoint]]},
      {LotteryDataProxy.inst(), 'LotteryCount hasSingleRedPoint hasRefreshRedPoint'},
      {RoleDataProxy.inst(), [[HeroListSort GetIdleStateHeroCount FieldNumAbtractHeroNum JudgeHeroFieldIsMax
                               WorkerList heroFrontExchangeList hasBestEquip heroRedPointShow
                               hasCanExchangeHero workerRedPointShow refreshEndTime]]},
      {RoleHeroData(), 'roleEndTime'},
      {PetDataProxy.inst(), 'BoothNum CanChangePetIds'},
      {PathNode(), 'F'},
      {EquipConfig(), 'name quality_name'},
      {FurnitureDisplayData{cfg = kind}, 'costNum'},
      {ResourceProduction(), 'time'},
      {Node.Create('tabs'):Add('ToggleGroupEX'), 'selectedIndex'},
      {NetworkManager.inst(), 'isWifi isNotReachable'},
    }
    operations = ''
    for _, one in ipairs(values) do
      for name in one[2]:gmatch('%g+') do
        if type(one[1][name]) == 'function' then operations = operations .. name .. ' ' end
      end
    end
    user.playerData.vipState = 1
    isVip = user.playerData:isVip()
    user:Clear()
    row = Node.Create('row'):Add('LuaListItem')
    row.index = 7
    row:setluaTxt('row'))",
              "test");
  // Compared as a text so that a failure prints the names at fault.
  EXPECT_EQ(Script::Global("operations").As<std::string>(), "");
  // WorkerList can be read as a value and also called with a colon; both forms must give lists of
  // the same length.
  Expect({"isVip", "row:GetNode():Get('LuaListItem').mScriptEnv.refresh() == 7",
          "not fails(function() SettingPanelView():updateBindingQuery(nil) end)",
          "#RoleDataProxy.inst():WorkerList() == #RoleDataProxy.inst().WorkerList"});
}

TEST_F(OfferedToScripts, RowsOfTables) {
  // The item rows are out of numerical order and one has no id, to show that walking follows the
  // text and skips that row.
  tablefixture::Tables tables{{"item", "id,name\n7,Hat\n,lost\n3,Axe\n900,Oar\n"},
                              {"furniture_res_upgrade", "id,type,level,store\n41,0,1,30\n42,10,2,60\n"}};
  ItemconfigManager::inst()->ReLoadCSVConfig();
  ResourceBinUpgradeConfigManager::inst()->ReLoadCSVConfig();
  // Joins the ids and names while walking, so a single text proves both the order and the number
  // of rows.
  Script::Run(R"(
    items, bins = ItemconfigManager.inst().cfgList, ResourceBinUpgradeConfigManager.inst()
    walked = ''
    for id, row in pairs(items) do walked = walked .. id .. row.name end
    for id in pairs(bins.mDict) do walked = walked .. id end
    hat = items[7])",
              "test");
  // The length is the number of rows, 3, although the highest id is 900, and a gap such as 4 gives
  // nil. Scripts may neither change a row's place nor replace the list. Type 10 is reached as
  // mTypedDict[11], one higher, whereas level 2 keeps its number.
  Expect({"walked == '7Hat3Axe900Oar4142'", "#items == 3", "items[4] == nil",
          "fails(function() items[7] = nil end)",
          "fails(function() ItemconfigManager.inst().cfgList = {} end)", "#bins.mList == 2",
          "bins.mList[2] == bins.mDict[42]", "bins.mTypedDict[11][2].store == 60"});
  // A second load replaces the whole table: 7 gets its new name and 3 is gone. The row that a
  // script kept in hat still reads 'Hat', so rows must outlive the table they came from.
  tables.texts["item"] = "id,name\n\n\n7,Cap\n";
  ItemconfigManager::inst()->ReLoadCSVConfig();
  Expect({"hat.name == 'Hat'", "items[7].name == 'Cap'", "items[3] == nil"});
}

TEST_F(OfferedToScripts, TextsBecomeRows) {
  tablefixture::Tables tables{{"ways", "id,link_group,btn_txt\n5,2,Go\n"}, {"broken", "id\nfive\n"}};
  // With this list in force the parser can be shown to refuse names such as 'Node', which is not a
  // config class.
  Script::SetList(IsOpenToScripts);
  Script::Run(R"(
    ways = CSVParser.GetConfigsFromCache('helpLinkConfig', 'ways')
    same = CSVParser.ParseConfigs('helpLinkConfig', CSVParser.GetCSV('ways'))
    cells = CSVParser.DeserializeWithFieldName('id,triggered_val_1\n\n\n4,1;;3', 3)
    help = CSVParser.DeserializeByType('helpConfig', cells, CSVParser.SEMICOLON_SPLIT)[1]
    CSVParser.setValueByType(help, 'help_tips', 'Look')
    CSVParser.SetConfigCaches{own = 'text'})",
              "test");
  // '1;;3' gives two numbers, as the empty piece is dropped here, while parseValueTypeArray is
  // called so that the empty piece in '1::2' is an error. A table with a bad id gives nil from the
  // cache, and so does the text of an unknown table.
  Expect({"#ways == 1 and ways[1].id == 5 and ways[1].btn_txt == 'Go'", "same[1].link_group == 2",
          "help.id == 4 and #help.triggered_val_1 == 2 and help.help_tips == 'Look'",
          "fails(function() CSVParser.setValueByType(help, 'id', 'x') end)",
          "fails(function() CSVParser.parseValueTypeArray('1::2', help, 'triggered_val_2', 58, false) end)",
          "CSVParser.GetConfigsFromCache('helpLinkConfig', 'broken') == nil",
          "CSVParser.GetCSV('none') == nil", "fails(function() CSVParser.ParseConfigs('Node', 'id') end)",
          "fails(function() CSVParser.ParseConfigs('PackagePipelineConfig', 'id') end)",
          "CSVParser.ConfigCaches.own == 'text'"});
  // The caches are static and the fixture does not clear them; the entry 'own' and the rows made
  // here would reach later tests.
  CSVParser::ClearCaches();
}

}  // namespace
}  // namespace game
