/*
 * Plays the app from a Lua script through the same signals and touch reports that other input
 * uses. Start loads the Lua functions, wraps the script in a coroutine and resumes it once each
 * time World::AfterUpdate fires, so waiting in a script simply means letting frames pass. The Lua
 * functions call back into the static methods here: Find turns a path into a node, PlaceOf turns
 * the node into a pixel position, Above and IsOnScreen tell whether a finger could reach it, and
 * Touch, Type and Press report the input. A step yields nothing while the script goes on, then an
 * empty text or the problem, which decides the exit status.
 */
#include "engine/app/Driver.h"

#include "engine/app/App.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "engine/script/Script.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Widget.h"

namespace engine {

// The functions of a driving script, as a routine that runs between frames.
static constexpr const char* kFunctions = R"lua(
local began, moved, ended = 0, 1, 3

function frames(n) for _ = 1, n or 1 do coroutine.yield() end end
function wait(seconds)
  local over = Driver.Now() + seconds
  repeat coroutine.yield() until Driver.Now() >= over
end
function check(condition, text) if not condition then error(text or 'check failed', 2) end end
function find(path) return Driver.Find(path) end

function wait_for(what, seconds, goal)
  local over = Driver.Now() + (seconds or 10)
  repeat
    if type(what) == 'function' then
      local found = what()
      if found then return found end
    else
      local node = find(what)
      if node and node:IsActive() then return node end
    end
    coroutine.yield()
  until Driver.Now() >= over
  if type(what) == 'function' then what = goal and goal() or 'what should come true' end
  error('waited in vain for ' .. what, 2)
end

-- What cannot be touched, or nil and the place.
local function problem_with(path)
  local node = type(path) == 'string' and find(path) or path
  if not node or type(node) == 'string' then return 'there is no ' .. tostring(path) end
  if not node:IsActive() then return tostring(path) .. ' is not to be seen' end
  local above = Driver.Above(node)
  if above then return node:Name() .. ' is covered by ' .. above:Name() end
  if not Driver.IsOnScreen(node) then return node:Name() .. ' lies beyond the screen' end
  return nil, Driver.PlaceOf(node)
end

-- Where a finger can touch it. What lies below something else, or has not come yet, is waited for.
local function reach(path)
  local problem, place = problem_with(path)
  local over = Driver.Now() + 10
  while problem do
    if Driver.Now() >= over then error(problem, 3) end
    wait(0.3)  -- then it stands still
    problem, place = problem_with(path)
  end
  return place
end

function hold(path, seconds)
  local place = reach(path)
  Driver.Touch(began, place)
  wait(seconds)
  Driver.Touch(ended, place)
  frames(2)
end
function tap(path)
  local place = reach(path)
  Driver.Touch(began, place)
  frames(3)
  Driver.Touch(ended, place)
  frames(2)
end
function drag(path, dx, dy, seconds)
  local place = reach(path)
  local steps = math.max(2, math.floor((seconds or 0.3) * 60))
  Driver.Touch(began, place)
  frames(1)
  for i = 1, steps do
    local unit = Driver.Unit() * i / steps
    Driver.Touch(moved, Vec2(place.x + dx * unit, place.y + dy * unit))
    frames(1)
  end
  Driver.Touch(ended, Vec2(place.x + dx * Driver.Unit(), place.y + dy * Driver.Unit()))
  frames(2)
end

function pinch(path, factor, seconds)
  local middle, steps = reach(path), math.max(2, math.floor((seconds or 0.3) * 60))
  local function touch(phase, done)
    local half = 150 * Driver.Unit() * (1 + (factor - 1) * done)
    Driver.Touch(phase, Vec2(middle.x - half, middle.y), 1)
    Driver.Touch(phase, Vec2(middle.x + half, middle.y), 2)
    frames(1)
  end
  touch(began, 0)
  for i = 1, steps do touch(moved, i / steps) end
  touch(ended, 1)
  frames(1)
end

function scene(file) check(Driver.Scene(file), 'there is no ' .. file) frames(2) end
function enter(text) Driver.Type(text) frames(2) end
function key(name) Driver.Press(name) frames(2) end
function shot(file) frames(2) check(Driver.Save(file), 'cannot save ' .. file) end
function speed(n) Driver.SetSpeed(n) end
function turn() Driver.Turn() frames(2) end

-- What went wrong in a function of "common.lua" or here, after the script's own line.
local function with_line(problem, file)
  problem = tostring(problem)
  if problem:find(file .. ':', 1, true) == 1 then return problem end
  for level = 3, 50 do
    local _, line = pcall(error, '', level)
    if line:find(file .. ':', 1, true) == 1 then return line .. problem end
  end
  return problem
end

function Drive(script, file)
  local routine = coroutine.create(function()
    return xpcall(script, function(problem) return with_line(problem, file) end)
  end)
  return function()
    local _, isGood, problem = coroutine.resume(routine)
    if coroutine.status(routine) == 'dead' then return isGood and '' or problem end
  end
end
)lua";

