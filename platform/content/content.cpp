#include "platform/content/content.h"

#include <iterator>
#include <sstream>

#include "platform/base/log.h"
#include "platform/content/archive.h"
#include "platform/content/installed.h"
#include "platform/content/picture_group.h"
#include "platform/outside/outside.h"

namespace {

const std::string Shipped = "assets/assetpack/";

// Such as "kit_webp@2x.de-DE.zip". They lie over the pack without a language.
bool IsOfLanguage(std::string_view name) {
    const size_t dash = name.rfind('-', name.rfind('.'));
    return dash != name.npos && dash >= 3 && name[dash - 3] == '.';
}

}  // namespace

Content::Content() = default;
Content::~Content() = default;

bool Content::Open(const std::filesystem::path& folder, const std::filesystem::path& installed,
                   std::string_view version) {
    installed_ = installed;
    version_ = version;
    groups_.clear();
    inner_.clear();
    auto open = [&](const char* name) {
        auto reader = std::make_unique<ZipReader>();
        return reader->OpenFile(folder / name) ? std::make_unique<Archive>(std::move(reader)) : nullptr;
    };
    main_ = open("Main.zip");
    application_ = open("Application.zip");
    return main_ && application_ && ChooseManifest();
}

void Content::TakeUpdate() {
    if (installed_.empty() || installed::VersionOf(installed_) == installedVersion_) return;
    groups_.clear();
    inner_.clear();
    ChooseManifest();
}

bool Content::ChooseManifest() {
    updated_.clear();
    intact_.clear();
    installedVersion_.clear();
    std::error_code ignored;
    const bool hasUpdate = !installed_.empty() && (std::filesystem::exists(installed_ / "__info.json", ignored) ||
                                                   std::filesystem::exists(installed_ / "resources.ver", ignored));
    if (const auto update = hasUpdate ? installed::ReadManifest(installed_, version_) : std::nullopt) {
        const std::set<std::string> shipped = ShippedNames();
        for (const ResourceFilesInfo::Info& file : update->FilesInfo) {
            if (!shipped.contains(file.NameWithMd5())) updated_[file.Name] = file;
        }
        installedVersion_ = installed::VersionOf(installed_);
        Use(*update);
        return true;
    }
    try {
        const ResourceFilesInfo manifest = ResourceFilesInfoUtils::DeserializeResourceFilesInfoFromJsonString(
            main_->Read(Shipped + "__info.json").value_or(""));
        if (hasUpdate) installed::CleanUp(installed_, manifest, ShippedNames());
        Use(manifest);
    } catch (const std::exception& error) {
        LogError(fmt::format("The content's manifest can't be read: {}", error.what()));
        return false;
    }
    return true;
}

void Content::Use(const ResourceFilesInfo& manifest) {
    bundles_.clear();
    graphics_.clear();
    keyPaths_ = manifest.ResTypesKeyPaths;
    for (const ResourceFilesInfo::Info& file : manifest.FilesInfo) {
        for (const std::string& path : file.Contents) bundles_[path] = file.Name;
        if (file.Variant == ResourceVariant::GraphZip && !IsOfLanguage(file.Name)) AddPictures(file);
    }
}

// A group may have packs for several kinds of devices: the first with this one's pixels per unit counts, else the last.
void Content::AddPictures(const ResourceFilesInfo::Info& file) {
    const auto profile = GraphProfilesConsts::ProfileOfPack(file.Name);
    if (!profile) return LogError(fmt::format("Resource '{}' is not GraphZip!", file.Name));
    // Packs are chosen before there is a window. No device with that much memory has a smaller screen.
    constexpr float largeScreen = 2048;
    const int ppu = GraphProfilesConsts::ChooseFor(TheOutside().device.memory, largeScreen).ppu;
    const auto [known, isNew] = graphics_.try_emplace(file.Group, GraphicsPack{file.Name, *profile});
    if (!isNew && known->second.profile.ppu != ppu) known->second = {file.Name, *profile};
}

// Stored names, one a line.
std::set<std::string> Content::ShippedNames() {
    std::istringstream list(main_->Read(Shipped + "_internal_files.txt").value_or(""));
    return {std::istream_iterator<std::string>(list), {}};
}

