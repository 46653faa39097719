/*
 * Serves files out of bundles and replaces those bundles while the app runs. Reads work on an
 * immutable Library that is swapped as a whole under a mutex, so any thread may read; the state of
 * an update belongs to the main thread. An update goes through Check, PrepareUpdate, Download and
 * UseUpdate, in this order: find a newer catalogue, store it as "catalog.next", fetch its missing
 * bundles, then make it the current one. Downloads run on threads of their own, which post their
 * results back to the main thread.
 */
#include "engine/assets/Content.h"

#include <fstream>
#include <future>
#include <mutex>

#include "engine/assets/Fetch.h"
#include "engine/base/Bytes.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

using Work = AssetHandle::Work;
using CatalogPtr = std::shared_ptr<const Catalog>;

constexpr size_t kLongestCatalog = 32 << 20;
constexpr int kTries = 2;

// Guards gDamaged and gLibrary and is held only for a moment, never while a file is read.
// Library::Has takes it through IsDamaged, so it must not be called with the lock held.
std::mutex gMutex;
// Bundles in which a file turned out not to be what the catalogue says. The others are read until it is fetched again.
std::set<Path> gDamaged;

bool IsDamaged(const Path& bundle) {
  std::lock_guard lock(gMutex);
  return gDamaged.count(bundle) != 0;
}

// What is read from now; exchanged as a whole, since other threads read too.
struct Library {
  Content::Places places;
  CatalogPtr shipped, current;

  // Catalogues from the host may have a key of their own; without one, the key of the shipped
  // catalogue holds for both.
  const std::string& HostKey() const { return places.hostKey.empty() ? places.publicKey : places.hostKey; }

  // Its bundles lie in one folder or the other.
  std::optional<Path> Find(const std::string& bundle) const {
    std::error_code error;
    // Downloads come first, so a bundle fetched anew hides a damaged shipped one of the same name.
    for (const Path& folder : {places.downloads, places.shipped})
      if (std::filesystem::is_regular_file(folder / bundle, error)) return folder / bundle;
    return std::nullopt;
  }
  // A damaged bundle counts as missing and is therefore fetched again. The mark belongs to the
  // full path, so the new copy in the downloads folder is not affected by it.
  bool Has(const std::string& bundle) const {
    auto file = Find(bundle);
    return file && !IsDamaged(*file);
  }
};

std::shared_ptr<const Library> gLibrary;

// Callers keep the pointer for as long as they work: an exchange in the meantime does not pull the
// library away from under them.
std::shared_ptr<const Library> TheLibrary() {
  std::lock_guard lock(gMutex);
  return gLibrary;
}

void Exchange(std::shared_ptr<const Library> library) {
  std::lock_guard lock(gMutex);
  gLibrary = std::move(library);
}

// What only the main thread knows.
struct Update {
  std::string host;
  // The text as it was received, signature line included, since the stored file is checked against
  // its signature again at the next Open.
  std::string foundText;
  CatalogPtr found, next;
  struct Job {
    std::shared_ptr<Work> work;
    std::future<void> thread;
  };
  std::vector<Job> jobs;
};
Update gUpdate;

// One download at a time: two of the same bundle would write into each other's file.
std::mutex gDownloading;

CatalogPtr ReadCatalog(const Path& file, const std::string& key) {
  auto text = ReadFile(file);
  return text ? Catalog::Read(*text, key) : nullptr;
}

// A downloaded one counts only while it is newer; otherwise it goes.
CatalogPtr ReadNewer(const Path& file, const std::string& key, const Catalog& than) {
  // An unreadable or wrongly signed file is removed as well, and so is one of the same version: if
  // the app now ships version 12, a downloaded 12 or 11 goes.
  auto catalog = ReadCatalog(file, key);
  if (catalog && catalog->version > than.version) return catalog;
  std::error_code error;
  std::filesystem::remove(file, error);
  return nullptr;
}

std::optional<std::string> ReadPart(const Path& file, const Catalog::File& part) {
  std::ifstream in(file, std::ios::binary);
  std::string bytes(size_t(part.size), '\0');
  // Reads only the file's own range, and gives nothing unless its digest is right.
  if (!in.seekg(part.at) || !in.read(bytes.data(), part.size)) return std::nullopt;
  return ToHex(Sha256(bytes)) == part.sha256 ? std::optional(std::move(bytes)) : std::nullopt;
}

