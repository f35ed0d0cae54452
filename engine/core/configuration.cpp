/*
 * Loads JSON content by name and reads typed values from it, turning missing content into
 * std::runtime_error that names what was asked for.
 */
#include "engine/core/configuration.h"

#include <fmt/format.h>

#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/types/json.h"

namespace DeduzUrazod {

TavroConfiguration::TavroConfiguration(std::string_view name) {
    const std::string path = fmt::format("configs/{}.json", name);
    const auto text = app::TheContent().BuiltIn(path);
    // Must come before the parsing, which dereferences the optional. The message holds the full
    // path, for example "configs/NAME.json", not just the name.
    if (!text) throw std::runtime_error("Can't load configuration file: " + path);
    const Json read = Json::Parse(*text);
    billingKey_ = read["googleInappBillingKey"].To<std::string>();
    iosAppStoreId_ = read["appStoreId"].To<int64_t>();
    LogInfo("Tavro engine configuration name: {}", name);
}

Json ReadSettings(std::string_view name) {
    Json settings = app::TheContent().Settings(name);
    if (settings.IsNull()) throw std::runtime_error(fmt::format("Can't load {} asset!", name));
    return settings;
}

}  // namespace DeduzUrazod
