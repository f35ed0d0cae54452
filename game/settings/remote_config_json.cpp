#include "game/settings/remote_config_json.h"

#include "platform/base/log.h"

namespace Game {

void RemoteConfigJsonBase::Listen() {
    const auto remote = DeduzUrazod::Container::Get<IGameRemoteConfig>();
    if (!remote->HasParameter(key_)) remote->AddParameter(key_, "");
    remote->OnActivateNewConfig.Add(*this, [this] {
        if (Update()) OnValueChanged.Raise();
    });
    Update();
}

bool RemoteConfigJsonBase::Update() {
    const std::string text = DeduzUrazod::Container::Get<IGameRemoteConfig>()->GetStringValue(key_);
    if (std::exchange(text_, text) == text) return false;
    try {
        if (!text.empty()) Fill(Json::Parse(text));
    } catch (const std::exception& error) {
        LogError(fmt::format("RemoteConfigJson '{}': {}", key_, error.what()));
    }
    return true;
}

}  // namespace Game
