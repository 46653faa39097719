/*
 * Makes the data that figures are drawn from out of their files. Names become indices, places in
 * the drawing become places relative to the parent bone, and keys become smooth curves. Bones come
 * first, then slots, then movements, because each looks up what was made before it. A figure's own
 * movements are added ahead of those borrowed from another file and win over them by name. Results
 * are kept by name, and a file that cannot be loaded is remembered as null.
 */
#include "engine/animation/FigureData.h"

#include "engine/animation/DataFile.h"
#include "engine/base/Log.h"

#include <numeric>

namespace engine {
namespace {

// Slopes that make a smooth way through the points without going beyond them.
Curve Smooth(const FigureKeys& points, float length, float factor) {
  Curve curve{points};
  auto& keys = curve.keys;
  if (keys.empty()) return curve;
  std::ranges::stable_sort(keys, {}, &Curve::Key::time);
  for (Curve::Key& key : keys) key.value *= factor;
  // Without a key at 0 the movement is taken as a round, and a key from each neighbouring round is
  // added. With length 1, keys at 0.2 and 0.8 become -0.2, 0.2, 0.8 and 1.2, so the curve covers
  // the whole length.
  bool isRound = keys.front().time > 0;
  if (isRound) {
    Curve::Key first = keys.front(), last = keys.back();
    first.time += length;
    last.time -= length;
    keys.push_back(first);
    keys.insert(keys.begin(), last);
  }
  auto slope = [](const Curve::Key& a, const Curve::Key& b) {
    // Two keys at the same time make a jump; slope 0 avoids a division by zero.
    return b.time > a.time ? (b.value - a.value) / (b.time - a.time) : 0;
  };
  size_t last = keys.size() - 1;
  for (size_t i = 0; i <= last; ++i) {
    // A movement that ends where it began goes through its end without a halt.
    bool closed = keys[0].value == keys[last].value && last > 0;
    float before = i > 0 ? slope(keys[i - 1], keys[i]) : closed ? slope(keys[last - 1], keys[last]) : 0;
    float after = i < last ? slope(keys[i], keys[i + 1]) : closed ? slope(keys[0], keys[1]) : 0;
    // Where the direction changes the curve lies flat, so a peak stays at its key. Otherwise the
    // harmonic mean leans to the gentler side: slopes 1 and 3 give 1.5.
    float steep = before * after <= 0 ? 0 : 2 * before * after / (before + after);
    keys[i].slopeIn = keys[i].slopeOut = steep;
  }
  return curve;
}

class Maker {
 public:
  Maker(FigureData& data, const std::string& name) : data_(data), name_(name) {}

  void AddMotion(const std::string& name, const FigureMotion& from, bool mirrored) {
    if (data_.motions.count(name)) return;
    FigureData::Motion& motion = data_.motions[name];
    motion.length = from.length;
    motion.events = from.events;
    // Mirroring turns round sideways places and turns; heights and scales stay as they are.
    float side = mirrored ? -1 : 1;
    for (auto& [boneName, bone] : from.bones) {
      int index = data_.FindBone(boneName);
      // Passed over without a word in the log, so a figure can borrow movements made for one with
      // more bones.
      if (index < 0) continue;
      auto add = [&](FigureData::Part part, const FigureKeys& keys, float factor) {
        if (!keys.empty()) motion.bones.push_back({uint16_t(index), part, Smooth(keys, from.length, factor)});
      };
      add(FigureData::kTurn, bone.turn, side);
      add(FigureData::kX, bone.x, side);
      add(FigureData::kY, bone.y, 1);
      add(FigureData::kScaleX, bone.scaleX, 1);
      add(FigureData::kScaleY, bone.scaleY, 1);
    }
    for (auto& [slotName, slot] : from.slots) AddSlot(motion, name, slotName, slot, from.length);
    AddOrders(motion, from);
  }

 private:
  void AddSlot(FigureData::Motion& motion, const std::string& motionName, const std::string& slotName,
               const FigureMotion::Slot& from, float length) {
    int index = data_.FindSlot(slotName);
    if (index < 0) return;
    if (!from.alpha.empty()) motion.alphas.push_back({uint16_t(index), Smooth(from.alpha, length, 1)});
    FigureData::Motion::PictureTrack track{uint16_t(index), {}};
    for (auto& [time, picture] : from.picture) {
      auto& pictures = data_.slots[index].pictures;
      auto found = pictures.find(picture);
      if (!picture.empty() && found == pictures.end())
        LogError("figures/", name_, ".json: ", motionName, ": slot ", slotName, " has no picture ", picture);
      // A null picture is kept as a key: from its time on, this movement no longer replaces the
      // slot's picture.
      track.keys.push_back({time, found == pictures.end() ? nullptr : found->second});
    }
    if (!track.keys.empty()) motion.pictures.push_back(std::move(track));
  }

