// Parses the files that contain the texts for players:
//     ; a comment
//     #include "shared/buttons"
//     BTN_OK = OK
//     HINT = "  two lines\nwith blanks before them"
// Include paths with a leading '/' are relative to the game's assets, others to the file. Other lines need a '='.
#pragma once
#include <expected>
#include <string>
#include <string_view>
#include <vector>

namespace DeduzUrazod {

struct LocaleFile {
    struct Entry {
        std::string key, text;
    };
    std::vector<Entry> texts;           // in file order; a key may occur twice
    std::vector<std::string> includes;  // as written in the file
};
struct LocaleProblem {
    int line;  // 1-based
    std::string text;
};
std::expected<LocaleFile, LocaleProblem> ReadLocale(std::string_view file);

// Returns the path of an included file. Both paths are without ".txt".
std::string LocaleIncludePath(std::string_view includingFile, std::string_view path);

}  // namespace DeduzUrazod
