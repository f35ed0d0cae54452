/*
 * Builds a zip archive through libzip, either in a file or in a memory buffer; `memory_` is set
 * only for the second kind. Adding an entry merely registers its source, and the bytes are kept
 * here until `Finish` closes the archive, which compresses and writes them. The destructor does
 * this for a file, `FinalizeArchiveInMemory` for memory. An archive without entries bypasses
 * libzip's writing and gets a ready-made end record instead.
 */
#include <fmt/format.h>
#include <zip.h>

#include <algorithm>
#include <utility>

#include "platform/base/log.h"
#include "platform/files/files.h"
#include "platform/zip/errors.h"
#include "platform/zip/zip.h"

namespace pond {

namespace {

void LogProblem(std::string_view text) { LogError("ZipWriter: {}", text); }
void LogFailure(int code, std::string_view text) { LogProblem(fmt::format("[{}] {}", ZipErrorName(code), text)); }

// An archive without entries: only its end record. libzip would write nothing at all.
constexpr std::string_view emptyArchive("PK\5\6\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0", 22);

// The date is packed as the year since 1980 from bit 9 up, the month in bits 5 to 8 and the day in
// bits 0 to 4: 0x21 is 32 + 1, so year 0, month 1, day 1.
constexpr uint16_t firstDay = 0x21;  // 1 January 1980, the first day that the format can store

}  // namespace

ZipWriter::ZipWriter() {
    zip_error_t error;
    zip_error_init(&error);
    memory_ = zip_source_buffer_create(nullptr, 0, 0, &error);
    if (memory_) archive_ = zip_open_from_source(memory_, ZIP_CREATE | ZIP_TRUNCATE, &error);
    if (archive_) {
        zip_source_keep(memory_);  // outlives the archive, to read the bytes from it
    } else {
        LogFailure(zip_error_code_zip(&error), "Can't create zip in memory!");
        if (memory_) zip_source_free(memory_);
        memory_ = nullptr;
    }
    zip_error_fini(&error);
}

ZipWriter::ZipWriter(const std::filesystem::path& path) : path_(path) {
    int code = 0;
    archive_ = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &code);
    if (!archive_) LogFailure(code, fmt::format("Can't open file '{}'!", path.string()));
}

ZipWriter::~ZipWriter() {
    if (archive_ && memory_) LogProblem("Memory archive is not finalized!");
    // `Finish` leaves `archive_` set if it fails or if the archive is empty, and the next line
    // then discards it. The memory source goes last, as the archive uses it.
    if (archive_ && !memory_) Finish("Can't finalize file archive!");
    if (archive_) zip_discard(archive_);
    if (memory_) zip_source_free(memory_);
}

bool ZipWriter::IsReady() const {
    if (!archive_) LogProblem("Writer is not created!");
    return archive_;
}

void ZipWriter::SetCompressLevel(int level) {
    if (IsReady()) level_ = level;
}

bool ZipWriter::AddBuffer(const std::string& fileName, std::string_view memory) {
    return Add(fileName, std::string(memory));
}

bool ZipWriter::AddFile(const std::filesystem::path& path, const std::string& fileName) {
    auto bytes = files::Read(path);
    if (bytes) return Add(fileName, *std::move(bytes));
    LogFailure(ZIP_ER_OPEN, fmt::format("Can't add file to archive '{}'!", path.string()));
    return false;
}

bool ZipWriter::AddEntry(const ZipReader& reader, const ZipEntry& entry) {
    if (!IsReady() || !reader.IsOpen()) return false;
    zip_source* source = zip_source_zip(archive_, reader.archives_.back(), entry.id, ZIP_FL_COMPRESSED, 0, -1);
    return Add(entry.fileName, source) >= 0;
}

// Takes charge of `source`: the archive owns it on success, and it is freed here on failure. Null
// is allowed and reported with the error that its creation left in `archive_`. A name that already
// exists is refused, as ZIP_FL_OVERWRITE isn't given.
int64_t ZipWriter::Add(const std::string& fileName, zip_source* source) {
    const int64_t id = source ? zip_file_add(archive_, fileName.c_str(), source, ZIP_FL_ENC_UTF_8) : -1;
    if (id >= 0) return id;
    LogFailure(zip_error_code_zip(zip_get_error(archive_)), "Can't add buffer to archive!");
    if (source) zip_source_free(source);
    return id;
}

bool ZipWriter::Add(const std::string& fileName, std::string bytes) {
    if (!IsReady()) return false;
    // The source points into this string until the archive is closed. A list never moves its
    // elements, while a growing vector would, and with them the characters of short strings.
    const std::string& kept = bytes_.emplace_back(std::move(bytes));
    const int64_t id = Add(fileName, zip_source_buffer(archive_, kept.data(), kept.size(), 0));
    if (id < 0) return false;
    // A `level_` of -1 becomes 0 here, which means libzip's default for Deflate; 0 itself selects
    // Store, and 12 would become 9.
    zip_set_file_compression(archive_, uint64_t(id), level_ == 0 ? ZIP_CM_STORE : ZIP_CM_DEFLATE,
                             uint32_t(std::clamp(level_, 0, 9)));
    zip_file_set_dostime(archive_, uint64_t(id), 0, firstDay, 0);
    return true;
}

// Writes the archive. After a failure it is still open and can only be discarded.
bool ZipWriter::Finish(std::string_view failure) {
    if (!memory_ && zip_get_num_entries(archive_, 0) == 0) {
        auto written = files::Write(path_, emptyArchive);
        if (!written) LogProblem(fmt::format("{} {}", failure, written.error().text));
        return bool(written);
    }
    if (zip_close(archive_) == 0) {
        archive_ = nullptr;
        return true;
    }
    LogFailure(zip_error_code_zip(zip_get_error(archive_)), failure);
    return false;
}

std::optional<std::string> ZipWriter::FinalizeArchiveInMemory() {
    if (!archive_ || !memory_) {
        LogProblem("Memory archive is already finalized!");
        return {};
    }
    if (zip_get_num_entries(archive_, 0) == 0) {
        zip_discard(archive_);
        archive_ = nullptr;
        return std::string(emptyArchive);
    }
    if (!Finish("Can't finalize archive in memory!")) return {};
    zip_stat_t stat;
    std::string bytes;
    if (zip_source_open(memory_) == 0) {
        if (zip_source_stat(memory_, &stat) == 0) bytes.resize(stat.size);
        if (zip_source_read(memory_, bytes.data(), bytes.size()) != int64_t(bytes.size())) bytes.clear();
        zip_source_close(memory_);
    }
    // Even the smallest archive has an end record of 22 bytes, so an empty string can only mean
    // that opening, measuring or reading the source failed.
    if (!bytes.empty()) return bytes;
    LogProblem("Incorrect params from method ZipWriterFinalizeHeapArchive!");
    return {};
}

}  // namespace pond
