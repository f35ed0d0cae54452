/*
 * Turns the current database into a zip file in memory, and such a zip file back into a database.
 * Pack() first makes a backup copy, then compresses and hashes that in the background, so the live
 * file is never zipped itself. Unpack() looks for an entry with the file name of the database,
 * which is also the name that Pack() gives it, so the two must stay in step.
 */
#include "game/cloud_save/garden_archive.h"

#include "engine/core/app_paths.h"
#include "engine/database/database_files.h"
#include "platform/base/log.h"
#include "platform/digests/digests.h"
#include "platform/zip/zip.h"

namespace Game {
namespace {

using std::filesystem::path;

// Deletes the copy whether or not the compression succeeds.
GardenArchive PackCopy(const path& copy) {
    GardenArchive archive;
    {
        ZipWriter writer;
        writer.SetCompressLevel(9);
        if (writer.AddFile(copy, copy.filename())) archive.bytes = writer.FinalizeArchiveInMemory().value_or("");
    }
    std::error_code ignored;
    std::filesystem::remove(copy, ignored);
    // MD5 yields a digest even for empty input, so a failed archive would otherwise seem to have a
    // valid hash.
    if (!archive.bytes.empty()) archive.hash = GardenArchive::HashOf(archive.bytes);
    return archive;
}

bool UnpackTo(std::string_view archive, const std::string& name, const path& file) {
    ZipReader reader;
    if (!reader.OpenBuffer(std::as_bytes(std::span(archive)))) return false;
    const auto entry = reader.LocateEntry(name);
    if (!entry) {
        LogError("CloudHelper: Entry {} not found", name);
        return false;
    }
    constexpr int64_t maxSize = 100 << 20;  // bytes: far more than any garden needs
    // The limit is 100 * 1,048,576 = 104,857,600 bytes, and an entry of exactly that size still
    // passes. The check comes before anything is written to the disk.
    if (entry->unCompressedSize > maxSize) {
        LogError("CloudHelper: {} is too large", name);
        return false;
    }
    if (reader.SaveEntryToFile(*entry, file)) {
        LogInfo("CloudHelper: User data decompressed to: {}", file.string());
        return true;
    }
    LogError("CloudHelper: Can't decompress zip entry {}", name);
    return false;
}

}  // namespace

Task<GardenArchive> GardenArchive::Pack(Owner& owner) {
    const path database = AppPaths::DatabaseFile();
    if (!std::filesystem::exists(database)) {
        LogError("CloudHelper: Can't find database at path: '{}'", database.string());
        co_return GardenArchive();
    }
    // The path is the same for each call, so two calls must not overlap.
    const path folder = AppPaths::TemporaryCache() / "dbTmp", copy = folder / database.filename();
    std::error_code problem;
    std::filesystem::create_directories(folder, problem);
    // A run that was killed may have left its copy behind.
    std::filesystem::remove(copy, problem);
    co_await NextFrame();  // the caller may be in a transaction, whose changes the copy would lack
    if (!co_await SqliteBackupBuilder(database, copy).CreateBackupAsync()) co_return GardenArchive();
    co_return co_await Background([copy] { return PackCopy(copy); });
}

Task<bool> GardenArchive::Unpack(std::string archive, path file) {
    // The lambda owns the archive, the name and the path, because the task may still be running
    // after this function has returned.
    return Background([archive = std::move(archive), name = AppPaths::DatabaseFile().filename().string(),
                       file = std::move(file)] { return UnpackTo(archive, name, file); });
}

std::string GardenArchive::HashOf(std::string_view archive) {
    return digests::Hex(digests::Of(digests::Kind::Md5, archive));
}

}  // namespace Game
