// Zip archives: read from a file, from memory or from inside another archive; written to a file or to memory.
//
// A failure is reported by the result, and logged as one error with libzip's name for it; nothing throws. A reader or
// writer is used by one thread at a time. Only `Progress` may be read by others.
#pragma once
#include <atomic>
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <list>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/namespace.h"

struct zip;
struct zip_source;

namespace pond {

enum class CompressionMethod { Unknown = 0, Store = 1, Deflate = 2, BZip2 = 3, Lzma = 4 };

struct ZipEntry {
    uint32_t id = 0;  // identifies the entry in the same archive
    std::string fileName, comment;
    int64_t compressedSize = 0, unCompressedSize = 0;
    uint32_t crc = 0;
    CompressionMethod compression = CompressionMethod::Unknown;
    bool encrypted = false;
    bool isDirectory = false;
};
std::string ToString(const ZipEntry& entry);  // "name [compressed/uncompressed]", or only the name of a folder

class ZipReader {
  public:
    ZipReader() = default;
    ~ZipReader();
    ZipReader(const ZipReader&) = delete;

    // Both close what was open before. The memory is read in place, and must stay unchanged while the reader exists.
    bool OpenFile(const std::filesystem::path& path);
    bool OpenBuffer(std::span<const std::byte> memory);

    // Returns a separate reader for an archive that is stored uncompressed in this one, which is read in place. Null if
    // that fails; only archives from files can have inner ones.
    std::unique_ptr<ZipReader> CreateReaderFromStoredZipFile(uint32_t id);
    // Returns a function that reopens this archive on any thread, any number of times, even if its file was replaced.
    std::function<std::unique_ptr<ZipReader>()> Opener() const;

    // In the archive's order, without those that can't be unpacked here (other methods, encrypted), which are logged.
    std::vector<ZipEntry> GetEntries();
    std::vector<ZipEntry> GetFiles();  // without folders
    uint32_t GetNumberEntries();
    uint32_t GetNumberFiles();

    // Returns nothing, without logging an error, if there is no such name.
    std::optional<ZipEntry> LocateEntry(const std::string& fileName, bool ignoreCase = true);
    std::optional<ZipEntry> LocateEntry(uint32_t id);

    // The memory must hold at least the whole entry. For a damaged entry, returns false and leaves it undefined.
    bool ReadEntryToMemory(uint32_t id, std::span<std::byte> memory);
    std::optional<std::string> ReadEntry(uint32_t id);

    bool SaveEntryToFile(const ZipEntry& entry, const std::filesystem::path& path);
    // Saves all files with their folders. Fails before anything is written if a name leads out of the folder.
    bool SaveAll(const std::filesystem::path& folder);
    int Progress() const { return progress_; }  // files saved so far by the running SaveAll
    static std::string GetVersionString();      // "libzip 1.7.3"

  private:
    friend class ZipWriter;
    bool IsOpen() const;
    class File;
    bool Open(std::shared_ptr<const File> file, std::vector<uint32_t> route);
    void Close();
    bool IsSupported(const ZipEntry& entry) const;
    std::optional<ZipEntry> Describe(uint32_t id);
    std::vector<ZipEntry> List(bool folders);
    template <class Take>
    bool Unpack(uint32_t id, Take take);

    std::vector<zip*> archives_;        // the open one is last, after those that contain it
    std::shared_ptr<const File> file_;  // null if it is read from memory
    std::span<const std::byte> memory_;
    std::vector<uint32_t> route_;  // ids of the inner archives, outermost first
    std::atomic<int> progress_ = 0;
};

// A file archive is complete when its writer is destroyed, one in memory when its bytes are taken. Without entries, it
// is a valid empty archive.
class ZipWriter {
  public:
    ZipWriter();
    explicit ZipWriter(const std::filesystem::path& path);
    ~ZipWriter();
    ZipWriter(const ZipWriter&) = delete;

    // For entries added from now on: 1 to 9, -1 for the default, 0 to store them uncompressed.
    void SetCompressLevel(int level);
    // All entries have the same time stamp, so that equal content makes equal archives.
    bool AddBuffer(const std::string& fileName, std::string_view memory);
    bool AddFile(const std::filesystem::path& path, const std::string& fileName);
    // Copies an entry of another archive without unpacking it. `reader` must stay open until this archive is complete.
    bool AddEntry(const ZipReader& reader, const ZipEntry& entry);

    std::optional<std::string> FinalizeArchiveInMemory();

  private:
    bool IsReady() const;
    bool Add(const std::string& fileName, std::string bytes);
    int64_t Add(const std::string& fileName, zip_source* source);  // returns the entry's id, negative on failure
    bool Finish(std::string_view failure);

    zip* archive_ = nullptr;        // null once it is finished, or if opening failed
    zip_source* memory_ = nullptr;  // null for a file
    std::filesystem::path path_;
    std::list<std::string> bytes_;  // of the entries, which are compressed at the end
    int level_ = -1;
};

}  // namespace pond
