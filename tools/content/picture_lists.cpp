#include "platform/lua/state.h"
#include "tools/content/pictures.h"

namespace {

using Table = std::shared_ptr<LuaTable>;

double Number(const Table& table, std::string_view key, double otherwise) {
    Value value = table->Get(key);
    return value.IsNothing() ? otherwise : value.To<double>();
}

// One number, or a list of left, top, right and bottom.
Sides ReadSides(const Table& table, std::string_view key) {
    Value value = table->Get(key);
    if (value.IsNothing()) return {};
    Table list;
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

}  // namespace

std::vector<PictureGroup> ListPictures(const Workshop& workshop) {
    std::vector<PictureGroup> groups;
    size_t current = 0;
    LuaState lua("pictures");
    auto run = [&](const std::filesystem::path& file) {
        lua.Run(Workshop::Read(workshop.sources / file), file.string());
    };
    lua.SetVariadic("group", [&](std::span<const Value> arguments) {
        auto table = arguments[0].To<Table>();
        PictureGroup group{.name = table->Get(1).To<std::string>()};
        group.single = !table->Get("single").IsNothing();
        group.quality = int(Number(table, "quality", 100));
        current = size_t(std::ranges::find(groups, group.name, &PictureGroup::name) - groups.begin());
        if (current == groups.size()) groups.push_back(std::move(group));
        return std::vector<Value>();
    });
    lua.SetVariadic("picture", [&](std::span<const Value> arguments) {
        groups.at(current).pictures.push_back(ReadPicture(arguments[0].To<Table>()));
        return std::vector<Value>();
    });
    try {
        lua.Set("framesSource", Workshop::Read(workshop.sources / "templates/frames.lua"));
        run("pictures/draw.lua");
        std::set<std::filesystem::path> lists;
        for (auto& file : std::filesystem::directory_iterator(workshop.sources / "pictures")) {
            if (file.path().filename() != "draw.lua") lists.insert("pictures" / file.path().filename());
        }
        for (auto& list : lists) run(list);
        lua.Run("checkFrames()", "frames.lua");
    } catch (const std::runtime_error& error) {
        throw BuildError(error.what());
    }
    return groups;
}
