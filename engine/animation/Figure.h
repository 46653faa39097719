#pragma once
#include "engine/animation/FigureData.h"
#include "engine/base/Signal.h"
#include "engine/graphics/Material.h"
#include "engine/render/Renderer.h"

namespace engine {

// One movement that a figure goes through.
struct FigureTrack {
  std::string motion;
  bool loop = true;
  float speed = 1;
  // Seconds gone, all rounds together.
  float time = 0;
  float length = 0;
  // At the end of every round.
  Signal<> completed;

  bool IsOver() const { return !loop && time >= length; }
};

// A person or an animal made of pictures on bones. In the world it is measured in world units; on a node with
// a rectangle it is a widget that stands on the node's pivot, in the order of its canvas.
class Figure : public Renderer {
 public:
  // Relative to the parent bone.
  struct Bone {
    Vec2 at, scale{1, 1};
    float turn = 0;
  };
  // Without a sprite it is empty.
  struct Slot : Attachment {
    Color color;
  };

  // Puts it in the pose that is drawn, with the pictures of the data.
  void SetData(std::shared_ptr<const FigureData> data);
  const std::shared_ptr<const FigureData>& Data() const { return data_; }
  // The data of a file in data/figures/.
  void SetFigure(const std::string& name);
  void Reset();

  // Null when there is none of this name.
  Slot* FindSlot(std::string_view name);
  // The bone that carries a slot.
  Bone* BoneOf(std::string_view slot);

  // Null when there is no such movement. Those on several tracks add up.
  std::shared_ptr<FigureTrack> Play(const std::string& motion, bool loop = true, int track = 0);
  std::shared_ptr<FigureTrack> Track(int track = 0) const;
  void Stop(int track = 0);
  // In seconds at speed 1; 0 when there is none.
  float Length(const std::string& motion) const;
  std::vector<std::string> Motions() const;

  float speed = 1;
  // Seconds in which one movement goes over into the next.
  float mix = 0.15f;
  bool mirrored = false;
  // Null for the usual way to draw.
  std::shared_ptr<Material> material;
  // Events of the movements, by name.
  Signal<std::string> event;

  void Update() override;
  void Draw(const DrawContext& context, const Brush& brush) override;
  DrawPlace Place() const override;
  void OnCopied(const std::function<Object*(Object*)>& map) override;

 private:
  struct Pose {
    float parts[FigureData::kParts];
  };

  void Step(FigureTrack& track, float seconds);
  void MakePose();
  void Add(const FigureData::Motion& motion, float time, bool loop);

  std::shared_ptr<const FigureData> data_;
  std::vector<Bone> bones_;
  std::vector<Slot> slots_;
  std::vector<std::shared_ptr<FigureTrack>> tracks_;
  std::vector<Pose> pose_, held_;
  std::vector<float> alphas_;
  std::vector<const Sprite*> pictures_;
  const std::vector<uint16_t>* order_ = nullptr;
  float mixLeft_ = 0, life_ = 0;
};

}  // namespace engine
