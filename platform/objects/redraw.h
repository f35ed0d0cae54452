// A frame in which nothing visible changed isn't drawn again. Whoever changes something visible says so here.
#pragma once

inline bool redrawWanted = true;
inline void Redraw() { redrawWanted = true; }
