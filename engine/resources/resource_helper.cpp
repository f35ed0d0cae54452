/*
 * Passes requests for files on to the content, and cuts texts into lists of lines for a blocking
 * and an asynchronous reader.
 */
#include "engine/resources/resource_helper.h"

#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/content/list_lines.h"

namespace DeduzUrazod::ResourceHelper {

std::optional<std::string> ReadAsset(const std::string& path) { return app::TheContent().Asset(path); }
bool HasAsset(const std::string& path) { return app::TheContent().HasAsset(path); }
SharedAsset LoadAsset(const std::string& path) { return app::TheContent().LoadResource(path); }
Task<SharedAsset> LoadAssetAsync(const std::string& path) { return app::TheContent().LoadResourceAsync(path); }

// The lines are copied into strings, so the result stays valid after the text is gone, as
// ReadStringsList() needs for its temporary.
std::vector<std::string> SplitTextToLines(std::string_view text) {
    std::vector<std::string> lines;
    while (const auto line = TakeLine(text)) lines.emplace_back(*line);
    return lines;
}

std::vector<std::string> ReadStringsList(const std::string& path, LogLevel level) {
    const auto text = ReadAsset(path);
    std::vector<std::string> lines = SplitTextToLines(text.value_or(""));
    // A file with only empty lines ends up here as well, so the message depends on whether there
    // is a text.
    if (lines.empty() && level != LogLevel::Mute)
        LogError("{} asset '{}'", text ? "Empty string list in" : "Can't read string list from", path);
    return lines;
}

// The path is taken by value, since a reference could dangle while the coroutine waits.
Task<std::vector<std::string>> ReadStringAsync(Owner& /*owner*/, std::string path) {
    const SharedAsset text = co_await LoadAssetAsync(path);
    std::vector<std::string> lines = SplitTextToLines(text ? *text : "");
    if (lines.empty())
        LogError("{} asset \"{}\".", text ? "Empty string list in" : "Can't read string list from", path);
    co_return lines;
}

}  // namespace DeduzUrazod::ResourceHelper
