// What this device has saved or loaded last. Other devices may have saved the same garden or other ones since.
#pragma once
#include "game/cloud_save/saved_garden.h"

namespace Game {

class LastSave {
  public:
    explicit LastSave(Preferences& preferences) : preferences_(preferences) {}

    void SetSent(const std::string& hash);   // call before an upload, since its response may be lost
    void SetSaved(const std::string& hash);  // call after it; empty: the saved gardens were removed
    void SetLoaded(const std::string& hash);
    void AcceptEarlier();  // call before installing an earlier garden
    // Call with true after a log-in, and with false once the better garden has been chosen. If that is cut short, the
    // next start does it.
    void SetLoggingIn(bool isLoggingIn);
    bool IsLoggingIn() const;

    // Returns whether that archive contains an earlier state of the current garden.
    bool IsFromHere(const std::string& hash) const;
    bool IsKept() const;  // false if this device has neither saved nor loaded its garden
    // Returns whether an upload may replace what this device has saved before. Not if that is another garden or a later
    // state of this one: the device may have lost its database, or was restored from a backup.
    bool MayBeReplaced(const std::vector<SavedGarden>& saved) const;
    // If this device has lost its garden, moves the last save of it to the front, before the gardens of other devices.
    void PutLostFirst(std::vector<SavedGarden>& saved) const;

  private:
    bool Is(const std::string& hash) const;
    bool HasLostGarden() const;

    Preferences& preferences_;
};

}  // namespace Game
