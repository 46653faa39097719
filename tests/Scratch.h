#pragma once
#include <filesystem>

// A folder of a test's own, apart from those of tests that run elsewhere at the same time.
inline std::filesystem::path Scratch(const char* name) {
  return std::filesystem::absolute("build/test/scratch") / name;
}
