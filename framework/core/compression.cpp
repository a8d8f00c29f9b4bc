/*
 * Packs and unpacks folders with libzip, and inflates zlib texts that come as Base64. ZipAll
 * registers files through AddFolder and AddFile, and their content is read only by zip_close.
 * Unpack tests an entry's path and kind before CopyEntry writes it. The two GZipHelper functions
 * run their helpers inside Guarded and answer with a bool, while ZlibHelper lets its exceptions
 * out.
 */
#include "framework/core/compression.h"

#include <sys/stat.h>
#include <zip.h>
#include <zlib.h>

#include <algorithm>
#include <fstream>
#include <memory>
#include <stdexcept>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/guard.h"
#include "engine/files/files.h"
#include "framework/core/base64.h"

namespace velomir {
namespace fs = std::filesystem;
namespace {

constexpr int kLevel = 5;
constexpr std::size_t kLargestText = 16u << 20;
// 2 GiB of unpacked bytes for the whole archive, not for one entry.
constexpr std::uint64_t kLargestFolder = 2ull << 30;

using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;
using Entry = std::unique_ptr<zip_file_t, decltype(&zip_fclose)>;

// The archive discards its changes when it goes out of scope, so writing one takes an explicit
// zip_close.
Archive Open(const fs::path& file, int flags) {
  int code = 0;
  Archive archive(zip_open(file.c_str(), flags, &code), &zip_discard);
  if (archive) return archive;
  zip_error_t error;
  zip_error_init_with_code(&error, code);
  const std::string reason = zip_error_strerror(&error);
  zip_error_fini(&error);
  throw std::runtime_error("can't open " + file.string() + ": " + reason);
}

std::vector<fs::directory_entry> SortedEntries(const fs::path& folder, std::error_code& error) {
  // On an error the iterator is already at its end, so the list is empty and only the error tells
  // why. Sorting makes the order in the archive independent of the file system.
  std::vector<fs::directory_entry> entries{fs::directory_iterator(folder, error), fs::directory_iterator()};
  std::sort(entries.begin(), entries.end());
  return entries;
}

bool AddFile(zip_t* archive, const fs::path& file, const std::string& name) {
  // The file is read when the archive is closed; one that can't be read would spoil the others.
  if (!std::ifstream(file)) return false;
  zip_source_t* source = zip_source_file(archive, file.c_str(), 0, -1);
  const zip_int64_t index = source ? zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8) : -1;
  if (index < 0) {
    // The archive owns the source only once zip_file_add has succeeded; until then it has to be
    // freed here. Null is allowed.
    zip_source_free(source);
    return false;
  }
  return zip_set_file_compression(archive, index, ZIP_CM_DEFLATE, kLevel) == 0 &&
         zip_file_set_mtime(archive, index, Clock::UtcMillis() / 1000, 0) == 0;
}

// Ends at the first sub-folder that fails; what is packed by then stays.
bool AddFolder(zip_t* archive, const fs::path& folder, const std::string& name) {
  std::error_code error;
  const auto entries = SortedEntries(folder, error);
  // The folder gets an entry of its own, so an empty one is kept too.
  bool isComplete = zip_dir_add(archive, name.c_str(), ZIP_FL_ENC_UTF_8) >= 0 && !error;
  for (const auto& entry : entries) {
    if (!isComplete) break;
    if (!entry.is_regular_file() || entry.path().extension() == ".meta") continue;
    isComplete = AddFile(archive, entry.path(), name + entry.path().filename().string());
  }
  // Sub-folders are packed even after a file above has failed; isComplete still carries that
  // failure to the caller.
  for (const auto& entry : entries) {
    // is_directory follows links, so they are ruled out separately: a link to a parent folder
    // would never stop recursing.
    if (!entry.is_directory() || entry.is_symlink()) continue;
    if (!AddFolder(archive, entry.path(), name + entry.path().filename().string() + "/")) return false;
  }
  return isComplete;
}

bool IsLink(zip_t* archive, zip_uint64_t index) {
  zip_uint8_t system = 0;
  zip_uint32_t attributes = 0;
  // Entries made on Unix keep the file mode in the upper 16 bits.
  return zip_file_get_external_attributes(archive, index, 0, &system, &attributes) == 0 &&
         system == ZIP_OPSYS_UNIX && S_ISLNK(attributes >> 16);
}

// The room is shared: each entry takes what it really unpacks from what the earlier ones left,
// whatever size its header declares.
void CopyEntry(zip_t* archive, zip_uint64_t index, const fs::path& target, std::uint64_t& room) {
  const Entry entry(zip_fopen_index(archive, index, 0), &zip_fclose);
  if (!entry) throw std::runtime_error(zip_strerror(archive));
  fs::create_directories(target.parent_path());
  std::ofstream file(target, std::ios::binary);
  std::vector<char> buffer(64 << 10);
  for (;;) {
    const zip_int64_t count = zip_fread(entry.get(), buffer.data(), buffer.size());
    if (count < 0) throw std::runtime_error("damaged entry " + target.string());
    if (count == 0) break;
    // Tested before writing: with 100 bytes left, a piece of 101 throws and doesn't reach the
    // disk.
    if (static_cast<std::uint64_t>(count) > room) throw std::length_error("the archive is too large");
    room -= count;
    file.write(buffer.data(), count);
  }
  // Closing flushes the buffer, so a full disk may show in the stream's state only afterwards.
  file.close();
  if (!file) throw std::runtime_error("can't write " + target.string());
}

void Unpack(const fs::path& file, const fs::path& folder, const std::string& password) {
  fs::create_directories(folder);
  const Archive archive = Open(file, ZIP_RDONLY);
  if (!password.empty()) zip_set_default_password(archive.get(), password.c_str());
  std::uint64_t room = kLargestFolder;
  const zip_int64_t count = zip_get_num_entries(archive.get(), 0);
  for (zip_int64_t i = 0; i < count; ++i) {
    const char* name = zip_get_name(archive.get(), i, ZIP_FL_ENC_GUESS);
    if (!name || !*name) continue;
    const fs::path target = PlaceBelow(folder, name);
    if (IsLink(archive.get(), i)) throw std::runtime_error("an entry is a link: " + target.string());
    // A path that ends in a slash has no file name and stands for a folder.
    if (target.has_filename()) {
      CopyEntry(archive.get(), i, target, room);
    } else {
      fs::create_directories(target);
    }
  }
}

}  // namespace

