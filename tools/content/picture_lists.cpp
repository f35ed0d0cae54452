/*
 * Turns the Lua lists into picture groups. ListPictures reads all sources and compares their
 * digest with the start of the kept file; if they match, it decodes that file and no Lua runs.
 * Otherwise RunLists executes the drawing scripts and then the lists in one interpreter, whose
 * functions group and picture fill the groups, and ReadPositions adds places on the screen.
 * WriteGroups and ReadGroups share the format of the kept file and have to change together.
 */
#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "platform/files/files.h"
#include "platform/lua/state.h"
#include "tools/content/assets.h"
#include "tools/content/pictures.h"

using namespace pond;

// The form in the cache. A field left out here would have its value on the first run and its
// default when read back.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Sides, left, top, right, bottom)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Picture, name, width, height, margin, corners, tile, scale, middle, svg)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(PictureGroup, name, single, quality, pictures)

namespace {

// Increase when changes in this file affect the result.
constexpr std::string_view recipeVersion = "lists 3\n";

// Drawing functions, which run before the lists. Each file uses those before it.
constexpr const char* drawingScripts[] = {"pictures/draw.lua", "pictures/forms.lua", "pictures/forms_plants.lua"};

using Table = std::shared_ptr<LuaTable>;

double Number(const Table& table, std::string_view key, double fallback) {
    Value value = table->Get(key);
    return value.IsNothing() ? fallback : value.To<double>();
}

// Reads one number for all sides, or a list of left, top, right and bottom.
Sides ReadSides(const Table& table, std::string_view key) {
    Value value = table->Get(key);
    if (value.IsNothing()) return {};
    Table list;
    // A single number such as margin = 8 applies to all sides; {4, 2, 4, 10} means left 4, top 2,
    // right 4, bottom 10.
    if (!value.TryTo(list)) {
        auto all = value.To<float>();
        return {all, all, all, all};
    }
    auto at = [&](int i) { return list->Get(i).To<float>(); };
    return {at(1), at(2), at(3), at(4)};
}

Picture ReadPicture(const Table& table) {
    Picture picture;
    picture.name = table->Get(1).To<std::string>();
    picture.width = float(Number(table, "w", 0));
    picture.height = float(Number(table, "h", 0));
    picture.margin = ReadSides(table, "margin");
    picture.corners = ReadSides(table, "corners");
    picture.tile = !table->Get("tile").IsNothing();
    picture.scale = float(Number(table, "scale", PixelsPerUnit));
    picture.svg = table->Get("svg").To<std::string>();
    return picture;
}

// All files that the lists may read, by path below content/.
using Sources = std::map<std::string, std::string, std::less<>>;

// Scripts and modules get their text from this map and not from the disk, so that the digest in
// ListPictures covers it. The ordering by path also fixes the order in which the lists run.
Sources ReadSources(const Workshop& workshop) {
    std::vector<std::filesystem::path> files = FilesBelow(workshop.sources / "pictures");
    std::ranges::move(FilesBelow(workshop.sources / "templates/parts/places"), std::back_inserter(files));
    files.push_back(workshop.sources / "templates/frames.lua");
    Sources sources;
    for (const auto& file : files) {
        sources[file.lexically_relative(workshop.sources).generic_string()] = Workshop::Read(file);
    }
    return sources;
}

// Reads the positions of a group's pictures from templates/parts/places/GROUP.lua: { "mill", 66, 180, 610, 628 } or
// mill = { 66, 180, 610, 628 }, relative to the upper left corner of the canvas area that every screen shows.
void ReadPositions(LuaState& lua, const Sources& sources, PictureGroup& group) {
    constexpr float canvasWidth = 768, canvasHeight = 1536;
    const std::string file = fmt::format("templates/parts/places/{}.lua", group.name);
    const auto source = sources.find(file);
    if (source == sources.end()) return;
    for (const auto& [key, value] : lua.Run(source->second, file).at(0).To<Table>()->GetData()) {
        Table position;
        std::string name;
        if (!value.TryTo(position)) continue;
        // The numbers start at 2 if the entry begins with the name, or at 1 if the name is its
        // key.
        const int first = position->Get(1).TryTo(name) ? 2 : 1;
        if (first == 1 && !key.TryTo(name)) continue;
        const auto picture = std::ranges::find(group.pictures, name, &Picture::name);
        // Skips names that the group doesn't have and entries with fewer than four numbers.
        if (picture == group.pictures.end() || position->Get(first + 3).IsNothing()) continue;
        const auto at = [&](int i) { return position->Get(first + i).To<float>(); };
        // Turns corner and size into a centre, with y upwards: 66, 180, 610, 628 gives 66 + 305 -
        // 384 = -13 and 768 - 180 - 314 = 274.
        picture->middle = {at(0) + at(2) / 2 - canvasWidth / 2, canvasHeight / 2 - at(1) - at(3) / 2};
    }
}

std::vector<PictureGroup> RunLists(const Workshop& workshop, const Sources& sources) {
    std::vector<PictureGroup> groups;
    // An index instead of a pointer, since push_back may move the groups.
    size_t current = 0;
    LuaState lua("pictures");
    lua.SetVariadic("group", [&](std::span<const Value> arguments) {
        auto table = arguments[0].To<Table>();
        PictureGroup group{.name = table->Get(1).To<std::string>()};
        group.single = !table->Get("single").IsNothing();
        group.quality = int(Number(table, "quality", 100));
        // A repeated name continues the earlier group, which keeps its first values of single and
        // quality.
        current = size_t(std::ranges::find(groups, group.name, &PictureGroup::name) - groups.begin());
        if (current == groups.size()) groups.push_back(std::move(group));
        return std::vector<Value>();
    });
    lua.SetVariadic("picture", [&](std::span<const Value> arguments) {
        groups.at(current).pictures.push_back(ReadPicture(arguments[0].To<Table>()));
        return std::vector<Value>();
    });
    lua.SetVariadic("hasEmoji", [&](std::span<const Value> arguments) {
        return std::vector<Value>{std::filesystem::exists(EmojiFile(workshop, arguments[0].To<std::string>()))};
    });
    // Modules shared by several lists: require "pictures/garden/sky"
    lua.SetModuleSearch([&](std::string_view name) -> std::optional<std::string> {
        auto source = sources.find(fmt::format("{}.lua", name));
        return source == sources.end() ? std::nullopt : std::optional(source->second);
    });
    try {
        lua.Set("framesSource", sources.at("templates/frames.lua"));
        for (const char* words : drawingScripts) {
            if (auto source = sources.find(words); source != sources.end()) lua.Run(source->second, words);
        }
        for (const auto& [path, text] : sources) {
            // Only files directly in pictures/ are lists. Those in subfolders, such as
            // pictures/garden/sky.lua, run only when a script requires them, and the drawing
            // scripts have already run.
            bool isList = std::filesystem::path(path).parent_path() == "pictures";
            if (isList && std::ranges::find(drawingScripts, path) == std::end(drawingScripts)) lua.Run(text, path);
        }
        lua.Run("checkFrames()", "frames.lua");
        // Needs the complete groups, since it looks up each name among their pictures.
        for (PictureGroup& group : groups) ReadPositions(lua, sources, group);
    } catch (const std::runtime_error& error) {
        throw workshop.ScriptMistake(error.what());
    }
    return groups;
}

// Serialises the result of the lists: first all drawings verbatim, since they are long, then the rest as JSON.
std::string WriteGroups(std::vector<PictureGroup> groups) {
    std::string drawings;
    std::vector<size_t> lengths;
    for (PictureGroup& group : groups) {
        for (Picture& picture : group.pictures) {
            // Taken before the exchange empties the drawing. The groups are a copy, so those of
            // the caller keep their drawings.
            lengths.push_back(picture.svg.size());
            drawings += std::exchange(picture.svg, {});
        }
    }
    const std::string rest = nlohmann::json{{"groups", groups}, {"lengths", lengths}}.dump();
    // The number is padded to 12 characters, after which ReadGroups expects the drawings.
    return fmt::format("{:12}", drawings.size()) + drawings + rest;
}
// Has to visit the pictures in the same order as WriteGroups: with lengths 100 and 50, the second
// drawing starts 100 bytes after the first. The text before begin is the digest.
std::vector<PictureGroup> ReadGroups(std::string_view text, size_t begin) {
    size_t drawings = begin + 12;
    const size_t length = std::stoul(std::string(text.substr(begin, 12)));
    const auto rest = nlohmann::json::parse(text.substr(drawings + length));
    auto groups = rest["groups"].get<std::vector<PictureGroup>>();
    auto next = rest["lengths"].begin();
    for (PictureGroup& group : groups) {
        for (Picture& picture : group.pictures) {
            picture.svg = text.substr(drawings, *next);
            drawings += (next++)->get<size_t>();
        }
    }
    return groups;
}

}  // namespace

std::vector<PictureGroup> ListPictures(const Workshop& workshop) {
    const Sources sources = ReadSources(workshop);
    std::string state(recipeVersion);
    // Paths count too, so that renaming a file also makes the lists run again.
    for (const auto& [path, text] : sources) state += path + Md5(text);
    state = Md5(state);
    const std::filesystem::path kept = workshop.CachePathFor("lists");
    // A file that is missing or starts with another digest is replaced below.
    if (auto last = files::Read(kept); last && last->starts_with(state)) return ReadGroups(*last, state.size());
    std::vector<PictureGroup> groups = RunLists(workshop, sources);
    workshop.Keep(kept, state + WriteGroups(groups));
    return groups;
}
