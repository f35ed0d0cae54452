/*
 * Turns each call into a command that one thread runs on its own OpenAlPlayer. Callers only append
 * to a queue under the mutex, and the thread takes the whole queue at once and runs it in order.
 * After each batch, or at least every 100 ms while something plays, it lets the player do its
 * regular work.
 */
#include "platform/audio/openal/output.h"

#include <dlfcn.h>

#include <chrono>
#include <cstdlib>
#include <utility>

namespace pond::audio {
namespace {

void Ignore(const char*, int, const char*, int, const char*, ...) {}

// Without a sound card, these libraries would print a dozen lines each time the game looks for one.
void KeepLibrariesQuiet() {
    // The last 0 keeps a value that the user has already set.
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    void* alsa = dlopen("libasound.so.2", RTLD_LAZY);
    auto* setHandler =
        alsa ? reinterpret_cast<int (*)(decltype(&Ignore))>(dlsym(alsa, "snd_lib_error_set_handler")) : nullptr;
    if (setHandler) setHandler(Ignore);
}

}  // namespace

OpenAlOutput::OpenAlOutput() {
    KeepLibrariesQuiet();
    thread_ = std::thread([this] { Run(); });
}

OpenAlOutput::~OpenAlOutput() {
    {
        std::lock_guard lock(mutex_);
        // Set under the mutex, so that the thread can't miss it between its check and its sleep.
        // Commands still in the queue are dropped.
        isEnding_ = true;
    }
    commandAdded_.notify_one();
    thread_.join();
}

void OpenAlOutput::Start(int voice, std::shared_ptr<const Clip> clip, double from, const VoiceSettings& settings) {
    // Captures copies, so the clip and settings live until the thread runs the command.
    Enqueue([=](OpenAlPlayer& player, double now) { player.Start(voice, clip, from, settings, now); });
}

void OpenAlOutput::Change(int voice, const VoiceSettings& settings) {
    Enqueue([=](OpenAlPlayer& player, double) { player.Change(voice, settings); });
}

void OpenAlOutput::Stop(int voice) {
    Enqueue([=](OpenAlPlayer& player, double) { player.Stop(voice); });
}

void OpenAlOutput::SetVolume(Group group, float volume) {
    Enqueue([=](OpenAlPlayer& player, double) { player.SetVolume(group, volume); });
}

void OpenAlOutput::Suspend(bool isSuspended) {
    Enqueue([=](OpenAlPlayer& player, double now) { player.Suspend(isSuspended, now); });
}

void OpenAlOutput::Enqueue(Command command) {
    {
        std::lock_guard lock(mutex_);
        commands_.push_back(std::move(command));
    }
    commandAdded_.notify_one();
}

void OpenAlOutput::Run() {
    OpenAlPlayer player(OpenAlPlayer::Device::Speakers);
    std::vector<Command> commands;
    auto start = std::chrono::steady_clock::now();
    while (true) {
        {
            std::unique_lock lock(mutex_);
            auto isWokenUp = [this] { return isEnding_ || !commands_.empty(); };
            // Streams hold about two seconds of sound, so waking after 100 ms refills them in
            // time.
            if (player.IsBusy())
                commandAdded_.wait_for(lock, std::chrono::milliseconds(100), isWokenUp);
            else
                commandAdded_.wait(lock, isWokenUp);  // sleeps while nothing plays
            if (isEnding_) return;
            // Takes the commands out, so that callers can add more while these run without the
            // lock.
            commands.swap(commands_);
        }
        double now = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        for (Command& command : commands) command(player, now);
        commands.clear();
        // Comes after the commands, so that a voice just started gets the device opened at once if
        // it's closed.
        player.Step(now);
    }
}

}  // namespace pond::audio
