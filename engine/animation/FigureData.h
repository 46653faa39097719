#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Clip.h"
#include "engine/reflect/Type.h"

namespace engine {

// A picture in a slot of a figure: its pivot lies on the slot's bone, unless it is moved, turned or scaled.
struct Attachment {
  std::shared_ptr<const Sprite> sprite;
  Vec2 at;
  float turn = 0;
  Vec2 scale{1, 1};
  Color tint;  // its own, besides that of the slot
};

// A smooth curve through points [time, value]. One that has no point at time 0 runs round: its last point
// leads to its first.
using FigureKeys = std::vector<Curve::Key>;

// A movement of a figure, as data. What it does not name stands as it is drawn.
struct FigureMotion {
  struct Bone {
    FigureKeys turn, x, y, scaleX, scaleY;
  };
  struct Slot {
    FigureKeys alpha;
    std::vector<CallKey> picture;  // [time, name of one of the slot's pictures]; "" is its own
  };
  struct Order {
    float time = 0;
    std::string slot, behind;  // from now on right behind another slot; "" is its own place
  };
  float length = 1;
  std::map<std::string, Bone> bones;
  std::map<std::string, Slot> slots;
  std::vector<Order> order;
  std::vector<CallKey> events;
};

// A file of data/figures/.
struct FigureFile {
  struct Bone {
    std::string name, parent;
    Vec2 at;  // in the drawing, whose (0, 0) lies between the feet
  };
  struct Slot : Attachment {
    std::string name, bone;
    Color color;
    bool hidden = false;  // until a movement shows it
    std::map<std::string, std::shared_ptr<const Sprite>> pictures;
  };
  // Length of the drawing that makes one unit of the world at scale 1.
  float pixelsPerUnit = 18;
  std::vector<Bone> bones;  // parents first
  std::vector<Slot> slots;  // from the back to the front
  std::map<std::string, FigureMotion> motions;
  // Further movements from another file, turned to the other side when `mirrored`.
  std::string use;
  bool mirrored = false;
  // A movement that always goes on beside the others: blinking.
  std::string always;
};

// What figures that look alike share: bones, slots and movements, ready for use.
struct FigureData {
  struct Bone {
    std::string name;
    int parent = -1;
    Vec2 at;  // from the parent
  };
  enum Part : uint8_t { kTurn, kX, kY, kScaleX, kScaleY, kParts };
  struct Motion {
    struct BoneTrack {
      uint16_t bone;
      Part part;
      Curve curve;
    };
    struct AlphaTrack {
      uint16_t slot;
      Curve curve;
    };
    struct PictureTrack {
      uint16_t slot;
      std::vector<std::pair<float, std::shared_ptr<const Sprite>>> keys;  // null: its own
    };
    float length = 0;
    std::vector<BoneTrack> bones;
    std::vector<AlphaTrack> alphas;
    std::vector<PictureTrack> pictures;
    std::vector<std::pair<float, std::vector<uint16_t>>> orders;
    std::vector<CallKey> events;
  };

  // By the name of a file in data/figures/, read once. Null when there is none.
  static std::shared_ptr<const FigureData> Load(const std::string& name);
  static std::shared_ptr<const FigureData> Make(const FigureFile& file, const std::string& name);

  // -1 when there is none.
  int FindSlot(std::string_view name) const;
  int FindBone(std::string_view name) const;

  float pixelsPerUnit = 18;
  std::vector<Bone> bones;
  std::vector<FigureFile::Slot> slots;
  std::vector<uint16_t> slotBones;
  std::map<std::string, Motion, std::less<>> motions;
  const Motion* always = nullptr;
};

}  // namespace engine
