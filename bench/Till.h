#pragma once
#include "engine/reflect/Type.h"

namespace bench {

// For ReflectBench. Its operations stand in a file of their own, so that no call of them is ever inlined.
class Till : public engine::Object {
  SCRIPTED
 public:
  virtual int Add(int coins);

 private:
  int sum_ = 0;
};

}  // namespace bench
