/*
 * Turns the JSON text of a manifest into a ResourceFilesInfo that lists only what this device and
 * language need. ReadFile() converts and checks the entries one at a time, and the first invalid
 * one ends the whole reading with an exception. Then two filters shorten the list: one drops packs
 * of other languages, the other keeps one variant of each group's pictures. The supported
 * languages are shared state that has to be set beforehand, as a manifest that was already read
 * isn't filtered again.
 */
#include "platform/content/manifest.h"

#include <fmt/format.h>

#include "platform/base/log.h"
#include "platform/content/picture_group.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"
#include "platform/types/json.h"

namespace pond {

namespace {

// The result refers into `object`, which has to outlive it.
const Json::List& ArrayOf(const Json& object, const char* key) {
    if (const Json::List* array = object[key].AsList()) return *array;
    throw std::runtime_error(fmt::format("\"{}\" is not an array", key));
}

ResourceFilesInfo::Info ReadFile(const Json& file, const Json::List& groups) {
    ResourceFilesInfo::Info info{.Name = file["n"].To<std::string>(),
                                 .Size = file["s"].To<int>(),
                                 .Md5 = file["m"].To<std::string>(),
                                 .Variant = static_cast<ResourceVariant>(file["v"].To<int>()),
                                 .Contents = file["c"].To<std::vector<std::string>>(),
                                 .Dependencies = file["d"].To<std::vector<std::string>>()};
    const auto refuse = [&](std::string_view why) {
        throw std::runtime_error(fmt::format("file '{}' {}", info.Name, why));
    };
    // The digest comes from the manifest as well and becomes part of the stored name, so that name
    // is checked too.
    if (!files::StaysInside(info.Name) || !files::StaysInside(info.NameWithMd5()))
        refuse("points outside the content folder");
    // installed::IsComplete() converts the size to an unsigned type, where a negative one would
    // become huge.
    if (info.Size < 0) refuse("has a negative size");
    if (info.Variant == ResourceVariant::Bundle && file["c"].IsNull()) refuse("is a bundle without contents");
    // Files name their group by its position in "GroupsInfo": with three groups, 0 to 2 are valid.
    const int number = file["g"].To<int>();
    if (number < 0 || static_cast<size_t>(number) >= groups.size()) refuse("has an invalid group number");
    const Json& group = groups[static_cast<size_t>(number)];
    info.Group = group["n"].To<std::string>();
    info.Category = static_cast<ResourceCategory>(group["c"].To<int>());
    return info;
}

// While this is empty, no pack is dropped for its language.
std::vector<std::string> supportedLanguages;

// The game is only shown in one language, so it needs no packs of the others.
void DropOtherLanguages(std::vector<ResourceFilesInfo::Info>& files) {
    const auto isIn = [](const std::string& file, std::string_view code) {
        return !std::ranges::search(file, code, {}, LowerCase, LowerCase).empty();
    };
    std::erase_if(files, [&](const ResourceFilesInfo::Info& file) {
        // Bundles are kept whatever their name. A pack such as "ui.de-DE.zip" goes if "de-DE" is
        // supported but isn't the internal language; packs of unsupported languages stay.
        return file.Variant != ResourceVariant::Bundle && IsOfLanguage(file.Name) &&
               std::ranges::any_of(supportedLanguages, [&](const std::string& code) {
            return code != Content::InternalLanguage && isIn(file.Name, code);
        });
    });
}

// Of a group's packs for several kinds of devices, keeps the first with this one's pixels per unit, else the last.
void KeepPicturesOfDevice(std::vector<ResourceFilesInfo::Info>& files) {
    // Packs are chosen before there is a window. All devices with that much memory have a screen of at least this size.
    constexpr float largeScreen = 2048;
    // The assumed screen is above the limit of ChooseFor(), so memory alone decides: more than
    // 1024 megabytes gives 2, otherwise 1.
    const int ppu = GraphProfilesConsts::ChooseFor(TheEnvironment().device.memory, largeScreen).ppu;
    // Files without a profile, such as bundles and packs of a language, take no part in the choice
    // and are kept.
    const auto profileOf = [](const ResourceFilesInfo::Info& file) {
        const bool isGeneral = file.Variant == ResourceVariant::GraphZip && !IsOfLanguage(file.Name);
        return isGeneral ? GraphProfilesConsts::ProfileOfPack(file.Name) : std::nullopt;
    };
    struct Choice {
        std::string name;
        bool fits = false;
    };
    std::map<std::string, Choice, LessIgnoringCase> choices;  // by group
    for (const ResourceFilesInfo::Info& file : files) {
        const auto profile = profileOf(file);
        if (profile && !choices[file.Group].fits) choices[file.Group] = {file.Name, profile->ppu == ppu};
    }
    std::erase_if(files, [&](const ResourceFilesInfo::Info& file) {
        return profileOf(file) && choices[file.Group].name != file.Name;
    });
}

}  // namespace

std::string ResourceFilesInfo::Info::NameWithMd5() const {
    // A name without a point gets the digest at its end.
    const size_t point = std::min(Name.rfind('.'), Name.size());
    return fmt::format("{}_{}{}", Name.substr(0, point), Md5, Name.substr(point));
}

void ResourceFilesInfoUtils::SetSupportedLanguages(std::vector<std::string> codes) {
    supportedLanguages = std::move(codes);
}

ResourceFilesInfo ResourceFilesInfoUtils::DeserializeResourceFilesInfoFromJsonString(std::string_view text) {
    const Json manifest = Json::Parse(text);
    // Both refer into `manifest`, which therefore has to live until the files are read.
    const Json::List &list = ArrayOf(manifest, "FilesInfo"), &groups = ArrayOf(manifest, "GroupsInfo");
    ResourceFilesInfo result{.Version = manifest["Version"].To<int>()};
    using Paths = std::map<std::string, std::string>;
    // Copied because the result's maps ignore case. Of keys that differ only in case, the first in
    // byte order stays: "UI" rather than "ui".
    for (const auto& [type, paths] : manifest["ResTypesKeyPaths"].To<std::map<std::string, Paths>>())
        result.ResTypesKeyPaths[type].insert(paths.begin(), paths.end());
    // This is the version of the manifest's format, not of the content. An old one is reported,
    // but still read.
    if (result.Version < ResourceFilesInfo::LatestVersion)
        LogError("Loaded ResourceFilesInfo version is old! Latest version is: {}!", ResourceFilesInfo::LatestVersion);
    result.FilesInfo.reserve(list.size());
    for (const Json& file : list) result.FilesInfo.push_back(ReadFile(file, groups));
    DropOtherLanguages(result.FilesInfo);
    KeepPicturesOfDevice(result.FilesInfo);
    return result;
}

}  // namespace pond
