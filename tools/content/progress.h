// Keeps players' progress valid when content is published. Progress refers to items by the key of their chain, and to
// gardens, their stages and the story's orders by position.
#pragma once
#include <string>
#include <string_view>

// Returns the lines "progress: ..." that the game has logged about its content (game/startup/content_check.cpp).
std::string ProgressIn(std::string_view log);

// Describes the first difference that would ruin the progress of players who update from `published` to `next`. Empty if
// there is none: chains may be added, and gardens, stages, days and orders appended.
std::string LostProgress(const std::string& published, const std::string& next);
