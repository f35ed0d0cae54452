#include "engine/logging/log_capture.h"
#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/base/frame.h"
#include "platform/kits/peer/peer.h"

using namespace pond;

int main(int argc, char** argv) {
    SetMainThread();
    DeduzUrazod::LogMessageHandler::Init();
    DescribeProgram();
    peer::Open();
    Game::Startup game;
    return app::Run("Pondra", {argv + 1, static_cast<size_t>(argc - 1)}, game);
}
