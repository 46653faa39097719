/*
 * Brings the game's content up to date when it starts, and fetches the part for the login
 * separately, with progress on the loading screen. startUpdate and CheckUpdate share
 * UpdateCatalog, but only startUpdate goes on through CatalogDone to the download and reports
 * through UpdateEndCallBack; CheckUpdate leaves its answer in needUpdateAssets. A mark in the
 * device's settings is written before the download and removed in UpdateLoadEnd, so a download
 * that broke off is still known at the next start.
 */
#include "client/assets/AddressablesManager.h"

#include "client/assets/ResPathUtility.h"
#include "client/core/LoadingScreen.h"
#include "client/core/Logger.h"
#include "client/core/TimeUtils.h"
#include "client/localisation/LanguageManager.h"
#include "engine/assets/Content.h"
#include "engine/assets/Sprites.h"
#include "engine/base/Bytes.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

constexpr const char *kPreload = "preload", *kLogin = "loginAs";
// Stands in the device's settings from the start of a download until it has succeeded.
constexpr const char* kUnfinished = "needUpdateAssets";
// Public half of the key that signs the content.
constexpr const char* kKeyFile = "build/content.key";
constexpr int kTries = 3;

// The Chinese texts in this code are keys for this lookup.
std::string Translated(const std::string& text) { return LanguageManager::inst()->GetValueByKey(text); }

void ShowProgress(float share, float seconds) {
  // Rounded down, so that 0.999 reads as 99 and the full hundred appears only at the end.
  std::string text = Translated("下载更新...");
  loadingScreen.advance(text + Percent(std::floor(share * 100)), share, seconds);
}

}  // namespace

std::string AddressableConfig::ScriptKey(const std::string& address) {
  return Replace(Replace(address, LuaPath, ""), LuaExt, "");
}

bool OpenGameContent(const std::string& hostKey) {
  // Being static, it registers the listener once however often this is called, and before Open, so
  // that changes made while opening are heard.
  static const ListenerId kPictures = Content::Changed().Add(AddContentAtlases);
  (void)kPictures;
  auto key = ReadFile(kKeyFile);
  return Content::Open({.downloads = GameDataFolder() / "content",
                        .publicKey = FromHex(Trim(key.value_or(""))).value_or(""),
                        .hostKey = FromHex(hostKey).value_or("")});
}

void AddressablesManager::startUpdate(const EndCallback& endcallback) {
  LogInfo("AddressableConfig.addressableRuntimePath = ", AddressableConfig::addressableRuntimePath);
  UpdateEndCallBack = endcallback;
  UpdateCatalog(true);
}

bool AddressablesManager::IsUnfinished() const {
  // Damage shows when a file is read, and without its scripts the game does not begin.
  for (const std::string& script : Content::Below(AddressableConfig::LuaPath)) Content::Read(script);
  // Has to come after the reading above, so that the size includes what was just found damaged.
  return DeviceSettings().Has(kUnfinished) || Content::DownloadSize(kPreload) > 0;
}

void AddressablesManager::CheckUpdate() { UpdateCatalog(false); }

void AddressablesManager::DownLoginAsset() { StartRoutine(this, DownLoginAssetImpl()); }

void AddressablesManager::UpdateCatalog(bool withDownload) {
  needUpdateAssets = false;
  Logger::Debug("初始化addressable");
  Content::SetHost(AddressableConfig::addressableRuntimePath);
  Logger::Debug("初始化完成addressable");
  Content::Check().WhenDone(this, [this, withDownload](const AssetHandle& check) {
    // Without an answer from the host, an update prepared earlier can still be used; CatalogDone
    // looks for one and otherwise reports failure.
    if (!check.Succeeded()) return CatalogDone(withDownload);
    loadingScreen.say(Translated("检查更新文件..."));
    Logger::Debug("检查更新 20");
    if (!*check.Get<bool>()) {
      // What was damaged since is fetched all the same.
      needUpdateAssets = Content::DownloadSize(kPreload) > 0;
      // Past this line the content is complete and current, so success is reported without a
      // download.
      if (needUpdateAssets || !withDownload) return CatalogDone(withDownload);
      loadingScreen.showTitle();
      return UpdateLoadEnd(true, false);
    }
    Logger::Debug("检查更新40");
    needUpdateAssets = Content::PrepareUpdate();
    Logger::Debug("检查更新100");
    if (needUpdateAssets) return CatalogDone(withDownload);
    LogError("下载资源目录失败，一秒后重试");
    // The values are passed as parameters, which the coroutine copies into its frame. Captures
    // would lie in the lambda object, which is gone before the second has passed. The whole check
    // then starts over, with no limit on the number of tries.
    StartRoutine(this, [](AddressablesManager* self, bool download) -> Routine {
      co_await RealSeconds(1);
      self->UpdateCatalog(download);
    }(this, withDownload));
  });
}

