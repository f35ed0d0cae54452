// What this device has saved or loaded last. Other devices may have saved the same garden or other ones since.
#pragma once
#include <string>
#include <vector>

#include "game/cloud_save/saved_garden.h"
#include "platform/types/json.h"

namespace Game {

class LastSave {
  public:
    explicit LastSave(Preferences& preferences) : preferences_(preferences) {}

    void SetSent(const std::string& hash);   // call before an upload, since its response may be lost
    void SetSaved(const std::string& hash);  // call after it
    void SetRemoved();                       // call after the saved gardens were removed
    void SetLoaded(const std::string& hash);
    void AcceptEarlier();  // call before installing an earlier garden

    bool IsLoaded() const;  // true until the loaded garden is saved by this device
    // Returns whether that archive contains an earlier state of the current garden.
    bool IsOfCurrentGarden(const std::string& hash) const;
    // Returns whether the current garden is younger than the last save: it is a new one, or comes from a backup.
    bool HasLostGarden() const;
    // Call at each start. Otherwise purchases and failed uploads, which count as saves, could make a new garden seem as
    // old as the lost one.
    void RememberLoss();
    // Returns whether an upload might replace a save of this device that is worth more than the current garden. That is
    // so if the device has lost its database, or if the backend doesn't list the last save: after a restored backup, the
    // device doesn't know that one.
    bool MayBeWorthMore(const std::vector<SavedGarden>& saved) const;
    // If this device has lost its garden, moves the last save of it to the front, before the gardens of other devices.
    void PutLostFirst(std::vector<SavedGarden>& saved) const;

  private:
    bool Is(const std::string& hash) const;

    Preferences& preferences_;
};

}  // namespace Game
