#include "client/ui/Onlooker.h"

#include "client/config/GameFacts.h"
#include "client/core/GameTimer.h"

namespace game {
namespace {

// Of the panel's upper left corner, upright; lying, his feet stand behind the left edge, and he leans out.
constexpr Vec2 kOver{190, -205}, kBeside{46, -560};
constexpr float kLean = 14, kHidden = 240;
constexpr float kAside = 60;  // the window's name makes room for him
constexpr Vec2 kWordsOver{96, 274}, kWordsBeside{-170, 400};

constexpr float kLeastRoom = 360;
// Nobody wants to be talked to whenever he opens the window.
constexpr double kQuietSeconds = 150;
struct Memory {
  size_t nextLine = 0;
  double quietUntil = 0;
};
std::map<int, Memory> gMemories;  // by model

}  // namespace

void Onlooker::OnEnable() {
  Node* window = GetNode()->Parent();
  panel_ = window ? window->Find("panel") : nullptr;
  if (!panel_ || !CharacterModelConfigManager::inst()->GetConfig(model)) return;
  header_ = panel_->Find("header");
  stand->ShowModel(model);
  words->SetActive(false);
  shown_ = 0;
  Tween::Value(this, 0, 1, 0.4f, [this](float now) { shown_ = now; })
      .Delay(0.3f)
      .Ease(Ease::kOutBack)
      .OnEnd(this, [this] {
        Memory& mine = gMemories[model];
        double now = GameTimer::inst()->serverNow();
        if (lines.empty() || now < mine.quietUntil || RoomForWords() < kLeastRoom) return;
        mine.quietUntil = now + kQuietSeconds;
        Say(LocalText(lines[mine.nextLine++ % lines.size()]));
      });
}

void Onlooker::OnDisable() { Tween::Kill(this); }

void Onlooker::Say(const std::string& line) {
  constexpr float kWidest = 640, kSeconds = 5;
  constexpr Vec2 kEdges{72, 62};
  wordsTxt->text = line;
  TextLayout& layout = wordsTxt->Layout();
  float all = std::ceil(layout.PreferredWidth()) + 1, widest = std::min(kWidest, RoomForWords() - kEdges.x);
  // Lines of even length.
  float width = all > widest ? std::min(widest, 1.2f * all / std::ceil(all / widest)) : all;
  words->GetBox()->SetSize(Vec2{width, std::ceil(layout.PreferredHeight(width))} + kEdges);
  words->SetActive(true);
  Tween::Scale(words, 1, 0.2f).From(0.0).Ease(Ease::kOutBack);
  Tween::Wait(this, kSeconds).OnEnd(this, [this] {
    Tween::Scale(words, 0, 0.15f).OnEnd(this, [this] { words->SetActive(false); });
  });
}

bool Onlooker::IsUpright() const {
  Vec2 screen = GetNode()->Parent()->GetBox()->Size();
  return screen.y > screen.x;
}

// Lying, they stand between him and the screen's edge.
float Onlooker::RoomForWords() const {
  float half = GetNode()->Parent()->GetBox()->Size().x / 2 / GetNode()->Parent()->Scale().x;
  return half + GetNode()->GetBox()->Position().x + (IsUpright() ? half : kWordsBeside.x);
}

// He stays with his window, also while that grows, shrinks or leaves.
void Onlooker::LateUpdate() {
  if (!header_) return;
  Vec2 size = panel_->GetBox()->Size();
  bool isUpright = IsUpright();
  float scale = panel_->Scale().x, hidden = (1 - shown_) * kHidden;
  Vec2 place = isUpright ? kOver - Vec2{0, hidden} : kBeside + Vec2{hidden, 0};
  GetNode()->SetScale(scale);
  GetNode()->GetBox()->SetPosition(panel_->GetBox()->Position() +
                                   (Vec2{-size.x, size.y} / 2 + place) * scale);
  stand->GetNode()->SetAngles({0, 0, isUpright ? 0 : kLean});
  header_->GetBox()->SetPosition({isUpright ? kAside : 0, header_->GetBox()->Position().y});
  words->GetBox()->SetPivot({isUpright ? 0.0f : 1.0f, 0});
  words->GetBox()->SetPosition(isUpright ? kWordsOver : kWordsBeside);
  back->SetScale({isUpright ? 1.0f : -1.0f, 1, 1});
  if (auto* group = panel_->Get<CanvasGroup>()) GetNode()->Get<CanvasGroup>()->SetAlpha(group->Alpha());
}

}  // namespace game
