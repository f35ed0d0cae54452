/*
 * Feeds arbitrary bytes to the parsers of zip archives, resource manifests and border lists. Each
 * target insists on properties of whatever its parser accepts, such as unpacked sizes that match
 * the directory, or paths that stay inside the folder. The zip target gives ZipPack only those
 * bytes that ZipReader could open. The other two treat an exception as a rejection.
 */
#include "platform/content/borders.h"
#include "platform/content/manifest.h"
#include "platform/files/files.h"
#include "platform/zip/zip_pack.h"
#include "tests/fuzz/fuzz.h"

using namespace pond;

static const FuzzTarget zipTarget("zip", [](std::string_view bytes) {
    ZipReader reader;
    if (!reader.OpenBuffer(std::as_bytes(std::span(bytes)))) return;
    // Only the first 20 entries are unpacked, so an archive that lists thousands can't slow down a
    // run.
    int left = 20;
    for (const ZipEntry& entry : reader.GetFiles()) {
        if (left-- == 0) break;
        const auto text = reader.ReadEntry(entry.id);
        if (text) Insist(text->size() == static_cast<size_t>(entry.unCompressedSize));
        ToString(entry);
        (void)reader.LocateEntry(entry.fileName);
    }
    (void)reader.GetNumberFiles();
    (void)reader.LocateEntry(99999u);
    const auto pack = ZipPack::OpenFromMemory("pack", std::string(bytes));
    for (const std::string& name : pack->EntriesNames()) Insist(pack->HasEntry(name));
});

static const FuzzTarget manifestTarget("manifest", [](std::string_view bytes) {
    try {
        for (const auto& file : ResourceFilesInfoUtils::DeserializeResourceFilesInfoFromJsonString(bytes).FilesInfo)
            Insist(file.Size >= 0 && files::StaysInside(file.NameWithMd5()));
    } catch (const std::exception&) {
    }
});

static const FuzzTarget bordersTarget("borders", [](std::string_view bytes) {
    try {
        for (const auto& [name, sides] : ReadBorders(bytes, 2))
            Insist(std::min({sides.left, sides.top, sides.right, sides.bottom}) >= 0);
    } catch (const std::exception&) {
    }
});
