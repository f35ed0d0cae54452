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

    // Parse the contents of /proc/self/statm and /proc/meminfo.
    static std::optional<int64_t> UsedIn(const std::string& statm);
    static std::optional<int64_t> FreeIn(const std::string& meminfo);
};

}  // namespace pond
