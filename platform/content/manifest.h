// The manifest of the content or of an update, "__info.json", lists all packs and bundles. The content build writes it.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/texts.h"

namespace pond {

enum class ResourceVariant { GraphZip = 0, UpdatableZip = 3, Zip = 4, Bundle = 5 };
// The game needs all base files; additional ones may be downloaded later.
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
        std::vector<std::string> Contents;                   // of a bundle: asset paths
        std::vector<std::string> Dependencies;               // of a bundle: others that are opened with it

        // The file name of installed copies: "ui_0cc175b9c0f1b6a831c399e269772661.zip".
        std::string NameWithMd5() const;
    };
    // Path prefix of the assets, by group.
    using KeyPaths = std::map<std::string, std::string, LessIgnoringCase>;

    int Version = 0;
    std::vector<Info> FilesInfo;
    std::map<std::string, KeyPaths> ResTypesKeyPaths;  // by kind of resource: "Audio"
};

namespace ResourceFilesInfoUtils {

// Sets the languages for which this build has resources. Manifests leave out packs of those that the game isn't shown
// in. Called before any manifest is read.
void SetSupportedLanguages(std::vector<std::string> codes);

// Throws a std::exception that says what is wrong if the manifest is invalid. Accepts only file names that stay inside
// the folder that they are appended to.
ResourceFilesInfo DeserializeResourceFilesInfoFromJsonString(std::string_view text);

}  // namespace ResourceFilesInfoUtils

}  // namespace pond
