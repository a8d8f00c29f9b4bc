#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace velomir {

// Where the game keeps what it writes: the folder set here, else that of the environment's VELOMIR_DATA, else
// the one that the system gives the game.
std::filesystem::path DataFolder();
void SetDataFolder(std::filesystem::path folder);

// None when it can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Makes missing folders. A crash or a full disk at any moment leaves the old file or the new one, never a
// half. False, and one line in the log, when the old one stays. From any thread.
bool WriteFile(const std::filesystem::path& file, std::string_view content);

// Returns when a file's content, or which files a folder has, would survive a crash of the system.
void SyncToDisk(const std::filesystem::path& path);

// Where a name from outside leads to below a folder. Throws for one that leads out of it.
std::filesystem::path PlaceBelow(const std::filesystem::path& folder, std::string name);

namespace IOUtil {
// Removes everything in a folder below the data folder; links are removed, not followed. Throws for any other
// folder and for what can't be removed.
void DeleteTargetFolderTheAllFileAndFolder(const std::filesystem::path& folder);
}  // namespace IOUtil

}  // namespace velomir