// False means that no script was set going: the file could not be read, or a ScriptError came up
// while loading. The script's own lines do not run in here; what goes wrong in them later is
// reported by the step function and ends in App::Quit(1).
bool Driver::Start(const std::string& file) {
  constexpr const char* kCommon = "common.lua";
  auto text = ReadFile(file);
  if (!text) {
    LogError("there is no script ", file);
    return false;
  }
  try {
    // The order matters: "common.lua" may use these functions or replace the global ones, and the
    // script sees the outcome of both. A missing "common.lua" is no error.
    Script::RunTrusted(kFunctions, "drive");
    if (auto common = ReadFile(Path(file).replace_filename(kCommon))) Script::RunTrusted(*common, kCommon);
    // The script's first line stays its first line.
    std::string name = Path(file).filename().string();
    // Running this text only yields the function. The line break before "end" keeps a comment in
    // the script's last line from swallowing it. The name must be the one given to Drive, which
    // looks for "name:" at the start of error positions.
    ScriptValue body = Script::RunTrusted("return function() " + *text + "\nend", name);
    ScriptValue step = Script::Global("Drive")(body, name);
    // A failing "tests/shop.lua" leaves its picture in build/shots/failed/shop.png.
    std::string picture = Concat("build/shots/failed/", Path(file).stem().string(), ".png");
    // The listener is not removed when the script ends, so `over` keeps a finished coroutine from
    // being resumed and Quit from being called again should more frames follow.
    World::AfterUpdate().Add([step, picture, over = false]() mutable {
      if (over) return;
      auto problem = step().As<std::string>();
      if (!problem) return;
      over = true;
      if (!problem->empty()) {
        LogError("drive: ", *problem);
        Save(picture);
      }
      App::Quit(problem->empty() ? 0 : 1);
    });
  } catch (const ScriptError& error) {
    LogError("drive: ", error.what());
    return false;
  }
  return true;
}

// What can be seen goes before what is hidden.
static Node* FindSeen(Node* root, const std::string& path) {
  // The names are views into `path`, which therefore has to outlive the search.
  std::vector<std::string_view> names = Split(path, '/');
  Node *seen = nullptr, *hidden = nullptr;
  auto search = [&](auto& self, Node* from, size_t next) -> void {
    for (Node* child : from->Children()) {
      if (seen) return;
      if (child->Name() == names[next]) {
        if (next + 1 < names.size())
          self(self, child, next + 1);
        else if (child->IsActive())
          seen = child;
        else if (!hidden)
          hidden = child;
      }
      // `next` stays the same here, so levels may be left out of a path: "shop/buy" also finds
      // shop/panel/buy. A child that has just matched is searched this way too, in case the rest
      // of the path only fits further down.
      if (!seen) self(self, child, next);
    }
  };
  search(search, root, 0);
  return seen ? seen : hidden;
}

