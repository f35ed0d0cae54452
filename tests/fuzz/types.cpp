/*
 * Feeds arbitrary bytes to the JSON conversion of several types, to Lua scripts and to object
 * templates. The targets share one step, the description of the program's types, which each takes
 * before anything else. Exceptions reject JSON, and script errors reject Lua code; templates are
 * parsed without a handler.
 */
#include "game/merge_board/rules/board_item.h"
#include "game/startup/registration.h"
#include "platform/base/frame.h"
#include "platform/base/math.h"
#include "platform/lua/state.h"
#include "platform/objects/template.h"
#include "platform/types/json.h"
#include "tests/fuzz/fuzz.h"

using namespace pond;
using Game::MergeGames::BoardItem;
using Game::MergeGames::BoardItemState;

namespace {

// Each target calls this, but the description runs once per process.
void DescribeOnce() {
    static bool isDone = false;
    if (!std::exchange(isDone, true)) DescribeProgram();
}

// Only exercises both directions; the text that comes out isn't compared.
template <class T>
void FillAndWrite(const Json& json) {
    T value;
    FillFromJson(value, json);
    ToJson(value);
}

}  // namespace

// The first byte selects the type, the others are its JSON.
static const FuzzTarget jsonTarget("json", [](std::string_view bytes) {
    DescribeOnce();
    if (bytes.empty()) return;
    try {
        const Json json = Json::Parse(bytes.substr(1));
        const std::string text = json.ToText();
        // Parsing written text and writing it again must change nothing. Texts with "null"
        // anywhere, even inside a string, are left out of this check.
        if (text.find("null") == text.npos) Insist(Json::Parse(text).ToText() == text);
        // The three lowest bits select the type, so the characters '0' to '7' work as readable
        // selectors: '0' is 48, and 48 & 7 = 0.
        switch (bytes[0] & 7) {
            case 0: return FillAndWrite<BoardItemState>(json);
            case 1: return FillAndWrite<std::map<std::string, std::vector<int>>>(json);
            case 2: return FillAndWrite<std::map<int, std::optional<float>>>(json);
            case 3: return FillAndWrite<std::set<int64_t>>(json);
            case 4: return FillAndWrite<BoardItem>(json);
            case 5: return FillAndWrite<std::vector<uint8_t>>(json);
            case 6: return FillAndWrite<std::vector<Vector2>>(json);
            default: return FillAndWrite<std::vector<BoardItemState>>(json);
        }
    } catch (const std::exception&) {
    }
});

static const FuzzTarget luaTarget("lua", [](std::string_view bytes) {
    DescribeOnce();
    // The limits stop scripts that loop forever or keep allocating.
    LuaState lua("x", {.megabytes = 4, .seconds = 0.05});
    const std::vector<int> list{1, 2, 3};
    const std::map<std::string, int> map{{"a", 1}};
    const auto item = std::make_shared<BoardItemState>();
    try {
        lua.Set("item", item);
        lua.Set("v", Vector2(1, 2));
        for (const Value& value : lua.Run(bytes, "f")) {
            // Functions that the script returns are called as well, with a list, a map and an
            // object, to cover the conversion of arguments.
            if (value.Is<LuaFunction*>()) value.To<std::shared_ptr<LuaFunction>>()->Call(list, map, item);
        }
        if (const auto f = lua.GetFunction("f")) f->Call(list, map, 5, "text");
    } catch (const ScriptError&) {
    }
});

static const FuzzTarget templateTarget("template", [](std::string_view bytes) {
    DescribeOnce();
    Frame frame(0.016, 0.016);
    Template::SetReader(nullptr);
    Template::Parse("x", bytes);
    // No frame loop runs here, so destroyed objects are freed by hand and don't pile up from input
    // to input.
    FreeDestroyed();
});
