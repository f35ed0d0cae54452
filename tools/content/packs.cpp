/*
 * Gathers the game's files in memory and writes them as uncompressed ZIP archives, either for the
 * application with Write() or for a content server with Publish(). Assets wait in their bundles
 * until CloseBundles() turns these into files like the others; both ways of writing do this before
 * they ask for the manifest. The manifest holds the digest of each file, and Publish() compares
 * whole manifests to find out whether content has changed.
 */
#include "tools/content/packs.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/core/parsing.h"
#include "platform/files/files.h"
#include "platform/zip/zip.h"
#include "tools/content/progress.h"

using namespace pond;

namespace {

template <class Files>
std::string Stored(const Files& files) {
    ZipWriter writer;
    writer.SetCompressLevel(0);
    for (const auto& [name, bytes] : files) writer.AddBuffer(name, bytes);
    return writer.FinalizeArchiveInMemory().value();
}

// The file name on the content server: with the digest before the extension.
std::string StoredName(const std::string& name, const std::string& md5) {
    // Only the last point counts: "a.b.zip" with the digest "123" becomes "a.b_123.zip". The name
    // must have an extension, or substr() throws.
    size_t point = name.rfind('.');
    return name.substr(0, point) + "_" + md5 + name.substr(point);
}

// Leaves a file alone if it already has these bytes, and reports a failed write as a BuildError.
void WriteFile(const std::filesystem::path& path, const std::string& bytes) {
    if (files::Read(path) == bytes) return;
    if (auto written = files::Write(path, bytes); !written) throw BuildError(written.error().text);
}

// Returns the resources version that players of this application version have or, if there is none yet, those of the
// last one before it.
std::string LastPublished(const std::filesystem::path& folder, const std::string& version) {
    // With files for 1.0, 1.2 and 1.3, version 1.2 finds its own, while 1.1 falls back to 1.0. The
    // result is the content of that file, a resources version such as "1.2.3", or empty if there
    // is none.
    std::string last;
    for (const std::filesystem::path& file : files::List(folder, "*.version")) {
        const std::string other = file.stem();
        if (DeduzUrazod::Utils::CompareVersions(other, version) > 0) continue;
        if (last.empty() || DeduzUrazod::Utils::CompareVersions(other, last) > 0) last = other;
    }
    return last.empty() ? "" : files::Read(folder / (last + ".version")).value_or("");
}

}  // namespace

void Packs::AddPictures(const PictureGroup& group, const std::vector<PictureFile>& files) {
    std::string path = "Assets/GameData/sprites/" + group.name + "/";
    AddKeyPath(group.single ? "SceneSprite" : "UISprite", group.name, path);
    AddPack(fmt::format("{}_webp@{}x.zip", group.name, PixelsPerUnit), group.name, Stored(files),
            ResourceVariant::GraphZip);
    std::map<std::string, std::string> rest{{"borders.json", BordersOf(group)},
                                            {fmt::format("layouts@{}x.list", PixelsPerUnit), LayoutOf(group)}};
    // A group with neither borders nor layouts gets no second pack.
    std::erase_if(rest, [](const auto& file) { return file.second.empty(); });
    if (!rest.empty()) AddPack(group.name + ".zip", group.name, Stored(rest), ResourceVariant::Zip);
}

// Paths must be unique across all bundles, not just within one.
void Packs::AddAsset(const std::string& bundle, const std::string& path, std::string bytes) {
    if (!assets_.insert(path).second) throw BuildError(path + ": duplicate asset path");
    bundles_[bundle][path] = std::move(bytes);
}

void Packs::AddPack(const std::string& name, const std::string& group, std::string bytes, ResourceVariant variant) {
    files_.push_back({name, group, std::move(bytes), variant, {}});
}

void Packs::AddKeyPath(const std::string& type, const std::string& group, const std::string& path) {
    keyPaths_[type][group] = path;
}

void Packs::AddToApplication(const std::string& path, std::string bytes) { application_[path] = std::move(bytes); }

