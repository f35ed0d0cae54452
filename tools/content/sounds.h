// The game's sounds: short ones made by SoX from content/sounds/recipes.lua and what it requires, and recorded ones,
// GROUP/NAME.ogg beside it.
#pragma once
#include "tools/content/packs.h"

// Adds them to the packs, a bundle for each group, and returns their names: "preload:menu_click".
std::set<std::string> AddSounds(const Workshop& workshop, Packs& packs);
