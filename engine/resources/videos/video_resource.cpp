#include "engine/resources/videos/video_resource.h"

#include "platform/app/app.h"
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

void VideoResource::Take(const CompositeKey& name) {
    Content& content = app::TheApp().GetContent();
    const std::string path = FolderOf(Type(), name.GroupName()) + name.ResourceName();
    const int ppu = PixelsPerUnit();
    std::optional<std::string> file;
    if (ppu > 1) file = content.Asset(fmt::format("{}@{}x.ogv.bytes", path, ppu));
    const bool isLarge = file.has_value();
    if (!file) file = content.Asset(path + ".ogv.bytes");
    if (!file) return;
    files_.push_back({name.ResourceName(), std::make_shared<const std::string>(std::move(*file)),
                      isLarge ? static_cast<float>(ppu) : 1});
}

const VideoFile* VideoResource::Find(const std::string& key) {
    const CompositeKey parts(key);
    IResManager* manager = ResManagerProvider::Get(ResourceType::Video);
    for (const std::string& entry : {parts.FullKey(), parts.GroupName()}) {
        const auto resource = manager->GetResource<VideoResource>(entry, LogLevel::Mute);
        if (!resource) continue;
        const auto file = std::ranges::find(resource->files_, parts.ResourceName(), &VideoFile::name);
        if (file != resource->files_.end()) return &*file;
    }
    LogManager::GetLogger("VideoResManager").ErrorFormat("Video '{0}' isn't found", key);
    return nullptr;
}

}  // namespace DeduzUrazod
