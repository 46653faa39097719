#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

using Path = std::filesystem::path;

// The whole file, or none when it cannot be read.
std::optional<std::string> ReadFile(const Path& file);
// Writes beside the file and renames, so that a crash leaves the old or the new content, never half of it.
// Makes missing folders. False (and a line in the log) when it fails.
bool WriteFile(const Path& file, std::string_view content);
// The file below the folder; none when the name would lead out of it ("..", absolute names, links).
std::optional<Path> Inside(const Path& folder, std::string_view name);

// Where the client keeps accounts, settings and downloads. Set once at the start.
const Path& PersistentFolder();
void SetPersistentFolder(const Path& folder);
// What the client ships with; never written.
const Path& PackagedFolder();
void SetPackagedFolder(const Path& folder);

}  // namespace engine
