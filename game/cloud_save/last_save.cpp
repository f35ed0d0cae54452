#include "game/cloud_save/last_save.h"

#include <limits>

#include "engine/database/data_requester.h"
#include "platform/base/texts.h"
#include "platform/preferences/preferences.h"

namespace Game {
namespace {

constexpr const char* savedKey = "__cloud_helper_save_hash__";
constexpr const char* sentKey = "__cloud_helper_sent_hash__";
constexpr const char* savesKey = "__cloud_helper_saves__";

// Returns a number that grows with each save and each device of the current garden: 1 for a new one. 0 on failure.
int Age() {
    const auto age = DeduzUrazod::DataRequesterLocal::Connection().Read<int>("SELECT SUM(saves+1) FROM homes");
    return age ? age->value_or(0) : 0;
}

}  // namespace

// Remembers ten uploads: if several fail, any of them may have been the last to arrive.
void LastSave::SetSent(const std::string& hash) {
    preferences_.SetText(sentKey, (hash + " " + preferences_.GetText(sentKey)).substr(0, 330));
}

void LastSave::SetSaved(const std::string& hash) {
    preferences_.SetText(savedKey, hash);
    preferences_.SetInt(savesKey, Age());
    preferences_.Delete(sentKey);
}

void LastSave::SetRemoved() {
    for (const char* key : {savedKey, sentKey, savesKey}) preferences_.Delete(key);
}

void LastSave::SetLoaded(const std::string& hash) {
    SetRemoved();
    preferences_.SetText(savedKey, hash);
}

void LastSave::AcceptEarlier() { preferences_.SetInt(savesKey, 0); }

bool LastSave::IsLoaded() const { return preferences_.Has(savedKey) && !preferences_.Has(savesKey); }

bool LastSave::Is(const std::string& hash) const {
    const std::string hashes = preferences_.GetText(savedKey) + " " + preferences_.GetText(sentKey);
    return !hash.empty() && !std::ranges::search(hashes, hash, {}, LowerCase, LowerCase).empty();
}

// A garden that was sent or loaded has an age of at least 2, even if the response was lost.
bool LastSave::HasLostGarden() const {
    return (preferences_.Has(savedKey) || preferences_.Has(sentKey)) && Age() < preferences_.GetInt(savesKey, 2);
}

void LastSave::RememberLoss() {
    if (HasLostGarden()) preferences_.SetInt(savesKey, std::numeric_limits<int>::max());
}

bool LastSave::IsOfCurrentGarden(const std::string& hash) const { return Is(hash) && !HasLostGarden(); }

bool LastSave::MayBeWorthMore(const std::vector<SavedGarden>& saved) const {
    const auto isLast = [this](const SavedGarden& garden) { return Is(garden.hash); };
    return HasLostGarden() || std::ranges::none_of(saved, isLast);
}

void LastSave::PutLostFirst(std::vector<SavedGarden>& saved) const {
    if (HasLostGarden())
        std::ranges::stable_partition(saved, [this](const SavedGarden& garden) { return Is(garden.hash); });
}

}  // namespace Game
