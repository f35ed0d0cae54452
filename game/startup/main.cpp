/*
 * Sets up the main thread, logging and the type descriptions, then passes a Startup and the
 * arguments without the program's name to app::Run().
 */
#include "engine/logging/log_capture.h"
#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/base/frame.h"
#include "platform/kits/peer/peer.h"

using namespace Game;

int main(int argc, char** argv) {
    SetMainThread();
    LogMessageHandler::Init();
    DescribeProgram();
#ifndef PONDRA_FOR_PLAYERS
    peer::Open();
#endif
    Startup game;
    return app::Run("Pondra", {argv + 1, static_cast<size_t>(argc - 1)}, game);
}
