/*
 * Renders sound effects with SoX from recipes in Lua and packs them, together with finished .ogg
 * files, into one bundle per group. ListSounds runs the recipes, Render builds a shell command for
 * each sound, and AddSounds merges and packs the results and returns their names as GROUP:NAME.
 */
#include "tools/content/sounds.h"

#include <fmt/format.h>

#include "platform/lua/state.h"

using namespace pond;

namespace {

struct Sound {
    std::string group, name;
    std::vector<std::string> parts;
    double level;    // peak level in decibels
    int reverb = 0;  // the size of the room, 0 to 100
};

using Table = std::shared_ptr<LuaTable>;

// Flattens nested lists in order and stops at the first gap: { "a", { "b", "c" }, "d" } gives a,
// b, c, d.
void TakeParts(const Table& list, int from, std::vector<std::string>& parts) {
    for (int i = from; !list->Get(i).IsNothing(); ++i) {
        Table inner;
        if (list->Get(i).TryTo(inner)) {
            TakeParts(inner, 1, parts);
        } else {
            parts.push_back(list->Get(i).To<std::string>());
        }
    }
}

std::vector<Sound> ListSounds(const Workshop& workshop) {
    std::vector<Sound> sounds;
    // Stays set between calls, so a group applies to the sounds after it until the next one.
    std::string group;
    LuaState lua("sounds");
    lua.SetVariadic("group", [&](std::span<const Value> arguments) {
        group = arguments[0].To<std::string>();
        return std::vector<Value>();
    });
    lua.SetVariadic("sound", [&](std::span<const Value> arguments) {
        auto table = arguments[0].To<Table>();
        Sound sound{.group = group, .name = table->Get(1).To<std::string>()};
        if (Value reverb = table->Get("reverb"); !reverb.IsNothing()) sound.reverb = reverb.To<int>();
        sound.level = table->Get("level").To<double>();
        TakeParts(table, 2, sound.parts);
        sounds.push_back(std::move(sound));
        return std::vector<Value>();
    });
    lua.SetModuleSearch([&](std::string_view name) {
        return std::optional(Workshop::Read(workshop.sources / fmt::format("{}.lua", name)));
    });
    try {
        lua.Run(Workshop::Read(workshop.sources / "sounds/recipes.lua"), "sounds/recipes.lua");
    } catch (const std::runtime_error& error) {
        throw workshop.ScriptMistake(error.what());
    }
    return sounds;
}

std::string Render(const Workshop& workshop, const Sound& sound) {
    // -R makes the result reproducible.
    std::string command = "sox -R -m";
    // A process of its own synthesises each part and pipes it to the outer sox, which mixes them.
    // Single quotes delimit a part, so it can't contain one.
    for (const std::string& part : sound.parts) command += fmt::format(" '|sox -R -n -r 44100 -c 1 -p {}'", part);
    // Mixing needs at least two inputs, so a lone part is joined by 0.01 seconds of silence.
    if (sound.parts.size() == 1) command += " '|sox -R -n -r 44100 -c 1 -p trim 0 0.01'";
    // In sh -c, $0 is the word after the command, so the command, which is also the recipe,
    // contains no output path.
    command += " -r 44100 -c 2 -C 4 -t ogg \"$0\"";
    // The reverb continues after the last part and has to fade out.
    if (sound.reverb) command += fmt::format(" pad 0 0.4 reverb {} reverse fade t 0.3 reverse", sound.reverb);
    // Comes last, so that reverb and fade can't change the peak level.
    command += fmt::format(" gain -n {}", sound.level);
    return workshop.Made("sounds 1\n" + command, [&] {
        try {
            return workshop.Run({"sh", "-c", command, "OUTPUT"}, ".ogg");
        } catch (const BuildError& error) {
            throw BuildError(fmt::format("sound '{}': {}", sound.name, error.what()));
        }
    });
}

}  // namespace

std::set<std::string> AddSounds(const Workshop& workshop, Packs& packs) {
    std::map<std::string, std::map<std::string, std::string>> groups;
    std::vector<Sound> sounds = ListSounds(workshop);
    std::vector<std::string> rendered(sounds.size());
    ForAll(sounds.size(), [&](size_t i) { rendered[i] = Render(workshop, sounds[i]); });
    for (size_t i = 0; i < sounds.size(); ++i) groups[sounds[i].group][sounds[i].name] = std::move(rendered[i]);
    for (auto& file : std::filesystem::recursive_directory_iterator(workshop.sources / "sounds")) {
        if (file.path().extension() != ".ogg") continue;
        // Replaces a rendered sound of the same group and name. The folder is the group:
        // sounds/ui/click.ogg becomes click in ui.
        groups[file.path().parent_path().filename()][file.path().stem()] = Workshop::Read(file.path());
    }

    std::set<std::string> names;
    for (auto& [group, files] : groups) {
        std::string path = "Assets/GameData/audio/" + group + "/", bundle = "audio_" + group, list;
        for (auto& [name, bytes] : files) {
            packs.AddAsset(bundle, path + name + ".ogg", std::move(bytes));
            list += name + "\n";
            names.insert(group + ":" + name);
        }
        packs.AddAsset(bundle, path + "audiolist.txt", list);
        packs.AddKeyPath("Audio", group, path);
    }
    return names;
}