std::unique_ptr<ZipReader> Content::Pack(const std::string& name) {
    if (!main_) return nullptr;
    if (const auto update = updated_.find(name); update != updated_.end()) {
        const bool isIntact = intact_.contains(name) || installed::IsIntact(installed_, update->second);
        auto reader = std::make_unique<ZipReader>();
        if (isIntact && reader->OpenFile(installed_ / update->second.NameWithMd5())) {
            intact_.insert(name);
            return reader;
        }
    }
    auto found = main_->ids.find(Shipped + name);
    return found == main_->ids.end() ? nullptr : main_->reader->CreateReaderFromStoredZipFile(found->second);
}

Content::Archive* Content::Inner(const std::string& name) {
    auto [place, isNew] = inner_.try_emplace(name);
    if (isNew) {
        if (auto reader = Pack(name)) place->second = std::make_unique<Archive>(std::move(reader));
    }
    return place->second.get();
}

std::optional<std::string> Content::Asset(const std::string& path) {
    auto found = bundles_.find(path);
    Archive* bundle = found == bundles_.end() ? nullptr : Inner(found->second);
    return bundle ? bundle->Read(path) : std::nullopt;
}

std::vector<std::string> Content::Assets(const std::string& beginning) const {
    std::vector<std::string> paths;
    for (auto i = bundles_.lower_bound(beginning); i != bundles_.end() && i->first.starts_with(beginning); ++i) {
        paths.push_back(i->first);
    }
    return paths;
}

const ResourceFilesInfo::KeyPaths& Content::KeyPathsOf(const std::string& type) const {
    static const ResourceFilesInfo::KeyPaths none;
    const auto found = keyPaths_.find(type);
    return found == keyPaths_.end() ? none : found->second;
}

Content::PictureGroup* Content::Group(const std::string& name) {
    const auto [place, isNew] = groups_.try_emplace(name);
    const auto pack = graphics_.find(name);
    if (!isNew || pack == graphics_.end()) return place->second.get();
    const auto& [file, profile] = pack->second;

    std::vector<PictureGroup::Pack> packs;
    const auto add = [&](const std::string& zip, std::string_view language) {
        if (Archive* archive = Inner(zip)) packs.push_back({zip, std::string(language), archive});
    };
    add(file, InternalLanguage);
    Archive* rest = nullptr;
    if (language_ != InternalLanguage) {
        add(fmt::format("{}.{}.zip", file.substr(0, file.rfind('.')), language_), language_);
        rest = Inner(fmt::format("{}.{}.zip", pack->first, language_));
    }
    if (!rest) rest = Inner(pack->first + ".zip");
    place->second = std::make_unique<PictureGroup>(pack->first, profile, language_, std::move(packs), rest);
    return place->second.get();
}

void Content::SetLanguage(std::string code) {
    language_ = std::move(code);
    groups_.clear();
}

std::optional<PictureSheet> Content::Picture(const std::string& name) {
    const size_t colon = name.find(':');
    PictureGroup* group = colon == name.npos ? nullptr : Group(name.substr(0, colon));
    return group ? group->Find(name.substr(colon + 1)) : std::nullopt;
}

std::vector<PictureSheet> Content::Pictures(const std::string& group) {
    const PictureGroup* found = Group(group);
    return found ? found->Sheets() : std::vector<PictureSheet>();
}

const GraphProfile* Content::ProfileOf(const std::string& group) {
    const PictureGroup* found = Group(group);
    return found ? &found->Profile() : nullptr;
}

std::optional<std::string> Content::Sound(const std::string& name) {
    std::string path = name;
    if (size_t colon = path.find(':'); colon != path.npos) path[colon] = '/';
    return Asset("Assets/GameData/audio/" + path + ".ogg");
}

std::optional<std::string> Content::BuiltIn(const std::string& path) {
    return application_ ? application_->Read(path) : std::nullopt;
}

std::vector<std::string> Content::BuiltIns(const std::string& folder) const {
    return application_ ? application_->Names(folder + "/") : std::vector<std::string>();
}
