/*
 * Makes the languages, the text helpers and the classes for localized texts available to scripts;
 * DescribeTexts registers them all. Most helpers are small lambdas that adapt C++ functions to
 * what scripts pass and receive: an omitted flag counts as false, views become strings of their
 * own, and a missing result becomes an empty optional or -1.
 */
#include <fmt/format.h>

#include "engine/core/text_utils.h"
#include "engine/texts/conversation.h"
#include "engine/texts/languages.h"
#include "engine/texts/locale_manager.h"
#include "engine/texts/localized_text.h"
#include "platform/base/texts.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

namespace {

// Scripts see these namespaces as classes.
struct Languages {};
struct Texts {};

using IgnoreCase = std::optional<bool>;
// Compares exactly if the flag is omitted.
bool IsSame(std::string_view a, std::string_view b, IgnoreCase ignoreCase) {
    return ignoreCase.value_or(false) ? EqualIgnoringCase(a, b) : a == b;
}

void DescribePaths(Class<Texts>& c) {
    c.staticMethod("HasExtension", &TextUtils::HasExtension);
    c.staticMethod("ExtractFilename", &TextUtils::ExtractFilename);
    c.staticMethod("HasFilename", +[](std::string_view filePath, std::string_view filename) {
        return EqualIgnoringCase(TextUtils::ExtractFilename(filePath), filename);
    });
    c.staticMethod("ExtractDirectory", +[](const std::string& path) {
        // Both kinds of slash count. "a.txt" has none and gives nullopt, so scripts can tell it
        // from a path that has a directory part.
        const bool hasDirectory = path.find_first_of("\\/") != path.npos;
        return hasDirectory ? std::optional(std::string(TextUtils::ExtractDirectory(path))) : std::nullopt;
    });
}

void DescribeSearches(Class<Texts>& c) {
    c.staticMethod("Contains",
                   +[](const std::vector<std::string>& list, const std::string& text, IgnoreCase ignoreCase) {
        return std::ranges::any_of(list, [&](const std::string& one) { return IsSame(one, text, ignoreCase); });
    });
    // Positions are bytes, counted from 0. The result is -1 if there is no such character.
    c.staticMethod("FindFirstNotOf", +[](std::string_view text, std::string_view characters) {
        // The cast turns npos, whose bits are all set, into -1. For "  ab" and " " the result is
        // 2.
        return static_cast<int>(text.find_first_not_of(characters));
    });
    c.staticMethod("FindLastNotOf", +[](std::string_view text, std::string_view characters) {
        // For "ab  " and " " the result is 1, the position of 'b'.
        return static_cast<int>(text.find_last_not_of(characters));
    });
    c.staticMethod("EndsWithAny", +[](std::string_view text, std::string_view characters) {
        // `characters` is a set, not a suffix: "Wait!" ends with one of ".!?". The check for an
        // empty text must come first, since back() needs a character.
        return !text.empty() && characters.contains(text.back());
    });
}

void DescribeTextUtils() {
    Class<Texts> c("DeduzUrazod.TextUtils");
    DescribePaths(c);
    DescribeSearches(c);
    // The plural form follows the game's language, not the device's.
    c.staticMethod("GetPluralIndex", +[](int count) { return TextUtils::GetPluralIndex(count, AppLangs::LangCode); });
    c.staticMethod("SplitString", +[](const std::string& text, const std::string& delimiter) {
        // Only the first byte of the delimiter counts, so ", " splits at commas and leaves the
        // blanks to the parts. An empty delimiter stands for the character 0.
        const auto parts = TextUtils::SplitString(text, delimiter.empty() ? '\0' : delimiter[0]);
        return std::vector<std::string>(parts.begin(), parts.end());
    });
    c.staticMethod("FArgs", +[](const std::string& format, const std::vector<Value>& args) {
        return TextUtils::FArgs(format, args);
    });
    c.staticMethod("Join", +[](const std::string& separator, const std::vector<std::string>& list) {
        // The separator goes only between elements: one element is returned as it is, and an empty
        // list gives "".
        return fmt::to_string(fmt::join(list, separator));
    });
    c.staticMethod("RemoveEndIfMatch",
                   +[](const std::string& text, const std::string& end, std::string& rest, IgnoreCase ignoreCase) {
        // For "photo.png" and ".png", begin is 9 - 4 = 5, so ".png" is compared and `rest` becomes
        // "photo". With an end longer than the text, min() makes begin 0 instead of letting the
        // subtraction wrap around.
        const size_t begin = text.size() - std::min(text.size(), end.size());
        const bool isMatch = IsSame(text.substr(begin), end, ignoreCase);
        // `rest` is set in both cases: without a match it is the whole text.
        rest = isMatch ? text.substr(0, begin) : text;
        return isMatch;
    });
    c.staticMethod("Replace", +[](const std::string& text, const std::string& old, const std::string& replacement,
                                  IgnoreCase ignoreCase) {
        return TextUtils::Replace(text, old, replacement, ignoreCase.value_or(false));
    });
    c.staticMethod("Shuffle", +[](const std::string& text, bool keepWords, bool keepWordOrder, int fixedLength,
                                  const std::string& separator) {
        // The separator and keepWordOrder matter only if words are kept.
        return keepWords ? TextUtils::ShuffleWords(text, separator, keepWordOrder, fixedLength)
                         : TextUtils::Shuffle(text, fixedLength);
    });
}

}  // namespace

void DescribeTexts() {
    Class<Languages> languages("DeduzUrazod.AppLangs");
    languages.staticProperty("LangCode", +[] { return std::string(AppLangs::LangCode); });
    languages.staticProperty("InternalLangCode", +[] { return std::string(AppLangs::InternalLangCode); });
    languages.staticProperty("SupportedLangCodes", &AppLangs::SupportedLangCodes);
    // True as long as LangCode is defined as InternalLangCode.
    languages.staticProperty("IsLangInternal", +[] { return AppLangs::LangCode == AppLangs::InternalLangCode; });
    languages.staticProperty("IsLangForced", +[] { return true; });
    // The device's language is only reported here; it doesn't influence LangCode.
    languages.staticProperty("SystemLanguageStr", +[] { return TheEnvironment().device.language; });
    DescribeTextUtils();
    Conversation::Describe();
    LocaleManager::Describe();
    LocalizedText::Describe();
}
