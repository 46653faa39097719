/*
 * Opens a screen and repeats frames on it: keep the pace, pass SDL events to touches and keyboard,
 * step the world, draw what its cameras see, swap, and add up the times. What belongs to the open
 * screen lives in one Running held by gApp, and calls that need it check for null first. Open
 * fills a Running completely before storing it there, while Close clears the world before the
 * painter and the screen go. Positions from SDL count from the top and are turned into pixels
 * counted from the bottom.
 */
#include "engine/app/App.h"

#include <SDL.h>

#include <thread>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include "engine/animation/Particles.h"
#include "engine/assets/Content.h"
#include "engine/base/Clock.h"
#include "engine/graphics/Painter.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "engine/sound/Audio.h"
#include "engine/ui/Pointer.h"

namespace engine {
namespace {

using Time = std::chrono::steady_clock;

// Longer pauses (a hidden window, a debugger) do not make the game jump.
constexpr double kLongestFrame = 0.1;

// Members are destroyed in reverse order, so the painter goes before the screen.
struct Running {
  std::unique_ptr<Screen> screen;
  std::unique_ptr<Painter> painter;
  DrawList list;
  AppOptions options;
  double speed = 1;
  bool over = false;
  int status = 0;
  // When the previous frame began; both the pace and the length of a frame are measured from here.
  Time::time_point last = Time::now();
  App::Stats stats;
  Bloom glow;
  int resolution = 0, quality = 2;
  struct Awaited {
    // Weak, so that a picture nobody holds any more is not drawn.
    std::weak_ptr<Texture> picture;
    DrawList list;
  };
  std::vector<Awaited> pictures;  // are drawn before the next frame that somebody sees
};
std::unique_ptr<Running> gApp;

double Millis(Time::duration time) { return std::chrono::duration<double, std::milli>(time).count(); }

// From the window's points (from above) to pixels of the picture (from below).
Vec2 ToPixels(float x, float y) {
  int width = 1, height = 1;
  SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
  Vec2 screen = ScreenSize();
  // In a window of 540 x 960 points with 1080 x 1920 pixels, the point (100, 200) becomes (200,
  // 1520). The lower limit of 1 avoids dividing by zero.
  return {x * screen.x / float(std::max(1, width)), screen.y - y * screen.y / float(std::max(1, height))};
}

Key ToKey(const SDL_Keysym& key) {
  // Comes before the switch, which would give kOther for V. GUI is the Command key on a Mac.
  if (key.sym == SDLK_v && key.mod & (KMOD_CTRL | KMOD_GUI)) return Key::kPaste;
  switch (key.sym) {
    case SDLK_LEFT:
      return Key::kLeft;
    case SDLK_RIGHT:
      return Key::kRight;
    case SDLK_UP:
      return Key::kUp;
    case SDLK_DOWN:
      return Key::kDown;
    case SDLK_HOME:
      return Key::kHome;
    case SDLK_END:
      return Key::kEnd;
    case SDLK_BACKSPACE:
      return Key::kBackspace;
    case SDLK_DELETE:
      return Key::kDelete;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return Key::kEnter;
    case SDLK_ESCAPE:
      return Key::kEscape;
    case SDLK_AC_BACK:
      return Key::kBack;
    case SDLK_F1:
      return Key::kF1;
    default:
      return Key::kOther;
  }
}

void Handle(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT:
      App::Quit();
      break;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
        // The release of a held button or finger may never arrive after this, so touches end
        // before listeners hear of the change.
        Touches::CancelAll();
        App::FocusChanged().Fire(false);
      }
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) App::FocusChanged().Fire(true);
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      // SDL also reports fingers as a mouse under this id. They are skipped because the finger
      // events below report them already.
      if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
      Touches::Report(0, event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::kBegan : TouchPhase::kEnded,
                      ToPixels(float(event.button.x), float(event.button.y)));
      break;
    case SDL_MOUSEMOTION: {
      if (event.motion.which == SDL_TOUCH_MOUSEID) break;
      Vec2 at = ToPixels(float(event.motion.x), float(event.motion.y));
      // With the left button held this is a drag of touch 0, otherwise only hovering.
      event.motion.state& SDL_BUTTON_LMASK ? Touches::Report(0, TouchPhase::kMoved, at) : Touches::Hover(at);
      break;
    }
    case SDL_MOUSEWHEEL:
      Pointers::Scroll(Touches::Pointer(), event.wheel.preciseY);
      break;
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
    case SDL_FINGERMOTION: {
      // SDL gives fingers as shares of the window from its top left: (0.25, 0.25) on 1080 x 1920
      // pixels becomes (270, 1440).
      Vec2 screen = ScreenSize();
      TouchPhase phase = event.type == SDL_FINGERDOWN ? TouchPhase::kBegan
                         : event.type == SDL_FINGERUP ? TouchPhase::kEnded
                                                      : TouchPhase::kMoved;
      // Finger 0 is the mouse.
      Touches::Report(int(event.tfinger.fingerId % 1000) + 1, phase,
                      {event.tfinger.x * screen.x, (1 - event.tfinger.y) * screen.y});
      break;
    }
    case SDL_TEXTINPUT:
      Keyboard::OnText().Fire(event.text.text);
      break;
    case SDL_TEXTEDITING:
      Keyboard::OnCompose().Fire(event.edit.text);
      break;
    case SDL_KEYDOWN:
      Keyboard::OnKey().Fire(ToKey(event.key.keysym), SDL_GetKeyName(event.key.keysym.sym));
      break;
    default:
      break;
  }
}

