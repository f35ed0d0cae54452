// Memory of graphics drivers.
#pragma once
#include "platform/base/namespace.h"

namespace pond::app {

// Makes posix_memalign, which this program replaces, put large blocks into pages of 2 MB. Software renderers allocate
// their textures with it and fill them immediately: this saves a quarter of the page faults until the first frame, and
// about a tenth of the CPU time.
void UseLargePagesForDrivers();

}  // namespace pond::app
