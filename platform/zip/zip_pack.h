// A zip archive as a source of files. Any thread may read from it: each one borrows its own reader. The archive stays
// open as long as someone holds it.
//     const auto pack = ZipPack::OpenFromPath(folder / "kit.zip");
//     const auto borders = pack ? pack->GetEntryData("borders.json") : std::nullopt;
#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/object_pool.h"
#include "platform/base/task.h"
#include "platform/base/texts.h"
#include "platform/zip/zip.h"

namespace pond {

class ZipPack {
  public:
    // Log an error and return null if there is no archive or it can't be read. With `ignoreCase`, names are found
    // regardless of upper and lower case, and of two that only differ in it, the second is left out.
    static std::shared_ptr<const ZipPack> OpenFromPath(const std::filesystem::path& path, bool ignoreCase = true);
    static std::shared_ptr<const ZipPack> OpenFromMemory(std::string name, std::string archive, bool ignoreCase = true);
    // Opens a pack stored uncompressed in this one, which is read in place. This one may be released. Null if missing.
    std::shared_ptr<const ZipPack> OpenFromUncompressedZipPack(std::string_view storedZipName) const;

    const std::string& Path() const { return path_; }  // of an inner pack, its name in the outer one
    // In the archive's order, without folders.
    const std::vector<std::string>& EntriesNames() const { return names_; }
    bool HasEntry(std::string_view name) const { return ids_.contains(name); }
    // Returns nothing if there is no such entry, or if it is damaged, which is logged as an error.
    std::optional<std::string> GetEntryData(std::string_view name) const;

    // Runs on another thread. Meanwhile, `onProgress` is called in each frame with a number from 0 to 1. Returns false
    // if not all files could be saved.
    static Task<bool> ExtractAll(Owner& owner, std::shared_ptr<const ZipPack> pack, std::filesystem::path folder,
                                 std::function<void(float)> onProgress = {});

  private:
    using Memory = std::shared_ptr<const std::string>;
    struct Less {
        bool ignoreCase;
        using is_transparent = void;
        bool operator()(std::string_view a, std::string_view b) const {
            return ignoreCase ? LessIgnoringCase()(a, b) : a < b;
        }
    };
    ZipPack(std::string path, std::unique_ptr<ZipReader> reader, bool ignoreCase, Memory memory = {});

    const std::string path_;
    const Memory memory_;                    // the whole archive, if opened from memory
    mutable ObjectPool<ZipReader> readers_;  // Get() logs an error and returns null if the archive is gone
    std::vector<std::string> names_;
    std::map<std::string_view, uint32_t, Less> ids_;
};

}  // namespace pond
