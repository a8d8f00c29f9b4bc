#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace velomir {

// Folders as zip archives. Neither operation throws.
class GZipHelper {
 public:
  // Packs the folder under its own name, without ".meta" files. False when the folder or a file in it can't
  // be read.
  static bool ZipAll(const std::filesystem::path& folderToZip, const std::filesystem::path& zipedFile);
  // False, and an error in the log, at the first entry that can't be unpacked, leads outside the folder, is a
  // link or makes the whole too large; what was unpacked before stays. From any thread.
  static bool UnZip(const std::filesystem::path& fileToUnZip, const std::filesystem::path& zipedFolder,
                    const std::string& password = {});
};

class ZlibHelper {
 public:
  // The text behind Base64 of a zlib stream. Throws when it is none or the text would be too large.
  static std::string DecompressString(std::string_view sourceString);
};

}  // namespace velomir
