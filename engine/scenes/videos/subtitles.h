// The words of a film, read from the file beside it and shown in a text while they are spoken:
//     1
//     00:00:01,000 --> 00:00:02,500
//     Once there was a garden\nthat had fallen asleep.
#pragma once
#include "engine/scenes/videos/video_player.h"
#include "platform/ui/text.h"

namespace DeduzUrazod {

struct SubtitleRecord {
    float begin = 0, end = 0;  // seconds, both inclusive
    std::string text;
};
// What can't be read costs an error line, and the rest is good.
std::vector<SubtitleRecord> ReadSubtitles(std::string_view file);

class Subtitles final : public Component {
  public:
    void Load();
    std::string GetText(float time) const;  // of the first that is shown at this time; empty between them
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
