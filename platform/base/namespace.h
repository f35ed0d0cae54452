// Lets the framework and the game use the names of platform/ without `pond::`, and the game also those of the framework
// without `DeduzUrazod::`. All headers of platform/ include this one.
//
// Everything in platform/ is in that namespace, since the headers of phones and desktops have an `Image`, an `Event` and
// a `Rect` too. Code in the namespace finds its own names first, so only platform/ may include such headers.
#pragma once

namespace pond {}

namespace DeduzUrazod {
using namespace pond;
namespace UI {}
}  // namespace DeduzUrazod

namespace Game {
using namespace DeduzUrazod;
namespace UI {
using namespace DeduzUrazod::UI;
}  // namespace UI
}  // namespace Game
