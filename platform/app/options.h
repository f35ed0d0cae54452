// Options of the command line. docs/playing.md tells them to people.
#pragma once
#include <expected>
#include <filesystem>
#include <span>
#include <string>

namespace app {

struct Options {
    std::filesystem::path data;      // the player's folder; empty: the usual one
    std::filesystem::path steps;     // to play
    std::filesystem::path settings;  // of the outside
    std::filesystem::path types;     // write the type list there, and end
    std::filesystem::path content;   // what content_builder made
    bool isOffscreen = false;
};

// The content is the one beside the program. The error is a sentence for people.
std::expected<Options, std::string> ReadOptions(std::span<const char* const> arguments);

}  // namespace app
