#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace DeduzUrazod {

// In bytes; nothing where the system doesn't tell.
struct MemoryInfo {
    static std::optional<int64_t> UsedMemory();         // by the program
    static std::optional<int64_t> FreeMemory();         // of the phone, with what it could take back at once
    static std::string GetFormattedStr(int64_t bytes);  // whole units: "312.00Mib"
    static std::string GetFormattedStr(int64_t bytes, std::string_view prefix);  // "Used: 312.45Mib"

    // The texts of the two system files that tell it.
    static std::optional<int64_t> UsedIn(const std::string& statm);
    static std::optional<int64_t> FreeIn(const std::string& meminfo);
};

}  // namespace DeduzUrazod
