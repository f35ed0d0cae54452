/*
 * Keeps a settings object in step with the JSON text of one key. Listen fills it at once and again
 * whenever new values are activated; the last text seen decides whether there is anything to do
 * and whether OnValueChanged is raised.
 */
#include "game/settings/remote_config_json.h"

#include "game/settings/game_remote_config.h"
#include "platform/base/log.h"

namespace Game {

void RemoteConfigJsonBase::Listen(const Type& type, void* value) {
    const auto remote = Container::Get<IGameRemoteConfig>();
    if (!remote->HasParameter(key_)) remote->AddParameter(key_, "");
    remote->OnActivateNewConfig.Add(*this, [this, &type, value] {
        if (Update(type, value)) OnValueChanged.Raise();
    });
    Update(type, value);
}

bool RemoteConfigJsonBase::Update(const Type& type, void* value) {
    const std::string text = Container::Get<IGameRemoteConfig>()->GetStringValue(key_);
    // The new text is stored before it is parsed, so one that fails is logged once and not again
    // at each activation.
    if (std::exchange(text_, text) == text) return false;
    try {
        if (!text.empty()) FillRemoteModel(key_, type, value, text);
    } catch (const std::exception& error) {
        LogError("RemoteConfigJson '{}': {}", key_, error.what());
    }
    return true;
}

}  // namespace Game
