// A zip archive as a source of files. Any thread may read from it: each borrows a reader of its own. Names are found in
// capital and small letters. The archive stays open as long as somebody holds it.
//     const auto pack = ZipPack::OpenFromPath(folder / "kit.zip");
//     const auto borders = pack ? pack->GetEntryData("borders.json") : std::nullopt;
#pragma once
#include <functional>
#include <map>

#include "platform/base/object_pool.h"
#include "platform/base/task.h"
#include "platform/base/texts.h"
#include "platform/zip/zip.h"

class ZipPack {
  public:
    // Null, with an error line, when there is no archive or it can't be read.
    static std::shared_ptr<const ZipPack> OpenFromPath(const std::filesystem::path& path);
    static std::shared_ptr<const ZipPack> OpenFromMemory(std::string name, std::string archive);
    // A pack that lies uncompressed in this one is read in place, and stands on its own. Null when there is none.
    std::shared_ptr<const ZipPack> OpenFromUncompressedZipPack(std::string_view storedZipName) const;

    const std::string& Path() const { return path_; }  // of an inner one its name in the other
    // In the archive's order, without folders.
    const std::vector<std::string>& EntriesNames() const { return names_; }
    bool HasEntry(std::string_view name) const { return ids_.contains(name); }
    // Nothing when there is no such entry, or, with an error line, when it is damaged.
    std::optional<std::string> GetEntryData(std::string_view name) const;

    // On a thread; meanwhile `tell` hears each frame how far it is, from 0 to 1. False when a file is missing afterwards.
    static Task<bool> ExtractAll(Owner& owner, std::shared_ptr<const ZipPack> pack, std::filesystem::path folder,
                                 std::function<void(float)> tell = {});

  private:
    using Memory = std::shared_ptr<const std::string>;
    ZipPack(std::string path, std::unique_ptr<ZipReader> reader, Memory memory = {});

    const std::string path_;
    const Memory memory_;                    // the whole archive, when it was opened from there
    mutable ObjectPool<ZipReader> readers_;  // Get() is null, with an error line, when the archive is gone
    std::vector<std::string> names_;
    std::map<std::string_view, uint32_t, LessIgnoringCase> ids_;
};
