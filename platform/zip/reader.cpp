/*
 * Reads zip archives through libzip. A reader holds a chain of open archives, outermost first, and
 * works on the last one; an inner archive gets its bytes through the one that contains it. Opening
 * fills the chain and keeps what is needed to repeat it, so that further readers open their own
 * handles instead of sharing these. Entries have to pass `Describe` and `IsSupported` before they
 * are read, and `Unpack` then streams their bytes to memory, a string or a file.
 */
#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>
#include <zip.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <utility>

#include "platform/base/log.h"
#include "platform/files/files.h"
#include "platform/zip/errors.h"
#include "platform/zip/zip.h"

namespace pond {

namespace {

void LogFailure(zip_error_t* error, std::string_view text) {
    LogError("[{}] {}", ZipErrorName(zip_error_code_zip(error)), text);
}
void LogFailure(zip* archive, std::string_view text) { LogFailure(zip_get_error(archive), text); }

constexpr size_t maxReserved = 64 << 20;  // bytes; a larger entry takes more memory as it is unpacked

}  // namespace

// Keeps a file open from which archives are opened repeatedly. A file that replaces it has other entries.
class ZipReader::File {
  public:
    explicit File(std::filesystem::path path)
        : path_(std::move(path)), number_(open(path_.c_str(), O_RDONLY | O_CLOEXEC)) {}
    File(const File&) = delete;
    ~File() {
        if (number_ >= 0) close(number_);
    }
    const std::filesystem::path& Path() const { return path_; }
    // On Linux, such a path, for example /proc/self/fd/7, leads to the file behind the descriptor,
    // even after another file has taken its name. Each opening through it has a position of its
    // own, so readers don't disturb each other.
    std::string OpenedPath() const { return number_ < 0 ? path_.string() : fmt::format("/proc/self/fd/{}", number_); }

