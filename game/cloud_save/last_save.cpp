#include "game/cloud_save/last_save.h"

#include "engine/database/data_requester.h"
#include "platform/base/texts.h"
#include "platform/preferences/preferences.h"

namespace Game {
namespace {

constexpr const char* savedKey = "__cloud_helper_save_hash__";
constexpr const char* sentKey = "__cloud_helper_sent_hash__";
constexpr const char* savesKey = "__cloud_helper_saves__";
constexpr const char* logInKey = "__cloud_helper_log_in__";

// Returns a number that grows with each save and each device of the current garden: 1 for a new one. 0 on failure.
int Age() {
    const auto age = DeduzUrazod::DataRequesterLocal::Connection().Read<int>("SELECT SUM(saves+1) FROM homes");
    return age ? age->value_or(0) : 0;
}

}  // namespace

void LastSave::SetSent(const std::string& hash) { preferences_.SetText(sentKey, hash); }

void LastSave::SetSaved(const std::string& hash) {
    preferences_.SetInt(savesKey, Age());
    preferences_.Delete(sentKey);
    hash.empty() ? preferences_.Delete(savedKey) : preferences_.SetText(savedKey, hash);
}

void LastSave::SetLoaded(const std::string& hash) {
    preferences_.SetText(savedKey, hash);
    for (const char* key : {sentKey, savesKey}) preferences_.Delete(key);
}

void LastSave::AcceptEarlier() { preferences_.Delete(savesKey); }

void LastSave::SetLoggingIn(bool isLoggingIn) {
    isLoggingIn ? preferences_.SetInt(logInKey, 1) : preferences_.Delete(logInKey);
}
bool LastSave::IsLoggingIn() const { return preferences_.Has(logInKey); }

bool LastSave::Is(const std::string& hash) const {
    const auto isStored = [&](const char* key) { return EqualIgnoringCase(hash, preferences_.GetText(key)); };
    return !hash.empty() && (isStored(savedKey) || isStored(sentKey));
}

// A garden that is younger than at its last save is a new one, was rescued, or comes from an incomplete backup.
bool LastSave::HasLostGarden() const { return Age() < preferences_.GetInt(savesKey, 2); }

bool LastSave::IsFromHere(const std::string& hash) const { return Is(hash) && !HasLostGarden(); }

bool LastSave::IsKept() const { return preferences_.Has(savedKey) && !HasLostGarden(); }

// A garden that was only loaded here replaces nothing that is needed: this device's previous one was given up.
bool LastSave::MayBeReplaced(const std::vector<SavedGarden>& saved) const {
    const auto isLast = [this](const SavedGarden& garden) { return Is(garden.hash); };
    return IsKept() && (!preferences_.Has(savesKey) || std::ranges::any_of(saved, isLast));
}

void LastSave::PutLostFirst(std::vector<SavedGarden>& saved) const {
    if (HasLostGarden())
        std::ranges::stable_partition(saved, [this](const SavedGarden& garden) { return Is(garden.hash); });
}

}  // namespace Game
