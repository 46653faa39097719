#pragma once

namespace career {

// Has a busy player live many times with everything, and as often without each thing that brings something besides the
// shop, and prints how much sooner it brings each level. False when that is a tenth or more
// and cannot be chance.
bool Compare(int days, int times);

// Whether the first evening is still as long as it should be. It takes seconds, and says something only if it is not.
bool Check();

}  // namespace career
