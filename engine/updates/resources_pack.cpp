#include "engine/updates/resources_pack.h"

#include <fmt/format.h>

#include "platform/files/files.h"

namespace DeduzUrazod {
std::vector<ResourcesPack> ResourcesPack::AllOf(const ResourceFilesInfo& manifest,
                                                const std::set<std::string, LessIgnoringCase>& shipped,
                                                const Folders& folders) {
    std::vector<ResourcesPack> packs;
    for (const ResourceFilesInfo::Info& file : manifest.FilesInfo) {
        auto pack = std::ranges::find(packs, file.Group, &ResourcesPack::name_);
        if (pack == packs.end()) {
            pack = packs.emplace(packs.end());
            pack->name_ = file.Group;
            pack->category_ = file.Category;
        }
        const std::string name = file.NameWithMd5();
        const bool isAvailable = shipped.contains(name) || files::Exists(folders.installed / name);
        pack->files_.push_back({file, isAvailable ? PackState::UpToDate : PackState::ReadyToDownload});
    }
    for (ResourcesPack& pack : packs) pack.UpdateStateAfterDownload(folders);
    return packs;
}

PackState ResourcesPack::State() const {
    PackState state = PackState::UpToDate;
    for (const File& file : files_) state = std::min(state, file.state);
    return state;
}

int64_t ResourcesPack::SizeOf(PackState state) const {
    int64_t size = 0;
    for (const File& file : files_) size += file.state == state ? file.info.Size : 0;
    return size;
}

void ResourcesPack::UpdateStateAfterDownload(const Folders& folders) {
    for (File& file : files_) {
        if (file.state == PackState::ReadyToDownload && files::Exists(folders.updates / file.info.NameWithMd5()))
            file.state = PackState::ReadyToInstall;
    }
}

std::expected<void, std::string> ResourcesPack::Install(const Folders& folders) {
    std::error_code error;
    std::filesystem::create_directories(folders.installed, error);
    for (File& file : files_) {
        if (file.state != PackState::ReadyToInstall) continue;
        const std::string name = file.info.NameWithMd5();
        const auto source = folders.updates / name, destination = folders.installed / name;
        std::filesystem::create_directories(destination.parent_path(), error);
        std::filesystem::rename(source, destination, error);
        if (error && (files::Exists(source) || !files::Exists(destination)))
            return std::unexpected(fmt::format("ResourcesPack {}. Resource name: {}, Source: '{}', Destination: '{}'",
                                               error.message(), file.info.Name, source.string(), destination.string()));
        file.state = PackState::UpToDate;
    }
    return {};
}

}  // namespace DeduzUrazod
