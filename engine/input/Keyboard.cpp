/*
 * Opens and closes SDL's text input and hands out the signals for text and keys, each made on
 * first use and shared by the whole program.
 */
#include "engine/input/Keyboard.h"

#include <SDL.h>

#include "engine/render/Camera.h"

namespace engine {

Signal<const std::string&>& Keyboard::OnText() {
  static Signal<const std::string&> signal;
  return signal;
}
Signal<const std::string&>& Keyboard::OnCompose() {
  static Signal<const std::string&> signal;
  return signal;
}
Signal<Key, const std::string&>& Keyboard::OnKey() {
  static Signal<Key, const std::string&> signal;
  return signal;
}

static bool gOpen = false;

void Keyboard::Open(const Rect& area) {
  gOpen = true;
  // SDL counts from the top: on a screen 1000 high, an area whose top is at 300 starts at 700.
  SDL_Rect where{int(area.x), int(ScreenSize().y - area.Top()), int(area.w), int(area.h)};
  SDL_SetTextInputRect(&where);
  SDL_StartTextInput();
}

void Keyboard::Close() {
  if (std::exchange(gOpen, false)) SDL_StopTextInput();
}

bool Keyboard::IsOpen() { return gOpen; }

std::string Keyboard::Clipboard() {
  // SDL's text has to be freed by whoever asked for it, so a copy goes out.
  char* text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}

}  // namespace engine
