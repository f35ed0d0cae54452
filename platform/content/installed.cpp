#include "platform/content/installed.h"

#include <charconv>

#include "platform/base/log.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"

namespace {

// Of "1.4.2.7". None when the text is damaged, which is older than any.
std::vector<int> NumbersOf(std::string_view version) {
    std::vector<int> numbers;
    for (const char *next = version.data(), *end = next + version.size();; ++next) {
        const auto [behind, error] = std::from_chars(next, end, numbers.emplace_back());
        if (error != std::errc() || numbers.back() < 0) return {};
        if (behind == end) return numbers;
        if (*behind != '.') return {};
        next = behind;
    }
}

void Delete(const std::filesystem::path& file) {
    std::error_code error;
    std::filesystem::remove(file, error);
    if (error) LogError(fmt::format("Can't delete file '{}'! Exception: {}", file.string(), error.message()));
}

}  // namespace

std::string installed::VersionOf(const std::filesystem::path& folder) {
    return files::Read(folder / "resources.ver").value_or("");
}

std::optional<ResourceFilesInfo> installed::ReadManifest(const std::filesystem::path& folder,
                                                         std::string_view shippedVersion) {
    const auto versionFile = folder / "resources.ver", manifestFile = folder / "__info.json";
    const auto text = files::Read(manifestFile);
    const std::string version = VersionOf(folder);
    if (!text && version.empty()) return {};
    const auto installed = NumbersOf(version), shipped = NumbersOf(shippedVersion);
    if (text && installed > shipped) {
        try {
            auto manifest = ResourceFilesInfoUtils::DeserializeResourceFilesInfoFromJsonString(*text);
            LogInfo(fmt::format("ResourceFilesInfo path: '{}'  Version: {}", manifestFile.string(), manifest.Version));
            return manifest;
        } catch (const std::exception& error) {
            LogError(fmt::format("The installed ResourceFilesInfo can't be read: {}", error.what()));
        }
    }
    if (installed < shipped)
        LogInfo(fmt::format("An old resources from previous app version {} was found and will be deleted!", version));
    LogInfo("An old ResourceFilesInfo was found and will be deleted!");
    Delete(versionFile);
    Delete(manifestFile);
    return {};
}

bool installed::IsIntact(const std::filesystem::path& folder, const ResourceFilesInfo::Info& file) {
    const auto path = folder / file.NameWithMd5();
    std::error_code error;
    if (!std::filesystem::exists(path, error)) return false;
    const auto digest = digests::OfFile(digests::Kind::Md5, path);
    if (digest && digests::Hex(*digest) == file.Md5) return true;
    LogError(fmt::format("The installed '{}' is damaged and will be deleted!", path.filename().string()));
    Delete(path);
    Delete(folder / "resources.ver");
    return false;
}

void installed::CleanUp(const std::filesystem::path& folder, const std::set<std::string>& wanted,
                        const std::set<std::string>& shipped) {
    for (const char* pattern : {"*.zip", "*.bundle"}) {
        for (const auto& path : files::List(folder, pattern)) {
            const std::string name = path.filename().string();
            const bool isCopy = shipped.contains(name);
            if (!isCopy && wanted.contains(name)) continue;
            Delete(path);
            LogInfo(fmt::format("{} '{}' was found and deleted.",
                                isCopy ? "A copy of internal resource" : "An old resource", path.string()));
        }
    }
}
