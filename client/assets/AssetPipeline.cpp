#include "client/assets/AssetPipeline.h"

namespace game {

const std::shared_ptr<AssetPipelineConfig>& AssetPipelineConfig::getConfig(kAssetType type) {
  using Extract = kAssetExtractType;
  using Download = kAssetDownloadType;
  using Handler = kAssetHandlerType;
  auto make = [](Extract extract, Download download, Handler handler) {
    return std::make_shared<AssetPipelineConfig>(AssetPipelineConfig{extract, download, handler});
  };
  static const auto addressable = make(Extract::None, Download::Addressable, Handler::Addressable);
  static const std::map<kAssetType, std::shared_ptr<AssetPipelineConfig>> configs = {
      {kAssetType::Channel, make(Extract::Text, Download::Web, Handler::Channel)},
      {kAssetType::Patch, make(Extract::Text, Download::Web, Handler::Patch)},
      {kAssetType::UIDependency, make(Extract::Text, Download::Web, Handler::UIDependency)},
      {kAssetType::Configs, make(Extract::Binary, Download::Web, Handler::Configs)},
      {kAssetType::Lua, make(Extract::Text, Download::Web, Handler::Lua)},
      {kAssetType::Catalog, make(Extract::None, Download::Catalog, Handler::Addressable)},
      {kAssetType::ExtraCatalog, make(Extract::None, Download::ExtraCatalog, Handler::Addressable)},
      {kAssetType::AddressablePack, make(Extract::Binary, Download::Web, Handler::AddressablePack)},
  };
  auto found = configs.find(type);
  return found == configs.end() ? addressable : found->second;
}

void AssetLoadGroup::clear() {
  mLoadIndex = mRetryCount = 0;
  mTaskList.clear();
}

void AssetLoadGroup::add(const std::shared_ptr<AssetLoadTask>& task) {
  if (task->location != kAssetLocation::Remote) mTaskList.push_back(task);
}

std::shared_ptr<AssetLoadTask> AssetLoadGroup::getTask() const {
  return mLoadIndex < getTotal() ? mTaskList[mLoadIndex] : nullptr;
}

void AssetLoadGroup::taskSuccess() {
  ++mLoadIndex;
  mRetryCount = 0;
}

void AssetLoadGroup::upgradeLocation() {
  auto task = getTask();
  if (task && task->location != kAssetLocation::None) task->location = kAssetLocation::Remote;
}

}  // namespace game
