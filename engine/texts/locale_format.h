// The files of texts that players read:
//     ; a remark
//     #include "shared/buttons"
//     BTN_OK = OK
//     HINT = "  two lines\nwith blanks before them"
// A path with a leading '/' starts at the game's assets, others lie beside the file. Every other line needs a '='.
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
    std::vector<Entry> texts;           // in their order; a key may stand there twice
    std::vector<std::string> includes;  // as they are written
};
struct LocaleProblem {
    int line;  // from 1 on
    std::string text;
};
std::expected<LocaleFile, LocaleProblem> ReadLocale(std::string_view file);

// The path of an included file, without ".txt", like that of the including one.
std::string LocaleIncludePath(std::string_view includingFile, std::string_view path);

}  // namespace DeduzUrazod
