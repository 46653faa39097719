/*
 * Decides by fixed lists of names which classes and members scripts reach. A question passes the
 * lists in a set order: closed members and secret fields first, then what is open by name, then
 * the directory of the class's header, unless the class as a whole is closed. The first list that
 * answers wins, so a member can be shut in an open room, or opened in a closed class. What neither
 * a name nor a room opens stays closed.
 */
#include "client/core/ScriptList.h"

#include <set>

#include "engine/base/Text.h"

namespace game {
namespace {

using Names = std::set<std::string_view>;

// Rooms that only play the game: all of their classes, but for what is closed below.
const Names kRooms{
    "client/blessings", "client/characters", "client/city",         "client/combat",
    "client/config",    "client/core",       "client/crafting",     "client/customers",
    "client/days",      "client/example",    "client/explore",      "client/figures",
    "client/furniture", "client/game",       "client/goals",        "client/guide",
    "client/heroes",    "client/items",      "client/localisation", "client/mail",
    "client/market",    "client/menu",       "client/messages",     "client/messages/unplayed",
    "client/offers",    "client/pets",       "client/player",       "client/prizes",
    "client/shop",      "client/steps",      "client/stores",       "client/talk",
    "client/tasks",     "client/ui",         "client/union",        "client/wardrobe",
    "client/workers",   "engine/animation",  "engine/render",       "engine/scene",
    "engine/ui",
};

// Besides these classes, or these members of one.
const Names kOpen{
    "game::AdEvent",
    "engine::Align",
    "engine::AssetHandle",
    "engine::AudioSource",
    "engine::Clock",
    "engine::Color",
    "engine::Look",
    "engine::Material",
    "engine::Object",
    "engine::Rect",
    "engine::Sprite",
    "engine::SpriteAtlas",
    "engine::TextLayout",
    "engine::TextStyle",
    "engine::Touch",
    "engine::TouchPhase",
    "engine::Vec2",
    "engine::Vec3",
    "game::AddressablesManager.CheckUpdate",
    "game::AddressablesManager.DownLoginAsset",
    "game::AddressablesManager.inst",
    "game::AddressablesManager.needUpdateAssets",
    "game::AssetCache",
    "game::AssetExtractHandlerFactory",
    "game::AssetInstanceAttacher",
    "game::AssetLoadGroup",
    "game::AssetLoadTask",
    "game::AssetPipelineConfig",
    "game::AtlasAssetHandler",
    "game::AtlasStack",
    "game::BinaryAssetExtractHandler",
    "game::CSGameStart.Inst",
    "game::CSGameStart.ReCheckUpdate",
    "game::CSGameStart.onApplicationFocus",
    "game::ChannelAsset",
    "game::Connection",
    "game::DefaultMessageEncodeHandler",
    "game::EncryptoUtils.EncryptSHA1",
    "game::EncryptoUtils.Init",
    "game::EncryptoUtils.IsMD5Match",
    "game::EncryptoUtils.MD5Encrypt",
    "game::EncryptoUtils.XORBytes",
    "game::FileUtils.BindRoleDec",
    "game::FileUtils.BindRoleEnc",
    "game::FileUtils.SetBindEnc",
    "game::GSprite",
    "game::GameAtlasSpriteManager",
    "game::GamePay.AddPurchaseOrderToCheckList",
    "game::GamePay.AllProductPriceList",
    "game::GamePay.FindAllProductPriceList",
    "game::GamePay.GetProductPrice",
    "game::GamePay.Pay",
    "game::GamePay.addProductPriceList",
    "game::GamePay.checkorder",
    "game::GamePay.inst",
    "game::HotfixNetworkPackage",
    "game::HotfixNetworkRequest",
    "game::HotfixNetworkResponse",
    "game::IAssetExtractHandler",
    "game::NetworkEvent",
    "game::NetworkManager",
    "game::NetworkPackage",
    "game::PatchAsset",
    "game::PatchAssetItem",
    "game::PatchFileItem",
    "game::PathUtils",
    "game::PlatformManager.CheckHaveOneNotificationWithID",
    "game::PlatformManager.CheckUserNotificationEnable",
    "game::PlatformManager.GetChannelType",
    "game::PlatformManager.GetProductPriceList",
    "game::PlatformManager.GetUserID",
    "game::PlatformManager.GetUserToken",  // the start of the game binds the player to it
    "game::PlatformManager.LoadVideoAvailable",
    "game::PlatformManager.LogoutSdk",
    "game::PlatformManager.OnClickBackBtn",
    "game::PlatformManager.RemoveAllNotification",
    "game::PlatformManager.ShowProductList",
    "game::PlatformManager.inst",
    "game::SpriteEX",
    "game::TextAssetExtractHandler",
    "game::VersionManager.inst",
    "game::VersionManager.loadTextAsset",
    "game::VersionManager.loadTextAssetList",
    "game::VersionManager.loadTextAssetsAll",
    "game::ZipHelper.UnGZip",
    "game::ZipHelper.UnGZip2",
    "game::ZipHelper.UnzipWithoutSave",
    "game::kAssetDownloadType",
    "game::kAssetEncryptType",
    "game::kAssetExtractType",
    "game::kAssetHandlerType",
    "game::kAssetLocation",
    "game::kAssetType",
};

// Files, hosts and proofs of who plays: never, whatever the room.
const Names kClosed{
    "game::AccountDataProxy.GetToken",
    "game::AccountDataProxy.setNewToken",
    "game::CSGameStart",
    "game::GMCheatCode",
    "game::GameSettingManager.ProtocolEncryption",
    "game::GameStartHotfix",
    "game::LocalCsvCatalog",
    "game::Logger.LOG_PATH",
    "game::Logger.filed",
    "game::PrefUtils.clearAll",
    "game::SaveManager.RemoveData",
    "game::SaveManager.SetAside",
};

}  // namespace

// CSGameStart shows the order at work. Its Inst is open by name; the class itself, asked for with
// an empty member, is seen because of such entries; a member without an entry gets to the last
// line, where the closed class refuses it whatever its room.
bool IsOpenToScripts(const TypeInfo& type, std::string_view member) {
  std::string_view room = type.header;
  if (room.starts_with("tests/")) return true;  // never part of the game
  // With an empty member this ends in the dot and matches no entry, so that only the class's own
  // name counts.
  std::string whole = type.qualified, part = Concat(whole, ".", member);
  // The mark sits on the field itself, so it closes a field that no list names.
  auto isSecret = [&](const FieldInfo& field) { return field.name == member && field.marks & kSecret; };
  // This has to come before kOpen and the rooms: Logger.LOG_PATH stays shut although client/core
  // is an open room.
  if (kClosed.contains(part) || std::ranges::any_of(type.fields, isSecret)) return false;
  // An entry without a member opens the whole class, but for what was refused above; an entry with
  // one opens just that member.
  if (kOpen.contains(whole) || kOpen.contains(part)) return true;
  // A class is seen as soon as anything of it is.
  auto next = kOpen.lower_bound(whole + ".");
  // In a sorted set the names with one beginning stand together, so the first that is not less
  // than the beginning tells whether there is any. The dot keeps out a class whose longer name
  // merely starts alike.
  if (member.empty() && next != kOpen.end() && next->starts_with(whole + ".")) return true;
  // From client/core/Logger.h this takes client/core. The directory has to match in full, so a
  // room inside a room needs its own entry, as client/messages/unplayed has besides
  // client/messages.
  return !kClosed.contains(whole) && kRooms.contains(room.substr(0, room.rfind('/')));
}

}  // namespace game
