/*
 * Runs the template compiler, which is written in Lua, inside this program. A Builder creates one
 * Lua state and fills its global table `host` with data and with functions that call back into the
 * same Builder. Run then starts a script, whose results stay on the Lua stack until TakeTexts,
 * Text or BuildAll converts them. Kept and DrawAll are called after BuildAll on the same Builder,
 * because modules loaded by `require` stay in its state. BuildTemplates reports exceptions as
 * template errors, while DrawTemplates lets them through.
 */
#include "tools/content/templates.h"

#include <fmt/format.h>
#include <lua.hpp>

#include "platform/files/files.h"
#include "platform/types/json.h"
#include "tools/content/measuring.h"
#include "tools/content/workshop.h"

using namespace pond;

namespace {

std::string ReadText(const std::filesystem::path& path) {
    auto text = files::Read(path);
    if (!text) throw std::runtime_error(text.error().text);
    return std::move(*text);
}

// A digest of everything that all templates depend on, except the kit.
std::string State(const TemplateSources& sources) {
    // The time of the running executable is part of the digest, so rebuilding this program changes
    // the state too. The link in /proc names that executable on Linux.
    const auto program = std::filesystem::last_write_time(std::filesystem::read_symlink("/proc/self/exe"));
    std::string text = fmt::format("{} {} ", program.time_since_epoch().count(), sources.font.string());
    for (const auto& file : std::filesystem::directory_iterator(TemplateTools())) text += ReadText(file.path());
    return Md5(text + ReadText(sources.types));
}

// The part written in Lua is in tools/content/templates/ and starts with build.lua.
class Builder {
  public:
    // Keeps a reference to `sources` and gives Lua the address of this object, so the sources must
    // outlive the Builder and the Builder must stay where it is.
    explicit Builder(const TemplateSources& sources)
        : sources_(sources), measuring_(sources.font), lua_(luaL_newstate(), lua_close) {
        luaL_openlibs(lua_.get());
        // Replaces the whole search path, so `require` looks for Lua modules only in this folder.
        Run("package.path = [[" CONTENT_TOOLS "/templates/?.lua]]");
        // This table stays on top of the stack until lua_setglobal pops it at the end. Each step
        // between has to leave the stack as it found it, because lua_setfield expects the table
        // just below the new value.
        lua_newtable(lua_.get());
        PushFunction("read", [](lua_State* l) { return Self(l).Read(); });
        PushFunction("measure", [](lua_State* l) { return Self(l).Measure(); });
        PushFunction("lines", [](lua_State* l) { return Self(l).Break(); });
        PushFunction("digest", [](lua_State* l) {
            size_t length = 0;
            // The length is passed along, so texts that contain zero bytes are digested
            // completely.
            const char* text = luaL_checklstring(l, 1, &length);
            lua_pushstring(l, Md5({text, length}).c_str());
            return 1;
        });
        if (!sources.kept.empty()) {
            Set("state", State(sources));
            // A cache file that can't be read counts as empty, so the first build needs no special
            // case.
            Set("kept", files::Read(sources.kept).value_or(""));
        }
        PushFiles();
        Push(Json::Parse(ReadText(sources.types)));
        lua_setfield(lua_.get(), -2, "types");
        PushPictures();
        PushTexts();
        lua_newtable(lua_.get());
        // Sounds become keys with the value true, so a script can check a name by a single lookup.
        for (const std::string& sound : sources.sounds) Set(sound, true);
        lua_setfield(lua_.get(), -2, "sounds");
        lua_setglobal(lua_.get(), "host");
    }

    // Returns the contents of the built files by path, and adds errors to `errors`.
    std::map<std::string, std::string> BuildAll(std::vector<TemplateError>& errors) {
        // The script returns the list of errors first and the trees last. The trees are therefore
        // on top for TakeTexts, which pops them and uncovers the errors.
        Run("return require('build').all()");
        auto trees = TakeTexts();
        lua_State* l = lua_.get();
        for (lua_Integer i = 1, count = luaL_len(l, -1); i <= count; ++i) {
            lua_geti(l, -1, i);
            lua_getfield(l, -1, "file");
            lua_getfield(l, -2, "line");
            lua_getfield(l, -3, "text");
            // Three fields lie above the entry: file at -3, line at -2 and text at -1. With the
            // entry itself that makes four values to pop.
            errors.push_back({Text(-3), static_cast<int>(lua_tointeger(l, -2)), Text(-1)});
            lua_pop(l, 4);
        }
        lua_pop(l, 1);
        return trees;
    }

