// Zip archives: in a file, in memory, or stored inside another archive file; written to a file or in memory.
//
// Failures are one error line with the name of its ZipError, and the result; nothing throws.
// A reader or writer is used by one thread at a time. Only `Progress` may be read by others.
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

struct zip;
struct zip_source;

enum class CompressionMethod { Unknown = 0, Store = 1, Deflate = 2, BZip2 = 3, Lzma = 4 };

struct ZipEntry {
    uint32_t id = 0;  // finds the entry again in the same archive
    std::string fileName, comment;
    int64_t compressedSize = 0, unCompressedSize = 0;
    uint32_t crc = 0;
    CompressionMethod compression = CompressionMethod::Unknown;
    bool encrypted = false;
    bool isDirectory = false;
};
std::string ToString(const ZipEntry& entry);  // "name [compressed/whole]", of a folder its name

class ZipReader {
  public:
    ZipReader() = default;
    ~ZipReader();
    ZipReader(const ZipReader&) = delete;

    // Each drops what was open before. The memory is read in place and must stay as it is while the reader lives.
    bool OpenFile(const std::filesystem::path& path);
    bool OpenBuffer(std::span<const std::byte> memory);

    // A reader of its own on an archive that lies uncompressed in this one, read in place. Null where that can't be;
    // only archives from files have inner ones.
    std::unique_ptr<ZipReader> CreateReaderFromStoredZipFile(uint32_t id);
    // Opens this archive again, on any thread and as often as it is called, even if another file has taken its place.
    std::function<std::unique_ptr<ZipReader>()> Opener() const;

    // In the archive's order. What can't be unpacked here (other methods, encrypted) is left out, with an error line.
    std::vector<ZipEntry> GetEntries();
    std::vector<ZipEntry> GetFiles();  // without folders
    uint32_t GetNumberEntries();
    uint32_t GetNumberFiles();

    // Nothing, without an error line, when there is no such name.
    std::optional<ZipEntry> LocateEntry(const std::string& fileName, bool ignoreCase);
    std::optional<ZipEntry> LocateEntry(uint32_t id);

    // The memory must hold at least the whole entry. A damaged entry fails, and the memory then holds anything.
    bool ReadEntryToMemory(uint32_t id, std::span<std::byte> memory);
    std::optional<std::string> ReadEntry(uint32_t id);

    bool SaveEntryToFile(const ZipEntry& entry, const std::filesystem::path& path);
    // All files, with their folders. A name that would leave the folder makes it fail before anything is written.
    bool SaveAll(const std::filesystem::path& folder);
    int Progress() const { return progress_; }  // files saved so far by the running SaveAll

  private:
    bool IsOpen() const;
    class File;
    bool Open(std::shared_ptr<const File> file, std::vector<uint32_t> route);
    void Close();
    bool IsSupported(const ZipEntry& entry) const;
    std::optional<ZipEntry> Describe(uint32_t id);
    std::vector<ZipEntry> List(bool folders);
    template <class Take>
    bool Unpack(uint32_t id, Take take);

    std::vector<zip*> archives_;        // the open one is the last; before it, those in which it lies
    std::shared_ptr<const File> file_;  // or else:
    std::span<const std::byte> memory_;
    uint64_t size_ = 0;            // of either
    std::vector<uint32_t> route_;  // the ids by which the inner ones are found, from the file on
    std::atomic<int> progress_ = 0;
};

// A file archive is complete when its writer is destroyed, one in memory when its bytes are taken.
// An archive without entries is a valid empty archive.
class ZipWriter {
  public:
    ZipWriter();
    explicit ZipWriter(const std::filesystem::path& path);
    ~ZipWriter();
    ZipWriter(const ZipWriter&) = delete;

    // For entries added from now on: 1 to 9, -1 for the usual one, 0 to store them as they are.
    void SetCompressLevel(int level);
    // Entries carry no time of their own, so that equal content makes equal archives.
    bool AddBuffer(const std::string& fileName, std::string_view memory);
    bool AddFile(const std::filesystem::path& path, const std::string& fileName);

    std::optional<std::string> FinalizeArchiveInMemory();

  private:
    bool IsReady() const;
    bool Add(const std::string& fileName, std::string bytes);
    bool Finish(std::string_view failure);

    zip* archive_ = nullptr;        // null once it is finished, or when opening failed
    zip_source* memory_ = nullptr;  // null for a file
    std::filesystem::path path_;
    std::list<std::string> bytes_;  // of the entries: they are packed when the archive is finished
    int level_ = -1;
};
