// The player's options: sound, music, vibration. Changes take effect at once, and are stored by SaveChanges().
#pragma once
#include <memory>

namespace Game {

class IGameOptions {
  public:
    virtual ~IGameOptions() = default;
    // Volumes range from 0 to 1.
    virtual float MusicVolume() const = 0;
    virtual void SetMusicVolume(float volume) = 0;
    virtual float SoundVolume() const = 0;
    virtual void SetSoundVolume(float volume) = 0;
    virtual float AmbientsVolume() const = 0;
    virtual void SetAmbientsVolume(float volume) = 0;

    virtual bool MusicEnabled() const = 0;
    virtual void SetMusicEnabled(bool isEnabled) = 0;
    virtual bool SoundsEnabled() const = 0;  // including ambient sounds
    virtual void SetSoundsEnabled(bool isEnabled) = 0;
    virtual bool VibrationEnabled() const = 0;
    virtual void SetVibrationEnabled(bool isEnabled) = 0;
    virtual bool LeftHand() const = 0;
    virtual void SetLeftHand(bool isEnabled) = 0;

    virtual void Apply() = 0;  // sets the volumes of the sound groups
    virtual void Load() = 0;   // reads the stored options without applying them
    virtual void SaveChanges() = 0;
    virtual void CancelChanges() = 0;
    virtual void ResetToDefault() = 0;
};

// Reads the options from the player's preferences and applies them.
std::shared_ptr<IGameOptions> MakeGameOptions();
void DescribeGameOptions();

}  // namespace Game
