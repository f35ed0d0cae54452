// Plays nothing, but records what would have been heard, for tests.
#pragma once
#include <algorithm>
#include <array>
#include <cstddef>
#include <memory>
#include <string>
#include <vector>

#include "platform/audio/audio.h"

namespace pond::audio {

// Tests read the public fields directly. A stopped voice stays in the list with a mark, so that a
// test can still see how it was started.
class SilentOutput : public Output {
  public:
    struct Voice {
        int id;
        std::string name;
        double from;
        VoiceSettings settings;
        bool wasStopped = false;
    };
    std::vector<Voice> voices;  // those started last, oldest first
    std::array<float, 4> volumes{1, 1, 1, 1};
    bool isSuspended = false;

    void Start(int voice, std::shared_ptr<const Clip> clip, double from, const VoiceSettings& settings) override {
        constexpr size_t Remembered = 100;
        // Drops the oldest voice to stay within the limit. This moves the others, so a pointer
        // from Find must not be kept across Start.
        if (voices.size() == Remembered) voices.erase(voices.begin());
        // Copies the clip's name and doesn't hold on to the clip itself.
        voices.push_back({voice, clip->name, from, settings});
    }
    void Change(int voice, const VoiceSettings& settings) override {
        if (Voice* found = Find(voice)) found->settings = settings;
    }
    void Stop(int voice) override {
        if (Voice* found = Find(voice)) found->wasStopped = true;
    }
    void SetVolume(Group group, float volume) override { volumes[static_cast<size_t>(group)] = volume; }
    void Suspend(bool suspended) override { isSuspended = suspended; }

  private:
    // Returns null for a voice that never started or was dropped as the oldest, and Change and
    // Stop then do nothing.
    Voice* Find(int id) {
        auto found = std::ranges::find(voices, id, &Voice::id);
        return found == voices.end() ? nullptr : &*found;
    }
};

}  // namespace pond::audio
