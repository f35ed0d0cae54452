#include "engine/ui/console/dark_console.h"

namespace DeduzUrazod {

void DescribeConsole() {
    Console::LogString::Describe();
    Console::DarkConsole::Describe();
}

}  // namespace DeduzUrazod
