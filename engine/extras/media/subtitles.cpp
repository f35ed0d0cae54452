/*
 * Parses subtitle text into timed records, and shows the one that fits the current time of a video
 * player. Load() derives the file from the player's video key and replaces the records. While the
 * component is enabled, each frame event looks up its time in them and sets the output text. The
 * parser recognizes a record by the arrow in its time line, and collects the lines after it until
 * the next arrow.
 */
#include "engine/extras/media/subtitles.h"

#include <fmt/format.h>

#include "engine/resources/res_paths_provider.h"
#include "engine/resources/resource_helper.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

constexpr std::string_view arrow = " --> ";

// Parses "00:01:02,500". If that fails, logs an error and leaves `seconds` unchanged.
void ReadTime(std::string_view text, float& seconds) {
    // "00:01:02,500" gives 0, 1, 2 and 500, which is 62.5 seconds.
    std::array<int, 4> parts{};  // hours, minutes, seconds, milliseconds
    size_t count = 0;
    std::string_view rest = text;
    while (!rest.empty()) {
        const size_t length = std::min(rest.find_first_of(":,"), rest.size());
        std::string_view part = rest.substr(0, length);
        rest.remove_prefix(std::min(length + 1, rest.size()));
        // Empty parts are skipped, so a doubled separator does no harm.
        if (part.empty()) continue;
        while (part.starts_with(' ')) part.remove_prefix(1);
        while (part.ends_with(' ')) part.remove_suffix(1);
        const auto value = ParseNumber<int>(part);
        if (!value || count == parts.size()) {
            // A part that is no number, or a fifth one, ends in the same error as too few parts.
            count = 0;
            break;
        }
        parts[count++] = *value;
    }
    if (count != parts.size()) return LogError("Subtitles: Can't decode time from string: \"{}\"", text);
    // The 64-bit factors keep large hours from overflowing. The last part counts milliseconds and
    // isn't a decimal fraction: ",5" adds 0.005.
    seconds = static_cast<float>(parts[0] * int64_t{3600} + parts[1] * int64_t{60} + parts[2]) +
              static_cast<float>(parts[3]) / 1000;
}

// Splits at a backslash followed by the letter n, as written in the file, not at a line break.
void AddLines(std::string_view line, std::vector<std::string>& lines) {
    for (size_t end = 0; end != std::string_view::npos; line.remove_prefix(end + 2)) {
        end = line.find("\\n");
        lines.emplace_back(line.substr(0, end));
        // Must leave before the loop's step, where npos + 2 would wrap around to 1.
        if (end == std::string_view::npos) return;
    }
}

}  // namespace

std::vector<SubtitleRecord> ReadSubtitles(std::string_view file) {
    std::vector<SubtitleRecord> records;
    std::vector<std::string> lines;  // of the last record
    const auto finish = [&] {
        if (!records.empty()) records.back().text = fmt::format("{}", fmt::join(lines, "\n"));
        lines.clear();
    };
    // Declared outside the loop, so a time that can't be parsed keeps the value of the record
    // before, or 0 in the first.
    float begin = 0, end = 0;
    for (const std::string& text : ResourceHelper::SplitTextToLines(file)) {
        const std::string_view line = text;
        const size_t middle = line.find(arrow);
        if (middle == std::string_view::npos) {
            // Drops blank lines and whatever precedes the first record, such as its number.
            if (!records.empty() && line.find_first_not_of(" \t") != std::string_view::npos) AddLines(line, lines);
            continue;
        }
        ReadTime(line.substr(0, middle), begin);
        ReadTime(line.substr(middle + arrow.size()), end);
        // It was collected as text of the record before. It isn't checked to be a number, so a
        // record without one would cost its predecessor the last line of text.
        if (!lines.empty()) lines.pop_back();  // the number of the new record
        finish();
        records.push_back({begin, end, {}});
    }
    finish();
    return records;
}

void Subtitles::Load() {
    // Cleared before the early returns, so that nothing of an earlier video remains if there is no
    // new file.
    records_.clear();
    if (textOutput_) textOutput_->SetText("");
    if (!player_ || player_->VideoKey().empty()) return;
    const CompositeKey key(player_->VideoKey());
    if (!key.HasResourceName()) return;
    const std::string folder = ResPathsProvider::GetResourcePath(ResourceType::Video, key.GroupName());
    const auto file = ResourceHelper::ReadAsset(folder + key.ResourceName() + ".srt.txt");
    if (file) records_ = ReadSubtitles(*file);
}

// Where records touch or overlap, the earlier one in the file wins.
std::optional<std::string> Subtitles::GetText(float time) const {
    const auto found = std::ranges::find_if(
        records_, [time](const SubtitleRecord& record) { return record.begin <= time && time <= record.end; });
    return found == records_.end() ? std::nullopt : std::optional(found->text);
}

void Subtitles::OnEnabled() {
    if (!player_ || !textOutput_) return LogWarning(this, "Subtitles. Setup player and text output in editor.");
    listening_ = player_->OnFrameChanged.Add(*this, [this](int, float time) {
        // Between two records the text is empty, which removes the last subtitle.
        if (textOutput_) textOutput_->SetText(GetText(time).value_or(""));
    });
}

void Subtitles::OnDisabled() {
    if (player_) player_->OnFrameChanged.Remove(std::exchange(listening_, 0));
}

void Subtitles::Describe() {
    Class<Subtitles> c("DeduzUrazod.Video.Subtitles");
    c.bases<Component>();
    c.method("GetText", &Subtitles::GetText);
    c.method("Load", &Subtitles::Load);
    c.parts<&Subtitles::textOutput_, &Subtitles::player_>();
}

}  // namespace DeduzUrazod
