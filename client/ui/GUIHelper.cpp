/*
 * Recolours, measures and places widgets through static functions that keep no state between
 * calls. Grey is set in two ways, by a tint for a whole branch or on the renderers of a single
 * node, and clearing the branch also clears the second. Colours that must be readable pass through
 * a form of lightness and hue and back. Pointer tests take screen pixels, while tips are placed in
 * the space of their parent.
 */
#include "client/ui/GUIHelper.h"

#include "client/config/GameFacts.h"
#include "client/config/ItemConfig.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/ui/FGUI.h"
#include "engine/input/Touches.h"
#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Collider.h"
#include "engine/text/TextTags.h"

namespace game {

// ---- Grey and colours

void GUIHelper::SetUIGray(Node* uiroot, bool gray) {
  for (Tint* tint : uiroot->GetAll<Tint>(true)) tint->SetGrey(false);
  if (!gray)
    for (Renderer* renderer : uiroot->GetAll<Renderer>(true)) renderer->look.grey = 0;
  auto* tint = uiroot->GetOrAdd<Tint>();
  tint->SetGrey(gray);
  // The node's own tint is off by now, so grey still found here comes from elsewhere, and clearing
  // alone would not bring the colour back.
  if (!gray && Scope::Of(uiroot).grey) tint->KeepColour();
}

void GUIHelper::SetSingleUIGray(Node* node, bool gray) {
  for (Component* component : node->Components())
    if (auto* renderer = dynamic_cast<Renderer*>(component)) renderer->look.grey = gray ? 255 : 0;
}

// Scales all three channels by one factor so that the largest becomes `value`: (0.8, 0.4, 0.2) at
// 0.4 is halved to (0.4, 0.2, 0.1). Black has no ratio to keep and would divide by zero, so it
// turns into an even grey.
static Color WithBrightness(const Color& color, float value, float alpha) {
  float now = std::max({color.r, color.g, color.b});
  if (now <= 0) return {value, value, value, alpha};
  float change = value / now;
  return {color.r * change, color.g * change, color.b * change, alpha};
}

void GUIHelper::SetUIGrayColor(Renderer* image, float grayProgress) {
  image->color = WithBrightness(image->color, grayProgress, image->color.a);
}

void GUIHelper::SetUIGrayColor(Node* root, float grayProgress, float alpha, bool textNeedChg) {
  for (Renderer* renderer : root->GetAll<Renderer>(true)) {
    bool isText = dynamic_cast<Text*>(renderer), isHidden = !renderer->GetNode()->IsActive();
    // Hidden sprite renderers keep their colour, but other hidden renderers are changed too and
    // have the new one when they are shown.
    if ((isText && !textNeedChg) || (isHidden && dynamic_cast<SpriteRenderer*>(renderer))) continue;
    renderer->color = WithBrightness(renderer->color, grayProgress, alpha);
  }
}

std::string GUIHelper::GetHexColorByColor(const Color& color) {
  std::string text = "#";
  for (float channel : {color.r, color.g, color.b, color.a}) {
    int value = int(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255));
    for (int digit : {value >> 4, value & 15}) text += "0123456789ABCDEF"[digit];
  }
  return text;
}

Color GUIHelper::GetColorByColorHex(const std::string& hexColor) {
  std::string digits = Replace(hexColor, "#", "");
  // An odd last digit is dropped, so "5EFF4" is cut to "5EFF" and then filled up to "5EFFFFFF".
  digits.resize(std::min<size_t>(digits.size() / 2 * 2, 8));
  digits.resize(8, 'F');
  return ReadColor("#" + digits).value_or(Color{});
}

// A colour as the eye takes it.
struct Tone {
  float lightness;
  Vec2 hue;  // its length is how strong the colour is
};