  void AddOrders(FigureData::Motion& motion, const FigureMotion& from) {
    std::vector<uint16_t> order(data_.slots.size());
    std::iota(order.begin(), order.end(), 0);
    const std::vector<uint16_t> own = order;
    for (auto& [time, slotName, behindName] : from.order) {
      int slot = data_.FindSlot(slotName), behind = data_.FindSlot(behindName);
      if (slot < 0) continue;
      // Changes build on each other, and every key stores the whole order reached so far. Of slots
      // 0 to 3, putting 3 behind 1 gives 0, 3, 1, 2; a later key for 3 that names no slot brings
      // back 0, 1, 2, 3.
      std::erase(order, slot);
      // Its own place is that before the next slot that still stands behind it.
      auto place = behind >= 0 ? std::ranges::find(order, behind)
                               : std::ranges::find_if(order, [&](uint16_t other) { return other > slot; });
      order.insert(place, uint16_t(slot));
      motion.orders.push_back({time, order});
    }
  }

  FigureData& data_;
  const std::string& name_;
};

template <class List>
int IndexOf(const List& list, std::string_view name) {
  // Of several entries with the same name the first is found.
  for (size_t i = 0; i < list.size(); ++i)
    if (list[i].name == name) return int(i);
  return -1;
}

}  // namespace

int FigureData::FindSlot(std::string_view name) const { return IndexOf(slots, name); }
int FigureData::FindBone(std::string_view name) const { return IndexOf(bones, name); }

std::shared_ptr<const FigureData> FigureData::Make(const FigureFile& file, const std::string& name) {
  auto data = std::make_shared<FigureData>();
  data->pixelsPerUnit = std::max(file.pixelsPerUnit, 1e-3f);
  for (const FigureFile::Bone& bone : file.bones) {
    int parent = IndexOf(file.bones, bone.parent);
    // The index counts in the file, so one not below the number of bones made so far means a
    // parent that comes later, or the bone itself. Such a bone is logged and stands without a
    // parent.
    if (parent >= int(data->bones.size()) || (parent < 0 && !bone.parent.empty())) {
      LogError("figures/", name, ".json: bone ", bone.name, ": no parent ", bone.parent, " before it");
      parent = -1;
    }
    // The file gives places in the whole drawing: a bone at 15, 50 under a parent at 10, 20 is
    // stored as 5, 30.
    data->bones.push_back({bone.name, parent, parent < 0 ? bone.at : bone.at - file.bones[parent].at});
  }
  // Slots without a known bone hang on bone 0, so there has to be one.
  if (data->bones.empty()) data->bones.push_back({"root", -1, {}});
  for (const FigureFile::Slot& slot : file.slots) {
    int bone = data->FindBone(slot.bone);
    if (bone < 0 && !slot.bone.empty())
      LogError("figures/", name, ".json: slot ", slot.name, ": there is no bone ", slot.bone);
    data->slots.push_back(slot);
    data->slotBones.push_back(uint16_t(std::max(bone, 0)));
  }
  Maker maker(*data, name);
  for (auto& [motionName, motion] : file.motions) maker.AddMotion(motionName, motion, false);
  if (!file.use.empty())
    if (auto used = LoadData<FigureFile>("figures", file.use))
      for (auto& [motionName, motion] : used->motions) maker.AddMotion(motionName, motion, file.mirrored);
  // Looked up after the borrowed movements are in, so it may be one of them. The pointer leads
  // into this object's own movements.
  if (auto always = data->motions.find(file.always); always != data->motions.end()) {
    data->always = &always->second;
  }
  return data;
}

std::shared_ptr<const FigureData> FigureData::Load(const std::string& name) {
  static MadeFromContent<FigureData> figures;
  auto [found, isNew] = figures.known.try_emplace(name);
  if (isNew)
    if (auto file = LoadData<FigureFile>("figures", name)) found->second = Make(*file, name);
  return found->second;
}

}  // namespace engine
