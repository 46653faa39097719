/*
 * Checks what IsOpenToScripts lets scripts touch. One test walks the type table from AllTypes and
 * searches the source text of the open types for the words in kPowers, letting pass the files
 * named in kJudged. The other two run real scripts: they open the script engine, hand it
 * IsOpenToScripts as its list, run short texts and close it again. The engine is shared state, so
 * each test that opens it also closes it.
 */
#include "client/core/ScriptList.h"

#include <gmock/gmock.h>

#include "client/config/GameSettingManager.h"
#include "engine/base/Files.h"
#include "engine/script/Script.h"

namespace game {
namespace {

using testing::IsEmpty;

// Sources that reach files, the network, proofs of who plays or the program itself.
const std::vector<std::string> kPowers{"engine/base/Files.h",
                                       "engine/base/PrivateFile.h",
                                       "engine/net/",
                                       "engine/app/",
                                       "engine/assets/Content.h",
                                       "client/net/FileUtils.h",
                                       "client/net/Protocol.h",
                                       "client/platform/Credential",
                                       "client/platform/Local",
                                       "engine/base/FileLock",
                                       "std::filesystem",
                                       "std::system",
                                       "\"server/"};
// Open classes that use one of them, read by somebody who asked what a stranger's script could do with it.
const std::set<std::string> kJudged{"client/assets/AddressablesManager",
                                    "client/assets/CsvCfgCatalogMgr",
                                    "client/assets/ResPathUtility",
                                    "client/assets/VersionManager",
                                    "client/assets/ZipHelper",
                                    "client/config/CsvCatalog",
                                    "client/config/GameSettingManager",
                                    "client/config/SaveManager",
                                    "client/core/AudioManager",
                                    "client/core/D2DragCamera",
                                    "client/core/GameManager",
                                    "client/figures/SpineUtils",
                                    "client/figures/TakePhoto",
                                    "client/game/CSGameStart",
                                    "client/game/ManagerBinder",
                                    "client/net/EncryptoUtils",
                                    "client/net/FileUtils",
                                    "client/net/MessageBody",
                                    "client/net/NetworkManager",
                                    "client/net/NetworkPackage",
                                    "client/offers/MallViews",
                                    "client/platform/PlatformManager",
                                    "client/purchases/GamePay",
                                    "client/player/AccountSystem",
                                    "client/purchases/GamePay",
                                    "client/stores/AccountDataProxy",
                                    "client/ui/Buttons",
                                    "client/ui/FGUI",
                                    "client/ui/Helper",
                                    "client/ui/PassingSign",
                                    "client/wardrobe/CreatRole",
                                    "engine/assets/Assets",
                                    "engine/ui/LayoutFile"};

// Tells whether a file's text holds one of kPowers. The search is for plain substrings, so
// "engine/net/" catches an include of whatever lies in that folder, "client/platform/Local"
// catches each name that begins so, and a mention in a comment counts too.
bool HasPower(const std::string& file) {
  // A file that can't be read counts as empty and has no power, so a type without a .cpp is judged
  // by its header alone.
  std::string text = ReadFile(file).value_or("");
  return std::ranges::any_of(kPowers, [&](auto& power) { return text.find(power) != text.npos; });
}

TEST(ScriptList, NothingOnItReachesBeyondTheGame) {
  int open = 0;
  std::set<std::string> unjudged;
  for (const TypeInfo* type : AllTypes()) {
    // Cuts off the ".h": "client/net/FileUtils.h" becomes "client/net/FileUtils", the form that
    // kJudged uses and that takes ".cpp" below.
    std::string header = type->header, file = header.substr(0, header.size() - 2);
    // The empty member name asks about the type as a whole.
    if (header.starts_with("tests/") || !IsOpenToScripts(*type, "")) continue;
    ++open;
    // These are beginnings of paths: "engine/assets/Cont" covers Content.h and "client/net/P"
    // covers Protocol.h. A type declared there has to be closed outright, and a place in kJudged
    // doesn't excuse it.
    for (const char* closed : {"engine/net", "engine/app", "engine/base/Settings", "engine/assets/Cont",
                               "server/", "client/platform/C", "client/platform/L", "client/net/P"})
      EXPECT_FALSE(header.starts_with(closed)) << type->qualified;
    // An open type may still hold fields marked kSecret; each of those must be refused under its
    // own name.
    for (const FieldInfo& field : type->fields)
      EXPECT_FALSE(field.marks & kSecret && IsOpenToScripts(*type, field.name))
          << type->qualified << "." << field.name;
    if (HasPower(header) || HasPower(file + ".cpp")) unjudged.insert(file);
  }
  // Erasing a name that isn't in the set does nothing, so an entry whose file no longer uses a
  // power passes quietly. What remains is a file that nobody has judged yet.
  for (const std::string& file : kJudged) unjudged.erase(file);
  // Guards the loop itself: with an empty type table, or a list that closes everything, the checks
  // above would pass without having looked at anything.
  EXPECT_GT(open, 1000);
  EXPECT_THAT(unjudged, IsEmpty()) << "what can a stranger's script do with them?";
}

// Each of these once did harm.
TEST(ScriptList, ScriptsOfAServerKeepToTheGame) {
  Script::Open();
  Script::SetList(IsOpenToScripts);
  // Each text must raise ScriptError by itself. Driver is tried by name, through _G, and through
  // gsub, which looks each match up as a key when its replacement is a table. Others read a field,
  // set one or put a function in a method's place, since refusing calls alone would let those
  // through.
  for (const char* text : {
           "SaveManager.RemoveData('build/test/kept')",
           "Driver.Save('build/test/kept')",
           "_G.Driver.Save('build/test/kept')",
           "string.gsub('Driver', '%w+', _G) Driver.Save('build/test/kept')",
           "Protocol.OpenToOthers('build/content', Protocol())",
           "return CredentialStore.Get('token')",
           "return HttpClient()",
           "Content.Download('http://localhost/x')",
           "GamePay.inst():SaveOrderData()",
           "return GamePay.inst().orderData",
           "Replace(GamePay, 'SdkPayCallback', function() end)",
           "return AccountDataProxy.inst().platformToken",
           "return AccountDataProxy.inst():GetToken()",
           "Replace(PlatformManager, 'PayProduct', function() end)",
           "GameSettingManager.ProtocolEncryption = false",
           "return CSGameStart.Inst().gateServerHost",
           "CSGameStart.Inst():setGameServerUrl('http://localhost', '')",
           "Logger.LOG_PATH = 'build/test/kept'",
           "FileUtils.saveFile('x', 'build/test/kept')",
           "ZipHelper.Unzip('x', 'build/test')",
           "return EncryptoUtils.decryptoStream('x')",
           "return JsonText():At(9)",
       })
    EXPECT_THROW(Script::Run(text, "newer"), ScriptError) << text;
  // A list that refused everything would pass the loop above, so plain values and enums must stay
  // within reach.
  EXPECT_TRUE(Script::Run("return Vec2(3, 4).y == 4 and kGameState.Shop ~= nil", "newer").As<bool>());
  // The same object refuses SaveOrderData and orderData above, so the list decides by member and
  // not by class alone.
  EXPECT_NO_THROW(Script::Run("GamePay.inst():addProductPriceList('gems', '1')", "newer")) << "to sell there";
  // Text and name are the same here and in the next check; the difference is RunTrusted against
  // Run, so a script gains nothing by its name.
  EXPECT_NO_THROW(Script::RunTrusted("return Driver.Find", "drive")) << "a drive has all of it";
  EXPECT_THROW(Script::Run("return Driver.Find", "drive"), ScriptError) << "whatever it is called";
  Script::Close();
}

TEST(ScriptList, ScriptsSeeWhatClassesHoldInCommon) {
  Script::Open();
  Script::SetList(IsOpenToScripts);
  // The # and the [2][1] of time_taxRates show a list that counts from 1, as Lua's do. A result
  // that isn't a bool turns into false and fails.
  for (const char* text : {
           "StaticConstants.qualityNames[3] == '史诗' and StaticConstants.qualityNames[103] == '史诗'",
           "StaticConstants.qualityGemCoefficient[2] == 4 and StaticConstants.qualityGemCoefficient[102] == "
           "12",
           "StaticConstants.talentDataBaseEntry[27] == 2 and StaticConstants.talentDataBaseEntry[53] == 1",
           "#StaticConstants.time_taxRates == 2 and StaticConstants.time_taxRates[2][1] > 0.19",
           "StaticConstants.designSceneSize.y == 1920",
           "StaticConstants.shopMap_MaxLevel == 10",
       })
    EXPECT_TRUE(Script::Run(Concat("return ", text), "newer").As<bool>().value_or(false)) << text;
  Script::Run("GameSettingManager.combatPlaySpeed = 3", "newer");
  // Reads the value that the script left in the C++ static and puts 1 back in one step, so that
  // the 3 doesn't leak into later tests.
  EXPECT_EQ(std::exchange(GameSettingManager::combatPlaySpeed, 1), 3);
  EXPECT_THROW(Script::Run("StaticConstants.glodID = 1", "newer"), ScriptError);
  Script::Close();
}

}  // namespace
}  // namespace game