void AddressablesManager::CatalogDone(bool withDownload) {
  if (!withDownload) return;
  loadingScreen.showTitle();
  if (!needUpdateAssets && !Content::HasUpdate()) return Failed();
  DeviceSettings().SetInt(kUnfinished, 1);
  // Written out at once, so that the mark survives if the game is closed during the download.
  DeviceSettings().Flush();
  StartRoutine(this, DownAssetImpl());
}

void AddressablesManager::UpdateLoadEnd(bool hasupdate, bool hasDownload) {
  DeviceSettings().Delete(kUnfinished);
  if (UpdateEndCallBack) UpdateEndCallBack(hasupdate, hasDownload);
}

// The device's setting stays, so that the next start tries again.
void AddressablesManager::Failed() {
  if (UpdateEndCallBack) UpdateEndCallBack(false, false);
}

Routine AddressablesManager::DownAssetImpl() {
  co_await Seconds(1);
  Logger::Debug("本地资源——0");
  Logger::Debug("更新：需要更新缓存资源资源,大小= ", Content::DownloadSize(kPreload));
  if (Content::DownloadSize(kPreload) > 0) loadingScreen.advance(Translated("下载更新..."), 0, 0);
  // Up to three rounds. The size is asked for again in each, so a repeat counts only what is still
  // missing.
  for (int i = 0; i < kTries && Content::DownloadSize(kPreload) > 0; ++i) {
    int64_t size = Content::DownloadSize(kPreload);
    AssetHandle download = Content::Download(kPreload);
    while (!download.IsDone()) {
      co_await NextFrame();
      // Takes off the part of the fraction that lies before the transfer and stretches the rest by
      // four: 0.1 above kFractionBefore shows as 0.4. Until then the maximum holds it at 0.
      float share = std::max(0.0f, (download.Fraction() - Content::kFractionBefore) * 4);
      Logger::Debug("已经下载：", int64_t(double(share) * double(size)), "/", size);
      // The download may have ended during the frame just awaited; the last step is then left to
      // the line after the loop, which shows it only on success.
      if (!download.IsDone()) ShowProgress(share, 0.02f);
    }
    if (download.Succeeded()) ShowProgress(1, 0.2f);
    co_await Seconds(download.Succeeded() ? 0.2f : 1);
  }
  co_await Seconds(0.2f);
  // This decides the outcome, not the last download, so it also covers the case that nothing had
  // to be fetched.
  if (Content::UseUpdate(kPreload)) {
    UpdateLoadEnd(true, true);
  } else {
    LogError("The update could not be fetched; the next start goes on with it");
    Failed();
  }
}

Routine AddressablesManager::DownLoginAssetImpl() {
  co_await Seconds(1);
  Logger::Debug("更新：需要更新登录缓存资源 资源大小= ", Content::DownloadSize(kLogin));
  if (int64_t size = Content::DownloadSize(kLogin)) {
    AssetHandle download = Content::Download(kLogin);
    while (!download.IsDone()) {
      co_await NextFrame();
      // Moves the bar from 0.8 to 1: a fraction of 0 gives 0.8, one of 0.5 gives 0.9. The amount
      // in the log is scaled the same way.
      float share = (download.Fraction() * 0.1f + 0.4f) * 2;
      Logger::Debug("登录已经下载：", int64_t(double(share) * double(size)), "/", size);
      ShowProgress(share, 0.02f);
    }
  }
  ShowProgress(1, 0.2f);
  Content::UseUpdate(kPreload);  // unless it brings more than these looks
  loadingScreen.showTitle();
}

}  // namespace game
