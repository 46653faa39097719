/*
 * Maps asset types to the way they are fetched and read, and keeps a queue that goes through files
 * one at a time. getConfig picks a record, whose extractType getHandler can turn into an object.
 * The group loads nothing by itself: its user takes getTask, does the work and reports with
 * taskSuccess or taskFailed, while canRetry tells whether tries are left.
 */
#include "client/assets/AssetPipeline.h"

namespace game {

namespace {

using Extract = kAssetExtractType;
using Download = kAssetDownloadType;
using Handler = kAssetHandlerType;

// Sets three of the four fields; decryptType keeps its default.
auto Make(Extract extract, Download download, Handler handler) {
  return std::make_shared<AssetPipelineConfig>(AssetPipelineConfig{extract, download, handler});
}

}  // namespace

using Config = AssetPipelineConfig;
using Shared = const std::shared_ptr<Config>;
Shared Config::ChannelCfg = Make(Extract::Text, Download::Web, Handler::Channel);
Shared Config::UIDepCfg = Make(Extract::Text, Download::Web, Handler::UIDependency);
Shared Config::PatchCfg = Make(Extract::Text, Download::Web, Handler::Patch);
Shared Config::ConfigsCfg = Make(Extract::Binary, Download::Web, Handler::Configs);
Shared Config::LuaCfg = Make(Extract::Text, Download::Web, Handler::Lua);
Shared Config::AddressableCfg = Make(Extract::None, Download::Addressable, Handler::Addressable);
Shared Config::CatalogCfg = Make(Extract::None, Download::Catalog, Handler::Addressable);
Shared Config::ExtraCatalogCfg = Make(Extract::None, Download::ExtraCatalog, Handler::Addressable);
Shared Config::AddressablePackCfg = Make(Extract::Binary, Download::Web, Handler::AddressablePack);

// The record is shared and can be written to, so a change made through one task shows in the
// others of that type.
const std::shared_ptr<AssetPipelineConfig>& AssetPipelineConfig::getConfig(kAssetType type) {
  switch (type) {
    case kAssetType::Channel:
      return ChannelCfg;
    case kAssetType::Patch:
      return PatchCfg;
    case kAssetType::UIDependency:
      return UIDepCfg;
    case kAssetType::Configs:
      return ConfigsCfg;
    case kAssetType::Lua:
      return LuaCfg;
    case kAssetType::Catalog:
      return CatalogCfg;
    case kAssetType::ExtraCatalog:
      return ExtraCatalogCfg;
    case kAssetType::AddressablePack:
      return AddressablePackCfg;
    // Shader, Material, Texture, Prefab, Text and Binary land here. Even Text thus has extract
    // type None, for which getHandler gives null.
    default:
      return AddressableCfg;
  }
}

std::string TextAssetExtractHandler::handle(const std::string& downloaded) const {
  // The UTF-8 byte order mark, three bytes long: a download of 10 bytes that starts with it comes
  // out as 7.
  constexpr std::string_view kMark = "\xEF\xBB\xBF";
  return downloaded.starts_with(kMark) ? downloaded.substr(kMark.size()) : downloaded;
}

std::shared_ptr<IAssetExtractHandler> AssetExtractHandlerFactory::getHandler(kAssetExtractType type) {
  if (type == kAssetExtractType::None) return nullptr;
  if (type == kAssetExtractType::Binary) return std::make_shared<BinaryAssetExtractHandler>();
  return std::make_shared<TextAssetExtractHandler>();
}

void AssetLoadGroup::clear() {
  mLoadIndex = mRetryCount = 0;
  mTaskList.clear();
}

void AssetLoadGroup::add(const std::shared_ptr<AssetLoadTask>& task) {
  if (task->location != kAssetLocation::Remote) mTaskList.push_back(task);
}

std::shared_ptr<AssetLoadTask> AssetLoadGroup::getTask() const {
  // An index equal to the total means that the group is done; an empty group is so from the start.
  return mLoadIndex < getTotal() ? mTaskList[mLoadIndex] : nullptr;
}

void AssetLoadGroup::taskSuccess() {
  ++mLoadIndex;
  // Failures count per file, so the next one has all its tries again.
  mRetryCount = 0;
}

void AssetLoadGroup::upgradeLocation() {
  auto task = getTask();
  // The task is changed in place and keeps its position and its count of failures; only add leaves
  // remote ones out.
  if (task && task->location != kAssetLocation::None) task->location = kAssetLocation::Remote;
}

}  // namespace game
