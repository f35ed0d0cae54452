// The game's sounds: short ones generated from content/sounds/recipes.lua, and recorded ones, GROUP/NAME.ogg beside it.
#pragma once
#include <set>
#include <string>

#include "tools/content/packs.h"

// Adds all sounds to the packs, one bundle for each group, and returns their names: "preload:menu_click".
std::set<std::string> AddSounds(const Workshop& workshop, Packs& packs);
