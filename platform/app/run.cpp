// The whole program: reads the options, runs the main loop or a list of steps, and reports why the program can't start.
#include <SDL.h>

#include <cstdio>

#include "platform/app/app.h"
#include "platform/app/driver_memory.h"
#include "platform/app/sessions.h"
#include "platform/app/temporary_folder.h"
#include "platform/files/files.h"
#include "platform/kits/phone.h"
#include "platform/outside/environment.h"
#include "platform/types/description.h"

namespace pond::app {
namespace {

int PlayFrames(const Options& options, Game& game) {
    App app(options, game);
    while (!app.IsQuitting()) {
        app.PlayFrame();
        app.AwaitNextFrame();
    }
    return 0;
}

void CheckHosts(const Game& game) {
    // Collects all missing hosts, so that one message names them together.
    std::string missing;
    for (const std::string& host : game.Hosts()) {
        if (!TheEnvironment().hosts.contains(host)) missing += " " + host;
    }
    if (!missing.empty()) throw std::runtime_error("The settings file must name these hosts:" + missing);
}

int Run(Options options, Game& game) {
    if (!options.isOffscreen) phone::ReadDevice(TheEnvironment().device);
    TheEnvironment().Load(options.settings);
    // Comes after Load, since it compares the game's hosts with those that the environment now
    // has.
    CheckHosts(game);
    // Declared outside the condition, so that the folder lasts until the play is over.
    std::optional<TemporaryFolder> temporary;
    // Offscreen play without --data gets a folder of its own, and so leaves the player's usual one
    // alone.
    if (options.isOffscreen && options.data.empty()) options.data = temporary.emplace().Path();
    if (options.data.empty()) options.data = DefaultFolder(options.title);
    if (options.steps.empty()) return PlayFrames(options, game);
#ifdef PONDRA_FOR_PLAYERS
    throw std::runtime_error("This build can't play lists of steps");
#else
    return PlaySessions(options, game);
#endif
}

}  // namespace

int Run(const std::string& name, std::span<const char* const> arguments, Game& game) {
    auto options = ReadOptions(arguments);
    if (!options) {
        fmt::print(stderr, "{}\n", options.error());
        return 1;
    }
    // Needed before the inner Run, which names the default folder after it.
    options->title = name;
    // Ends here, before the settings are loaded or a player's folder is chosen.
    if (!options->types.empty()) return files::Write(options->types, DescribedTypesAsJson()) ? 0 : 1;
    // Set before an App exists, since it affects only blocks that are allocated later.
    UseLargePagesForDrivers();
    try {
        return Run(*options, game);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        // Offscreen, a message box would wait for somebody to close it.
        if (options->isOffscreen) return 1;
        SDL_Quit();  // a window that couldn't be opened leaves handlers that ignore Ctrl+C while the message is shown
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, name.c_str(), error.what(), nullptr);
        return 1;
    }
}

}  // namespace pond::app
