// Operations on texts that the standard library lacks.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace DeduzUrazod::TextUtils {

// Which form of a word goes with a count of at least 1 ("1 flower", "2 flowers"), by the rules of a language ("en-US").
// -1 with an error line for smaller counts, 0 with one for languages without rules.
int GetPluralIndex(int count, std::string_view languageCode);

bool HasExtension(std::string_view filePath, std::string_view extension);  // ignoring case
std::string_view ExtractFilename(std::string_view filePath);
std::string_view ExtractDirectory(std::string_view filePath);  // without the slash at its end; may be empty

std::vector<std::string_view> SplitString(std::string_view input, char delimiter);  // empty parts included
std::string Replace(std::string_view source, std::string_view oldValue, std::string_view newValue);

// Appends without the occurrences of any of the texts. The first in the list that occurs at all is cut first.
void AddWithCut(std::string& target, std::string_view text, std::span<const std::string_view> textsToCut);

// Appends several lines with "\r\n" between them and blanks before each one that isn't empty.
void AppendWithIndent(std::string& target, std::string_view lines, int indentSize, bool indentFromStart);

// Its letters in another order; longer pieces stay whole.
std::string Shuffle(std::string_view text, int pieceLength = 1);
// The same for each word between separators. The words change places too, unless they keep their order.
std::string ShuffleWords(std::string_view text, std::string_view separator, bool keepWordOrder, int pieceLength = 1);

}  // namespace DeduzUrazod::TextUtils