// Oklab, with a plain 2.2 power in place of the sRGB curve: linear light is mixed into three cone
// responses, whose cube roots give lightness and two hue axes. Greys come out with a hue near
// zero.
static Tone ToneOf(const Color& color) {
  constexpr float kGamma = 2.2f;
  float r = std::pow(color.r, kGamma), g = std::pow(color.g, kGamma), b = std::pow(color.b, kGamma);
  float l = std::cbrt(0.4122f * r + 0.5363f * g + 0.0515f * b);
  float m = std::cbrt(0.2119f * r + 0.6807f * g + 0.1074f * b);
  float s = std::cbrt(0.0883f * r + 0.2817f * g + 0.63f * b);
  return {0.2105f * l + 0.7936f * m - 0.0041f * s,
          {1.978f * l - 2.4286f * m + 0.4506f * s, 0.0259f * l + 0.7828f * m - 0.8087f * s}};
}

// The way back from ToneOf. A tone that the screen cannot show has channels outside 0 to 1; they
// are clamped before the root, as a negative one would give NaN.
static Color FromTone(const Tone& tone, float alpha) {
  auto cube = [&](float x, float y) {
    float value = tone.lightness + x * tone.hue.x + y * tone.hue.y;
    return value * value * value;
  };
  auto channel = [](float value) { return std::pow(std::clamp(value, 0.0f, 1.0f), 1 / 2.2f); };
  float l = cube(0.3963f, 0.2158f), m = cube(-0.1056f, -0.0639f), s = cube(-0.0895f, -1.2915f);
  return {channel(4.0767f * l - 3.3077f * m + 0.231f * s), channel(-1.2684f * l + 2.6098f * m - 0.3413f * s),
          channel(-0.0042f * l - 0.7034f * m + 1.7076f * s), alpha};
}

Color GUIHelper::GetReadableColor(const Color& color, const Color& around) {
  constexpr float kGrey = 0.05f;
  constexpr Color kInk{0x5A / 255.0f, 0x32 / 255.0f, 0x17 / 255.0f, 1};
  Tone tone = ToneOf(color);
  float strength = tone.hue.Length();
  bool isOnPaper = ToneOf(around).lightness > 0.6f;
  // Near-greys have little hue to keep. On a dark ground they stay as they are; on a light one
  // those above 0.8 become brown ink, and the rest go on to be capped at 0.55.
  if (strength < kGrey && (!isOnPaper || tone.lightness > 0.8f))
    return isOnPaper ? kInk.WithAlpha(color.a) : color;
  float lightness = isOnPaper ? std::min(tone.lightness, 0.55f) : std::max(tone.lightness, 0.81f);
  float strongest = isOnPaper ? 0.19f : tone.hue.y < 0 ? 0.1f : 0.14f;  // cold colours glare on wood
  if (lightness == tone.lightness && strength <= strongest) return color;
  // On a light ground, lightness 0.7 and strength 0.25 become 0.55 and 0.19, the hue being scaled
  // by 0.76. For a strength of 0 the quotient is infinite and the minimum makes it 1.
  return FromTone({lightness, tone.hue * std::min(1.0f, strongest / strength)}, color.a);
}

// ---- Fingers

bool GUIHelper::isPointerOnUI() {
  const Touch* touch = Touches::Find(0);
  return touch && Pointers::WidgetAt(touch->position);
}

bool GUIHelper::IsPointerOverGameObject(Vec2 mousepos) { return Pointers::WidgetAt(mousepos) != nullptr; }

bool GUIHelper::CheckHitItem(Vec2 mousePos, int layer) {
  Camera* camera = Camera::Main();
  return camera && !Collider::At(camera->ToWorld(mousePos).xy(), 1 << layer).empty();
}

// ---- Pictures and texts

void GUIHelper::showQualiyIcon(Node* qualiybgTF, int qualiy, float dsize) {
  qualiybgTF->DestroyChildren();
  int shine = PlainQuality(qualiy);
  bool shines = shine == 4 || shine == 5;
  qualiybgTF->MakeBox().SetSize(shines ? Vec2{80, 80} : Vec2{160, 160});
  if (!shines) return;
  if (Node* icon = BuildLayout(shine == 4 ? "qualityicon_zi" : "qualityicon_h", qualiybgTF))
    icon->GetBox()->SetSize({dsize, dsize});
}

