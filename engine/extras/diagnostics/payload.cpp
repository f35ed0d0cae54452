/*
 * Makes analytics data fit limits on the number, names and length of parameters. PayloadBuilder
 * cuts a long text into numbered attributes and, if there is no room, gives up pieces from the
 * middle. PayloadPreprocessor copies an event parameter by parameter: it drops surplus keys, then
 * checks and renames the rest, crops the texts and stops adding at the maximum. Both are left
 * unchanged by their work, so one object can serve many events.
 */
#include "engine/extras/diagnostics/payload.h"

#include <clocale>
#include <cwctype>

#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

// Knows the letters of all alphabets.
static std::string UnicodeInLowerCase(std::string_view text) {
    // A locale of its own makes the result independent of the one the process has set. It is
    // created once and kept.
    static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    std::string lower;
    while (!text.empty()) lower += WriteCharacter(towlower_l(TakeCharacter(text), unicode));
    return lower;
}

// --- PayloadBuilder

PayloadBuilder::PayloadBuilder(int parametersCount, int parameterLength, std::string keyFormat,
                               std::string partsParameterName)
    : parametersCount_(parametersCount),
      parameterLength_(parameterLength),
      keyFormat_(std::move(keyFormat)),
      partsParameterName_(std::move(partsParameterName)) {}

// Cuts by UTF-16 units without splitting a character: "abcdefg" with length 3 gives "abc", "def"
// and "g". An empty text gives no chunks.
std::vector<std::string> PayloadBuilder::GenChunks(std::string_view text, size_t chunkLength) {
    std::vector<std::string> chunks;
    while (!text.empty()) {
        std::string_view chunk = Utf16Head(text, chunkLength);
        // An emoji takes two units, so with length 1 its head is empty. Without this line nothing
        // would be removed from the text and the loop wouldn't end.
        if (chunk.empty()) chunk = text.substr(0, 1 + Utf16Head(text.substr(1), 0).size());  // a character of two units
        chunks.emplace_back(chunk);
        text.remove_prefix(chunk.size());
    }
    return chunks;
}

// Keeps one place for the number of pieces, even if that isn't wanted. With 5 free places and 7
// pieces, 7 + 1 - 5 = 3 must go: pieces 3, 4 and 2 are erased, which leaves 0, 1, 5, 6. The marker
// then replaces piece 5, so the beginning and the end of the text survive.
void PayloadBuilder::Build(const std::string& text, std::map<std::string, std::string>& attributes,
                           std::map<std::string, double>& metrics) const {
    const int free = parametersCount_ - static_cast<int>(attributes.size() + metrics.size());
    std::vector<std::string> pieces = GenChunks(text, static_cast<size_t>(parameterLength_));
    const int count = static_cast<int>(pieces.size()), missing = count + 1 - free;
    // One place for a piece and one for the number are the least that a cut text needs. Otherwise
    // nothing is added.
    if (missing > 0 && free < 2) return LogError("Can't build error payload for string: {}", text);
    for (int i = 0; i < missing; i++) pieces.erase(pieces.begin() + static_cast<ptrdiff_t>(pieces.size() / 2));
    // With one or two pieces left there is no marker, as it would replace the beginning or the
    // end.
    if (missing > 0 && pieces.size() >= 3) pieces[pieces.size() / 2] = "<CUT_LINE>";
    // Numbered after the cut, so the indices have no gaps.
    for (size_t i = 0; i < pieces.size(); i++) attributes[Format(keyFormat_, i)] = pieces[i];
    if (!partsParameterName_.empty()) metrics[partsParameterName_] = static_cast<double>(pieces.size());
}

// --- PayloadPreprocessor

PayloadPreprocessor::PayloadPreprocessor(int maxParameters, int maxTextLength,
                                         std::map<std::string, std::string> keyMapper,
                                         std::vector<std::string> dropKeys)
    : maxParameters_(maxParameters),
      maxTextLength_(maxTextLength),
      keyMapper_(std::move(keyMapper)),
      dropKeys_(std::move(dropKeys)) {}

static bool Has(const auto& values, std::string_view key) {
    return std::ranges::any_of(values, [&](const auto& value) { return EqualIgnoringCase(value.first, key); });
}

std::vector<std::string> PayloadPreprocessor::KeysToDrop(const AnalyticsEvent& event) const {
    std::vector<std::string> dropped;
    // Counts the parameters as given, before bad keys are sorted out. With 24 attributes, 3
    // metrics and a maximum of 25, the first two of dropKeys_ that the event contains are dropped.
    // If nothing is surplus, this is zero or negative and the loop ends at once.
    const int tooMany = static_cast<int>(event.Attributes().size() + event.Metrics().size()) - maxParameters_;
    for (const std::string& key : dropKeys_) {
        if (std::ssize(dropped) >= tooMany) break;
        if (Has(event.Attributes(), key) || Has(event.Metrics(), key)) dropped.push_back(key);
    }
    return dropped;
}

