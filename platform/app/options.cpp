/*
 * Turns the command line into Options, or into a message for the user. Options with a path are
 * looked up in a table of pointers to the fields they fill, so a new one needs only a field and an
 * entry there. If an option is repeated, the last one wins.
 */
#include "platform/app/options.h"

#include <SDL.h>
#include <fmt/format.h>

#include <cstddef>
#include <map>
#include <memory>

namespace pond::app {

constexpr std::string_view usage =
    "Options: [--data DIR] [--content DIR] [--offscreen] [--steps FILE] [--settings FILE] [--types FILE]\n"
    "See docs/playing.md for what they do.";

std::expected<Options, std::string> ReadOptions(std::span<const char* const> arguments) {
    Options options;
    const std::unique_ptr<char, void (*)(void*)> folder(SDL_GetBasePath(), SDL_free);  // null where there is none
    // Set before the arguments are read, so that --content replaces it. Without a base path, it is
    // "content" in the current folder.
    options.content = std::filesystem::path(folder ? folder.get() : "") / "content";
    const std::map<std::string_view, std::filesystem::path*> paths{{"--data", &options.data},
                                                                   {"--content", &options.content},
                                                                   {"--steps", &options.steps},
                                                                   {"--settings", &options.settings},
                                                                   {"--types", &options.types}};
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view name = arguments[i];
        if (name == "--offscreen") {
            options.isOffscreen = true;
            continue;
        }
        // The help travels as the error text, which Run prints before it ends.
        if (name == "--help") return std::unexpected(std::string(usage));
        const auto path = paths.find(name);
        if (path == paths.end()) return std::unexpected(fmt::format("Unknown option {}\n{}", name, usage));
        // Moves on to the value, which is taken as it is, even if it begins with dashes.
        if (++i == arguments.size()) return std::unexpected(fmt::format("{} requires a path\n{}", name, usage));
        *path->second = arguments[i];
    }
    return options;
}

}  // namespace pond::app