bool GZipHelper::ZipAll(const fs::path& folderToZip, const fs::path& zipedFile) {
  std::error_code error;
  if (!fs::is_directory(folderToZip, error)) return false;
  bool isComplete = false;
  Guarded("GZipHelper", [&] {
    Archive archive = Open(zipedFile, ZIP_CREATE | ZIP_TRUNCATE);
    // The file name of "maps/" is empty and that of "." says nothing; the canonical path ends in
    // the folder's real name.
    const fs::path name = fs::canonical(folderToZip).filename();
    const bool isPacked = AddFolder(archive.get(), folderToZip, name.string() + "/");
    if (zip_close(archive.get()) < 0) throw std::runtime_error(zip_strerror(archive.get()));
    // A successful zip_close has freed the archive, so the pointer is let go before zip_discard
    // could free it again. After a failure it is still owned, for the message and the discard.
    archive.release();
    // Set last, so an exception leaves false. A partly packed folder still gets its archive
    // written, but counts as false.
    isComplete = isPacked;
  });
  return isComplete;
}

bool GZipHelper::UnZip(const fs::path& fileToUnZip, const fs::path& zipedFolder,
                       const std::string& password) {
  std::error_code error;
  return fs::exists(fileToUnZip, error) &&
         Guarded("GZipHelper", [&] { Unpack(fileToUnZip, zipedFolder, password); });
}

std::string ZlibHelper::DecompressString(std::string_view sourceString) {
  std::string packed = Base64EncodeUtil::Base64Decode(sourceString);
  z_stream stream{};
  if (inflateInit(&stream) != Z_OK) throw std::runtime_error("zlib can't start");
  // Made only after inflateInit has succeeded, and ends the stream on every way out, the
  // exceptions included.
  const std::unique_ptr<z_stream, decltype(&inflateEnd)> ending(&stream, &inflateEnd);
  stream.next_in = reinterpret_cast<Bytef*>(packed.data());
  stream.avail_in = static_cast<uInt>(packed.size());

  std::string text;
  std::vector<char> buffer(64 << 10);
  for (int state = Z_OK; state != Z_STREAM_END;) {
    // Each round fills the buffer from its start, while zlib moves the input on by itself.
    stream.next_out = reinterpret_cast<Bytef*>(buffer.data());
    stream.avail_out = static_cast<uInt>(buffer.size());
    state = inflate(&stream, Z_NO_FLUSH);
    // A cut-off stream ends here too: with no input left, inflate returns Z_BUF_ERROR.
    if (state != Z_OK && state != Z_STREAM_END) throw std::invalid_argument("not a zlib stream");
    text.append(buffer.data(), buffer.size() - stream.avail_out);
    // Tested after each piece, so a small input that inflates hugely gets at most 64 KiB past the
    // limit.
    if (text.size() > kLargestText) throw std::length_error("the compressed text is too large");
  }
  return text;
}

}  // namespace velomir
