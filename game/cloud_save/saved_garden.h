// A garden that another phone has saved: whether it is better than this one, and how it takes its place. That happens at
// the next start, before anybody opens the database.
#pragma once
#include <optional>

#include "platform/base/task.h"

class Content;
class Json;
class Preferences;

namespace Game {

// How far a player is: what they have paid counts first, then their level.
struct Progress {
    int64_t ltv = 0;
    int level = 1;
};
// What a saved garden is to this phone's: another one, or the same as it was on an earlier or a later day.
enum class Kin { Another, Earlier, Later };
bool ReplacesGarden(Progress here, Progress saved, Kin kin);

// As the makers keep it.
struct SavedGarden {
    std::string version;  // of the program that saved it
    std::string hash, url;
    int level = 0;
    std::optional<int64_t> ltv;

    static std::vector<SavedGarden> AllIn(const Json& answer);  // the one to take comes first
};

// Before a copy of the garden is made to be saved. The garden itself counts them: so it knows its own earlier days again,
// whichever phone and account they come from.
void CountSave();

// A garden that was downloaded, in a file of its own.
struct DownloadedGarden {
    enum class State { Damaged, TooNew, Good } state = State::Damaged;  // TooNew: a newer program has written it
    Kin kin = Kin::Another;
    std::vector<std::string> purchases;

    // Makes it the player's of this phone.
    static DownloadedGarden Prepare(const std::filesystem::path& file, const std::string& playerId, Content& content);
};

// The one that waits for the next start. Only one can.
class GardenForNextStart {
  public:
    explicit GardenForNextStart(Preferences& preferences) : preferences_(preferences) {}

    void Choose(const std::string& hash);
    bool IsChosen() const;
    void Forget();  // the player keeps the one that they have
    // Puts it in the place of the player's. Nobody may have the database open. A damaged one, or one that a newer program
    // has written, leaves the old; there is one try. No other download stays.
    void PutInPlace(Content& content);
    // Once the database is open: if the garden is new, or was rescued, what this phone has saved before was another one.
    void NoticeNewGarden();

    // Whether this phone has saved or taken over that archive last: then it isn't another garden.
    bool IsFromHere(const std::string& hash) const;
    bool HasSaved() const;                      // or taken over: this garden
    void SetLastHash(const std::string& hash);  // empty: there is none any more

    static std::filesystem::path FileOf(const std::string& hash);

  private:
    Preferences& preferences_;
};

}  // namespace Game
