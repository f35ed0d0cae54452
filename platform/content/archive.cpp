/*
 * Maps a zip's entry names to ids once, so that only Read() needs the reader afterwards.
 */
#include "platform/content/archive.h"

#include "platform/base/log.h"

Content::Archive::Archive(std::unique_ptr<ZipReader> opened) : reader(std::move(opened)) {
    for (const ZipEntry& entry : reader->GetFiles()) ids[entry.fileName] = entry.id;
}

std::optional<std::string> Content::Archive::Read(const std::string& name) {
    const auto found = ids.find(name);
    if (found == ids.end()) return {};
    auto bytes = reader->ReadEntry(found->second);
    if (!bytes) {
        LogError(fmt::format("\"{}\" in the content is damaged", name));
        // Has() and Names() no longer know the entry either.
        ids.erase(found);  // said once
    }
    return bytes;
}

std::vector<std::string> Content::Archive::Names(const std::string& beginning) const {
    std::vector<std::string> names;
    // Sorted keys put matching names side by side, so the first other name ends the loop.
    for (auto i = ids.lower_bound(beginning); i != ids.end() && i->first.starts_with(beginning); ++i) {
        names.push_back(i->first);
    }
    return names;
}
