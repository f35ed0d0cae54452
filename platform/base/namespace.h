// Lets the layers above use the names of platform/ without `pond::`. All headers of platform/ include this one.
//
// Everything in platform/ is in that namespace, since the headers of phones and desktops have an `Image`, an `Event` and
// a `Rect` too. Code in the namespace finds its own names first, so only platform/ may include such headers.
#pragma once

namespace pond {}
using namespace pond;
