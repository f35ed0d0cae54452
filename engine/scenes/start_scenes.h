#pragma once

namespace DeduzUrazod {

// A step of the start: the scenes' manager, their messages, and the chapters, of which there are none.
void RegisterScenes();

}  // namespace DeduzUrazod
