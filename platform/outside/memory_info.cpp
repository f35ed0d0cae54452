/*
 * Reads the memory figures that Linux reports under /proc and formats byte counts for display. The
 * parsers take text rather than a path, so they work on any sample, and an unreadable file reaches
 * them as an empty string and ends as nullopt. The formatters choose the unit by size and cut
 * decimals instead of rounding.
 */
#include "platform/outside/memory_info.h"

#include <fmt/format.h>
#include <unistd.h>

#include <cmath>
#include <fstream>
#include <sstream>
#include <utility>

#include "platform/base/log.h"

namespace pond {

namespace {

std::string ReadAll(const char* file) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

}  // namespace

std::optional<int64_t> MemoryInfo::UsedMemory() { return UsedIn(ReadAll("/proc/self/statm")); }
std::optional<int64_t> MemoryInfo::FreeMemory() { return FreeIn(ReadAll("/proc/meminfo")); }

std::optional<int64_t> MemoryInfo::UsedIn(const std::string& statm) {
    const int64_t page = sysconf(_SC_PAGESIZE);  // 4 KiB, on some phones 16 KiB
    std::istringstream words(statm);
    int64_t all = 0, resident = 0;
    if (!(words >> all >> resident)) {
        if (!statm.empty()) LogError("Parsing error of /proc/self/statm: {}", statm);
        return std::nullopt;
    }
    // The file counts in pages: 2000 resident pages of 4096 bytes are 8,192,000 bytes.
    return resident * page;
}

std::optional<int64_t> MemoryInfo::FreeIn(const std::string& meminfo) {
    std::optional<int64_t> free, cached, available;
    std::istringstream lines(meminfo);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string name;
        int64_t kibibytes = 0;
        if (!(words >> name >> kibibytes)) continue;
        // The name keeps its colon, since words are split at spaces. Shifting by 10 turns KiB into
        // bytes.
        if (name == "MemFree:") free = kibibytes << 10;
        if (name == "Cached:") cached = kibibytes << 10;
        if (name == "MemAvailable:") available = kibibytes << 10;
    }
    if (available) return available;
    // Used if there is no MemAvailable line: free plus cached memory, or free memory alone;
    // nullopt without a MemFree line.
    return free && cached ? std::optional(*free + *cached) : free;
}

std::string MemoryInfo::GetFormattedStr(int64_t bytes) {
    // The limit itself belongs to the smaller unit: exactly 1 GiB gives "1024.00Mib". The decimals
    // are fixed text, so 1.9 GiB gives "1.00Gib".
    if (bytes > 1 << 30) return fmt::format("{}.00Gib", bytes >> 30);
    if (bytes > 1 << 20) return fmt::format("{}.00Mib", bytes >> 20);
    return fmt::format("{}Kib", bytes >> 10);
}

// Returns the largest unit that the value exceeds, as a power of two and a name.
static std::pair<int, std::string_view> UnitFor(int64_t bytes) {
    if (bytes > 1 << 30) return {30, "Gib"};
    if (bytes > 1 << 20) return {20, "Mib"};
    return {10, "Kib"};
}

std::string MemoryInfo::GetFormattedStr(int64_t bytes, std::string_view prefix) {
    const auto [shift, unit] = UnitFor(bytes);
    // Cuts to whole hundredths: 1,600,000 bytes * 100 >> 20 is 152, shown as "1.52Mib".
    return fmt::format("{}{:.2f}{}", prefix, static_cast<double>(bytes * 100 >> shift) / 100, unit);
}

std::optional<std::string> MemoryInfo::GetChangedFormattedStr(int64_t bytes, int64_t previous,
                                                              std::string_view prefix) {
    const int shift = UnitFor(bytes).first;
    // Compares hundredths in the new value's unit: 1,601,000 after 1,600,000 bytes is 152 both
    // times, so nothing is returned.
    if (bytes * 100 >> shift == previous * 100 >> shift) return {};
    return GetFormattedStr(bytes, prefix);
}

float MemoryInfo::Truncate(float value, int digits) {
    const float scale = std::pow(10.0f, static_cast<float>(digits));
    // Cuts towards zero: with one digit, 1.29 gives 1.2 and -1.29 gives -1.2.
    return std::trunc(value * scale) / scale;
}

}  // namespace pond
