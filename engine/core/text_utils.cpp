/*
 * Text helpers for plural forms, file names, splitting, replacing, shuffling and formatting.
 * ExtractFilename, ExtractDirectory and SplitString return views, so their input must outlive the
 * results; the functions that change text build new strings or append to `target`. FArgs turns
 * each script value into a format argument through ArgumentOf, which falls back on TextOf for
 * other objects. Both shuffling functions draw from the environment's shared random generator.
 */
#include "engine/core/text_utils.h"

#include <fmt/format.h>

#include <ranges>
#include <stdexcept>

#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/outside/environment.h"
#include "platform/types/description.h"

namespace DeduzUrazod::TextUtils {

int GetPluralIndex(int count, std::string_view languageCode) {
    if (count < 1) {
        LogError("Plural forms only for numbers more then 0.");
        return -1;
    }
    // These languages have two forms: index 0 for exactly 1, and index 1 for more.
    for (std::string_view code : {"de-DE", "en-US", "es-ES", "pt-BR", "it-IT", "nl-NL", "sv-SE", "fr-FR", "tr-TR"})
        if (code == languageCode) return count > 1;
    if (languageCode == "ru-RU") {
        int tens = count % 100, ones = count % 10;
        if (ones == 1 && tens != 11) return 0;
        // Russian has three forms, chosen by the last digits: 1 and 21 give 0, 3 and 22 give 1, 5
        // and 20 give 2. The numbers 11 to 14 are exceptions and also give 2, hence the test of
        // `tens`.
        return ones >= 2 && ones <= 4 && (tens < 10 || tens > 19) ? 1 : 2;
    }
    LogError("Can't find plural forms for \"{}\".", languageCode);
    return 0;
}

bool HasExtension(std::string_view filePath, std::string_view extension) {
    // The size test must come first, or the unsigned subtraction would wrap around. Only the end
    // of the path is compared, so `extension` needs its dot.
    return filePath.size() >= extension.size() &&
           EqualIgnoringCase(filePath.substr(filePath.size() - extension.size()), extension);
}

std::string_view ExtractFilename(std::string_view filePath) {
    // Without a slash npos + 1 is 0, which returns the whole path.
    return filePath.substr(filePath.find_last_of("\\/") + 1);
}

std::string_view ExtractDirectory(std::string_view filePath) {
    size_t slash = filePath.find_last_of("\\/");
    return slash == std::string_view::npos ? "" : filePath.substr(0, slash);
}

std::vector<std::string_view> SplitString(std::string_view input, char delimiter) {
    std::vector<std::string_view> parts;
    if (input.empty()) return parts;
    // The `<=` yields the empty part after a final delimiter: "a," gives "a" and "". Empty input
    // has returned before this and gives no parts at all.
    for (size_t begin = 0; begin <= input.size();) {
        size_t end = std::min(input.find(delimiter, begin), input.size());
        parts.push_back(input.substr(begin, end - begin));
        begin = end + 1;
    }
    return parts;
}

std::string Replace(std::string_view source, std::string_view oldValue, std::string_view newValue, bool ignoreCase) {
    if (oldValue.empty()) throw std::invalid_argument("Replace: oldValue is empty");  // it would match forever
    const auto isSame = [=](char a, char b) { return a == b || (ignoreCase && LowerCase(a) == LowerCase(b)); };
    std::string result;
    while (true) {
        const auto found = std::ranges::search(source, oldValue, isSame);
        result.append(source.begin(), found.begin());
        // Without a match, search returns an empty range at the end of `source`, so the line above
        // has already appended the whole rest.
        if (found.empty()) return result;
        result += newValue;
        // Goes on behind the match, so inserted text is never searched: replacing "a" with "aa"
        // ends.
        source = {found.end(), source.end()};
    }
}

void AddWithCut(std::string& target, std::string_view text, std::span<const std::string_view> textsToCut) {
    while (true) {
        // The order of the list decides, not the position in the text: with "b" before "a", "xaby"
        // becomes "xay". Each listed text must be non-empty, since only a cut shortens the input
        // and ends the loop.
        auto found = std::ranges::find_if(textsToCut, [&](auto cut) { return text.contains(cut); });
        if (found == textsToCut.end()) break;
        size_t at = text.find(*found);
        target += text.substr(0, at);
        text.remove_prefix(at + found->size());
    }
    target += text;
}

void AppendWithIndent(std::string& target, std::string_view lines, int indentSize, bool indentFromStart) {
    bool atStart = indentFromStart;
    for (char c : lines) {
        // Skips the '\n' of a "\r\n", whose '\r' has already written the break. It also drops
        // empty lines made by '\n' alone: "a\n\nb" gives two lines.
        if (c == '\n' && atStart) continue;
        if (c == '\r' || c == '\n') {
            target += "\r\n";
            atStart = true;
            continue;
        }
        // Indents only when a character follows, so that empty lines get no trailing spaces.
        // `indentSize` must not be negative, because the cast would make it huge.
        if (atStart) target.append(static_cast<size_t>(indentSize), ' ');
        target += c;
        atStart = false;
    }
}

std::string Shuffle(std::string_view text, int pieceLength) {
    std::vector<std::string> pieces;
    for (int letters = 0; !text.empty(); ++letters) {
        const std::string_view before = text;
        TakeCharacter(text);
        // Letter 0 starts a piece, so back() is valid below. A length under 1 counts as 1; "abcde"
        // with length 2 gives "ab", "cd" and "e".
        if (letters % std::max(pieceLength, 1) == 0) pieces.emplace_back();
        // Copies whatever TakeCharacter removed, so a character of several bytes isn't torn apart.
        pieces.back() += before.substr(0, before.size() - text.size());
    }
    TheEnvironment().random.Shuffle(pieces);
    return fmt::format("{}", fmt::join(pieces, ""));
}

std::string ShuffleWords(std::string_view text, std::string_view separator, bool keepWordOrder, int pieceLength) {
    std::vector<std::string> words;
    for (const auto word : std::views::split(text, separator))
        if (!word.empty()) words.push_back(Shuffle(std::string_view(word), pieceLength));
    if (!keepWordOrder) TheEnvironment().random.Shuffle(words);
    return fmt::format("{}", fmt::join(words, separator));
}

// Returns the result of the object's ToString(), or else the name of its class.
static std::string TextOf(const Value& value) {
    ObjectRef object{&value.GetType(), const_cast<void*>(value.Address())};
    // For a pointer, the object behind it provides the text, not the pointer itself.
    if (object.type->kind == Kind::Pointer) object = ObjectBehind(*object.type, object.address);
    if (const Description* description = object.type->description) {
        for (const FoundMember& found : description->Find("ToString"))
            if (found.member->call.signature.count == 0) return GetMember(found, object.address).To<std::string>();
    }
    return value.TypeName();
}

// Converts a script's value to a format argument. `text` must outlive the result.
static FormatArg ArgumentOf(const Value& value, std::string& text) {
    if (value.IsNothing()) return {};
    switch (value.GetType().kind) {
        case Kind::Bool: return value.To<bool>();
        case Kind::Int64: return value.To<int64_t>();
        case Kind::Double: return value.To<double>();
        case Kind::Text: text = value.To<std::string>(); break;
        case Kind::Enumeration:
            text = EnumerationText(value.GetType(), EnumerationNumber(value.GetType(), value.Address()));
            break;
        default:
            // Dates and durations have no case of their own above, so they are recognized by type
            // before the general conversion to text.
            if (value.Is<DateTime>()) return value.To<DateTime>();
            if (value.Is<TimeSpan>()) return value.To<TimeSpan>();
            text = TextOf(value);
    }
    return text;
}

std::string FArgs(std::string_view format, std::span<const Value> args) {
    // Sized in advance, because the arguments may refer to these strings and a growing vector
    // would move them.
    std::vector<std::string> texts(args.size());
    std::vector<FormatArg> converted;
    for (size_t i = 0; i < args.size(); ++i) converted.push_back(ArgumentOf(args[i], texts[i]));
    return FormatList(format, converted);
}

}  // namespace DeduzUrazod::TextUtils
