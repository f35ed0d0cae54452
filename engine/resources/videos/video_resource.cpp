#include "engine/resources/videos/video_resource.h"

#include "engine/resources/resource_helper.h"
#include "platform/content/graph_profile.h"
#include "platform/outside/outside.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {
namespace {

int PixelsPerUnit() {
    const Vector2 pixels = TheScreen().Pixels();
    return GraphProfilesConsts::ChooseFor(TheOutside().device.memory, std::max(pixels.x, pixels.y)).ppu;
}

}  // namespace

std::shared_ptr<MediaResource> VideoResourceGroup::Read(const std::string& folder, const std::string& name,
                                                        LogLevel /*level*/) {
    const int large = PixelsPerUnit();
    for (const int ppu : {large, 1}) {
        const std::string scale = ppu > 1 ? fmt::format("@{}x", ppu) : "";
        if (auto file = ResourceHelper::ReadAsset(folder + name + scale + ".ogv.bytes"))
            return std::make_shared<VideoResource>(*this, name, std::make_shared<const std::string>(std::move(*file)),
                                                   static_cast<float>(ppu));
    }
    return nullptr;
}

}  // namespace DeduzUrazod