// An active node under a later root wins over a hidden one under an earlier root. The first hidden
// one is still returned, so that the script can tell "is not to be seen" from "there is no".
Node* Driver::Find(const std::string& path) {
  Node* hidden = nullptr;
  std::vector<Node*> roots{UiRoot()};
  for (Node* root : World::Roots()) roots.push_back(root);
  for (Node* root : roots) {
    Node* found = FindSeen(root, path);
    if (found && found->IsActive()) return found;
    if (!hidden) hidden = found;
  }
  return hidden;
}

// In screen pixels: the centre of the box for a node that has one, otherwise the world position as
// the main camera shows it. Without a camera it is (0, 0).
Vec2 Driver::PlaceOf(Node* node) {
  if (node->GetBox()) return ScreenArea(node).Center();
  Camera* camera = Camera::Main();
  return camera ? camera->ToScreen(node->WorldPosition()) : Vec2{};
}

// Relatives do not count as a cover: a label inside a button, or the button around a label, gives
// null, and so does a place where nothing is met.
Node* Driver::Above(Node* node) {
  Node* met = Pointers::At(PlaceOf(node));
  return !met || met->IsBelow(node) || node->IsBelow(met) ? nullptr : met;
}

bool Driver::IsOnScreen(Node* node) {
  return Rect{0, 0, ScreenSize().x, ScreenSize().y}.Contains(PlaceOf(node));
}

// The phase is cast as it comes, so the numbers for began, moved and ended at the top of the Lua
// text must stay equal to those of TouchPhase. A pinch uses fingers 1 and 2, all other gestures
// finger 0.
void Driver::Touch(int phase, Vec2 position, int finger) {
  Touches::Report(finger, TouchPhase(phase), position);
}
void Driver::Type(const std::string& text) { Keyboard::OnText().Fire(text); }

void Driver::Press(const std::string& key) {
  static const std::map<std::string, Key> kNames{
      {"left", Key::kLeft}, {"right", Key::kRight}, {"backspace", Key::kBackspace}, {"delete", Key::kDelete},
      {"home", Key::kHome}, {"end", Key::kEnd},     {"enter", Key::kEnter},         {"escape", Key::kEscape},
      {"back", Key::kBack}, {"f1", Key::kF1}};
  // Only the lookup ignores case: "Enter" is found as "enter". Listeners get the name as the
  // script wrote it, and a name that is not in the table arrives as kOther.
  auto found = kNames.find(Lower(key));
  Keyboard::OnKey().Fire(found == kNames.end() ? Key::kOther : found->second, key);
}

// The file is read at once, so that a missing one fails in the script's own line; true does not
// yet mean that the layout is built. The Lua side lets two frames pass after it.
bool Driver::Scene(const std::string& file) {
  auto text = ReadFile(file);
  if (!text) return false;
  // Between two frames, when nothing else looks at the tree.
  World::Post([text = *text, name = Path(file).filename().string()] {
    World::Clear();
    BuildLayoutText(text, name, UiRoot());
  });
  return true;
}

bool Driver::Save(const std::string& file) {
  auto png = WritePng(App::Shot());
  // An empty PNG counts as a failure, so no empty file is written.
  return !png.empty() && WriteFile(file, {reinterpret_cast<const char*>(png.data()), png.size()});
}

void Driver::SetSpeed(double speed) { App::SetSpeed(speed); }

void Driver::Turn() {
  Vec2 screen = ScreenSize();
  // Width and height change places: 1080 x 1920 becomes 1920 x 1080, and a second call turns it
  // back.
  App::Resize(int(screen.y), int(screen.x));
}

// Unlike App::Quit, this runs no destructors and no atexit handlers.
void Driver::Kill() { std::_Exit(0); }
double Driver::Now() { return Clock::Now(); }
// Gestures multiply by this: at a scale of 1.5, a drag by 100 units moves the finger 150 pixels.
float Driver::Unit() { return UiRoot()->Scale().x; }

}  // namespace engine
