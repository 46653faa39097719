/*
 * Adds coins to a running sum and returns the new total.
 */
#include "bench/Till.h"

namespace bench {

int Till::Add(int coins) { return sum_ += coins; }

}  // namespace bench