// The list is emptied before drawing, so each waiting picture is drawn at most once.
void DrawPictures(Running& app) {
  for (auto& [picture, list] : std::exchange(app.pictures, {}))
    if (auto target = picture.lock()) app.painter->Draw(list, *target);
}

void Draw(Running& app) {
  // Comes first, because the frame may show these pictures.
  DrawPictures(app);
  SetScreenSize({float(app.screen->Width()), float(app.screen->Height())});
  app.list.Clear();
  // A camera with its own target is drawn into that at once; the screen's part gathers in app.list
  // and is drawn at the end.
  RecordFrame(app.list, [&](Camera& camera, DrawList& list) {
    app.painter->Draw(list, *camera.target, camera.background);
  });
  Vec2 screen = ScreenSize();
  // Copied anew each frame, so that quality 0 can switch bloom off without changing what Glow
  // holds.
  app.painter->bloom = app.glow;
  app.painter->bloom.on = app.glow.on && app.quality > 0;
  // The share of the longer side: 960 on a screen of 1920 gives 0.5, and 0 stands for full size.
  app.painter->sharpness = app.resolution > 0 ? float(app.resolution) / std::max(screen.x, screen.y) : 1;
  app.painter->Draw(app.list, *app.screen, App::background);
}

// Without a window the game runs ahead of real time, but not so far that servers and files seem to hang.
constexpr double kHeadlessSpeed = 10;

// A steady pace: the frame lasts at least as long as the frame rate says.
void Wait(Running& app) {
  // At 60 frames a second this makes 16.7 ms, or 1.67 ms headless. While content is busy, headless
  // frames keep real time.
  double speed = app.options.headless && !Content::IsBusy() ? kHeadlessSpeed : 1;
  auto least = std::chrono::duration<double>(1.0 / app.options.frameRate / speed);
  std::this_thread::sleep_until(app.last + std::chrono::duration_cast<Time::duration>(least));
}

}  // namespace

