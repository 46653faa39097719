/*
 * Plays movements on a figure's bones and draws its pictures as textured quads. Update moves the
 * tracks' clocks and fires their events; the pose itself is made in Draw, from the sum of the
 * tracks, the movement that always runs and a rest of the pose held before the last change. Bones
 * are then placed from parent to child, and the slots follow their bones in drawing order. Tracks
 * know their movement by name only and look it up in the present data, so they must not outlive
 * it.
 */
#include "engine/animation/Figure.h"

#include "engine/base/Clock.h"

namespace engine {

// Lengths of the drawing in one unit of a window, for figures that are widgets.
static constexpr float kWindowUnits = 100;

void Figure::SetFigure(const std::string& name) { SetData(FigureData::Load(name)); }

void Figure::SetData(std::shared_ptr<const FigureData> data) {
  // Step and MakePose look up a track's movement without asking whether it exists, so tracks of
  // other data have to go. With the same data they run on.
  if (data != data_) tracks_.clear();
  data_ = std::move(data);
  Reset();
}

void Figure::Reset() {
  bones_.clear();
  slots_.clear();
  // Without a pose the next Play has nothing to mix from and starts at once.
  pose_.clear();
  mixLeft_ = 0;
  if (!data_) return;
  for (const FigureData::Bone& bone : data_->bones) bones_.push_back({bone.at});
  for (const FigureFile::Slot& slot : data_->slots) slots_.push_back({slot, slot.color});
}

Figure::Slot* Figure::FindSlot(std::string_view name) {
  int index = data_ ? data_->FindSlot(name) : -1;
  return index < 0 ? nullptr : &slots_[index];
}

Figure::Bone* Figure::BoneOf(std::string_view slot) {
  int index = data_ ? data_->FindSlot(slot) : -1;
  return index < 0 ? nullptr : &bones_[data_->slotBones[index]];
}

std::shared_ptr<FigureTrack> Figure::Play(const std::string& motion, bool loop, int track) {
  auto found = data_ ? data_->motions.find(motion) : decltype(data_->motions.find(motion)){};
  if (!data_ || found == data_->motions.end()) return nullptr;
  if (track >= int(tracks_.size())) tracks_.resize(track + 1);
  // The pose last drawn, itself perhaps half mixed, is where the new movement starts from; so a
  // change in the middle of another makes no jump.
  held_ = pose_;
  mixLeft_ = held_.empty() ? 0 : mix;
  auto made = std::make_shared<FigureTrack>();
  made->motion = motion;
  made->loop = loop;
  made->length = found->second.length;
  return tracks_[track] = made;
}

std::shared_ptr<FigureTrack> Figure::Track(int track) const {
  return track < int(tracks_.size()) ? tracks_[track] : nullptr;
}

void Figure::Stop(int track) {
  if (!Track(track)) return;
  held_ = pose_;
  mixLeft_ = mix;
  tracks_[track] = nullptr;
}

float Figure::Length(const std::string& motion) const {
  auto found = data_ ? data_->motions.find(motion) : decltype(data_->motions.find(motion)){};
  return data_ && found != data_->motions.end() ? found->second.length : 0;
}

std::vector<std::string> Figure::Motions() const {
  std::vector<std::string> names;
  if (data_)
    for (auto& [name, motion] : data_->motions) names.push_back(name);
  return names;
}

void Figure::OnCopied(const std::function<Object*(Object*)>&) {
  for (auto& track : tracks_) {
    if (!track) continue;
    // The copied list still points to the tracks of the original, and with both figures updating
    // them their time would run twice as fast. Listeners stay with the original.
    track = std::make_shared<FigureTrack>(*track);
    track->completed.Clear();
  }
}

void Figure::Update() {
  float seconds = Clock::Delta() * speed;
  life_ += Clock::Delta();
  mixLeft_ = std::max(mixLeft_ - Clock::Delta(), 0.0f);
  // Listeners may call Play or Stop meanwhile. The index survives a resized list, and the pointer
  // held here keeps the track alive through its step.
  for (size_t i = 0; i < tracks_.size(); ++i)
    if (auto track = tracks_[i]) Step(*track, seconds * track->speed);
}

void Figure::Step(FigureTrack& track, float seconds) {
  if (track.IsOver() || !data_) return;
  float from = track.time, to = track.time += seconds, length = std::max(track.length, 1e-3f);
  // Events are laid into the round that the step began in. In a loop of length 1, a step from 0.9
  // to 1.2 moves an event at 0.1 to 1.1 and fires it; the round ends at 1, so completed fires too.
  float round = std::floor(from / length), end = (round + 1) * length;
  auto keep = data_;
  for (const CallKey& key : keep->motions.find(track.motion)->second.events) {
    float time = round * length + key.time;
    if (track.loop && time <= from) time += length;
    if (time > from && time <= to) event.Fire(key.operation);
  }
  if (to >= end) track.completed.Fire();
}

void Figure::Add(const FigureData::Motion& motion, float time, bool loop) {
  time = loop && motion.length > 0 ? std::fmod(time, motion.length) : std::min(time, motion.length);
  for (const auto& [bone, part, curve] : motion.bones) {
    float& value = pose_[bone].parts[part];
    // Turn and place of several tracks add up, starting from 0; scales multiply, starting from 1.
    part < FigureData::kScaleX ? value += curve.At(time) : value *= curve.At(time);
  }
  for (const auto& [slot, curve] : motion.alphas) {
    float value = std::clamp(curve.At(time), 0.0f, 1.0f);
    // A hidden slot starts at 0, where a product would stay, so the strongest track wins. Two
    // tracks at 0.5 give 0.5 there, but 0.25 on a slot that is normally seen.
    alphas_[slot] = data_->slots[slot].hidden ? std::max(alphas_[slot], value) : alphas_[slot] * value;
  }
  for (const auto& [slot, keys] : motion.pictures) {
    const Sprite* now = nullptr;
    // The last key that has been reached counts, which relies on keys in order of time. A key
    // without a picture changes nothing.
    for (const auto& [from, picture] : keys)
      if (from <= time) now = picture.get();
    if (now) pictures_[slot] = now;
  }
  for (const auto& [from, order] : motion.orders)
    if (from <= time) order_ = &order;
}

void Figure::MakePose() {
  pose_.assign(bones_.size(), {{0, 0, 0, 1, 1}});
  alphas_.resize(slots_.size());
  for (size_t i = 0; i < slots_.size(); ++i) alphas_[i] = data_->slots[i].hidden ? 0 : 1;
  pictures_.assign(slots_.size(), nullptr);
  order_ = nullptr;
  for (auto& track : tracks_)
    if (track) Add(data_->motions.find(track->motion)->second, track->time, track->loop);
  // Each figure in its own time.
  if (data_->always) Add(*data_->always, life_ + float(GetNode()->Id() * 7 % 31) * 0.37f, true);
  if (mixLeft_ <= 0 || held_.size() != pose_.size()) return;
  // The share of the old pose: with 0.05 left of a mix of 0.15 it is a third. Only bones are
  // mixed; alphas, pictures and order change at once.
  float share = mixLeft_ / mix;
  for (size_t i = 0; i < pose_.size(); ++i)
    for (int part = 0; part < FigureData::kParts; ++part)
      pose_[i].parts[part] = Lerp(pose_[i].parts[part], held_[i].parts[part], share);
}

DrawPlace Figure::Place() const {
  const ScopeState& scope = Scope::Of(GetNode());
  DrawPlace place = Renderer::Place();
  // A widget takes its layer and order from its canvas instead of its own settings, so it sorts
  // with the rest of the window.
  if (GetNode()->GetBox() && scope.hasCanvas) place.layer = scope.layer, place.order = scope.order;
  return place;
}

namespace {

// A place in the plane: two axes and an origin.
struct Frame {
  Vec2 x{1, 0}, y{0, 1}, origin;

