/*
 * Puts a held picture on the node's SpriteRenderer, which is looked up on first need; without one,
 * nothing is drawn.
 */
#include "client/assets/SpriteEX.h"

namespace game {

void SpriteEX::SetmGSprite(const std::shared_ptr<GSprite>& value) {
  _gsprite = value;
  showSprite(value ? value->sprite() : nullptr);
}

void SpriteEX::showSprite(const std::shared_ptr<const Sprite>& sprite) {
  if (!rander) rander = GetNode()->Get<SpriteRenderer>();
  if (rander) rander->sprite = sprite;
}

}  // namespace game
