// The list of all packs and bundles of a content, "__info.json", as the content build writes it and updates bring it.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/texts.h"

enum class ResourceVariant { GraphZip = 0, UpdatableZip = 3, Zip = 4, Bundle = 5 };
// The game needs all of the first; what else there is may come later.
enum class ResourceCategory { Base = 0, Additional = 1 };

struct ResourceFilesInfo {
    static constexpr int LatestVersion = 12;

    struct Info {
        std::string Name;  // "ui.zip"
        int Size = 0;
        std::string Md5;
        ResourceVariant Variant = ResourceVariant::GraphZip;
        std::string Group;
        ResourceCategory Category = ResourceCategory::Base;  // of its group
        std::vector<std::string> Contents;                   // of a bundle: paths of its assets
        std::vector<std::string> Dependencies;               // of a bundle: those that are opened with it

        // Installed copies lie under it: "ui_0cc175b9c0f1b6a831c399e269772661.zip".
        std::string NameWithMd5() const;
    };
    // By group: the beginning of its assets' paths.
    using KeyPaths = std::map<std::string, std::string, LessIgnoringCase>;

    int Version = 0;
    std::vector<Info> FilesInfo;
    std::map<std::string, KeyPaths> ResTypesKeyPaths;  // by kind of resource: "Audio"
};

namespace ResourceFilesInfoUtils {

// Throws std::runtime_error, which tells what is wrong, for anything but a whole manifest. Its files' names never lead
// out of the folder that they are joined to.
ResourceFilesInfo DeserializeResourceFilesInfoFromJsonString(std::string_view text);

}  // namespace ResourceFilesInfoUtils
