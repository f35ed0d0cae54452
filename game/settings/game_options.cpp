/*
 * Holds the player's options in memory and stores them as one JSON text in the preferences.
 * Setters go through Set(), which changes the value, marks it as unsaved and applies the volumes
 * at once. SaveChanges() and CancelChanges() both depend on that mark: one writes the options, the
 * other reads the stored ones back and applies them, and without the mark they do nothing.
 */
#include "game/settings/game_options.h"

#include "engine/resources/sounds/players.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game {
namespace {

constexpr const char* preference = "game_options";
// The initial values are the defaults. Load() and ResetToDefault() get them by assigning {}, so a
// default is changed here and nowhere else.
struct Options {
    float musicVolume = 0.5f, soundVolume = 1, ambientsVolume = 0.5f;
    bool musicOn = true, soundsOn = true, vibration = true, leftHand = false;
};

class GameOptions final : public IGameOptions {
  public:
    GameOptions() {
        // Load() leaves the audio untouched, so Apply() has to follow it.
        Load();
        Apply();
    }

    float MusicVolume() const override { return options_.musicVolume; }
    void SetMusicVolume(float volume) override { Set(options_.musicVolume, volume); }
    float SoundVolume() const override { return options_.soundVolume; }
    void SetSoundVolume(float volume) override { Set(options_.soundVolume, volume); }
    float AmbientsVolume() const override { return options_.ambientsVolume; }
    void SetAmbientsVolume(float volume) override { Set(options_.ambientsVolume, volume); }
    bool MusicEnabled() const override { return options_.musicOn; }
    void SetMusicEnabled(bool isEnabled) override { Set(options_.musicOn, isEnabled); }
    bool SoundsEnabled() const override { return options_.soundsOn; }
    void SetSoundsEnabled(bool isEnabled) override { Set(options_.soundsOn, isEnabled); }
    bool VibrationEnabled() const override { return options_.vibration; }
    void SetVibrationEnabled(bool isEnabled) override { Set(options_.vibration, isEnabled); }
    bool LeftHand() const override { return options_.leftHand; }
    void SetLeftHand(bool isEnabled) override { Set(options_.leftHand, isEnabled); }

    void Apply() override {
        namespace Audio = Audio;
        // Switching a group off sends 0 but keeps the chosen volume. With musicVolume at 0.5,
        // turning music off sends 0, and turning it on again sends 0.5. Ambient sounds have a
        // volume of their own but share the switch of the sounds.
        Audio::SetVolume(audio::Group::Music, options_.musicOn ? options_.musicVolume : 0);
        Audio::SetVolume(audio::Group::Sounds, options_.soundsOn ? options_.soundVolume : 0);
        Audio::SetVolume(audio::Group::Ambients, options_.soundsOn ? options_.ambientsVolume : 0);
    }

    // Options that are missing in the stored text get their defaults.
    void Load() override {
        options_ = {};
        const std::string stored = app::TheApp().GetPreferences().GetText(preference);
        if (stored.empty()) return;
        try {
            FillFromJson(options_, stored);
        } catch (const std::exception& error) {
            LogException(error, preference);
            // Reading may have failed after some members were filled, so a half-read set is
            // dropped in favour of the defaults.
            options_ = {};
        }
    }

    void SaveChanges() override {
        // Tests and clears the mark in one step, so a second call without a new change writes
        // nothing.
        if (std::exchange(isChanged_, false)) app::TheApp().GetPreferences().SetText(preference, ToJson(options_));
    }
    void CancelChanges() override {
        if (!std::exchange(isChanged_, false)) return;
        // The unsaved volumes are already audible, so the stored ones must be applied again after
        // loading.
        Load();
        Apply();
    }
    void ResetToDefault() override {
        options_ = {};
        // Without the mark, SaveChanges() below would skip writing, and the old options would
        // return at the next start.
        isChanged_ = true;
        Apply();
        SaveChanges();
    }

  private:
    // T is deduced from both arguments, so the value must have exactly the option's type, float or
    // bool. The mark is set even if the value stays the same, and Apply() sends all three volumes
    // whichever option changed.
    template <class T>
    void Set(T& option, T value) {
        option = value;
        isChanged_ = true;
        Apply();
    }

    Options options_;
    bool isChanged_ = false;
};

}  // namespace

std::shared_ptr<IGameOptions> MakeGameOptions() { return std::make_shared<GameOptions>(); }

void DescribeGameOptions() {
    // These keys are in the players' stored texts. After renaming one, the old value would no
    // longer be found and the default would apply. A stored {"musicOn":false} gives music off,
    // with musicVol at 0.5 and the other options at their defaults.
    Class<Options> options("Game.GameOptions.OptionsInternal");
    options.jsonAll();
    options.field("musicVol", &Options::musicVolume).json("musicVol");
    options.field("soundVol", &Options::soundVolume).json("soundVol");
    options.field("ambientsVol", &Options::ambientsVolume).json("ambientsVol");
    options.field("musicOn", &Options::musicOn).json("musicOn");
    options.field("soundsOn", &Options::soundsOn).json("soundsOn");
    options.field("vibration", &Options::vibration).json("vibration");
    options.field("leftHand", &Options::leftHand).json("leftHand");

    Class<IGameOptions> c("Game.IGameOptions");
    // Writing a property calls the setter, so it takes effect at once and still needs
    // SaveChanges() to last.
    c.property("MusicVolume", &IGameOptions::MusicVolume, &IGameOptions::SetMusicVolume);
    c.property("SoundVolume", &IGameOptions::SoundVolume, &IGameOptions::SetSoundVolume);
    c.property("AmbientsVolume", &IGameOptions::AmbientsVolume, &IGameOptions::SetAmbientsVolume);
    c.property("MusicEnabled", &IGameOptions::MusicEnabled, &IGameOptions::SetMusicEnabled);
    c.property("SoundsEnabled", &IGameOptions::SoundsEnabled, &IGameOptions::SetSoundsEnabled);
    c.property("VibrationEnabled", &IGameOptions::VibrationEnabled, &IGameOptions::SetVibrationEnabled);
    c.property("LeftHand", &IGameOptions::LeftHand, &IGameOptions::SetLeftHand);
    c.method("Apply", &IGameOptions::Apply);
    c.method("Load", &IGameOptions::Load);
    c.method("SaveChanges", &IGameOptions::SaveChanges);
    c.method("CancelChanges", &IGameOptions::CancelChanges);
    c.method("ResetToDefault", &IGameOptions::ResetToDefault);
}

}  // namespace Game
