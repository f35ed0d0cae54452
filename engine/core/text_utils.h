// String operations that the standard library lacks.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/namespace.h"

namespace pond {
class Value;
}

namespace DeduzUrazod::TextUtils {

// Formats values from a script, for example with "{0} of {1}". Throws FormatError as FormatList() does.
std::string FArgs(std::string_view format, std::span<const Value> args);

// Returns the index of the plural form for a count of at least 1 ("1 flower", "2 flowers") in a language ("en-US").
// Logs an error and returns -1 for smaller counts, 0 for languages without rules.
int GetPluralIndex(int count, std::string_view languageCode);

bool HasExtension(std::string_view filePath, std::string_view extension);  // ".png"; case-insensitive
std::string_view ExtractFilename(std::string_view filePath);
std::string_view ExtractDirectory(std::string_view filePath);  // without the trailing slash; may be empty

std::vector<std::string_view> SplitString(std::string_view input, char delimiter);  // includes empty parts
// Throws std::invalid_argument if `oldValue` is empty.
std::string Replace(std::string_view source, std::string_view oldValue, std::string_view newValue,
                    bool ignoreCase = false);

// Appends `text` without `textsToCut`. Repeatedly takes the first text of this list that occurs in the remaining input
// and cuts its first occurrence; whatever precedes the cut is appended unchanged, even if it contains other texts.
void AddWithCut(std::string& target, std::string_view text, std::span<const std::string_view> textsToCut);

// Appends several lines, separated by "\r\n", and indents each non-empty one.
void AppendWithIndent(std::string& target, std::string_view lines, int indentSize, bool indentFromStart);

// Shuffles the letters of `text`; pieces of `pieceLength` letters stay together.
std::string Shuffle(std::string_view text, int pieceLength = 1);
// Shuffles the letters of each word, and also the order of the words unless `keepWordOrder` is set.
std::string ShuffleWords(std::string_view text, std::string_view separator, bool keepWordOrder, int pieceLength = 1);

}  // namespace DeduzUrazod::TextUtils
