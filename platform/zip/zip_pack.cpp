/*
 * Makes an archive's files available by name. The constructor lists them once into an index from
 * name to id, which doesn't change afterwards, so looking up a name needs no reader; one is
 * borrowed from the pool only to get at the archive itself. The ways to open a pack differ in how
 * they get the first reader, which also supplies the function that opens more.
 */
#include "platform/zip/zip_pack.h"

#include "platform/base/log.h"
#include "platform/files/files.h"

namespace pond {

// `memory_` is declared before `readers_` and so destroyed after them: the bytes that they read in
// place outlive them.
ZipPack::ZipPack(std::string path, std::unique_ptr<ZipReader> reader, bool ignoreCase, Memory memory)
    : path_(std::move(path)), memory_(std::move(memory)), readers_(reader->Opener()), ids_(Less{ignoreCase}) {
    std::vector<ZipEntry> files = reader->GetFiles();
    readers_.Return(std::move(reader));
    names_.reserve(files.size());  // `ids_` refers to the names, so they must not move
    for (ZipEntry& file : files) {
        const size_t countBefore = ids_.size();
        ids_.emplace_hint(ids_.end(), names_.emplace_back(std::move(file.fileName)), file.id);  // mostly sorted
        // `emplace_hint` doesn't tell whether it inserted, but the size does. With `ignoreCase`,
        // "a.txt" after "A.txt" leaves it unchanged: the first keeps its id, and the second name
        // is taken out again, as no key refers to it.
        if (ids_.size() > countBefore) continue;
        LogWarning("Duplicate entry '{}' was found in archive '{}'", names_.back(), path_);
        names_.pop_back();
    }
}

std::shared_ptr<const ZipPack> ZipPack::OpenFromPath(const std::filesystem::path& path, bool ignoreCase) {
    if (!files::Exists(path)) {
        LogError("Can't find zip archive at path: '{}'!", path.string());
        return nullptr;
    }
    auto reader = std::make_unique<ZipReader>();
    if (!reader->OpenFile(path)) return nullptr;
    return std::shared_ptr<const ZipPack>(new ZipPack(path.string(), std::move(reader), ignoreCase));
}

std::shared_ptr<const ZipPack> ZipPack::OpenFromMemory(std::string name, std::string archive, bool ignoreCase) {
    auto memory = std::make_shared<const std::string>(std::move(archive));
    auto reader = std::make_unique<ZipReader>();
    if (!reader->OpenBuffer(std::as_bytes(std::span(*memory)))) return nullptr;
    return std::shared_ptr<const ZipPack>(
        new ZipPack(std::move(name), std::move(reader), ignoreCase, std::move(memory)));
}

std::shared_ptr<const ZipPack> ZipPack::OpenFromUncompressedZipPack(std::string_view storedZipName) const {
    const auto entry = ids_.find(storedZipName);
    std::unique_ptr<ZipReader> outer = entry != ids_.end() ? readers_.Get() : nullptr;
    if (!outer) return nullptr;
    // Gives null for a pack opened from memory, since inner archives need a file. The inner reader
    // opens that file itself, so `outer` can go back at once.
    std::unique_ptr<ZipReader> reader = outer->CreateReaderFromStoredZipFile(entry->second);
    readers_.Return(std::move(outer));
    if (!reader) return nullptr;
    return std::shared_ptr<const ZipPack>(
        new ZipPack(std::string(entry->first), std::move(reader), ids_.key_comp().ignoreCase));
}

std::optional<std::string> ZipPack::GetEntryData(std::string_view name) const {
    const auto entry = ids_.find(name);
    std::unique_ptr<ZipReader> reader = entry != ids_.end() ? readers_.Get() : nullptr;
    if (!reader) return {};
    auto bytes = reader->ReadEntry(entry->second);
    readers_.Return(std::move(reader));
    if (!bytes) LogError("Can't get data for entry '{}' from zip: '{}'!", name, path_);
    return bytes;
}

// --- Extracting

Task<bool> ZipPack::ExtractAll(Owner& /*owner*/, std::shared_ptr<const ZipPack> pack, std::filesystem::path folder,
                               std::function<void(float)> onProgress) {
    const std::shared_ptr<ZipReader> reader = pack->readers_.Get();
    if (!reader) co_return false;
    const Task<bool> saving =
        Background([pack, reader, folder = std::move(folder)] { return reader->SaveAll(folder); });
    // At least 1, so that an archive without files doesn't lead to a division by zero. With 12
    // files, 3 saved ones give 0.25.
    const auto files = static_cast<float>(std::max<size_t>(pack->names_.size(), 1));
    while (!saving.IsDone()) {
        if (onProgress) onProgress(static_cast<float>(reader->Progress()) / files);
        co_await NextFrame();
    }
    co_return saving.Result();
}

}  // namespace pond