AnalyticsEvent PayloadPreprocessor::Preprocess(const AnalyticsEvent& event) const {
    const std::string& name = event.Name();
    AnalyticsEvent fitting(name);
    std::vector<std::string> dropped = KeysToDrop(event);
    // If an attribute and a metric have the same name, the attribute is dropped.
    const auto isDropped = [&](const std::string& key) {
        // Each entry is used up by its first match, so it removes one parameter and not every one
        // of that name.
        const auto found = std::ranges::find_if(dropped, [&](auto& one) { return EqualIgnoringCase(one, key); });
        if (found == dropped.end()) return false;
        dropped.erase(found);
        return true;
    };
    // Shared by both loops, so attributes take the places first and metrics get what is left.
    int count = 0;
    for (const auto& [given, text] : event.Attributes()) {
        std::string key = given, value = text;
        // The list of dropped keys is compared with the given name, before lowercase and renaming.
        // Dropped keys are also spared the checks and their log messages.
        if (isDropped(given) || !ProcessKey(name, key) || !ProcessValue(name, key, value)) continue;
        // Different names can become equal here, such as "Level" and "level", or two keys that are
        // mapped to the same one.
        if (Has(fitting.Attributes(), key)) continue;  // the first of two equal keys wins
        if (count >= maxParameters_) {
            LogError("PayloadPreprocessor: [{}] Can't add attribute {}. Max capacity {}.", name, given, maxParameters_);
            continue;
        }
        fitting.AddAttribute(key, value);
        count++;
    }
    for (const auto& [given, number] : event.Metrics()) {
        std::string key = given;
        // Compared with other metrics only, so a metric may share its key with an attribute.
        if (isDropped(given) || !ProcessKey(name, key) || Has(fitting.Metrics(), key)) continue;
        if (count >= maxParameters_) {
            LogError("PayloadPreprocessor: [{}] Can't add metric {}. Max capacity {}.", name, key, maxParameters_);
            continue;
        }
        fitting.AddMetric(key, number);
        count++;
    }
    return fitting;
}

// Changes the key in place. Lowercase comes first, so "Level" is accepted, while "level_2" is
// refused for its digit. The new name from keyMapper_ isn't checked, and the mapper's own keys
// must be in lowercase to be found.
bool PayloadPreprocessor::ProcessKey(const std::string& event, std::string& key) const {
    key = UnicodeInLowerCase(key);
    const bool isGood = key.size() >= 2 && key.size() <= 40 &&
                        std::ranges::all_of(key, [](char c) { return (c >= 'a' && c <= 'z') || c == '_'; });
    if (!isGood) {
        LogError(
            "PayloadPreprocessor: [{}] Incorrect Key {}. Should have length [2-40] and contains lowercase symbols with "
            "underscore.",
            event, key);
        return false;
    }
    if (const auto other = keyMapper_.find(key); other != keyMapper_.end()) key = other->second;
    return true;
}

// Returns false for an empty text, which the caller then leaves out. A longer one is cropped in
// place: with a maximum of 100, a text of 130 units keeps its first 100.
bool PayloadPreprocessor::ProcessValue(const std::string& event, const std::string& key, std::string& value) const {
    if (value.empty()) {
        LogWarning("PayloadPreprocessor: [{}] parameter '{}' value is null or empty.", event, key);
        return false;
    }
    const auto maxLength = static_cast<size_t>(maxTextLength_);
    if (const size_t length = Utf16Length(value); length > maxLength) {
        LogWarning("PayloadPreprocessor: [{}] crop parameter '{}' value length from {} to {}.", event, key, length,
                   maxLength);
        value = Utf16Head(value, maxLength);
    }
    value = UnicodeInLowerCase(value);
    return true;
}

void PayloadPreprocessor::Describe() {
    Class<PayloadPreprocessor> c("DeduzUrazod.PayloadPreprocessor");
    c.constructor<int, int, std::map<std::string, std::string>, std::vector<std::string>>();
    // Stands for the default arguments of the C++ constructor, so scripts can leave out the mapper
    // and the keys to drop.
    c.constructor<int, int>();
    c.method("Preprocess", +[](const PayloadPreprocessor& self, const AnalyticsEvent& event) {
        return std::make_shared<AnalyticsEvent>(self.Preprocess(event));
    });
}

}  // namespace DeduzUrazod
