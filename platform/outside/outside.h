// All that the program can't decide itself: what time it is, chance, the device, other people's answers.
// In play the machine gives it, in tests a settings file. Nobody asks the system past this page.
#pragma once
#include <filesystem>
#include <map>
#include <string>

#include "platform/base/event.h"
#include "platform/base/random.h"
#include "platform/base/time.h"

// The device as the game sees it: whatever it runs on, an Android phone.
struct Device {
    std::string model = "Pondra desktop";
    std::string system = "Android OS 14 / API-34 (desktop)";
    std::string processor = "unknown";
    std::string graphics = "unknown";
    std::string id;  // made once and kept in the player's folder
    std::string installer = "com.android.vending";
    std::string package = "com.pondra.game";
    std::string version = "0.1.0";
    std::string language = "English";
    std::string network = "local";  // "none", "carrier" or "local". Changed by Outside::SetNetwork
    int build = 1;
    int sdk = 34;               // the system's interface level
    int memory = 4096;          // MB
    int graphicsMemory = 1024;  // MB
    int dpi = 160;              // dots per inch, 0 when unknown
    int storeServices = 0;      // 0: present
    int playServices = 1;       // 0: present
    int64_t freeSpace = -1;     // bytes; -1: as much as the disk has
    bool development = false;
};

class Outside {
  public:
    // Reads the settings file; an empty path gives the machine's own answers. Throws std::runtime_error with a sentence
    // for people when it can't be read or names something unknown.
    void Load(const std::filesystem::path& settings);

    // A stepped clock stands still until it is moved; seconds pass as fast as the machine can go.
    void StepClock(bool stepped);
    void Advance(TimeSpan time);
    DateTime UtcNow() const;
    TimeSpan SinceStart() const;  // never goes back, not even when the player sets the device's clock

    // By the rules of the device's time zone, daylight saving included.
    DateTime ToLocal(DateTime utc) const;
    DateTime ToUtc(DateTime local) const;  // a time that the clocks skip is taken an hour later
    DateTime Now() const { return ToLocal(UtcNow()); }

    // The address of something on the host of an outside service; empty when the settings name no host for it.
    std::string Url(const std::string& service, std::string_view path) const;
    // With which this build shows a service that it may ask it; empty when the settings name none.
    std::string Key(const std::string& service) const;

    // Requests obey it: without a network they fail, running ones too.
    void SetNetwork(const std::string& network);     // throws std::invalid_argument for an unknown word
    bool HasNetwork() const { return hasNetwork_; }  // from any thread
    Event<> OnNetwork;                               // it has changed

    bool isWatched = false;  // somebody looks at the window, so stand-ins may ask something
    Device device;
    Random random;
    Random scriptSeeds;  // each script has chance of its own, so that one more changes nothing in the game
    // Of outside services, by their names: "time.example.com". One on this machine may say "http://127.0.0.1:8080".
    std::map<std::string, std::string> hosts;
    std::map<std::string, std::string> keys;     // with which this build shows services that it may ask them
    std::map<std::string, std::string> answers;  // of dialogs and stand-ins, as JSON text
    std::map<std::string, std::string> remote;   // of the remote configuration, as text

  private:
    std::atomic<bool> hasNetwork_ = true;
    // Any thread may ask what time it is.
    std::atomic<bool> stepped_ = false;
    std::atomic<DateTime> start_{};  // of the stepped clock, or how far the settings move the machine's
    std::atomic<TimeSpan> passed_{};
    std::atomic<TimeSpan> shift_{};
};

// There is one, for the whole process.
Outside& TheOutside();

// Now, in whole seconds since 1970: for what is stored.
inline int64_t UnixNow() { return TheOutside().UtcNow().UnixSeconds(); }
