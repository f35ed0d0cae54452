// Everything that the game can't decide itself: the time, random numbers, the device, the answers of outside services.
// It comes from the system, or from a settings file in tests. No other code may query the system for these.
#pragma once
#include <atomic>
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

#include "platform/base/random.h"
#include "platform/base/time.h"

namespace pond {

// An Android phone, whatever the game runs on. With a window, phone::ReadDevice() replaces what the system reports.
struct Device {
    std::string model = "Pondra desktop";
    std::string system = "Android OS 14 / API-34 (desktop)";
    std::string processor = "unknown";
    std::string graphics = "unknown";
    std::string id;  // generated once and stored in the player's folder
    std::string installer = "com.android.vending";
    std::string package = "com.pondra.game";
    std::string version = "0.1.0";
    std::string language = "English";
    std::string network = "local";  // "none", "carrier" or "local"; set by Environment::SetNetwork
    int build = 1;
    int sdk = 34;               // Android API level
    int memory = 4096;          // MB
    int graphicsMemory = 1024;  // MB, 0 if unknown
    int dpi = 160;              // dots per inch, 0 if unknown
    int storeServices = 0;      // 0 if available
    int playServices = 0;       // 0 if available
    int64_t freeSpace = -1;     // bytes; -1 for the real free space
    bool development = false;
};

class Environment {
  public:
    // Reads the settings file; with an empty path, everything comes from the system. Throws std::runtime_error with a
    // readable message if the file can't be read or has an unknown entry.
    void Load(const std::filesystem::path& settings);

    // A stepped clock only moves by Advance(), so that tests run as fast as the machine allows.
    void StepClock(bool stepped);
    void Advance(TimeSpan time);
    DateTime UtcNow() const;
    TimeSpan SinceStart() const;  // monotonic, even if the player changes the device's clock

    // Convert by the rules of the device's time zone, including daylight saving.
    DateTime ToLocal(DateTime utc) const;
    DateTime ToUtc(DateTime local) const;  // a time that daylight saving skips becomes an hour later
    DateTime Now() const { return ToLocal(UtcNow()); }

    // Returns the URL of `path` on the host of an outside service; empty if the settings have no host for it.
    std::string Url(const std::string& service, std::string_view path) const;
    // Returns this build's key for an outside service; empty if the settings have none.
    std::string Key(const std::string& service) const;

    // Without a network all requests fail, including those in progress.
    void SetNetwork(const std::string& network);     // throws std::invalid_argument for any other value
    bool HasNetwork() const { return hasNetwork_; }  // callable from any thread

    bool isWatched = false;  // the window is visible, so simulated services may show dialogs
    Device device;
    Random random;
    Random scriptSeeds;  // seeds one generator per script: a new script doesn't disturb the game's random numbers
    // By service name. A host looks like "time.example.com"; a local one can be "http://127.0.0.1:8080".
    std::map<std::string, std::string> hosts;
    std::map<std::string, std::string> keys;     // with which this build authenticates itself
    std::map<std::string, std::string> answers;  // for dialogs and simulated services, as JSON text
    std::map<std::string, std::string> remote;   // values of the remote configuration, as text

  private:
    std::atomic<bool> hasNetwork_ = true;
    // Atomic, since any thread may read the clock. `shift_` moves the device's clock if it isn't stepped.
    std::atomic<bool> stepped_ = false;
    std::atomic<DateTime> start_{};  // where the stepped clock starts
    std::atomic<TimeSpan> passed_{};
    std::atomic<TimeSpan> shift_{};
};

// The one instance in the process.
Environment& TheEnvironment();

// The current time in whole seconds since 1970, as it is stored.
inline int64_t UnixNow() { return TheEnvironment().UtcNow().UnixSeconds(); }

}  // namespace pond
