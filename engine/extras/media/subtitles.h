// Shows the subtitles of a video, which are in the same folder, in NAME.srt.txt:
//     1
//     00:00:01,000 --> 00:00:02,500
//     Once there was a garden\nthat had fallen asleep.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scenes/video_player.h"
#include "platform/ui/text.h"

namespace DeduzUrazod {

struct SubtitleRecord {
    float begin = 0, end = 0;  // seconds, both inclusive
    std::string text;
};
// Parses a subtitle file. Times that can't be parsed are logged as errors; everything else is used.
std::vector<SubtitleRecord> ReadSubtitles(std::string_view file);

class Subtitles final : public Component {
  public:
    void Load();
    std::optional<std::string> GetText(float time) const;  // of the first record that includes this time
    static void Describe();

  protected:
    void OnCreated() override { Load(); }
    void OnEnabled() override;
    void OnDisabled() override;

  private:
    Ref<Text> textOutput_;
    Ref<TheoraVideoPlayerAbstract> player_;
    std::vector<SubtitleRecord> records_;
    int listening_ = 0;
};

}  // namespace DeduzUrazod