  static Frame From(Vec2 at, float turn, Vec2 scale) {
    float cosine = 1, sine = 0;
    if (turn != 0) cosine = std::cos(Radians(turn)), sine = std::sin(Radians(turn));
    return {Vec2{cosine, sine} * scale.x, Vec2{-sine, cosine} * scale.y, at};
  }
  Vec2 Direction(Vec2 d) const { return x * d.x + y * d.y; }
  Vec2 Point(Vec2 p) const { return Direction(p) + origin; }
  // The right frame is applied first, so a parent stands on the left and its child on the right.
  Frame operator*(const Frame& o) const { return {Direction(o.x), Direction(o.y), Point(o.origin)}; }
};

void Fill(Vertex* corner, const Frame& frame, const Sprite& sprite, uint32_t color, const Look& look) {
  // The pivot is a share of the size and lies on the frame's origin: with 0.5 and a width of 80, x
  // runs from -40 to 40.
  Vec2 min = -sprite.pivot * sprite.size, max = min + sprite.size;
  auto put = [&](float x, float y, float u, float v) {
    Vec2 at = frame.Point({x, y});
    *corner++ = {at.x, at.y, u, v, color, look};
  };
  put(min.x, min.y, sprite.u0, sprite.v1);
  put(max.x, min.y, sprite.u1, sprite.v1);
  put(max.x, max.y, sprite.u1, sprite.v0);
  put(min.x, max.y, sprite.u0, sprite.v0);
}

}  // namespace

void Figure::Draw(const DrawContext& context, const Brush& brush) {
  if (!data_) return;
  MakePose();
  Affine toScreen = context.toScreen * GetNode()->ToWorld();
  float unit = (GetNode()->GetBox() ? kWindowUnits : 1) / data_->pixelsPerUnit;
  // Only the first axis is turned round, which mirrors the whole figure about its origin, bones
  // and pictures alike.
  Frame drawing{toScreen.ax.xy() * (mirrored ? -unit : unit), toScreen.ay.xy() * unit, toScreen.origin.xy()};

  // Kept between calls to spare allocations and shared by all figures, so figures must be drawn
  // one after the other.
  static std::vector<Frame> frames;
  frames.resize(bones_.size());
  for (size_t i = 0; i < bones_.size(); ++i) {
    const Bone& bone = bones_[i];
    const float* part = pose_[i].parts;
    int parent = data_->bones[i].parent;
    // The parent's frame is ready because FigureData::Make lets no bone refer to a later one.
    frames[i] = (parent < 0 ? drawing : frames[parent]) *
                Frame::From(bone.at + Vec2{part[FigureData::kX], part[FigureData::kY]},
                            bone.turn + part[FigureData::kTurn],
                            bone.scale * Vec2{part[FigureData::kScaleX], part[FigureData::kScaleY]});
  }

  struct Picture {
    const Slot* slot;
    const Sprite* sprite;
    size_t index;
  };
  static std::vector<Picture> pictures;
  pictures.clear();
  for (size_t i = 0; i < slots_.size(); ++i) {
    // An order lists slots from back to front, so index names the slot while i is only its turn.
    size_t index = order_ ? (*order_)[i] : i;
    const Sprite* sprite = pictures_[index] ? pictures_[index] : slots_[index].sprite.get();
    if (sprite && alphas_[index] * slots_[index].color.a > 0)
      pictures.push_back({&slots_[index], sprite, index});
  }
  // Only neighbours with the same texture share a batch, since pictures may not change places:
  // textures A, A, B, A make three.
  for (size_t first = 0, next = 0; first < pictures.size(); first = next) {
    const auto& texture = pictures[first].sprite->texture;
    while (next < pictures.size() && pictures[next].sprite->texture == texture) ++next;
    Vertex* corner = context.list.Add(brush.place, texture, int(next - first), material);
    for (size_t i = first; i < next; ++i, corner += 4) {
      const auto& [slot, sprite, index] = pictures[i];
      Color color = brush.color * slot->color * slot->tint;
      color.a *= alphas_[index];
      const Frame& bone = frames[data_->slotBones[index]];
      bool isMoved = slot->turn != 0 || !(slot->at == Vec2{}) || !(slot->scale == Vec2{1, 1});
      Fill(corner, isMoved ? bone * Frame::From(slot->at, slot->turn, slot->scale) : bone, *sprite,
           PackColor(color), brush.look);
    }
  }
}

}  // namespace engine