    // The data that the next build can reuse: see templates/kept.lua.
    std::string Kept() {
        Run("return require('kept').text()");
        std::string text = Text(-1);
        lua_pop(lua_.get(), 1);
        return text;
    }

    std::map<std::string, std::string> DrawAll() {
        Run("return require('draw').all()");
        return TakeTexts();
    }

  private:
    static Builder& Self(lua_State* l) { return *static_cast<Builder*>(lua_touserdata(l, lua_upvalueindex(1))); }

    // Runs code and leaves all its results on the stack for the caller to pop. Throws the message
    // with a Lua traceback if the code fails while running.
    void Run(const char* code) {
        lua_State* l = lua_.get();
        lua_getglobal(l, "debug");
        lua_getfield(l, -1, "traceback");
        lua_remove(l, -2);
        // An absolute index, because the position relative to the top changes once the chunk is
        // pushed.
        const int traceback = lua_gettop(l);
        // Loading and running both leave their message on top if they fail, so one Text(-1) serves
        // both.
        if (luaL_loadstring(l, code) || lua_pcall(l, 0, LUA_MULTRET, traceback)) throw std::runtime_error(Text(-1));
        // The handler lies below the results, so removing it leaves just those on top.
        lua_remove(l, traceback);
    }

    // Converts the table of strings on top of the stack, and pops it.
    std::map<std::string, std::string> TakeTexts() {
        std::map<std::string, std::string> texts;
        // Keys have to be strings: lua_tolstring converts a number in place, and a changed key
        // would confuse lua_next. Popping one value leaves the key for the next step.
        for (lua_pushnil(lua_.get()); lua_next(lua_.get(), -2); lua_pop(lua_.get(), 1)) texts[Text(-2)] = Text(-1);
        lua_pop(lua_.get(), 1);
        return texts;
    }
    // Returns an empty string for nil, tables and other values that Lua doesn't convert to text.
    // The value stays on the stack.
    std::string Text(int index) {
        size_t length = 0;
        const char* text = lua_tolstring(lua_.get(), index, &length);
        return text ? std::string(text, length) : std::string();
    }
    // The address of this Builder becomes the function's first upvalue, where Self finds it again.
    void PushFunction(const char* name, lua_CFunction function) {
        lua_pushlightuserdata(lua_.get(), this);
        lua_pushcclosure(lua_.get(), function, 1);
        lua_setfield(lua_.get(), -2, name);
    }
    void Set(const std::string& name, const Json& value) {
        Push(value);
        lua_setfield(lua_.get(), -2, name.c_str());
    }

    // Pushes exactly one value, whatever the type, which Set and the recursion rely on. Integers
    // are tried before reals, so they arrive as Lua integers. A null becomes nil, so as a field of
    // an object it is simply absent.
    void Push(const Json& json) {
        lua_State* l = lua_.get();
        if (auto flag = json.AsBool()) return lua_pushboolean(l, *flag);
        if (auto whole = json.AsInteger()) return lua_pushinteger(l, *whole);
        if (auto real = json.AsReal()) return lua_pushnumber(l, *real);
        if (auto text = json.AsText()) {
            lua_pushlstring(l, text->data(), text->size());
            return;
        }
        if (auto list = json.AsList()) {
            lua_createtable(l, static_cast<int>(list->size()), 0);
            for (size_t i = 0; i < list->size(); ++i) {
                Push((*list)[i]);
                // Lua lists start at 1: element 0 goes to index 1.
                lua_seti(l, -2, static_cast<lua_Integer>(i + 1));
            }
        } else if (auto object = json.AsObject()) {
            lua_createtable(l, 0, static_cast<int>(object->size()));
            for (const Json::Entry& entry : *object) Set(entry.name, entry.value);
        } else {
            lua_pushnil(l);
        }
    }

