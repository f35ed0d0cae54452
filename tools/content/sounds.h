// The game's sounds, from the recipes in content/sounds.
#pragma once
#include "tools/content/packs.h"

void AddSounds(const Workshop& workshop, Packs& packs);
