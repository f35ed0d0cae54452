#include "engine/texts/languages.h"

#include <fmt/format.h>

#include "platform/base/log.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {

void AppLangs::Init() {
    LogInfo(fmt::format("Detected language: {}", TheEnvironment().device.language));
    LogWarning(fmt::format("App language is set to: '{}' (forced)", LangCode));
}

}  // namespace DeduzUrazod
