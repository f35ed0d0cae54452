#include "tools/content/sounds.h"

void AddSounds(const Workshop& workshop, Packs& packs) {}
