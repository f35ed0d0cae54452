/*
 * Fills the process's one Environment from a settings file and computes the time from it. Load
 * passes each top-level entry to the field, table or clock value that it sets, and what the file
 * doesn't name keeps its value. The clock has two modes: stepped, it reads start_ plus passed_;
 * otherwise it reads the system clock plus shift_. Advance moves the time in both modes, and the
 * conversions to and from local time rest on the C library's time zone.
 */
#include "platform/outside/environment.h"

#include <fmt/format.h>

#include <chrono>
#include <cstdlib>
#include <ctime>

#include "platform/files/files.h"
#include "platform/types/json.h"

namespace pond {

namespace {

DateTime MachineTime() {
    auto now = std::chrono::system_clock::now().time_since_epoch();
    // Ticks are 100 ns long: one second is 1,000,000,000 ns, which gives 10,000,000 ticks.
    return DateTime::FromUnix(0) + TimeSpan{std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100};
}

TimeSpan MachineSinceStart() {
    // Set by the first call, so the time counts from then. The steady clock ignores changes of the
    // device's clock.
    static const auto start = std::chrono::steady_clock::now();
    auto passed = std::chrono::steady_clock::now() - start;
    return {std::chrono::duration_cast<std::chrono::nanoseconds>(passed).count() / 100};
}

std::string TextOf(const Json& value) { return value.AsText() ? *value.AsText() : value.ToText(); }

// The result refers into `json`, which must outlive it.
const Json::Object& MembersOf(const Json& json) {
    if (const Json::Object* members = json.AsObject()) return *members;
    throw std::runtime_error("an object is expected instead of " + json.ToText());
}

void FillDevice(Device& device, const Json& facts) {
    auto texts = std::map<std::string, std::string*>{
        {"model", &device.model},       {"system", &device.system},   {"processor", &device.processor},
        {"graphics", &device.graphics}, {"id", &device.id},           {"installer", &device.installer},
        {"package", &device.package},   {"version", &device.version}, {"language", &device.language},
        {"network", &device.network}};
    auto numbers = std::map<std::string, int*>{{"build", &device.build},
                                               {"sdk", &device.sdk},
                                               {"memory", &device.memory},
                                               {"graphicsMemory", &device.graphicsMemory},
                                               {"dpi", &device.dpi},
                                               {"storeServices", &device.storeServices},
                                               {"playServices", &device.playServices}};
    for (auto& [name, value] : MembersOf(facts)) {
        if (auto text = texts.find(name); text != texts.end())
            *text->second = value.To<std::string>();
        else if (auto number = numbers.find(name); number != numbers.end())
            *number->second = value.To<int>();
        else if (name == "freeSpace")
            device.freeSpace = value.To<int64_t>();
        else if (name == "development")
            device.development = value.To<bool>();
        else
            throw std::runtime_error("unknown entry \"" + name + "\" in \"device\"");
    }
}

}  // namespace

Environment& TheEnvironment() {
    static Environment environment;
    return environment;
}

void Environment::Load(const std::filesystem::path& settings) {
    random.Seed(static_cast<uint64_t>(MachineTime().ticks));
    scriptSeeds = random;
    if (settings.empty()) return;
    std::map<std::string, std::map<std::string, std::string>*> maps{
        {"hosts", &hosts}, {"keys", &keys}, {"answers", &answers}, {"remote", &remote}};
    try {
        const auto text = files::Read(settings);
        if (!text) throw std::runtime_error("can't open the file");
        const Json json = Json::Parse(*text);
        for (const auto& [name, value] : MembersOf(json)) {
            if (name == "clock") {
                DateTime time;
                if (!DateTime::TryParse(value.To<std::string>(), time))
                    throw std::runtime_error("\"clock\" is not a valid time: " + value.ToText());
                // If the machine says 12:00 and the file 08:00, the shift is -4 hours, and a
                // minute later the unstepped clock reads 08:01. The stepped clock starts at 08:00
                // itself.
                shift_ = time - MachineTime();
                start_ = time;
            } else if (name == "zone") {
                setenv("TZ", value.To<std::string>().c_str(), 1);
                // Makes the C library take up the new TZ, which holds for the whole process.
                tzset();
            } else if (name == "seed") {
                random.Seed(value.To<uint64_t>());
                // One seed thus fixes both generators. XOR gives the same result whichever of the
                // two draws is evaluated first.
                scriptSeeds.Seed(random.Next() ^ random.Next());
            } else if (name == "device") {
                FillDevice(device, value);
                // FillDevice only stores the word; this checks it and updates hasNetwork_.
                SetNetwork(device.network);
            } else if (maps.contains(name)) {
                for (auto& [key, entry] : MembersOf(value))
                    (*maps[name])[key] = name == "answers" ? entry.ToText() : TextOf(entry);
            } else {
                throw std::runtime_error("unknown entry \"" + name + "\"");
            }
        }
    } catch (const std::exception& error) {
        // Entries applied before the failing one stay in force.
        throw std::runtime_error("Settings file " + settings.string() + ": " + error.what());
    }
}

void Environment::SetNetwork(const std::string& network) {
    if (network != "none" && network != "carrier" && network != "local")
        throw std::invalid_argument("unknown network \"" + network + "\": use none, carrier or local");
    hasNetwork_ = network != "none";
    device.network = network;
}

void Environment::StepClock(bool stepped) {
    if (stepped == stepped_) return;
    // Zero ticks mean that no start has been set yet. It is stored before stepped_, so that a
    // thread that sees the stepped clock also sees its start.
    if (stepped && start_.load().ticks == 0) start_ = MachineTime();
    stepped_ = stepped;
}

void Environment::Advance(TimeSpan time) {
    passed_ = passed_.load() + time;
    // The stepped UtcNow() already includes passed_, while the unstepped one only sees shift_.
    // After Advance() by 5 seconds, both UtcNow() and SinceStart() are 5 seconds further in either
    // mode.
    if (!stepped_) shift_ = shift_.load() + time;
}

DateTime Environment::UtcNow() const {
    return stepped_ ? start_.load() + passed_.load() : MachineTime() + shift_.load();
}
TimeSpan Environment::SinceStart() const { return stepped_ ? passed_.load() : MachineSinceStart() + passed_.load(); }

std::string Environment::Key(const std::string& service) const {
    const auto found = keys.find(service);
    return found == keys.end() ? std::string() : found->second;
}

std::string Environment::Url(const std::string& service, std::string_view path) const {
    const auto host = hosts.find(service);
    if (host == hosts.end() || host->second.empty()) return {};
    // The path is appended unchanged, so it must bring its own leading slash.
    return fmt::format("{}{}{}", host->second.contains("://") ? "" : "https://", host->second, path);
}

DateTime Environment::ToLocal(DateTime utc) const {
    std::time_t seconds = utc.UnixSeconds();
    std::tm local{};
    tzset();  // localtime_r may miss that the player has travelled to another time zone
    localtime_r(&seconds, &local);
    // Adding the offset to `utc`, rather than rebuilding the time from `local`, keeps fractions of
    // a second: at +3600 seconds, 12:00:00.5 becomes 13:00:00.5.
    return utc + TimeSpan{local.tm_gmtoff * TimeSpan::TicksPerSecond};
}

// Phones' std::mktime fails for a midnight that daylight saving skips, as in Cairo.
DateTime Environment::ToUtc(DateTime local) const {
    const auto asOn = [&](DateTime day) { return local - (ToLocal(day) - day); };
    // A day to either side is further than any zone's offset, so these use the offsets in force
    // before and after a nearby clock change.
    const DateTime before = asOn(local - TimeSpan::Days(1)), after = asOn(local + TimeSpan::Days(1));
    // Say the clocks go from 02:00 to 03:00, from UTC+1 to UTC+2. For the skipped 02:30, `before`
    // is 01:30 UTC, or 03:30 local, and `after` is 00:30 UTC, or 01:30 local. Neither matches, so
    // `before` wins, an hour later. For 04:00 that day only `after` matches. A time that occurs
    // twice in autumn gives its first occurrence.
    return ToLocal(before) != local && ToLocal(after) == local ? after : before;
}

}  // namespace pond
