// Plays sounds on speakers or headphones. A separate thread opens and feeds the device, so that no frame waits for it.
#pragma once
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/audio/openal/player.h"

namespace pond::audio {

class OpenAlOutput : public Output {
  public:
    OpenAlOutput();
    ~OpenAlOutput() override;
    void Start(int voice, std::shared_ptr<const Clip> clip, double from, const VoiceSettings& settings) override;
    void Change(int voice, const VoiceSettings& settings) override;
    void Stop(int voice) override;
    void SetVolume(Group group, float volume) override;
    void Suspend(bool isSuspended) override;

  private:
    using Command = std::function<void(OpenAlPlayer&, double now)>;
    void Enqueue(Command order);
    void Run();

    std::mutex mutex_;
    std::condition_variable commandAdded_;
    std::vector<Command> commands_;
    bool isEnding_ = false;
    std::thread thread_;
};

}  // namespace pond::audio
