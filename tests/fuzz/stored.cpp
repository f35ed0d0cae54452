// Data stored by the game. It may come from another version or another device, or may have been edited.
#include "engine/core/tavro_random.h"
#include "engine/scripting/params_text.h"
#include "engine/texts/locale_format.h"
#include "engine/time/session_manager.h"
#include "game/hud/windows_helper.h"
#include "game/orders/auto_tasks.h"
#include "game/rewards/loot_box.h"
#include "game/settings/remote_models.h"
#include "platform/base/frame.h"
#include "platform/content/installed.h"
#include "platform/content/layouts.h"
#include "platform/files/files.h"
#include "platform/lua/state.h"
#include "tests/fuzz/fuzz.h"
#include "tests/fuzz/played_game.h"

using namespace Game;

namespace {

// The results are dropped. These calls only walk through everything that a reader has accepted,
// and the overloads below do the same for other types.
void Use(const Reward& reward) {
    reward.GetSortedItems();
    reward.GetFormattedString();
    reward.GetJsonForAnalytics();
    reward.ToString();
}
void Use(LootBox& box) {
    // Dereferences the reward of each item, so an accepted box must not hold an item without one.
    for (const auto& item : box.ShuffledItems()) Use(*item->Reward);
    box.GetJsonForAnalytics();
    box.ToString();
}
void Use(const MergeGames::BaseTask& order) {
    // Levels start at 1. The order itself may lack a reward, which is why that is checked next.
    for (const auto& item : order.Items) Insist(item->Level > 0);
    if (order.Reward()) Use(*order.Reward());
    order.ToString();
}
void Use(TavroRandom& random) {
    // Draws enough numbers to work with whatever state was stored.
    for (int i = 0; i < 60; ++i) random.Range(0, 10);
}

// Reads a value, uses it, and checks that writing is stable: what was written must be read and
// written again as the same text. The input isn't compared, since it may contain spaces or unknown
// fields that are lost on the first reading.
template <class T>
void Read(const std::string& text) {
    T value;
    FillFromJson(value, text);
    // An overload of Use for a type in another namespace must be declared above this template.
    // Otherwise the condition is false and the value is silently not used.
    if constexpr (requires { Use(value); }) Use(value);
    const std::string written = ToJson(value);
    T again;
    FillFromJson(again, written);
    Insist(ToJson(again) == written);
}

// The position in this table is part of the input format: byte 13 selects 13 % 10 = 3,
// EveryDayTask. Reordering it gives stored findings another type.
constexpr void (*readers[])(const std::string& text) = {Read<Reward>,
                                                        Read<SingleReward>,
                                                        Read<LootBox>,
                                                        Read<MergeGames::EveryDayTask>,
                                                        Read<MergeGames::EndlessTask>,
                                                        Read<TavroRandom>,
                                                        Read<WinPlayerLevelUpModel>,
                                                        Read<AppUpdateRemoteConfig>,
                                                        Read<EnergyRemoteConfig>,
                                                        Read<RewardedAdsRemoteConfig>};

}  // namespace

// The first byte selects the type, the others are its JSON.
static const FuzzTarget storedTarget("stored", [](std::string_view bytes) {
    // Creates the game on the first input, because rewards and orders are read with its services
    // and content in place.
    TheGame();
    if (bytes.empty()) return;
    try {
        readers[static_cast<uint8_t>(bytes[0]) % std::size(readers)](std::string(bytes.substr(1)));
    } catch (const std::exception&) {
    }
});

// Lines such as "gold=50", as in links and rewards.
static const FuzzTarget rewardTarget("reward", [](std::string_view bytes) {
    TheGame();
    std::map<std::string, std::string> entries;
    while (!bytes.empty()) {
        const std::string_view entry = bytes.substr(0, bytes.find('\n'));
        // Skips the line break too; the minimum covers a last line without one.
        bytes.remove_prefix(std::min(bytes.size(), entry.size() + 1));
        const size_t end = std::min(entry.find('='), entry.size());
        // "gold=50" gives the name gold and the value 50, and "a=b=c" gives a and "b=c". Without
        // "=" the value is empty. A repeated name keeps its last value.
        entries[std::string(entry.substr(0, end))] = entry.substr(std::min(end + 1, entry.size()));
    }
    Use(Reward(entries, "link"));
});

// Rewards in the format of the tournament service. Whatever is accepted as plain values must also be a valid Lua table.
static const FuzzTarget literalsTarget("literals", [](std::string_view bytes) {
    TheGame();
    try {
        Use(Reward::FromTableText(bytes, "gift"));
    } catch (const std::invalid_argument&) {
        // Rejected text never reaches Lua, so the check below applies only to what the reader
        // accepted.
        return;
    }
    // The line break keeps a Lua comment at the end of the input from swallowing the closing
    // brace. An exception from here isn't caught and so counts as a finding.
    LuaState("literals").Run("return {" + std::string(bytes) + "\n}", "gift");
});

static const FuzzTarget argumentsTarget("arguments", [](std::string_view bytes) {
    using namespace DeduzUrazod::ParamsSerializer;
    // Both directions may refuse. Once arguments have been written, though, that text must be
    // readable and must give the same text again.
    const auto arguments = Deserialize(bytes);
    if (!arguments) return;
    const auto text = Serialize(*arguments);
    if (text) Insist(Serialize(*Deserialize(*text)) == text);
});

static const FuzzTarget layoutTarget("layout", [](std::string_view bytes) {
    try {
        // Rejection by exception is fine, but an accepted layout must not contain a nameless
        // entry.
        for (const auto& [name, position] : ReadLayout(bytes, 2, "x")) Insist(!name.empty());
    } catch (const std::exception&) {
    }
});
static const FuzzTarget localeTarget("locale", [](std::string_view bytes) { (void)ReadLocale(bytes); });

// Small files in the player's folder: the preferences, and the version and manifest of an installed update.
static const FuzzTarget filesTarget("files", [](std::string_view bytes) {
    TheGame();
    // Shared by all runs, which overwrite the same few files.
    static const TemporaryFolder folder;
    const auto write = [](const char* name, std::string_view text) { (void)files::Write(folder.path / name, text); };
    const auto file = folder.path / "preferences.json";
    write("preferences.json", bytes);
    {
        // Lives in its own block so that it is gone before the file is read again below.
        Preferences preferences(file);
        MakeSessionManager(300, preferences)->Pause();
        preferences.SetText("last", "1");
    }
    // Even after a damaged file, a value that was set must be stored and found by a new instance.
    Insist(Preferences(file).GetText("last") == "1");
    // The same input is used twice: whole as the preferences, then split, with the first line as
    // the version and the rest as the manifest.
    const size_t end = std::min(bytes.find('\n'), bytes.size());
    write("resources.ver", bytes.substr(0, end));
    write("__info.json", bytes.substr(std::min(end + 1, bytes.size())));
    (void)installed::ReadManifest(folder.path, "1.2.3");
    FreeDestroyed();  // usually done at the end of each frame
});