// Downloads that no catalogue names any more.
void Tidy(const Library& library) {
  // Must run after `current` and gUpdate.next have been set, or it would delete bundles that are
  // still wanted. A half-fetched "ui.part" is judged as "ui" and stays while that bundle is named.
  // Files are removed only after the listing, so that the folder does not change under the
  // iterator.
  std::error_code error;
  std::vector<Path> old;
  for (auto& entry : std::filesystem::directory_iterator(library.places.downloads, error)) {
    std::string name = entry.path().filename().string();
    std::string bundle = name.ends_with(".part") ? name.substr(0, name.size() - 5) : name;
    auto isIn = [&](const CatalogPtr& catalog) { return catalog && catalog->bundles.count(bundle); };
    if (!name.starts_with("catalog") && !isIn(library.current) && !isIn(gUpdate.next)) old.push_back(entry);
  }
  for (const Path& file : old) std::filesystem::remove(file, error);
}

bool HasLabel(const Catalog::Bundle& bundle, const std::string& label) {
  return std::ranges::find(bundle.labels, label) != bundle.labels.end();
}

// The bundles of a label that are still to be fetched.
std::vector<std::string> Missing(const Library& library, const Catalog& catalog, const std::string& label) {
  std::vector<std::string> names;
  for (auto& [name, bundle] : catalog.bundles)
    if (HasLabel(bundle, label) && !library.Has(name)) names.push_back(name);
  return names;
}

bool HasEnded(const Update::Job& job) {
  return job.thread.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

// A thread of its own does the work; ended ones go when a new one comes.
AssetHandle Start(std::function<void(const std::shared_ptr<Work>&)> run) {
  auto work = std::make_shared<Work>();
  // Destroying a future from std::async waits for its thread; as only ended ones are erased, the
  // main thread does not stall here.
  std::erase_if(gUpdate.jobs, HasEnded);
  gUpdate.jobs.push_back({work, std::async(std::launch::async, [run = std::move(run), work] { run(work); })});
  return AssetHandle(work);
}

// For worker threads: the Work may be ended only on the main thread.
void Fail(const std::shared_ptr<Work>& work, std::string why) {
  World::Post([work, why = std::move(why)] { work->Fail(why); });
}

// Fetches a bundle; its name is its own only once all of it is there and right.
bool FetchBundle(const std::string& url, const Path& file, const Catalog::Bundle& bundle,
                 const std::function<bool(int64_t bytes)>& goesOn) {
  std::error_code error;
  Path part = file;
  part += ".part";
  for (int i = 0; i < kTries && goesOn(0); ++i) {
    // The part file is kept after a broken transfer.
    if (!FetchRest(url, part, bundle.size, goesOn)) continue;
    auto bytes = ReadFile(part);
    if (bytes && ToHex(Sha256(*bytes)) == bundle.sha256) {
      std::filesystem::rename(part, file, error);
      return !error;
    }
    LogError("Content: ", url, " is not what the catalogue says");
    // Bytes with the wrong digest are of no use to go on from, so the next try starts afresh.
    std::filesystem::remove(part, error);
  }
  return false;
}

}  // namespace

// ---- Reading

bool Content::Open(const Places& places) {
  // Ends the threads of an earlier Open before anything in the folders is touched.
  Close();
  {
    std::lock_guard lock(gMutex);
    gDamaged.clear();
  }
  auto library = std::make_shared<Library>();
  library->places = places;
  library->shipped = library->current = ReadCatalog(places.shipped / "catalog", places.publicKey);
  if (!library->shipped) {
    LogError("Content: there is none in ", places.shipped.string());
    return false;
  }
  if (auto newer = ReadNewer(places.downloads / "catalog", library->HostKey(), *library->shipped))
    library->current = newer;
  // Compared with `current`, which therefore has to be settled first; Tidy then needs both. The
  // exchange comes before Changed, so that listeners already read the new content.
  gUpdate.next = ReadNewer(places.downloads / "catalog.next", library->HostKey(), *library->current);
  Tidy(*library);
  Exchange(library);
  Changed().Fire();
  return true;
}

