/*
 * Splits a file of texts into entries and include paths, line by line. It opens no files itself:
 * the caller turns each include into a path with LocaleIncludePath and reads it. The first line
 * that can't be parsed ends the reading, and then only the problem is returned, without the
 * entries before it.
 */
#include "engine/texts/locale_format.h"

#include <algorithm>
#include <cstddef>

#include "engine/core/paths.h"
#include "engine/core/text_utils.h"

namespace DeduzUrazod {
namespace {

// Trims only spaces: a tab belongs to the text.
std::string_view WithoutBlanks(std::string_view text) {
    // For a text of blanks only, min() limits npos to the size, so everything is removed; below,
    // npos + 1 is 0 and the result is empty.
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    return text.substr(0, text.find_last_not_of(' ') + 1);
}

// Returns the path of a line `#include "path"`, or an empty string for other lines.
std::string_view IncludedBy(std::string_view line) {
    constexpr std::string_view word = "#include";
    if (!line.starts_with(word)) return {};
    line.remove_prefix(word.size());
    line.remove_prefix(std::min(line.find_first_not_of(" \t"), line.size()));
    // At least one character must stand between the quotes. The size check also keeps a single '"'
    // from counting as both of them.
    if (line.size() < 3 || !line.starts_with('"') || !line.ends_with('"')) return {};
    line = line.substr(1, line.size() - 2);
    // A path with blanks doesn't count as an include, so ReadLocale then treats the line as a
    // text, which needs a '='.
    return line.find_first_of(" \t") == line.npos ? line : "";
}

void AddText(std::string_view key, std::string_view value, std::vector<LocaleFile::Entry>& texts) {
    const bool isQuoted = value.starts_with('"');
    if (isQuoted) value.remove_prefix(1);
    if (value.ends_with('"')) value.remove_suffix(1);
    // `KEY =` adds no entry, but `KEY = ""` adds an empty text.
    if (value.empty() && !isQuoted) return;
    texts.push_back({std::string(WithoutBlanks(key)), TextUtils::Replace(value, "\\n", "\n")});
}

}  // namespace

std::expected<LocaleFile, LocaleProblem> ReadLocale(std::string_view file) {
    LocaleFile result;
    for (int number = 1; !file.empty(); ++number) {
        // The last line may lack its '\n': then `end` is the size of the rest.
        const size_t end = std::min(file.find('\n'), file.size());
        std::string_view line = file.substr(0, end);
        file.remove_prefix(std::min(end + 1, file.size()));
        if (line.ends_with('\r')) line.remove_suffix(1);
        if (line.empty() || line.starts_with(';')) continue;
        if (const std::string_view path = IncludedBy(line); !path.empty()) {
            result.includes.emplace_back(path);
            continue;
        }
        // The first '=' separates, so a text may contain more: "A = 1=2" gives the key "A" and the
        // text "1=2".
        const size_t equals = line.find('=');
        if (equals == line.npos) return std::unexpected(LocaleProblem{number, std::string(WithoutBlanks(line))});
        // Blanks are trimmed before AddText removes the quotes, so those inside quotes survive.
        AddText(line.substr(0, equals), WithoutBlanks(line.substr(equals + 1)), result.texts);
    }
    return result;
}

std::string LocaleIncludePath(std::string_view includingFile, std::string_view path) {
    if (path.starts_with('/')) return Utils::PathCombine({"Assets", "GameData", path});
    return Utils::PathCombine({TextUtils::ExtractDirectory(includingFile), path});
}

}  // namespace DeduzUrazod
