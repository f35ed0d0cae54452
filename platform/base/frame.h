// The beat of everything that waits: what the frame loop calls, and what it knows of time.
#pragma once
#include <cstdint>

#include "platform/base/action.h"

// Stays the same for a whole frame.
struct FrameTime {
    double game = 0;     // seconds of play: they stand still while the game is paused
    double real = 0;     // seconds since the start
    float gameStep = 0;  // how far each went on with this frame
    float realStep = 0;
    int64_t number = 0;  // of frames
};
const FrameTime& ThisFrame();

// One frame. A frame may run inside another one, as a modal dialog's does; only the outermost frees memory.
class Frame {
  public:
    Frame(double gameSeconds, double realSeconds);
    Frame(const Frame&) = delete;
    ~Frame();  // frees what was destroyed

    void Animate();  // tweens move; then tasks go on whose time has come, and those that waited for this frame
    void Finish();   // tasks that waited for the end of the frame, after everything was drawn
};
// All of it at once, for tests and for programs without a picture.
void RunFrame(double seconds = 1.0 / 60);

// Tasks that awaited a dropped one are told between two handlers: the frame loop calls this there.
void TellCancelled();

// While one of these stands, what is destroyed keeps its memory.
class MemoryStays {
  public:
    MemoryStays();
    MemoryStays(const MemoryStays&) = delete;
    ~MemoryStays();
};

// Frees what was destroyed, now. For the end of the program; otherwise frames do it.
void FreeDestroyed();

// From any thread: the work is done on the main thread, in the order in which it came, when the next frame begins.
void RunOnMainThread(Action<> work);

// Stands while something outside the game is being waited for: a request, a file, a thread's job. A stepped clock
// doesn't run ahead of it. Any thread may have one.
class OutsideWork {
  public:
    OutsideWork();
    OutsideWork(const OutsideWork&) = delete;
    ~OutsideWork();
    static bool IsGoingOn();
};
