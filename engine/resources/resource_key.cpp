/*
 * Names the resource types, and splits and joins their keys. Each change of a part is followed by
 * Join(), so the stored full key agrees with the parts.
 */
#include "engine/resources/resource_key.h"

#include <algorithm>
#include <utility>

#include "platform/base/log.h"

namespace DeduzUrazod {

// The content's paths are looked up by these texts, so a changed name no longer finds its table.
std::string_view NameOf(ResourceType type) {
    switch (type) {
        case ResourceType::Anim: return "Anim";
        case ResourceType::UISprite: return "UISprite";
        case ResourceType::SceneSprite: return "SceneSprite";
        case ResourceType::Sprite: return "Sprite";
        case ResourceType::Video: return "Video";
        case ResourceType::Audio: return "Audio";
        case ResourceType::ParticleSprite: return "ParticleSprite";
    }
    return "?";
}

CompositeKey::CompositeKey(std::string_view key) {
    if (!ValidateInputKey(key)) return;
    // For "items:rose" end is 5, which gives "items" and "rose". For "items" without a delimiter
    // end is the size, also 5, and the second min() keeps substr() from starting at 6, where it
    // would throw.
    const size_t end = std::min(key.find(Delimiter), key.size());
    group_ = key.substr(0, end);
    name_ = key.substr(std::min(end + 1, key.size()));
    Join();
}

CompositeKey::CompositeKey(std::string_view group, std::string_view name) {
    if (!ValidateInputKey(group)) return;
    group_ = group;
    name_ = name;
    Join();
}

void CompositeKey::SetGroupName(std::string group) {
    group_ = std::move(group);
    Join();
}

void CompositeKey::SetResourceName(std::string name) {
    name_ = std::move(name);
    Join();
}

void CompositeKey::Join() { full_ = name_.empty() ? group_ : group_ + Delimiter + name_; }

// Mute silences the message, not the result.
bool CompositeKey::ValidateInputKey(std::string_view key, LogLevel level) {
    if (key.empty() && level != LogLevel::Mute) LogError("Can't create null or empty key.");
    return !key.empty();
}

}  // namespace DeduzUrazod
