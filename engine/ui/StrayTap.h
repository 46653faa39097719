#pragma once

namespace engine {

// Of two quick taps on one spot the second means what lay there at the first. This finger came down as such a second one,
// but in another window, or in one that is closing: it may drag, but presses nothing.
bool IsStray(int finger);

}  // namespace engine
