/*
 * Picks the file of a video that suits the memory and screen of the device, and keeps its
 * compressed bytes with the density they were made for.
 */
#include "engine/resources/videos/video_resource.h"

#include "engine/resources/resource_helper.h"
#include "platform/content/graph_profile.h"
#include "platform/outside/environment.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {
namespace {

int PixelsPerUnit() {
    const Vector2 pixels = TheScreen().Pixels();
    return GraphProfilesConsts::ChooseFor(TheEnvironment().device.memory, std::max(pixels.x, pixels.y)).ppu;
}

}  // namespace

std::string VideoResourceGroup::LargeFile(const std::string& path) const {
    const int ppu = PixelsPerUnit();
    const std::string large = fmt::format("{}@{}x.ogv.bytes", path, ppu);
    return ppu > 1 && ResourceHelper::HasAsset(large) ? large : path + ".ogv.bytes";
}

std::shared_ptr<MediaResource> VideoResourceGroup::Read(const std::string& folder, const std::string& name,
                                                        LogLevel level) {
    static const VortaLog log = LogManager::GetLogger("VideoResManager");
    const std::string path = folder + name, file = LargeFile(path);
    auto bytes = ResourceHelper::LoadAsset(file);
    if (!bytes) {
        // A missing asset gives null without a message; only one that exists but can't be loaded
        // is logged.
        if (ResourceHelper::HasAsset(file)) log.Error(level, "Can't load asset '{}'", file);
        return nullptr;
    }
    // LargeFile may have fallen back to the plain file, which counts as 1 even on a large screen.
    const int ppu = file == path + ".ogv.bytes" ? 1 : PixelsPerUnit();
    return std::make_shared<VideoResource>(*this, name, std::move(bytes), static_cast<float>(ppu));
}

}  // namespace DeduzUrazod