bool App::Open(const AppOptions& options) {
  Close();
#ifdef __GLIBC__
  // What is as large as a picture goes back to the system when it is freed; by itself that soon ends.
  mallopt(M_MMAP_THRESHOLD, 1 << 20);
  // Threads that read pictures come and go: each would leave a store of free memory behind.
  mallopt(M_ARENA_MAX, 2);
#endif
  // Stays local until the screen is there, so a failed Open leaves gApp null.
  auto app = std::make_unique<Running>();
  app->options = options;
  app->screen = Screen::Open(options.title, options.width, options.height, options.headless);
  if (!app->screen) return false;
  app->painter = std::make_unique<Painter>();
  if (!options.windows.empty()) app->painter->windows = SortingLayer(options.windows);
  gApp = std::move(app);
  if (!options.headless) Audio::Open();
  SetScreenSize({float(gApp->screen->Width()), float(gApp->screen->Height())});
  // Without a window the date moves with the frames, so that a run does not depend on the machine's speed.
  if (options.headless) Clock::SetWall(Clock::WallMillis());
  return true;
}

// Returns 0 when nothing is open. Quit only sets a mark, so the current frame is finished first.
int App::Run() {
  while (gApp && !gApp->over) Frame();
  return gApp ? gApp->status : 0;
}

void App::Quit(int status) {
  // The first status wins; later calls change nothing.
  if (!gApp || gApp->over) return;
  gApp->over = true;
  gApp->status = status;
}

void App::Frame() {
  if (!gApp) return;
  Running& app = *gApp;
  Wait(app);
  Time::time_point begin = Time::now();
  // The exchange yields the start of the previous frame and stores this one's.
  double seconds =
      std::min(kLongestFrame, std::chrono::duration<double>(begin - std::exchange(app.last, begin)).count());
  // Headless steps have a fixed length, whatever time really passed.
  if (app.options.headless) seconds = 1.0 / app.options.frameRate;

  SDL_Event event;
  while (SDL_PollEvent(&event)) Handle(event);
  // Touches and pointers come before the world, so that it sees this frame's input.
  Touches::Step();
  Pointers::Dispatch();
  World::Frame(seconds * app.speed);
  Time::time_point worldDone = Time::now();
  // Where drawing is left out, waiting pictures stay in the list until Shot or Picture with a
  // camera draws them.
  if (!app.options.headless || app.options.measured) {
    Draw(app);
    app.screen->Swap();
  }
  Time::time_point drawDone = Time::now();

  Stats& stats = app.stats;
  double whole = Millis(drawDone - begin);
  ++stats.frames;
  // The averages are sums until TakeStats divides them. Time spent in Wait is not included, but
  // Swap counts as drawing.
  stats.average += whole;
  stats.longest = std::max(stats.longest, whole);
  stats.worldAverage += Millis(worldDone - begin);
  stats.worldLongest = std::max(stats.worldLongest, Millis(worldDone - begin));
  stats.drawAverage += Millis(drawDone - worldDone);
}

static bool gIsClosing = false;

void App::Close() {
  if (!gApp) return;
  // Lets code that runs while the world is cleared ask IsClosing.
  gIsClosing = true;
  World::Clear();
  gApp.reset();
  gIsClosing = false;
}

bool App::IsClosing() { return gIsClosing; }

void App::SetFrameRate(int frames) {
  if (gApp) gApp->options.frameRate = std::max(1, frames);
}

void App::SetResolution(int longSide) {
  if (gApp) gApp->resolution = std::max(0, longSide);
}
int App::Resolution() {
  int longest = int(std::max(ScreenSize().x, ScreenSize().y));
  // The wish itself is stored uncut, so the limit follows the screen when that is resized: 2400
  // gives 1920 on a long side of 1920.
  return gApp && gApp->resolution ? std::min(gApp->resolution, longest) : longest;
}

void App::SetQuality(int level) {
  if (!gApp) return;
  gApp->quality = std::clamp(level, 0, 2);
  // Level 0 halves the particles here and turns bloom off in Draw; 1 and 2 leave both as they are.
  Particles::share = gApp->quality > 0 ? 1 : 0.5f;
}
int App::Quality() { return gApp ? gApp->quality : 0; }