void Content::Close() {
  // All are told to stop before the next line waits for them; otherwise it would wait for whole
  // downloads. That line also forgets the host, so SetHost has to be called after Open.
  for (auto& job : gUpdate.jobs) job.work->isUnwanted = true;
  gUpdate = {};  // waits for its threads
  Exchange(nullptr);
}

bool Content::IsBusy() { return !std::ranges::all_of(gUpdate.jobs, HasEnded); }

std::optional<std::string> Content::Read(const std::string& address) {
  auto library = TheLibrary();
  if (!library) return std::nullopt;
  // While a newer version is not here yet, the older one serves.
  for (const CatalogPtr& catalog : {library->current, library->shipped}) {
    // The second round has a use even when both catalogues are the same: once a damaged download
    // has been removed, Find comes upon the shipped copy.
    auto file = catalog->files.find(address);
    auto bundle = file == catalog->files.end() ? std::nullopt : library->Find(file->second.bundle);
    if (!bundle) continue;
    if (auto bytes = ReadPart(*bundle, file->second)) return bytes;
    LogError("Content: ", address, " was damaged in ", bundle->string());
    std::error_code error;
    // A damaged download is deleted and so counts as missing. A shipped bundle is only marked, and
    // its other files can still be read.
    if (bundle->parent_path() == library->places.downloads) {
      std::filesystem::remove(*bundle, error);
    } else {
      std::lock_guard lock(gMutex);
      gDamaged.insert(*bundle);
    }
  }
  return std::nullopt;
}

bool Content::Has(const std::string& address) { return !Digest(address).empty(); }

std::string Content::Digest(const std::string& address) {
  auto library = TheLibrary();
  if (!library) return "";
  auto file = library->current->files.find(address);
  return file == library->current->files.end() ? "" : file->second.sha256;
}

// Looking up the bundle with at() cannot throw, since Catalog::Read refuses a file whose bundle is
// not listed.
std::vector<std::string> Content::WithLabel(const std::string& label) {
  std::vector<std::string> addresses;
  if (auto library = TheLibrary())
    for (auto& [address, file] : library->current->files)
      if (HasLabel(library->current->bundles.at(file.bundle), label)) addresses.push_back(address);
  return addresses;
}

std::vector<std::string> Content::Below(const std::string& start) {
  std::vector<std::string> addresses;
  if (auto library = TheLibrary()) {
    auto& files = library->current->files;
    // The map is sorted, so all addresses with this start lie side by side from lower_bound on,
    // and the loop may end at the first other one.
    for (auto at = files.lower_bound(start); at != files.end() && at->first.starts_with(start); ++at)
      addresses.push_back(at->first);
  }
  return addresses;
}

bool Content::IsHere(const std::string& address) {
  auto library = TheLibrary();
  if (!library) return false;
  auto file = library->current->files.find(address);
  return file != library->current->files.end() && library->Has(file->second.bundle);
}

// ---- Updating

void Content::SetHost(const std::string& url) {
  // Slashes at the end are cut, because one is added in front of each file name.
  gUpdate.host = url;
  while (gUpdate.host.ends_with('/')) gUpdate.host.pop_back();
}

bool Content::IsSigned(std::string_view text, std::string_view signature) {
  auto library = TheLibrary();
  return library && Catalog::IsSigned(text, signature, library->HostKey());
}

// The thread only fetches the text; checking it and comparing versions happen on the main thread.
// The handle gives a bool: no newer version is a success with false, and it also drops what an
// earlier check had found.
AssetHandle Content::Check() {
  return Start([url = gUpdate.host + "/catalog"](const std::shared_ptr<Work>& work) {
    auto text = FetchText(url, kLongestCatalog, [&] { return !work->isUnwanted; });
    if (!text) return Fail(work, "no answer from " + url);
    World::Post([work, text = std::move(*text)] {
      auto library = TheLibrary();
      auto found = library ? Catalog::Read(text, library->HostKey()) : nullptr;
      if (!found) return work->Fail("no catalogue");
      bool isNewer = found->version > library->current->version;
      gUpdate.found = isNewer ? found : nullptr;
      gUpdate.foundText = isNewer ? text : "";
      work->Succeed(std::make_shared<const bool>(isNewer));
    });
  });
}

