#include "platform/content/manifest.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "platform/base/log.h"
#include "platform/content/picture_group.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"

namespace {

using Json = nlohmann::json;

// Checks the range, since the JSON library would truncate numbers silently.
int NumberOf(const Json& object, const char* key) {
    const auto found = object.find(key);
    if (found == object.end() || found->is_null()) return 0;
    if (!found->is_number_integer()) throw std::runtime_error(fmt::format("\"{}\" is not an integer", key));
    const bool fits = found->is_number_unsigned() ? found->get<uint64_t>() <= uint64_t{INT32_MAX}
                                                  : found->get<int64_t>() >= int64_t{INT32_MIN};
    if (!fits) throw std::runtime_error(fmt::format("\"{}\" is out of range", key));
    return found->get<int>();
}

template <class T>
T ValueOf(const Json& object, const char* key) {
    const auto found = object.find(key);
    return found == object.end() || found->is_null() ? T() : found->get<T>();
}

const Json& ArrayOf(const Json& object, const char* key) {
    const Json& array = object.at(key);
    if (!array.is_array()) throw std::runtime_error(fmt::format("\"{}\" is not an array", key));
    return array;
}

ResourceFilesInfo::Info ReadFile(const Json& file, const Json& groups) {
    ResourceFilesInfo::Info info{.Name = ValueOf<std::string>(file, "n"),
                                 .Size = NumberOf(file, "s"),
                                 .Md5 = ValueOf<std::string>(file, "m"),
                                 .Variant = static_cast<ResourceVariant>(NumberOf(file, "v")),
                                 .Contents = ValueOf<std::vector<std::string>>(file, "c"),
                                 .Dependencies = ValueOf<std::vector<std::string>>(file, "d")};
    const auto refuse = [&](std::string_view why) {
        throw std::runtime_error(fmt::format("file '{}' {}", info.Name, why));
    };
    if (!files::StaysInside(info.Name) || !files::StaysInside(info.NameWithMd5()))
        refuse("points outside the content folder");
    if (info.Size < 0) refuse("has a negative size");
    if (info.Variant == ResourceVariant::Bundle && (!file.contains("c") || file["c"].is_null()))
        refuse("is a bundle without contents");
    const int number = NumberOf(file, "g");
    if (number < 0 || static_cast<size_t>(number) >= groups.size()) refuse("has an invalid group number");
    const Json& group = groups[static_cast<size_t>(number)];
    info.Group = ValueOf<std::string>(group, "n");
    info.Category = static_cast<ResourceCategory>(NumberOf(group, "c"));
    return info;
}

// Of a group's packs for several kinds of devices, keeps the first with this one's pixels per unit, else the last.
void KeepPicturesOfDevice(std::vector<ResourceFilesInfo::Info>& files) {
    // Packs are chosen before there is a window. All devices with that much memory have a screen of at least this size.
    constexpr float largeScreen = 2048;
    const int ppu = GraphProfilesConsts::ChooseFor(TheEnvironment().device.memory, largeScreen).ppu;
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

std::map<std::string, ResourceFilesInfo::KeyPaths> ReadKeyPaths(const Json& types) {
    std::map<std::string, ResourceFilesInfo::KeyPaths> paths;
    if (types.is_null()) return paths;
    for (const auto& [type, groups] : types.items()) {
        for (const auto& [group, path] : groups.items()) paths[type][group] = path.get<std::string>();
    }
    return paths;
}

}  // namespace

std::string ResourceFilesInfo::Info::NameWithMd5() const {
    const size_t point = std::min(Name.rfind('.'), Name.size());
    return fmt::format("{}_{}{}", Name.substr(0, point), Md5, Name.substr(point));
}

ResourceFilesInfo ResourceFilesInfoUtils::DeserializeResourceFilesInfoFromJsonString(std::string_view text) {
    const Json manifest = Json::parse(text);
    const Json &list = ArrayOf(manifest, "FilesInfo"), &groups = ArrayOf(manifest, "GroupsInfo");
    ResourceFilesInfo result{.Version = NumberOf(manifest, "Version"),
                             .FilesInfo = {},
                             .ResTypesKeyPaths = ReadKeyPaths(manifest.value("ResTypesKeyPaths", Json()))};
    if (result.Version < ResourceFilesInfo::LatestVersion)
        LogError(fmt::format("Loaded ResourceFilesInfo version is old! Latest version is: {}!",
                             ResourceFilesInfo::LatestVersion));
    result.FilesInfo.reserve(list.size());
    for (const Json& file : list) result.FilesInfo.push_back(ReadFile(file, groups));
    KeepPicturesOfDevice(result.FilesInfo);
    return result;
}
