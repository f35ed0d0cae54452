/*
 * Simulates when a bot plays and how many units it makes, without any timer. The constructor draws
 * a daily schedule and a pace; UnitsMade() then derives the units from the play time since the
 * last count, and RegisterUse() moves that starting point forward. Until RegisterUse() is called,
 * asking again includes the same time again, so nothing is lost if a caller declines a result.
 */
#include "game/bots/match_bot.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "platform/outside/environment.h"
#include "platform/types/json.h"

namespace Game {

float RandomRange(float from, float to) {
    const float a = TheEnvironment().random.Value() - 0.5f, half = (to - from) * 0.5f;
    const float sign = a > 0 ? 1.0f : a < 0 ? -1.0f : 0.0f;
    return half + from + (half - half * (a * (a * -4) + 1)) * sign;
}

MatchBot::MatchBot(const BotPace& pace, DateTime joinTime) : pace_(&pace), countedTo_(joinTime) {
    CreateDayInterval();
    secondsForOne_ = RandomRange(pace.fastest, pace.slowest);
}

// The first session begins at a full hour, the last one ends 16 hours later.
void MatchBot::CreateDayInterval() {
    constexpr int workingHours = 16;
    const auto round = [](float value) { return static_cast<int>(std::nearbyint(value)); };
    sessionMinutes_ = round(RandomRange(3, 13));
    sessions_ = round(RandomRange(1, 4));
    const auto length = static_cast<float>(sessionMinutes_);
    const auto first = static_cast<float>(TheEnvironment().random.Range(0, 24 - workingHours) * 60);
    // With 3 sessions of 10 minutes and a first start at 120, the step is (960 - 10) / 2 = 475, so
    // they start at 120, 595 and 1070, and the last ends at 1080. No session crosses midnight,
    // which PlayedBy() relies on. The maximum avoids a division by zero for a single session.
    const float step = (workingHours * 60 - length) / static_cast<float>(std::max(sessions_ - 1, 1));
    for (int i = 0; i < sessions_; i++) starts_.push_back(round(first + step * static_cast<float>(i)));
}

// Returns the total length of all sessions until then.
TimeSpan MatchBot::PlayedBy(DateTime time) const {
    const int64_t day = TimeSpan::Days(1).ticks, length = TimeSpan::Minutes(sessionMinutes_).ticks;
    // Past days count in full; today's sessions count as far as they have passed. For a session of
    // 10 minutes from minute 120, minute 60 adds 0, minute 125 adds 5 and minute 200 adds 10.
    int64_t played = time.ticks / day * length * static_cast<int64_t>(starts_.size());
    for (const int start : starts_)
        played += std::clamp<int64_t>(time.ticks % day - TimeSpan::Minutes(start).ticks, 0, length);
    return {played};
}

TimeSpan MatchBot::UpdatePlayTime(DateTime until) const {
    // The difference of two totals covers any number of days without a loop. It is zero before the
    // bot's join time, which is where counting begins.
    return until > countedTo_ ? PlayedBy(until) - PlayedBy(countedTo_) : TimeSpan();
}

double MatchBot::UnitsMade(DateTime until) const {
    const double units = UpdatePlayTime(until).TotalSeconds() / secondsForOne_;
    return remainder_ + (pace_->isWhole ? std::nearbyint(units) : units);
}

// `until` must be the time that was passed to UnitsMade(), or play time would be skipped or
// counted twice. The remainder may be negative, and is then made up for by later units.
void MatchBot::RegisterUse(DateTime until, double remainder) {
    remainder_ = pace_->isWhole ? std::nearbyint(remainder) : remainder;
    countedTo_ = until;
    joined_ = true;
}

Json MatchBot::ToJson() const {
    Json json;
    json.Set("jd", joined_);
    json.Set("ss", sessions_);
    json.Set("sd", sessionMinutes_);
    json.Set("sl", Json::List(starts_.begin(), starts_.end()));
    json.Set("pt", countedTo_.ticks);
    json.Set(pace_->paceName, secondsForOne_);
    json.Set(pace_->remainderName, pace_->isWhole ? Json(static_cast<int64_t>(remainder_)) : Json(remainder_));
    return json;
}

MatchBot::MatchBot(const BotPace& pace, const Json& stored) : pace_(&pace) {
    joined_ = stored["jd"].To(false);
    sessions_ = stored["ss"].To(0);
    starts_ = stored["sl"].To(std::vector<int>());
    // A negative time would break the division into days in PlayedBy().
    countedTo_.ticks = std::max(stored["pt"].To(int64_t{0}), int64_t{0});
    // Damaged data must not make a bot play for more than a day per day, or infinitely fast.
    constexpr int day = 24 * 60;
    // With 4 starts, a session may last up to 1440 / 4 = 360 minutes.
    sessionMinutes_ = std::clamp(stored["sd"].To(0), 0, day / std::max(static_cast<int>(starts_.size()), 1));
    constexpr double minSeconds = 0.001, maxRemainder = 1e12;
    // A missing pace becomes the middle of the range, such as 3 seconds for 2 to 4.
    secondsForOne_ = std::max<double>(stored[pace.paceName].To((pace.fastest + pace.slowest) / 2), minSeconds);
    remainder_ = std::clamp(stored[pace.remainderName].To(0.0), -maxRemainder, maxRemainder);
}

std::string MatchBot::ToString() const {
    const std::string_view pace = pace_->paceName, shown = pace == "et" ? pace : "mt";
    return fmt::format("s: {}, sd: {}, {}: {}", sessions_, sessionMinutes_, shown, secondsForOne_);
}

}  // namespace Game
