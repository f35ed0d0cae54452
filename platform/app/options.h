// Command-line options. docs/playing.md describes them.
#pragma once
#include <expected>
#include <filesystem>
#include <span>
#include <string>

#include "platform/base/namespace.h"

namespace pond::app {

struct Options {
    std::string title;               // of the window
    std::filesystem::path data;      // the player's folder
    std::filesystem::path steps;     // list of steps to play
    std::filesystem::path settings;  // settings of TheEnvironment()
    std::filesystem::path types;     // if set: write the list of types there and exit
    std::filesystem::path content;   // output of content_builder
    bool isOffscreen = false;
};

// The content is expected beside the executable. The error is a message for the user.
std::expected<Options, std::string> ReadOptions(std::span<const char* const> arguments);

}  // namespace pond::app
