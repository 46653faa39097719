#pragma once
#include <string>

#include "engine/scene/Node.h"

namespace engine {

// Plays the game by a Lua script, as a player would: through fingers, keys and eyes. The script begins with the program,
// before anybody has logged in, sees every described class and also has
//   find(path)                    a node by names joined with "/", in windows or the world; nil if none
//   tap(path) hold(path, seconds) in the middle of it; fails when no finger could touch it there. Windows take half a
//                                 second to come and go: wait for them
//   drag(path, dx, dy, seconds)   in design units
//   pinch(path, factor, seconds)  two fingers beside its middle, in the end `factor` times as far from each other
//   enter(text) key(name)         types into the field that has the focus
//   wait(seconds) frames(n)       of game time
//   wait_for(what, seconds, goal) until the node is seen or the function returns true; fails in the end, and tells what
//                                 the function `goal` says
//   shot(file)                    saves the picture as PNG
//   speed(n) turn()               runs n times as fast; turns the screen
//   scene(file)                   ends the game and shows a layout file in its place
//   check(condition, text)        fails with the text
// and what the file "common.lua" beside it defines.
class Driver {
 public:
  // Starts the script; the app quits with status 0 when it ends. When it fails, the status is 1 and the last picture
  // lies in build/shots/failed/.
  static bool Start(const std::string& file);

  // ---- For the functions above
  static Node* Find(const std::string& path);
  static Vec2 PlaceOf(Node* node);
  // What a finger at the node's place would meet in its stead; null when it meets the node.
  static Node* Above(Node* node);
  static bool IsOnScreen(Node* node);
  static void Touch(int phase, Vec2 position, int finger = 0);
  static void Type(const std::string& text);
  static void Press(const std::string& key);
  static bool Scene(const std::string& file);
  static bool Save(const std::string& file);
  static void SetSpeed(double speed);
  static void Turn();
  static double Now();
  // The process ends in this moment, with status 0: what is not on the disk is lost.
  static void Kill();
  static float Unit();  // pixels in a design unit
};

}  // namespace engine
