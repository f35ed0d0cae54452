// A garden that was saved in the cloud: determines whether it is better than the current one, and replaces that at the
// next start, before the database is opened.
#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

#include "platform/base/namespace.h"

namespace pond {
class Content;
class Json;
class Preferences;
}  // namespace pond

namespace Game {

// A player's progress. What they have paid counts first, then their level.
struct Progress {
    int64_t ltv = 0;
    int level = 1;
    bool operator==(const Progress&) const = default;
};
// `isEarlier`: the saved garden is an earlier state of the local one.
bool ReplacesGarden(Progress local, Progress saved, bool isEarlier);

// A saved garden as the backend lists it.
struct SavedGarden {
    std::string version;  // of the game that saved it
    std::string hash, url;
    int level = 0;
    std::optional<int64_t> ltv;

    static std::optional<SavedGarden> FirstIn(const Json& response);  // the only one that counts
};

struct AdoptedGarden {
    int64_t ltv = 0;     // the price of everything that was bought in it
    bool isOwn = false;  // it was saved by this device
};
// Assigns a downloaded garden to the player of this device. Returns nullopt if no start could open it.
std::optional<AdoptedGarden> AdoptGarden(const std::filesystem::path& file, const std::string& playerId,
                                         Content& content);

// A preference: the hash of the archive that this device has saved or loaded last. Missing if that isn't an earlier state
// of the current garden.
inline constexpr const char* lastSaveKey = "__cloud_helper_save_hash__";

// The garden that the next start loads. There can only be one.
class GardenForNextStart {
  public:
    explicit GardenForNextStart(Preferences& preferences) : preferences_(preferences) {}

    void Choose(const std::string& hash);
    bool IsChosen() const;
    // Replaces the player's garden with the chosen one. The database must not be open. Keeps the current garden if that
    // fails; there is only one attempt.
    void Install();

    static std::filesystem::path FileOf(const std::string& hash);

  private:
    Preferences& preferences_;
};

}  // namespace Game
