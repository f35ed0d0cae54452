// A garden that another device has saved: determines whether it is better than the current one, and replaces that at
// the next start, before the database is opened.
#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "platform/base/task.h"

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
    bool IsWithin(Progress other) const { return ltv <= other.ltv && level <= other.level; }
};
// How a saved garden relates to this device's garden: a different one, or an earlier or later state of the same one.
enum class Kin { Another, Earlier, Later };
bool ReplacesGarden(Progress local, Progress saved, Kin kin);

// A saved garden as the backend lists it.
struct SavedGarden {
    std::string version;  // of the game that saved it
    std::string hash, url;
    int level = 0;
    std::optional<int64_t> ltv;
    int64_t time = 0;  // of the save

    static std::vector<SavedGarden> AllIn(const Json& response);  // in the backend's order
};

// Call before copying the garden for an upload. The garden itself contains the number of its saves, by which it
// recognises its earlier states from any device and account.
void CountSave();

// What to do with a downloaded garden.
enum class Verdict {
    Replace,   // it replaces this device's garden at the next start
    Keep,      // this device keeps its own
    KeepBoth,  // this device keeps its own, whose next upload may replace the downloaded one: support gets a copy first
    Damaged,   // the same, and the player is notified
};

// A downloaded garden, in a file of its own.
struct DownloadedGarden {
    bool isDamaged = true;
    Kin kin = Kin::Another;
    bool isOwn = false;  // saved by this device
    std::vector<std::string> purchases;

    // Updates the garden's tables, and assigns it to the player of this device.
    static DownloadedGarden Prepare(const std::filesystem::path& file, const std::string& playerId, Content& content);

    // `local` is the progress in this device's garden, `saved` the progress in the downloaded one. If `mustBeOwn`, only
    // a garden that this device has saved can replace the current one.
    Verdict Judge(Progress local, Progress saved, bool mustBeOwn) const;
};

// The garden that the next start loads. There can only be one.
class GardenForNextStart {
  public:
    explicit GardenForNextStart(Preferences& preferences) : preferences_(preferences) {}

    void Choose(const std::string& hash);
    bool IsChosen() const;
    // Replaces the player's garden with the chosen one. The database must not be open. Keeps the current garden if the
    // other one is damaged; there is only one attempt.
    void Install();

    static std::filesystem::path FileOf(const std::string& hash);

  private:
    Preferences& preferences_;
};

}  // namespace Game
