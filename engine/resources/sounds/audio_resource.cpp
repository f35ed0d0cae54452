/*
 * Reads the sounds of a group from .ogg files, and finds the clip of a sound that is loaded.
 */
#include "engine/resources/sounds/audio_resource.h"

#include "engine/resources/resource_helper.h"

namespace DeduzUrazod {

std::shared_ptr<const audio::Clip> AudioResource::FindClip(std::string_view key) {
    const auto sound = ResManagerProvider::Get(ResourceType::Audio)->GetResource<AudioResource>(std::string(key));
    return sound ? sound->Clip() : nullptr;
}

std::shared_ptr<MediaResource> AudioResourceGroup::Read(const std::string& folder, const std::string& name,
                                                        LogLevel level) {
    static const VortaLog log = LogManager::GetLogger("AudioResManager");
    // The folder must end with a slash: "audio/preload/" and "click" give
    // "audio/preload/click.ogg".
    auto file = ResourceHelper::ReadAsset(folder + name + ".ogg");
    if (!file) {
        log.Error(level, "Can't load asset '{}{}.ogg'", folder, name);
        return nullptr;
    }
    // The clip is named by its full key, such as "preload:click". The bytes are moved, as nothing
    // here needs them afterwards.
    auto clip = audio::ReadClip(CompositeKey(GetKey().GroupName(), name).FullKey(), std::move(*file));
    if (!clip) {
        log.Error(level, clip.error());
        return nullptr;
    }
    return std::make_shared<AudioResource>(*this, name, std::move(*clip));
}

}  // namespace DeduzUrazod