    void PushFiles() {
        lua_newtable(lua_.get());
        for (const auto& entry : std::filesystem::recursive_directory_iterator(sources_.folder)) {
            if (entry.path().extension() != ".lua") continue;
            // Keys are relative with forward slashes: content/templates/effects/a.lua becomes
            // "effects/a.lua". Read accepts the same form.
            Set(entry.path().lexically_relative(sources_.folder).generic_string(), true);
        }
        lua_setfield(lua_.get(), -2, "files");
    }

    void PushPictures() {
        lua_newtable(lua_.get());
        for (const auto& [name, picture] : sources_.pictures) {
            Set(name, Json::Object{{"w", picture.width},
                                   {"h", picture.height},
                                   {"left", picture.left},
                                   {"top", picture.top},
                                   {"right", picture.right},
                                   {"bottom", picture.bottom},
                                   {"shadow", Json::List(picture.margin.begin(), picture.margin.end())}});
        }
        lua_setfield(lua_.get(), -2, "pictures");
    }

    void PushTexts() {
        lua_newtable(lua_.get());
        for (const auto& [name, text] : sources_.texts) Set(name, text);
        lua_setfield(lua_.get(), -2, "texts");
    }

    int Read() {
        const std::filesystem::path path = sources_.folder / luaL_checkstring(lua_.get(), 1);
        // Returning no result gives the script nil, so a missing file isn't an error here.
        if (!std::filesystem::exists(path)) return 0;
        Push(ReadText(path));
        return 1;
    }
    int Measure() {
        const Vector2 room(Number(2), Number(3));
        Json::List measurements;
        for (const auto& [rect, needs] : measuring_.Measure(Text(1), room)) {
            measurements.push_back(Json::Object{{"x", rect.x},
                                                {"y", rect.y},
                                                {"w", rect.width},
                                                {"h", rect.height},
                                                {"needsW", needs.x},
                                                {"needsH", needs.y}});
        }
        Push(measurements);
        return 1;
    }
    // Returns three values in the order in which they are pushed: the lines, the scale and the
    // pictures. Omitted flags at 5 and 6 count as false.
    int Break() {
        lua_State* l = lua_.get();
        const auto lines = measuring_.Break(Text(1), Number(2), {Number(3), Number(4)}, lua_toboolean(l, 5) != 0,
                                            lua_toboolean(l, 6) != 0);
        Push(Json::List(lines.texts.begin(), lines.texts.end()));
        lua_pushnumber(l, lines.scale);
        Json::List pictures;
        // The line number is passed on as measured, without the shift by 1 that Push applies to
        // list positions.
        for (const auto& [line, x, width] : lines.pictures)
            pictures.push_back(Json::Object{{"line", static_cast<int>(line)}, {"x", x}, {"w", width}});
        Push(pictures);
        return 3;
    }
    float Number(int index) { return static_cast<float>(luaL_checknumber(lua_.get(), index)); }

    const TemplateSources& sources_;
    MeasuringTree measuring_;
    std::unique_ptr<lua_State, decltype(&lua_close)> lua_;
};

}  // namespace

BuiltTemplates BuildTemplates(const TemplateSources& sources) {
    BuiltTemplates built;
    try {
        Builder builder(sources);
        built.files = builder.BuildAll(built.errors);
        // Written only after a build without errors, so a failed one leaves the previous cache in
        // place. Kept has to follow BuildAll.
        if (built.errors.empty() && !sources.kept.empty()) files::Write(sources.kept, builder.Kept()).value();
    } catch (const std::exception& error) {
        built.errors.push_back({"", 0, error.what()});
    }
    // Trees may exist beside errors, or from before an exception, so they are dropped here for all
    // cases.
    if (!built.errors.empty()) built.files.clear();
    return built;
}

std::filesystem::path TemplateTools() { return CONTENT_TOOLS "/templates"; }

std::map<std::string, std::string> DrawTemplates(const TemplateSources& sources) {
    Builder builder(sources);
    std::vector<TemplateError> errors;
    // Only prepares the state for drawing: the errors and the returned trees aren't used.
    builder.BuildAll(errors);
    return builder.DrawAll();
}
