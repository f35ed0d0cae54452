// A frame in which nothing visible changed isn't drawn again. Call Redraw() after changing anything visible.
#pragma once
#include "platform/base/namespace.h"

namespace pond {

inline bool redrawWanted = true;
inline void Redraw() { redrawWanted = true; }

}  // namespace pond
