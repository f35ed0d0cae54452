/*
 * Formats numbers and durations with translated templates. Gains and counts both build on the
 * digit grouping of NumberToString, while TimeToString chooses its template by the length of the
 * time.
 */
#include "game/settings/tools.h"

#include <fmt/format.h>

#include <cmath>

#include "platform/base/format.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game {

std::string Tools::NumberToString(int64_t number) {
    std::string text = fmt::format("{}", number);
    // Skips the minus sign, so that -123456 becomes "-123,456" and not "-,123,456".
    const size_t first = number < 0 ? 1 : 0;
    // Works from the end, so an insertion doesn't shift the positions still to come. 1234567 gets
    // separators at 4 and then at 1, where the loop stops.
    for (size_t position = text.size(); position > first + 3;)
        text.insert(position -= 3, Translated("preload", "THOUSANDS_SEPARATOR"));
    return text;
}

std::string Tools::GainToString(int64_t amount) {
    return Format(Translated("common", "ADD_SCORE_TMPLT"), NumberToString(amount));
}

std::string Tools::CountToString(int64_t pieces) {
    return Format(Translated("common", "X_NUMBER_TMPLT"), NumberToString(pieces));
}

std::string Tools::TimeToString(float seconds, bool forceHmsFormat) {
    constexpr float day = 86400;
    const auto words = [](const char* key, auto... units) { return Format(Translated("common", key), units...); };
    if (seconds < 0) return words("TIME_UNLIMITED");
    // Exactly two days still count as hours: "48:00:00".
    if (seconds > 2 * day) {
        // Here the rest is cut off, not rounded up: 216000 seconds are 2 days and 12 hours.
        const int days = static_cast<int>(seconds / day), hours = static_cast<int>(std::fmod(seconds, day) / 3600);
        return words(hours > 0 ? "TIME_D_H" : "TIME_D", days, hours);
    }
    // Rounds up, so a countdown with 0.2 seconds left shows 1 and not yet 0.
    const int total = static_cast<int>(seconds + 0.999);
    const int hours = total / 3600, minutes = total / 60 % 60;
    if (hours > 0 || forceHmsFormat) return words("TIME_HH_MM_SS", hours, minutes, total % 60);
    return words("TIME_MM_SS", minutes, total % 60);
}

void Tools::Describe() {
    Class<Tools> c("Game.Tools");
    c.staticMethod("NumberToString", &Tools::NumberToString);
    // Lets scripts leave out the second argument.
    c.staticMethod("TimeToString", +[](float seconds, std::optional<bool> forceHmsFormat) {
        return Tools::TimeToString(seconds, forceHmsFormat.value_or(false));
    });
}

}  // namespace Game
