#include "platform/app/sessions.h"

#include <fmt/format.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>

#include "platform/app/app.h"
#include "platform/app/step_player.h"
#include "platform/outside/environment.h"
#include "platform/types/json.h"

namespace pond::app {
namespace {

bool PlaySteps(const Options& options, const Session& session, App& app) {
    StepPlayer player(app);
    for (const Step& step : session.steps) {
        try {
            player.Play(step);
        } catch (const std::exception& error) {
            fmt::print(stderr, "{}:{}: {} {}: {}\n", options.steps.string(), step.line, step.name, step.rest,
                       error.what());
            return false;
        }
    }
    return true;
}

// `passed` is the time at which the clocks begin; it is set to the time at the end.
int PlaySession(Options options, const Session& session, Game& game, TimeSpan& passed) {
    TheEnvironment().Advance(passed);
    if (!session.phone.empty()) {  // another device: its own folder, but the same simulated servers
        TheEnvironment().answers.try_emplace("peer.Folder", Json((options.data / "peer").string()).ToText());
        options.data /= session.phone;
    }
    App app(options, game, session.TakesScreenshots());
    const bool isDone = PlaySteps(options, session, app);
    passed = TheEnvironment().SinceStart();
    if (isDone && session.isKilled) _exit(0);
    return isDone ? 0 : 1;
}

}  // namespace

int PlaySessions(const Options& options, Game& game) {
    const std::vector<Session> sessions = ReadSteps(options.steps);
    if (sessions.size() == 1) {
        TimeSpan passed;
        return PlaySession(options, sessions[0], game, passed);
    }
    // Each session has a process of its own, so that a killed one leaves nothing but its files.
    void* shared = mmap(nullptr, sizeof(TimeSpan), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (shared == MAP_FAILED) throw std::runtime_error("Can't allocate shared memory");
    TimeSpan& passed = *new (shared) TimeSpan;
    for (const Session& session : sessions) {
        const pid_t child = fork();
        if (child == 0) std::exit(PlaySession(options, session, game, passed));
        int status = 1;
        waitpid(child, &status, 0);
        if (status != 0) return 1;
    }
    return 0;
}

}  // namespace pond::app