// Lists only what is in files_, so the bundles must be closed first.
std::string Packs::Manifest() const {
    std::vector<std::string> groups;
    // Copying the empty array makes groupInfos an array as well, so that it is written as [] and
    // not as null if there are no files.
    nlohmann::ordered_json infos = nlohmann::ordered_json::array(), groupInfos = infos;
    for (const File& file : files_) {
        // Groups are numbered in order of first appearance: files of the groups a, b, a get 0, 1,
        // 0. For a new group, the index is the size of the list before the group is added, which
        // is its later place in GroupsInfo.
        auto group = std::ranges::find(groups, file.group);
        int index = int(group - groups.begin());
        if (group == groups.end()) {
            groups.push_back(file.group);
            groupInfos.push_back({{"n", file.group}, {"c", 0}});
        }
        nlohmann::ordered_json info = {
            {"n", file.name}, {"s", file.bytes.size()}, {"m", Md5(file.bytes)}, {"v", int(file.variant)}, {"g", index}};
        if (file.variant == ResourceVariant::Bundle) info["c"] = file.contents;
        infos.push_back(std::move(info));
    }
    nlohmann::ordered_json manifest = {
        {"Version", 12}, {"FilesInfo", infos}, {"GroupsInfo", groupInfos}, {"ResTypesKeyPaths", keyPaths_}};
    return manifest.dump();
}

// Can be called again without effect, as happens when Write() makes a trial before Publish().
// Sorting by name makes the manifest independent of the order in which packs were added.
void Packs::CloseBundles() {
    for (auto& [name, assets] : bundles_) {
        std::vector<std::string> contents;
        for (auto& [path, bytes] : assets) contents.push_back(path);
        files_.push_back({name + ".bundle", name, Stored(assets), ResourceVariant::Bundle, std::move(contents)});
    }
    bundles_.clear();
    std::ranges::sort(files_, {}, &File::name);
}

std::string Packs::Publish(const std::filesystem::path& folder, const std::string& version, const std::string& types,
                           const std::string& progress) {
    const std::filesystem::path programFile = folder / (version + ".program");
    const std::string program = Md5(types + Stored(application_));
    // Without a file from an earlier publication, value_or() makes the comparison succeed.
    if (files::Read(programFile).value_or(program) != program) {
        throw BuildError(fmt::format(
            "{}: the program's types, or the files in database/ and application/, have changed since content "
            "was published for version {}: increase the version in platform/outside/environment.h",
            programFile.string(), version));
    }
    CloseBundles();
    const std::string manifest = Manifest();
    const std::string published = LastPublished(folder, version);
    // For version 1.2, "1.2.3" gives 3. If the last content belongs to an older version, such as
    // "1.1.7", the count is 0 and numbering starts at 1.
    const int count = published.starts_with(version + ".") ? std::stoi(published.substr(version.size() + 1)) : 0;
    const auto isSame = [&](int number) {
        return files::Read(folder / fmt::format("{}.{}", version, number) / "__info.json") == manifest;
    };
    if (count > 0 && isSame(count)) return published;
    // Content equal to an earlier number takes back what came after it, so it may lose progress.
    // If 1.2.3 is current and the manifest equals that of 1.2.2, it is published again as 1.2.4.
    const bool isWithdrawal = std::ranges::any_of(std::views::iota(0, count), isSame);
    const std::string before = files::Read(folder / published / "progress.txt").value_or("");
    if (const std::string lost = LostProgress(before, progress); !lost.empty() && !isWithdrawal) {
        throw BuildError(
            fmt::format("This content would ruin the progress of players who have version {}: {}", published, lost));
    }
    // All checks come before this first write, so refused content leaves the folder as it was.
    WriteFile(programFile, program);
    // The digest in the name lets files of several versions lie side by side, and unchanged files
    // are shared between them.
    for (const File& file : files_) WriteFile(folder / "res" / StoredName(file.name, Md5(file.bytes)), file.bytes);
    const std::string resources = fmt::format("{}.{}", version, count + 1);
    WriteFile(folder / resources / "__info.json", manifest);
    WriteFile(folder / resources / "progress.txt", progress);
    WriteFile(folder / (version + ".version"), resources);  // last, so that players never see an incomplete version
    return resources;
}

void Packs::Write(const std::filesystem::path& folder) {
    CloseBundles();

    const std::string inside = "assets/assetpack/";
    std::map<std::string, std::string> main;
    std::string shipped;
    for (const File& file : files_) {
        main[inside + file.name] = file.bytes;
        // The archive holds the files under their plain names, but this list has the names with
        // digests, as on the content server.
        shipped += StoredName(file.name, Md5(file.bytes)) + "\n";
    }
    main[inside + "__info.json"] = Manifest();
    main[inside + "_internal_files.txt"] = shipped;
    WriteFile(folder / "Main.zip", Stored(main));
    WriteFile(folder / "Application.zip", Stored(application_));
}
