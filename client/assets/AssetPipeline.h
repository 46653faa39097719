#pragma once
#include "client/Client.h"
#include "engine/reflect/Type.h"

// Records of updates file by file, for scripts. The client itself updates by bundles, see
// AddressablesManager.
namespace game {

enum class kAssetType {
  Channel,
  Patch,
  UIDependency,
  Configs,
  Lua,
  Shader,
  Material,
  Texture,
  Prefab,
  Text,
  Binary,
  Catalog,
  ExtraCatalog,
  AddressablePack
};
enum class kAssetLocation { None, Persistent, Streaming, Remote };
enum class kAssetExtractType { None, Text, Binary };
enum class kAssetDownloadType { Web, Addressable, Catalog, ExtraCatalog };
enum class kAssetHandlerType { Channel, Patch, UIDependency, Configs, Lua, Addressable, AddressablePack };
enum class kAssetEncryptType { None };

// How one type of asset is fetched and read.
struct AssetPipelineConfig {
  kAssetExtractType extractType = kAssetExtractType::Text;
  kAssetDownloadType requestType = kAssetDownloadType::Web;
  kAssetHandlerType assetHandlerType = kAssetHandlerType::Channel;
  kAssetEncryptType decryptType = kAssetEncryptType::None;

  static const std::shared_ptr<AssetPipelineConfig> ChannelCfg, UIDepCfg, PatchCfg, ConfigsCfg, LuaCfg,
      AddressableCfg, CatalogCfg, ExtraCatalogCfg, AddressablePackCfg;
  // One record for all assets of a type.
  static const std::shared_ptr<AssetPipelineConfig>& getConfig(kAssetType type);
};

// What a finished download gives.
struct IAssetExtractHandler {
  virtual ~IAssetExtractHandler() = default;
  virtual std::string handle(const std::string& downloaded) const { return downloaded; }
};
struct BinaryAssetExtractHandler : IAssetExtractHandler {};
// Without the mark of its encoding.
struct TextAssetExtractHandler : IAssetExtractHandler {
  std::string handle(const std::string& downloaded) const override;
};
struct AssetExtractHandlerFactory {
  // Null for those that are not extracted.
  static std::shared_ptr<IAssetExtractHandler> getHandler(kAssetExtractType type);
};

struct AssetLoadTask {
  std::string path;
  kAssetType assetType = kAssetType::Channel;
  std::shared_ptr<AssetPipelineConfig> pipelineConfig;
  std::string hash, savePath;
  kAssetLocation location = kAssetLocation::None;
};

// Files that are loaded one after another, each with a few tries.
class AssetLoadGroup {
 public:
  static constexpr int RetryMax = 3;

  void clear();
  // Remote ones are left out.
  void add(const std::shared_ptr<AssetLoadTask>& task);
  int getTotal() const { return int(mTaskList.size()); }
  int getLoaded() const { return mLoadIndex + 1; }
  // The one under way; null after the last.
  std::shared_ptr<AssetLoadTask> getTask() const;
  void taskSuccess();
  void taskFailed() { ++mRetryCount; }
  bool canRetry() const { return mRetryCount < RetryMax; }
  // The one under way is fetched from the host next.
  void upgradeLocation();

  int id = 0;

 private:
  std::vector<std::shared_ptr<AssetLoadTask>> mTaskList;
  int mLoadIndex = 0, mRetryCount = 0;
};

struct PatchAssetItem {
  std::string remotePath, hash;
  kAssetType type = kAssetType::Channel;
  std::string savePath;
};
struct PatchAsset {
  int buildVersion = 0, patchVersion = 0;
  std::vector<PatchAssetItem> mItems;
};
struct PatchFileItem {
  std::string fileName;
  kAssetType type = kAssetType::Channel;
  std::string hash;
  int size = 0;
  kAssetLocation location = kAssetLocation::None;
  std::string hashedPath;
};

}  // namespace game