bool Content::PrepareUpdate() {
  auto library = TheLibrary();
  if (!library || !gUpdate.found) return false;
  // Written before anything changes in memory: when this fails, `found` is still there and the
  // call can be repeated.
  if (!WriteFile(library->places.downloads / "catalog.next", gUpdate.foundText)) return false;
  gUpdate.next = std::exchange(gUpdate.found, nullptr);
  Tidy(*library);
  return true;
}

bool Content::HasUpdate() { return gUpdate.next != nullptr; }

static CatalogPtr Wanted(const Library& library) { return gUpdate.next ? gUpdate.next : library.current; }

// Counts missing bundles in full, even when a part of one has already been fetched.
int64_t Content::DownloadSize(const std::string& label) {
  auto library = TheLibrary();
  if (!library) return 0;
  int64_t size = 0;
  for (auto& name : Missing(*library, *Wanted(*library), label))
    size += Wanted(*library)->bundles.at(name).size;
  return size;
}

AssetHandle Content::Download(const std::string& label) {
  auto library = TheLibrary();
  // With nothing to fetch, or nothing open, the handle still succeeds.
  return Fetch(library ? Missing(*library, *Wanted(*library), label) : std::vector<std::string>());
}

AssetHandle Content::DownloadFile(const std::string& address) {
  auto library = TheLibrary();
  std::vector<std::string> bundles;
  if (library && !IsHere(address))
    if (auto file = library->current->files.find(address); file != library->current->files.end())
      bundles.push_back(file->second.bundle);
  return Fetch(bundles);
}

AssetHandle Content::Fetch(const std::vector<std::string>& bundles) {
  // Copied for the thread, which must not look into gUpdate.
  std::map<std::string, Catalog::Bundle> wanted;
  auto library = TheLibrary();
  for (auto& name : bundles)
    for (const CatalogPtr& catalog : {gUpdate.next, library->current})
      if (catalog && catalog->bundles.count(name)) wanted[name] = catalog->bundles.at(name);
  return Start([wanted, library, host = gUpdate.host](const std::shared_ptr<Work>& work) {
    std::lock_guard one(gDownloading);
    // Starting at 1 avoids a division by zero and keeps the share just below 1 until the work is
    // done. With bundles of 100 and 299 bytes, `all` is 400; the first one and 100 bytes of the
    // second make 200 / 400 = 0.5.
    int64_t done = 0, all = 1;
    for (auto& [name, bundle] : wanted) all += bundle.size;
    auto goesOn = [&](int64_t bytes) {
      float share = float(double(done + bytes) / double(all));
      // A second try may count from fewer bytes again; the maximum keeps the progress from running
      // backwards.
      work->fraction = std::max<float>(work->fraction, kFractionBefore + (1 - kFractionBefore) * share);
      return !work->isUnwanted;
    };
    for (auto& [name, bundle] : wanted) {
      // Asked again now that the lock is held, since an earlier download may have brought the same
      // bundle during the wait. When one bundle fails, those fetched before it stay on the disk.
      if (!library->Has(name) &&
          !FetchBundle(host + "/" + name, library->places.downloads / name, bundle, goesOn))
        return Fail(work, name + " could not be fetched");
      done += bundle.size;
    }
    World::Post([work] { work->Succeed(std::make_shared<const bool>(true)); });
  });
}

// Without a prepared update, it tells whether the label is complete for the current catalogue.
// With one, only the bundles of this label must be here; for files of other labels, Read falls
// back on the shipped version until theirs are fetched.
bool Content::UseUpdate(const std::string& label) {
  auto library = TheLibrary();
  if (!library) return false;
  if (!gUpdate.next) return Missing(*library, *library->current, label).empty();
  if (!Missing(*library, *gUpdate.next, label).empty()) return false;
  std::error_code error;
  // The rename decides: if it fails, memory and disk both keep the old catalogue, and the update
  // stays prepared.
  std::filesystem::rename(library->places.downloads / "catalog.next", library->places.downloads / "catalog",
                          error);
  if (error) {
    LogError("Content: the update cannot be kept (", error.message(), ")");
    return false;
  }
  // A changed copy, never the library itself, because other threads may be reading from that one.
  auto updated = std::make_shared<Library>(*library);
  updated->current = std::exchange(gUpdate.next, nullptr);
  Exchange(updated);
  Tidy(*updated);
  Changed().Fire();
  return true;
}

Signal<>& Content::Changed() {
  static Signal<> signal;
  return signal;
}

}  // namespace engine