void App::SetSpeed(double speed) {
  if (!gApp) return;
  gApp->speed = speed;
  // Headless, only the seconds given to World::Frame are scaled; Open has set the date there.
  if (!gApp->options.headless) Clock::SetWallSpeed(speed);
}

void App::Resize(int width, int height) {
  if (!gApp) return;
  gApp->screen->Resize(width, height);
  // Read back from the screen, which may have taken another size than was asked for.
  SetScreenSize({float(gApp->screen->Width()), float(gApp->screen->Height())});
}

Rect App::SafeArea() {
  Vec2 screen = ScreenSize();
  Rect whole{0, 0, screen.x, screen.y};
  SDL_Window* window = SDL_GL_GetCurrentWindow();
  SDL_Rect room;
  if (!window || IsHeadless() || SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room) != 0)
    return whole;
  int x = 0, y = 0;
  SDL_GetWindowPosition(window, &x, &y);
  // The usable bounds are in desktop coordinates, so the window's position is taken off. The
  // room's lower edge gives the low corner because ToPixels turns y round: on 1080 x 1920 at the
  // origin, a bar of 80 at the top leaves a height of 1840.
  Vec2 low = ToPixels(float(room.x - x), float(room.y + room.h - y));
  Vec2 high = ToPixels(float(room.x + room.w - x), float(room.y - y));
  return Intersection(whole, {low.x, low.y, high.x - low.x, high.y - low.y});
}

Pixels App::Shot() {
  if (!gApp) return {};
  // The last picture may be gone once it was shown.
  Draw(*gApp);
  return gApp->screen->Capture();
}

std::shared_ptr<Texture> App::Picture(Camera& camera, int width, int height) {
  if (!gApp) return nullptr;
  // The camera may see pictures that still wait, so they are drawn first.
  DrawPictures(*gApp);
  auto picture = std::make_shared<Texture>(width, height);
  // The camera records with the picture as its target and gets its own back afterwards.
  auto before = std::exchange(camera.target, picture);
  DrawList list;
  camera.Record(list);
  gApp->painter->Draw(list, *picture, camera.background);
  camera.target = before;
  return picture;
}

std::shared_ptr<Texture> App::Picture(DrawList list, int width, int height) {
  if (!gApp) return nullptr;
  auto picture = std::make_shared<Texture>(width, height);
  // Drops lists whose pictures are gone; without this they would pile up while headless frames are
  // not drawn.
  std::erase_if(gApp->pictures, [](const auto& awaited) { return awaited.picture.expired(); });
  gApp->pictures.push_back({picture, std::move(list)});
  return picture;
}

Bloom& App::Glow() {
  // Gives callers something to change when nothing is open; it is not carried over to the next
  // screen.
  static Bloom unseen;
  return gApp ? gApp->glow : unseen;
}

Signal<bool>& App::FocusChanged() {
  // Lives outside Running, so listeners can register before Open and remain after Close.
  static Signal<bool> signal;
  return signal;
}

bool App::IsHeadless() { return gApp && gApp->options.headless; }

std::string App::Language() {
  // SDL lists locales by preference and the first is used. The array belongs to the caller, hence
  // SDL_free.
  std::unique_ptr<SDL_Locale, decltype(&SDL_free)> found(SDL_GetPreferredLocales(), SDL_free);
  if (!found || !found->language) return "";
  return found->country ? Concat(found->language, "_", found->country) : found->language;
}

App::Stats App::TakeStats() {
  if (!gApp) return {};
  // Taking the numbers starts a new count. Three frames with a sum of 45 ms give an average of 15;
  // without frames the divisor is 1.
  Stats stats = std::exchange(gApp->stats, {});
  int frames = std::max(1, stats.frames);
  stats.average /= frames;
  stats.worldAverage /= frames;
  stats.drawAverage /= frames;
  stats.drawCalls = gApp->painter->stats.calls / frames;
  stats.quads = gApp->painter->stats.quads / frames;
  gApp->painter->stats = {};
  return stats;
}

}  // namespace engine
