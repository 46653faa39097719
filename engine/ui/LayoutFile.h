#pragma once
#include "engine/scene/Node.h"

namespace engine {

// The root component of a window's layout. Every Ref in it is filled with the widget or node of the same name
// below; a list of Refs with the children of the node of that name.
struct Holder : Component {};

// Builds the nodes of a layout: a JSON file that says
//   {"name": "okBtn",
//    "use": "theme/GreenButton",                     starts as a copy of another layout
//    "anchor": "top", "at": [0, -40], "size": [300, 110], "pivot": [0.5, 1],
//    "edges": [left, bottom, right, top],            in place of a size, where the anchor fills
//    "scale": 1, "angles": [0, 0, 0], "active": true, "layer": 5,
//    "Image": {"sprite": "ui/button"},               components by class name with their fields
//    "in": {"label": {"Text": {"text": "确定"}}},    changes nodes that "use" brought, by path
//    "slot": "content",                              where the children of those who use this layout go
//    "children": [ ... ]}
// An anchor is a name (center, top, bottomLeft, fill, fillTop ...), a point [x, y] or two [x, y, x, y]. Refs
// are paths of nodes: below the component's own node, else below the layout's root. Whatever does not fit is
// logged with file and place, and the rest is built. Components wake once all is in place.
// `address` is the file's name below data/layouts/ without ".json", or "effects/..." for one of data/effects/.
// Null when there is none.
Node* BuildLayout(const std::string& address, Node* parent = nullptr, bool active = true);
// The same for a part of the world: a file below data/scenes/. Its nodes stand at points [x, y, depth] and have a
// rectangle only where the file gives one. Throws when there is none: whoever puts something into the world needs it.
Node* BuildScene(const std::string& address, Node* parent = nullptr);
// The content's file for an address.
std::string LayoutPath(const std::string& address);
// Whether there is such a layout, with all that it uses.
bool HasLayout(const std::string& address);
// The same from a text that stands elsewhere; `name` is for the log.
Node* BuildLayoutText(const std::string& text, const std::string& name, Node* parent = nullptr,
                      bool active = true);

// Where the texts of layouts come from, first source that has one; the game's content is always asked last.
void AddLayoutSource(std::function<std::optional<std::string>(const std::string& address)> source);
// Forgets parsed files, while designing.
void ForgetLayouts();

}  // namespace engine