void GUIHelper::SetMilestonesIconText(const progressItemInfo& info, GUIIcon* icon, Text* valueTx) {
  std::string value = ToText(info.reward_value), atlas, sprite;
  auto take = [&](const auto* row) {
    if (row) atlas = row->atlas, sprite = row->icon;
  };
  bool isGrey = info.type == 8;
  switch (info.type) {
    case 1:
    case 2:
      take(ItemconfigManager::inst()->GetConfig(info.reward_id));
      value = "-" + value;
      break;
    case 3:
      if (const EquipConfig* equip = EquipConfigManager::inst()->GetEquipInfoConfig(info.reward_id))
        take(equip->equipDrawingsConfig);
      value = "-" + value;
      break;
    case 4:
      atlas = "__common_1", sprite = "zhizuo_daojishi";
      value = "-" + Percent(info.reward_value);
      break;
    case 5:
      atlas = "__common_1", sprite = "zhuejiemian_meiyuan";
      value = "x" + Percent(info.reward_value);
      break;
    case 7:
      // Here the id names the drawing itself, while type 3 reaches it through the equipment.
      take(EquipConfigManager::inst()->GetEquipDrawingsCfg(info.reward_id));
      value = "";
      break;
    case 8:
      atlas = StaticConstants::staticAtlasName, sprite = StaticConstants::qualityicon.Of(1);
      value = LocalText("x{0}", {Grouped(info.reward_value)});
      break;
    default:
      value = "";
  }
  if (icon) {
    if (!sprite.empty()) icon->SetSprite(atlas, sprite);
    // Must follow SetSprite, which clears the grey along with the outline. It runs for the other
    // types too, so that a reused icon loses its grey.
    SetSingleUIGray(icon->GetNode(), isGrey);
  }
  if (valueTx) valueTx->text = value;
}

int GUIHelper::CalculateLengthOfText(const std::string& message, const Text* tex) {
  TextLayout layout;
  layout.SetStyle(tex->Layout().Style());
  layout.SetText(message);
  return int(std::ceil(layout.Advance()));
}

static constexpr float kPointAt = 42;  // from the bubble's side

void GUIHelper::PlaceBeside(Node* tip, Image* bubble, const Node* widget) {
  RebuildLayout(tip);
  Node* space = tip->Parent();
  Rect room = space->GetBox()->Area(), target = AreaIn(space, widget);
  Box& box = *tip->GetBox();
  Vec2 size = box.Size();
  float middle = target.Center().x;
  // With a width of 300, a middle of 600 and a right edge of 700, 600 - 42 + 300 is 858, so the
  // bubble turns and its left side goes to 600 + 42 - 300 = 342.
  bubble->flipX = middle - kPointAt + size.x > room.Right();
  bubble->flipY = target.Top() + size.y > room.Top();
  Vec2 corner{bubble->flipX ? middle + kPointAt - size.x : middle - kPointAt,
              bubble->flipY ? target.y - size.y : target.Top()};
  // For a tip larger than the room the inner maximum keeps the upper bound from falling below the
  // lower one, which std::clamp does not allow.
  corner.x = std::clamp(corner.x, room.x, std::max(room.x, room.Right() - size.x));
  corner.y = std::clamp(corner.y, room.y, std::max(room.y, room.Top() - size.y));
  tip->SetPosition(Vec3(corner + box.Pivot() * size));
}

Vec2 GUIHelper::GetFGuiCameraUIPointByWorldPos(const Vec3& worldPos) {
  return FGUI::inst()->uiRootTF->FromWorld(worldPos).xy();
}

Node* GUIHelper::FindShown(Node* from, std::string_view name) {
  if (!from || !from->IsActive()) return nullptr;
  if (from->Name() == name) return from;
  for (Node* child : from->Children())
    if (Node* found = FindShown(child, name)) return found;
  return nullptr;
}

}  // namespace game
