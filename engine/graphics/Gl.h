#pragma once
#include <GLES2/gl2.h>

namespace engine {

// Counts the graphics contexts of this process; 0 while there is none. What was made in another context is
// gone with it.
int GraphicsContext();

}  // namespace engine