  private:
    const std::filesystem::path path_;
    const int number_;
};

std::string ToString(const ZipEntry& entry) {
    if (entry.isDirectory) return entry.fileName;
    return fmt::format("{} [{}/{}]", entry.fileName, entry.compressedSize, entry.unCompressedSize);
}

ZipReader::~ZipReader() { Close(); }

// Goes from the innermost archive outwards, since an inner one still reads from its container.
// Also cleans up a chain that was opened only partly.
void ZipReader::Close() {
    while (!archives_.empty()) {
        zip_discard(archives_.back());
        archives_.pop_back();
    }
    file_.reset();
    memory_ = {};
    route_.clear();
}

bool ZipReader::IsOpen() const {
    if (archives_.empty()) LogError("Reader is not created");
    return !archives_.empty();
}

bool ZipReader::OpenFile(const std::filesystem::path& path) { return Open(std::make_shared<const File>(path), {}); }

// Opens the file and then, for each id, the archive stored under it in the one opened before. With
// the route {3, 0} it opens the file, its entry 3 and entry 0 of that, so `archives_` holds three.
// Both parameters are passed by value, so the `Close` at the start can't take them away.
bool ZipReader::Open(std::shared_ptr<const File> file, std::vector<uint32_t> route) {
    Close();
    int code = 0;
    zip* archive = zip_open(file->OpenedPath().c_str(), ZIP_RDONLY, &code);
    if (!archive) {
        LogError("[{}] Unable to open zip file '{}'", ZipErrorName(code), file->Path().string());
        return false;
    }
    archives_.push_back(archive);
    for (uint32_t id : route) {
        // The first `archive` receives errors, the second supplies the entry; 0 and -1 select it
        // from start to end. libzip has to seek in an archive, so only an entry stored without
        // compression can be opened this way.
        zip_source* source = zip_source_zip(archive, archive, id, 0, 0, -1);
        zip_error_t error;
        zip_error_init(&error);
        zip* inner = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
        if (!inner) {
            if (source)
                LogFailure(&error, "Can't create reader from store zip file");
            else
                LogFailure(archive, "Can't create reader from store zip file");
            // libzip takes over the source only if it opens the archive; otherwise it must be
            // freed here.
            if (source) zip_source_free(source);
            zip_error_fini(&error);
            Close();
            return false;
        }
        archives_.push_back(archive = inner);
    }
    file_ = std::move(file);
    route_ = std::move(route);
    return true;
}

bool ZipReader::OpenBuffer(std::span<const std::byte> memory) {
    Close();
    zip_error_t error;
    zip_error_init(&error);
    zip_source* source = zip_source_buffer_create(memory.data(), memory.size(), 0, &error);
    zip* archive = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
    if (archive) {
        archives_.push_back(archive);
        memory_ = memory;
    } else {
        LogFailure(&error, "Unable to open buffer");
        if (source) zip_source_free(source);
    }
    zip_error_fini(&error);
    return archive;
}

// The inner reader opens the file anew and walks the whole route, so it doesn't depend on this
// one. With `route_` {3} and the id 5, it follows {3, 5}.
std::unique_ptr<ZipReader> ZipReader::CreateReaderFromStoredZipFile(uint32_t id) {
    if (!IsOpen()) return nullptr;
    if (!file_) {
        LogError("Parent zip file path is null or empty");
        return nullptr;
    }
    auto inner = std::make_unique<ZipReader>();
    std::vector<uint32_t> route = route_;
    route.push_back(id);
    return inner->Open(file_, std::move(route)) ? std::move(inner) : nullptr;
}

std::function<std::unique_ptr<ZipReader>()> ZipReader::Opener() const {
    // Copies what it needs and doesn't refer to this reader. The shared `file` keeps the
    // descriptor open, but `memory` is only a view: the bytes must outlive the function and the
    // readers it makes.
    return [file = file_, route = route_, memory = memory_] {
        auto reader = std::make_unique<ZipReader>();
        const bool isOpen = file ? reader->Open(file, route) : reader->OpenBuffer(memory);
        return isOpen ? std::move(reader) : nullptr;
    };
}

bool ZipReader::IsSupported(const ZipEntry& entry) const {
    return !entry.encrypted && entry.compression != CompressionMethod::Unknown;
}

std::optional<ZipEntry> ZipReader::Describe(uint32_t id) {
    zip* archive = archives_.back();
    zip_stat_t stat;
    if (zip_stat_index(archive, id, 0, &stat) != 0 || !stat.name) return {};
    ZipEntry entry{.id = id, .fileName = stat.name};
    entry.compressedSize = int64_t(stat.comp_size);
    entry.unCompressedSize = int64_t(stat.size);
    entry.crc = stat.crc;
    entry.encrypted = stat.encryption_method != ZIP_EM_NONE;
    entry.isDirectory = entry.fileName.ends_with('/');
    // The 0 asks whether libzip can unpack the method. One that it was built without, or that has
    // no case below, stays Unknown and is refused by `IsSupported`.
    if (zip_compression_method_supported(stat.comp_method, 0)) {
        switch (stat.comp_method) {
            case ZIP_CM_STORE: entry.compression = CompressionMethod::Store; break;
            case ZIP_CM_DEFLATE: entry.compression = CompressionMethod::Deflate; break;
            case ZIP_CM_BZIP2: entry.compression = CompressionMethod::BZip2; break;
            case ZIP_CM_LZMA: entry.compression = CompressionMethod::Lzma; break;
        }
    }
    uint32_t length = 0;
    if (const char* comment = zip_file_get_comment(archive, id, &length, 0)) entry.comment.assign(comment, length);
    return entry;
}

// Leaves out unsupported entries, so the result can be shorter than `GetNumberEntries`; `SaveAll`
// relies on that. If an entry can't be described, it stops and returns those before it.
std::vector<ZipEntry> ZipReader::List(bool folders) {
    std::vector<ZipEntry> entries;
    if (!IsOpen()) return entries;
    auto count = uint32_t(zip_get_num_entries(archives_.back(), 0));
    entries.reserve(count);
    for (uint32_t id = 0; id < count; ++id) {
        std::optional<ZipEntry> entry = Describe(id);
        if (!entry) {
            LogFailure(archives_.back(), "Unable to get file info");
            break;
        }
        if (!IsSupported(*entry)) {
            LogError("Unsupported entry {}", entry->fileName);
        } else if (folders || !entry->isDirectory) {
            entries.push_back(*std::move(entry));
        }
    }
    return entries;
}

std::vector<ZipEntry> ZipReader::GetEntries() { return List(true); }
std::vector<ZipEntry> ZipReader::GetFiles() { return List(false); }

uint32_t ZipReader::GetNumberEntries() { return IsOpen() ? uint32_t(zip_get_num_entries(archives_.back(), 0)) : 0; }

uint32_t ZipReader::GetNumberFiles() {
    uint32_t files = 0;
    // Counts down from the last id to 0; without an open archive the count is 0, and `back` isn't
    // reached. Unlike `GetFiles`, this includes files that can't be unpacked.
    for (uint32_t id = GetNumberEntries(); id-- > 0;) {
        const char* name = zip_get_name(archives_.back(), id, 0);
        files += name && !std::string_view(name).ends_with('/');
    }
    return files;
}

std::optional<ZipEntry> ZipReader::LocateEntry(const std::string& fileName, bool ignoreCase) {
    if (!IsOpen()) return {};
    int64_t id = zip_name_locate(archives_.back(), fileName.c_str(), ignoreCase ? ZIP_FL_NOCASE : 0);
    return id < 0 ? std::nullopt : LocateEntry(uint32_t(id));
}

std::optional<ZipEntry> ZipReader::LocateEntry(uint32_t id) {
    if (!IsOpen()) return {};
    std::optional<ZipEntry> entry = Describe(id);
    if (!entry) {
        LogError("[MvIncorrectEntryId] Can't locate entry by id [{}]", id);
    } else if (!IsSupported(*entry)) {
        LogError("Unsupported entry {}", entry->fileName);
        return {};
    }
    return entry;
}

// Passes the entry's bytes to `take(data, size)`, piece by piece. Reads one step beyond the end, since the checksum is
// only compared then.
template <class Take>
bool ZipReader::Unpack(uint32_t id, Take take) {
    zip_file_t* file = zip_fopen_index(archives_.back(), id, 0);
    if (!file) {
        LogFailure(archives_.back(), "Unable to read entry to memory");
        return false;
    }
    std::array<char, 65536> part;
    bool good = true;
    int64_t size;
    while ((size = zip_fread(file, part.data(), part.size())) > 0 && good) good = take(part.data(), size_t(size));
    if (size < 0) LogFailure(zip_file_get_error(file), "Unable to read entry to memory");
    zip_fclose(file);
    // Both are needed: after `take` refuses a piece, the loop still reads once more, and that read
    // may return 0 as at a regular end.
    return good && size == 0;
}

bool ZipReader::ReadEntryToMemory(uint32_t id, std::span<std::byte> memory) {
    std::optional<ZipEntry> entry = LocateEntry(id);
    if (!entry) return false;
    size_t done = 0;
    bool fits = true;
    bool good = Unpack(id, [&](const char* data, size_t size) {
        // The difference can't wrap around, as `take` isn't called again once a piece didn't fit.
        // With 100,000 bytes of memory, a first piece of 65,536 leaves 34,464 for the next.
        fits = size <= memory.size() - done;
        if (fits) std::memcpy(memory.data() + done, data, size);
        done += size;
        return fits;
    });
    if (!fits) LogError("[BufTooSmall] Unable to read entry to memory");
    if (!good || done == size_t(entry->unCompressedSize)) return good;
    LogError("[UnexpectedDecompressedSize] Unable to read entry to memory");
    return false;
}

std::optional<std::string> ZipReader::ReadEntry(uint32_t id) {
    std::optional<ZipEntry> entry = LocateEntry(id);
    if (!entry) return {};
    const auto whole = size_t(entry->unCompressedSize);  // only a claim
    std::string bytes;
    bytes.reserve(std::min(whole, maxReserved));
    // Stops at the first piece that goes past the stated size, so at most one piece too many is
    // held in memory.
    bool good = Unpack(id, [&](const char* data, size_t size) { return bytes.append(data, size).size() <= whole; });
    if (good && bytes.size() == whole) return bytes;
    // Covers both directions: unpacked without error but too short, or stopped because it was too
    // long. Other failures were logged by `Unpack`.
    if (good || bytes.size() > whole) LogError("[UnexpectedDecompressedSize] Unable to read entry to memory");
    return {};
}

bool ZipReader::SaveEntryToFile(const ZipEntry& entry, const std::filesystem::path& path) {
    if (!LocateEntry(entry.id)) return false;
    std::ofstream file(path, std::ios::binary);
    bool good = file && Unpack(entry.id, [&](const char* data, size_t size) {
        return bool(file.write(data, std::streamsize(size)));
    });
    // Closing writes out what is still buffered, so a full disk may show only now; that is why
    // `file` is tested again after it.
    file.close();
    if (good && file) return true;
    LogError("Can't save entry to file {} -> {}", entry.fileName, path.string());
    std::error_code ignored;
    std::filesystem::remove(path, ignored);
    return false;
}

bool ZipReader::SaveAll(const std::filesystem::path& folder) {
    progress_ = 0;
    if (!IsOpen()) return false;
    auto fail = [&](std::string_view error) {
        LogError("[{}] Unable to save all files with progress to: {}", error, folder.string());
        return false;
    };
    std::vector<ZipEntry> entries = GetEntries();
    // An unsupported entry is missing from the list, which makes the counts differ; then nothing
    // is saved, rather than a part.
    if (entries.size() != GetNumberEntries()) return fail("UnsupportedFeature");
    for (const ZipEntry& entry : entries) {
        if (!files::StaysInside(entry.fileName)) return fail("InvalidFilename");
    }
    for (const ZipEntry& entry : entries) {
        std::filesystem::path path = folder / entry.fileName;
        std::error_code error;
        // An archive may hold `a/b.txt` without an entry for `a/`, so the parent is made for each
        // file. A folder that already exists is no error.
        std::filesystem::create_directories(entry.isDirectory ? path : path.parent_path(), error);
        if (error) return fail("MvUnableCreateDir");
        if (entry.isDirectory) continue;
        if (!SaveEntryToFile(entry, path)) return fail("FileWriteFailed");
        ++progress_;
    }
    return true;
}

std::string ZipReader::GetVersionString() { return std::string("libzip ") + zip_libzip_version(); }

}  // namespace pond
