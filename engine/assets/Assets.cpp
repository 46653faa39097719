/*
 * Turns an address and a C++ type into a loaded object behind an AssetHandle. Load looks up how
 * the type is made, lets Need bring the file to the device, and only then calls the maker;
 * Instantiate takes the same path for layouts, and LoadAll bundles many single loads into one
 * handle. The makers run in callbacks on the main thread, and each callback first checks whether
 * its handle was released meanwhile.
 */
#include "engine/assets/Assets.h"

#include <typeindex>

#include "engine/animation/Animator.h"
#include "engine/animation/DataFile.h"
#include "engine/animation/FigureData.h"
#include "engine/assets/Content.h"
#include "engine/scene/World.h"
#include "engine/sound/Audio.h"
#include "engine/ui/LayoutFile.h"

namespace engine {
namespace {

using Work = AssetHandle::Work;

// How one type of asset is made from its file.
struct AssetKind {
  const char *folder = "", *ending = "";
  std::function<std::shared_ptr<const void>(const std::string& address, const std::string& file)> make;
};

std::shared_ptr<const void> MakeText(const std::string&, const std::string& file) {
  auto text = Content::Read(file);
  return text ? std::make_shared<const std::string>(std::move(*text)) : nullptr;
}

std::shared_ptr<const void> MakeClip(const std::string& address, const std::string& file) {
  auto bytes = Content::Read(file);
  return bytes ? AudioClip::Read(std::move(*bytes), address) : nullptr;
}

const AssetKind* FindAssetKind(const std::type_info& type) {
  using Text = const std::string&;
  // The file is folder + address + ending: the AudioClip "shop" is "sounds/shop.ogg". The map is
  // static and never changes, so the pointer handed out stays good for callbacks in later frames.
  static const std::map<std::type_index, AssetKind> kinds = {
      {typeid(std::string), {"", "", MakeText}},
      {typeid(AudioClip), {"sounds/", ".ogg", MakeClip}},
      {typeid(AnimatorData),
       {"animators/", ".json", [](Text name, Text) { return LoadData<AnimatorData>("animators", name); }}},
      {typeid(FigureData), {"figures/", ".json", [](Text name, Text) { return FigureData::Load(name); }}},
      {typeid(Sprite), {"", "", [](Text name, Text) { return FindSprite(name); }}},
      {typeid(SpriteAtlas),
       {"", "",
        [](Text name, Text) { return HasAtlas(name) ? std::make_shared<SpriteAtlas>(name) : nullptr; }}},
  };
  auto found = kinds.find(type);
  return found == kinds.end() ? nullptr : &found->second;
}

// Calls back in a later frame, when all that can be done has been done to have the file here.
void Need(const std::string& file, std::function<void()> then) {
  // A file that the catalogue does not list goes straight on too: sprites and atlases are asked
  // for by name, and for anything else it is the maker that finds nothing and lets the load fail.
  if (!Content::Has(file) || Content::IsHere(file)) return World::Post(std::move(then));
  // Goes on after a failed download as well, since Content::Read may still have an older version
  // to serve.
  Content::DownloadFile(file).WhenDone([then = std::move(then)](const AssetHandle&) { then(); });
}

}  // namespace

AssetHandle Assets::Load(const std::type_info& type, const std::string& address) {
  auto work = std::make_shared<Work>();
  const AssetKind* kind = FindAssetKind(type);
  if (!kind) {
    World::Post([work] { work->Fail("such things are not loaded by address"); });
    return AssetHandle(work);
  }
  std::string file = kind->folder + address + kind->ending;
  // Keeping a reference to `type` is fine here: what typeid yields lives until the program ends.
  Need(file, [work, kind, address, file, &type] {
    if (work->isReleased) return;
    auto made = kind->make(address, file);
    made ? work->Succeed(type, made) : work->Fail("there is no " + file);
  });
  return AssetHandle(work);
}

AssetHandle Assets::LoadAll(const std::type_info& type, const std::vector<std::string>& addresses,
                            std::function<void(const std::string&, const AssetHandle&)> each) {
  auto work = std::make_shared<Work>();
  auto all = std::make_shared<std::vector<AssetHandle>>();
  auto left = std::make_shared<size_t>(addresses.size());
  for (const std::string& address : addresses) {
    AssetHandle one = Load(type, address);
    all->push_back(one);
    // Failed loads count as ended too: with 4 addresses, the first answer sets the fraction to (4
    // - 3) / 4 = 0.25. The common handle succeeds even when single ones failed, so callers have to
    // look at each. Releasing it stops these calls, not the single loads.
    one.WhenDone([=, count = addresses.size()](const AssetHandle& ended) {
      if (work->isReleased) return;
      if (ended.Succeeded()) Guarded(address, [&] { each(address, ended); });
      work->fraction = float(count - --*left) / float(count);
      if (*left == 0) work->Succeed<std::vector<AssetHandle>>(all);
    });
  }
  // With no single load there is no callback that could end the work.
  if (addresses.empty()) World::Post([work, all] { work->Succeed<std::vector<AssetHandle>>(all); });
  return AssetHandle(work);
}

AssetHandle Assets::Instantiate(const std::string& address, Node* parent) {
  auto work = std::make_shared<Work>();
  Need(LayoutPath(address), [work, address, parent = Ref<Node>(parent)] {
    if (work->isReleased) return;
    // Tells a parent that was destroyed during the download from one that was never given; the
    // latter is allowed.
    if (parent.WasSet() && !parent) return work->Fail("the parent is gone");
    Node* node = HasLayout(address) ? BuildLayout(address, parent) : nullptr;
    node ? work->Succeed(std::make_shared<const Ref<Node>>(node))
         : work->Fail("there is no layout " + address);
  });
  return AssetHandle(work);
}

}  // namespace engine
