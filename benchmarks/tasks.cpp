// The cost of coroutines, events and tweens.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "platform/base/animations.h"
#include "platform/base/event.h"
#include "platform/base/frame.h"

using namespace pond;

namespace {

// Its methods are the smallest possible work, so that the benchmarks measure the tasks, events and
// tweens around them.
struct Worker : Owner {
    Animations animations{*this};
    int done = 0;

    Task<int> Now() { co_return 1; }
    Task<> Later() {
        co_await NextFrame();
        ++done;
    }
    Task<> EachFrame() {
        while (true) co_await NextFrame();
    }
    Task<> Sleep() { co_await Seconds(1e9); }
    void OnEvent(int value) { done += value; }
    int AddTo(int value);
};
// Without noinline the compiler could merge the body into the loops of CallByPointer() and
// CallByRef(), which then wouldn't measure a call.
[[gnu::noinline]] int Worker::AddTo(int value) { return done += value; }

void TaskWithoutWait(benchmark::State& state) {
    auto worker = Make<Worker>();
    // Now() never waits, so its result is there at once and no frame has to run.
    for (auto _ : state) benchmark::DoNotOptimize(worker->Now().Result());
}
BENCHMARK(TaskWithoutWait);

void TaskWaitingOneFrame(benchmark::State& state) {
    auto worker = Make<Worker>();
    constexpr int count = 1000;
    for (auto _ : state) {
        // All 1,000 tasks wait for the next frame, and RunFrame() lets them finish, so they don't
        // pile up over the iterations.
        for (int i = 0; i < count; ++i) worker->Later().RunDetached();
        RunFrame();
    }
    state.SetItemsProcessed(state.iterations() * count);
}
BENCHMARK(TaskWaitingOneFrame);

void TasksWaitingEachFrame(benchmark::State& state) {
    auto worker = Make<Worker>();
    // Started once, before the timing. These tasks never end, so each frame resumes all of them,
    // and the result is the cost per resumed task.
    for (int i = 0; i < state.range(0); ++i) worker->EachFrame().RunDetached();
    for (auto _ : state) RunFrame();
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(TasksWaitingEachFrame)->Arg(1000)->Arg(100'000);

void FrameWithSleepingTasks(benchmark::State& state) {
    auto worker = Make<Worker>();
    // A billion seconds is more than 30 years, so no task wakes up during the run. The case with 0
    // tasks shows the cost of the frame alone.
    for (int i = 0; i < state.range(0); ++i) worker->Sleep().RunDetached();
    for (auto _ : state) RunFrame();
}
BENCHMARK(FrameWithSleepingTasks)->Arg(0)->Arg(100'000);

void EventWithListeners(benchmark::State& state) {
    std::vector<std::shared_ptr<Worker>> workers;
    Event<int> event;
    // The vector keeps the listeners alive while the event is raised. It holds pointers, so its
    // growth doesn't move the workers.
    for (int i = 0; i < state.range(0); ++i) event.Add(*workers.emplace_back(Make<Worker>()), &Worker::OnEvent);
    for (auto _ : state) event.Raise(1);
    // Without listeners the raise itself counts as one item, since the number of items would
    // otherwise be 0.
    state.SetItemsProcessed(state.iterations() * std::max<int64_t>(1, state.range(0)));
}
BENCHMARK(EventWithListeners)->Arg(0)->Arg(1)->Arg(100);

void CallByPointer(benchmark::State& state) {
    auto worker = Make<Worker>();
    for (auto _ : state) benchmark::DoNotOptimize(worker->AddTo(1));
}
BENCHMARK(CallByPointer);

void CallByRef(benchmark::State& state) {
    auto worker = Make<Worker>();
    const Ref<Worker> ref = worker;
    for (auto _ : state) benchmark::DoNotOptimize(ref->AddTo(1));
}
BENCHMARK(CallByRef);

void TweenStep(benchmark::State& state) {
    auto worker = Make<Worker>();
    float seen = 0;
    for (int i = 0; i < state.range(0); ++i) {
        // Lasts far longer than the benchmark, so each frame runs every step and no tween ends.
        worker->animations.Register({.seconds = 1e9f, .step = [&](float t) { seen += t; }});
    }
    for (auto _ : state) RunFrame();
    benchmark::DoNotOptimize(seen);
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(TweenStep)->Arg(1000);

void TweenFromStartToEnd(benchmark::State& state) {
    auto worker = Make<Worker>();
    constexpr int count = 1000;
    for (auto _ : state) {
        // Each tween lasts a millisecond and counts its end in `done`. The cost of registering it
        // is part of the result.
        for (int i = 0; i < count; ++i) {
            worker->animations.Register({.seconds = 0.001f}, [&](bool) { ++worker->done; });
        }
        RunFrame();
        RunFrame();
    }
    state.SetItemsProcessed(state.iterations() * count);
}
BENCHMARK(TweenFromStartToEnd);

}  // namespace
