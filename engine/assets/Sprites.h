#pragma once
#include <memory>
#include <string_view>

#include "engine/graphics/Texture.h"

namespace engine {

// Makes the sprites of an atlas known: its index file beside its pages, whose pixels are read once somebody
// finds a sprite of them. False and a line in the log when it does not parse.
bool AddAtlas(const std::string& index);
// All atlases of a folder.
void AddAtlases(const std::string& folder);
// All atlases of the content, the present versions in place of older ones.
void AddContentAtlases();

// By "atlas/name", or by name alone where only one atlas has it. Null when there is none.
std::shared_ptr<const Sprite> FindSprite(std::string_view name);
// Whether there are names that begin with "atlas/".
bool HasAtlas(std::string_view atlas);

}  // namespace engine
