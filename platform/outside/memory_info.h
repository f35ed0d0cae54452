#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/base/namespace.h"

namespace pond {

// Memory use in bytes; nullopt if the operating system doesn't report it.
struct MemoryInfo {
    static std::optional<int64_t> UsedMemory();         // by this process
    static std::optional<int64_t> FreeMemory();         // on the device, including reclaimable memory
    static std::string GetFormattedStr(int64_t bytes);  // in whole units: "312.00Mib"
    static std::string GetFormattedStr(int64_t bytes, std::string_view prefix);  // "Used: 312.45Mib"
    // Returns nothing if the text would be the same for the previous value.
    static std::optional<std::string> GetChangedFormattedStr(int64_t bytes, int64_t previous, std::string_view prefix);
    static float Truncate(float value, int digits);  // cuts all but so many decimals

    // Parse the contents of /proc/self/statm and /proc/meminfo.
    static std::optional<int64_t> UsedIn(const std::string& statm);
    static std::optional<int64_t> FreeIn(const std::string& meminfo);
};

}  // namespace pond
