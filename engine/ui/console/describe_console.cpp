/*
 * Runs the descriptions of two console types, LogString before DarkConsole.
 */
#include "engine/ui/console/dark_console.h"

using namespace DeduzUrazod;

void DescribeConsole() {
    Console::LogString::Describe();
    Console::DarkConsole::Describe();
}
