// The frame: its time, and the functions that move tweens and resume tasks.
#pragma once
#include <cstdint>

#include "platform/base/action.h"

namespace pond {

// The time of the current frame, which doesn't change during the frame.
struct FrameTime {
    double game = 0;     // game time in seconds, which stands still while the game is paused
    double real = 0;     // real time in seconds since the start
    float gameStep = 0;  // seconds since the previous frame, by each clock
    float realStep = 0;
    int64_t number = 0;  // number of frames since the start
};
const FrameTime& ThisFrame();

// One frame. Frames can be nested, as for a modal dialog; only the outermost one frees destroyed objects.
class Frame {
  public:
    Frame(double gameSeconds, double realSeconds);
    Frame(const Frame&) = delete;
    ~Frame();  // frees destroyed objects

    void Animate();  // moves tweens, then resumes the tasks that wait for this frame or whose time has come
    void Finish();   // resumes the tasks that wait for the end of the frame; call it after drawing
};
// Runs a whole frame, for tests and for programs without a window.
void RunFrame(double seconds = 1.0 / 60);

// Resumes tasks that awaited a dropped task, with a Cancelled exception, and those that can now lock a TaskMutex. The
// frame loop calls this between handlers.
void ResumeQueued();

// While an instance exists, destroyed objects keep their memory.
class DeferredFrees {
  public:
    DeferredFrees();
    DeferredFrees(const DeferredFrees&) = delete;
    ~DeferredFrees();
};

// Frees all destroyed objects now. Frames do so by themselves; this is for the end of the program.
void FreeDestroyed();

// Makes the calling thread the main thread. The game calls this first in main(), since phones may load a program on
// another thread than the one that runs it. In other programs, the thread that loads them is the main thread.
void SetMainThread();

// Runs `work` on the main thread at the beginning of the next frame, in the order of the calls. Thread-safe.
void RunOnMainThread(Action<> work);

// Exists while the game waits for something outside: a request, a file, a job on a thread. Meanwhile, a program with a
// stepped clock runs frames in real time instead of as fast as it can. Thread-safe.
class ExternalWork {
  public:
    ExternalWork();
    ExternalWork(const ExternalWork&) = delete;
    ~ExternalWork();
    static bool IsPending();
};

}  // namespace pond
