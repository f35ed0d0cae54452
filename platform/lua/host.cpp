// Global functions of every state: the safe part of Lua's libraries, logging, and timers. Time and random numbers come
// from TheEnvironment(), as everywhere.
#include <fmt/format.h>

#include <algorithm>
#include <bit>
#include <cmath>
#include <ctime>

#include "platform/base/log.h"
#include "platform/lua/bridge.h"
#include "platform/outside/environment.h"

namespace pond::lua {

namespace {

// Assigning nil removes a field from a Lua table. A name that the library doesn't have makes no
// difference.
void Remove(lua_State* state, const char* library, std::initializer_list<const char*> names) {
    lua_getglobal(state, library);
    for (const char* name : names) {
        lua_pushnil(state);
        lua_setfield(state, -2, name);
    }
    lua_pop(state, 1);
}

// --- load, setmetatable and getinfo, restricted to what is safe in a sandbox

// Only loads source text, since bytecode can crash the process. The upvalue is Lua's own function.
int Load(lua_State* state) {
    // Makes sure that there is a third argument, the mode, to be replaced with "t". A fourth, the
    // environment, is passed only if the script gave one: Lua's `load` would take an added nil as
    // the environment, and the chunk would have no globals.
    lua_settop(state, std::max(lua_gettop(state), 3));
    lua_pushliteral(state, "t");
    lua_replace(state, 3);
    lua_pushvalue(state, lua_upvalueindex(1));
    // Puts Lua's function below the arguments, as lua_call expects, so the number of arguments is
    // one less than the height of the stack.
    lua_insert(state, 1);
    lua_call(state, lua_gettop(state) - 1, LUA_MULTRET);
    return lua_gettop(state);
}

// Refuses __gc functions, since nothing can stop one that never ends. The upvalue is Lua's own function.
int SetMetatable(lua_State* state) {
    // Checking now is enough: Lua marks an object for finalization only if __gc is there when the
    // metatable is set, so adding the field later has no effect. Values other than a table are
    // left to Lua's function to refuse.
    if (lua_istable(state, 2)) {
        lua_pushliteral(state, "__gc");
        if (lua_rawget(state, 2) != LUA_TNIL) return luaL_error(state, "scripts can't have __gc functions");
        // Takes the nil away again, so that only the script's arguments are passed on.
        lua_pop(state, 1);
    }
    lua_pushvalue(state, lua_upvalueindex(1));
    lua_insert(state, 1);
    lua_call(state, lua_gettop(state) - 1, LUA_MULTRET);
    return lua_gettop(state);
}

// Removes the function from the result: it may be an internal one that doesn't check its arguments, such as those
// wrapped here. The upvalue is Lua's own function.
int GetInfo(lua_State* state) {
    lua_pushvalue(state, lua_upvalueindex(1));
    lua_insert(state, 1);
    lua_call(state, lua_gettop(state) - 1, 1);
    // For a level beyond the call stack the result is nil, which has no field to remove.
    if (!lua_istable(state, -1)) return 1;
    lua_pushnil(state);
    lua_setfield(state, -2, "func");
    return 1;
}

// Runs a function of Lua that keeps a buffer of 8 KB on the C++ stack while it calls back into the script. The upvalue
// is that function, which has no upvalues itself.
int CallWithBuffer(lua_State* state) {
    // A callback of `gsub` may call `gsub` again, and each level takes another buffer, so the
    // stack is checked at every call. Only the check is in Guarded, which handles its exception.
    Guarded(state, [=] {
        CheckStack(Bridge::Of(state));
        return 0;
    });
    // Called directly and not with lua_call, so the function finds the script's arguments in place
    // and its results are returned as they are.
    return lua_tocfunction(state, lua_upvalueindex(1))(state);
}

// Replaces a library function with `function`, which gets the replaced one as its upvalue. The
// library must be open already, and each name may be wrapped only once, or the upvalue would be
// the wrapper.
void Wrap(lua_State* state, const char* library, const char* name, lua_CFunction function) {
    lua_getglobal(state, library);
    lua_getfield(state, -1, name);
    lua_pushcclosure(state, function, 1);
    lua_setfield(state, -2, name);
    lua_pop(state, 1);
}

// --- Modules

int FindNothing(lua_State*) { return 0; }

// Keeps the first searcher, for package.preload, and disables those that look for files. They are
// replaced instead of removed because `require` stops at the first nil in the list and would not
// reach a searcher behind it.
void EmptySearchers(lua_State* state) {
    lua_getglobal(state, "package");
    lua_getfield(state, -1, "searchers");
    for (int i = 2; i <= 4; ++i) {
        lua_pushcfunction(state, FindNothing);
        lua_rawseti(state, -2, i);
    }
    lua_pop(state, 2);
}

// --- Time

int64_t Field(lua_State* state, const char* name, std::optional<int64_t> fallback) {
    // Reads a field of the table at index 1. Without a fallback the field is required.
    lua_getfield(state, 1, name);
    int isNumber = 0;
    const lua_Integer value = lua_tointegerx(state, -1, &isNumber);
    if (!isNumber && !lua_isnil(state, -1)) throw BadValue(fmt::format("field '{}' is not an integer", name));
    // A missing field passes, since its value is 0 here. The limit of 32 bits keeps the sums and
    // products in Time far from overflowing.
    if (value != static_cast<int32_t>(value)) throw BadValue(fmt::format("field '{}' is out of range", name));
    lua_pop(state, 1);
    if (!isNumber && !fallback) throw BadValue(fmt::format("field '{}' missing in date table", name));
    return isNumber ? value : *fallback;
}

// os.time([table]). Months and days out of range are carried over.
int Time(lua_State* state) {
    return Guarded(state, [=] {
        DateTime time = TheEnvironment().UtcNow();
        if (!lua_isnoneornil(state, 1)) {
            luaL_checktype(state, 1, LUA_TTABLE);
            // Counts months from year 0, which carries them over: year 2024 and month 14 give
            // 24301, and below 24301 / 12 = 2025 and 24301 % 12 + 1 = 2, February 2025. Day 0
            // gives -1 days, the last day of the month before.
            const int64_t month = Field(state, "year", {}) * 12 + Field(state, "month", {}) - 1;
            const int64_t days = Field(state, "day", {}) - 1;
            const int64_t seconds =
                Field(state, "hour", 12) * 3600 + Field(state, "min", 0) * 60 + Field(state, "sec", 0);
            // Accepts years 1 to 9998 after carrying, so the month passed to DateTime::Of is never
            // negative. Days and seconds are limited before they are multiplied into ticks.
            if (month < 12 || month >= 9999 * 12 || std::abs(days) > 4'000'000 || std::abs(seconds) > 400'000'000'000) {
                throw BadValue("time out of range");
            }
            time =
                DateTime::Of(static_cast<int>(month / 12), static_cast<int>(month % 12) + 1, 1) + TimeSpan::Days(days);
            // The fields are local time, so days and seconds are added first and the sum is
            // converted.
            time = TheEnvironment().ToUtc(time + TimeSpan{seconds * TimeSpan::TicksPerSecond});
        }
        lua_pushinteger(state, time.UnixSeconds());
        return 1;
    });
}

// os.date([format [, time]]). "!" means UTC, "*t" returns a table.
int Date(lua_State* state) {
    return Guarded(state, [=] {
        std::string format = luaL_optstring(state, 1, "%c");
        const lua_Integer seconds = luaL_optinteger(state, 2, UnixNow());
        // Checked before a DateTime is made from the number.
        if (seconds < -62'135'596'800 || seconds > 253'402'300'799) throw BadValue("time out of range");
        // Removed before the format is compared, so "!*t" returns a table in UTC.
        const bool isUtc = format.starts_with('!');
        if (isUtc) format.erase(0, 1);
        const DateTime utc = DateTime::FromUnix(seconds);
        const DateTime time = isUtc ? utc : TheEnvironment().ToLocal(utc);
        const DateTime::Parts parts = time.Split();
        // Counts from 0, as std::tm does: February 1 is 31. The table of "*t" counts from 1 and
        // gets 32, and its weekday is also one more than in std::tm.
        const int dayOfYear = static_cast<int>((time.Date() - DateTime::Of(parts.year, 1, 1)).TotalDays());
        if (format.starts_with("*t")) {
            lua_newtable(state);
            auto set = [&](const char* name, int value) {
                lua_pushinteger(state, value);
                lua_setfield(state, -2, name);
            };
            set("year", parts.year);
            set("month", parts.month);
            set("day", parts.day);
            set("hour", parts.hour);
            set("min", parts.minute);
            set("sec", parts.second);
            set("wday", parts.dayOfWeek + 1);
            set("yday", dayOfYear + 1);
            return 1;
        }
        // std::tm counts years from 1900 and months from 0: February 2024 is 124 and 1.
        std::tm fields{};
        fields.tm_year = parts.year - 1900;
        fields.tm_mon = parts.month - 1;
        fields.tm_mday = parts.day;
        fields.tm_hour = parts.hour;
        fields.tm_min = parts.minute;
        fields.tm_sec = parts.second;
        fields.tm_wday = parts.dayOfWeek;
        fields.tm_yday = dayOfYear;
        std::string text(format.size() * 30 + 1, '\0');  // "%c" gives the most, 24
        // strftime returns the length without the final zero, for which the buffer has one more
        // byte. An empty format gives 0 and so an empty string.
        text.resize(std::strftime(text.data(), text.size(), format.c_str(), &fields));
        lua_pushlstring(state, text.data(), text.size());
        return 1;
    });
}

// --- Random numbers. Each state has its own generator, seeded by the program

int NextRandom(lua_State* state) {
    return Guarded(state, [=] {
        Random& random = Bridge::Of(state).random;
        lua_Integer low = 1, high = 0;
        switch (lua_gettop(state)) {
            // Keeps the upper 53 of 64 bits, as many as a double holds exactly, and divides by
            // 2^53. The result is at least 0 and always less than 1.
            case 0: lua_pushnumber(state, static_cast<double>(random.Next() >> 11) * 0x1p-53); return 1;
            // With one argument the interval starts at 1, so `math.random(6)` gives 1 to 6, and 0
            // is refused below as an empty interval.
            case 1: high = luaL_checkinteger(state, 1); break;
            case 2:
                low = luaL_checkinteger(state, 1);
                high = luaL_checkinteger(state, 2);
                break;
            default: throw BadValue("wrong number of arguments");
        }
        if (low > high) throw BadValue("interval is empty");
        // Unsigned, since the width may exceed the range of lua_Integer. From -5 to 5 it is 11,
        // and drawing 7 gives 2. For the whole range of integers it wraps to 0, and the drawn
        // number is used as it is, because a remainder by 0 is undefined.
        const uint64_t width = static_cast<uint64_t>(high) - static_cast<uint64_t>(low) + 1;
        const uint64_t drawn = width ? random.Next() % width : random.Next();
        lua_pushinteger(state, static_cast<lua_Integer>(static_cast<uint64_t>(low) + drawn));
        return 1;
    });
}

int SeedRandom(lua_State* state) {
    // Uses the bits of the floating-point number, so 1 and 1.5 give different seeds, while the
    // integer 1 and 1.0 give the same.
    Bridge::Of(state).random.Seed(std::bit_cast<uint64_t>(luaL_checknumber(state, 1)));
    return 0;
}

// --- The log

template <LogKind kind>
int Print(lua_State* state) {
    return Guarded(state, [=] {
        std::string line;
        // luaL_tolstring pushes the text, and the loop pops it after each argument. The text is
        // appended before that, as Lua may free it afterwards.
        for (int i = 1, count = lua_gettop(state); i <= count; ++i, lua_pop(state, 1)) {
            size_t length = 0;
            const char* text = luaL_tolstring(state, i, &length);
            line.append(i > 1 ? "\t" : "").append(text, length);
        }
        // `print()` and `print("")` write nothing.
        if (!line.empty()) WriteLog(kind, nullptr, line);
        return 0;
    });
}

// --- Timers, shared by all states

struct Stopwatch {
    // The sum of the finished runs, without the current one.
    TimeSpan total{};
    std::optional<TimeSpan> since;  // set while it is running

    // Includes the current run: a timer that ran for 2 seconds and was started again 1 second ago
    // gives 3000. Multiplying before dividing keeps the fractions of a second.
    int64_t Milliseconds() const {
        const TimeSpan running = since ? TheEnvironment().SinceStart() - *since : TimeSpan{};
        return (total + running).ticks * 1000 / TimeSpan::TicksPerSecond;
    }
    // Starting a running timer again doesn't move its start.
    void Start() {
        if (!since) since = TheEnvironment().SinceStart();
    }
    void Stop() {
        if (since) total = total + (TheEnvironment().SinceStart() - *since);
        since.reset();
    }
};
// Outlives the states: a timer started by one script can be read by another, and stays until
// `timer_remove`.
std::map<std::string, Stopwatch> timers;

enum class Action { Start, Stop, Reset, Elapsed, Remove };

// Logs the error with the script's position instead of raising it, so the script continues and
// gets no result.
int ReturnError(lua_State* state, std::string_view message) {
    luaL_where(state, 1);
    LogError("{}{}", lua_tostring(state, -1), message);
    return 0;
}

template <Action action>
int Timer(lua_State* state) {
    return Guarded(state, [=] {
        if (lua_gettop(state) != 1) return ReturnError(state, "expected one argument");
        // Also true for numbers, so `timer_start(1)` and `timer_start("1")` mean the same timer.
        if (!lua_isstring(state, 1)) return ReturnError(state, "expected timer name as string");
        const std::string name = lua_tostring(state, 1);
        auto found = timers.find(name);
        if (found == timers.end()) {
            // Only Start creates a timer. The limits apply to new names alone, so existing timers
            // still work when there are 1000. They matter because timers aren't freed with the
            // state that made them.
            if (action != Action::Start) return ReturnError(state, fmt::format("timer {} not found", name));
            constexpr size_t maxTimers = 1'000, maxNameLength = 200;
            if (timers.size() >= maxTimers || name.size() > maxNameLength)
                return ReturnError(state, "there are too many timers, or the name is too long");
            found = timers.emplace(name, Stopwatch()).first;
        }
        Stopwatch& timer = found->second;
        switch (action) {
            case Action::Start: timer.Start(); return 0;
            case Action::Stop: timer.Stop(); return 0;
            // Clears the start as well, so a running timer is also stopped.
            case Action::Reset: timer = {}; return 0;
            default: break;
        }
        // The time is read before the timer is erased, since `timer` refers to the entry in the
        // map. Elapsed and Remove both return it.
        lua_pushinteger(state, timer.Milliseconds());
        if (action == Action::Remove) timers.erase(found);
        return 1;
    });
}

}  // namespace

// The order matters: the libraries are opened first, since the later steps change their tables,
// and Wrap needs Lua's own functions to be there still.
void OpenSafeLibraries(lua_State* state) {
    static constexpr luaL_Reg libraries[] = {
        {"_G", luaopen_base},     {"package", luaopen_package}, {"coroutine", luaopen_coroutine},
        {"table", luaopen_table}, {"string", luaopen_string},   {"math", luaopen_math},
        {"utf8", luaopen_utf8},   {"os", luaopen_os},           {"debug", luaopen_debug},
    };
    for (const luaL_Reg& library : libraries) {
        // Sets the global and also leaves the library on the stack, hence the pop.
        luaL_requiref(state, library.name, library.func, 1);
        lua_pop(state, 1);
    }
    Remove(state, "_G", {"dofile", "loadfile"});
    Remove(state, "package", {"loadlib", "searchpath"});
    Remove(state, "os", {"execute", "remove", "rename", "tmpname", "exit", "setlocale"});
    // The others would give scripts access to the internals of C++ functions.
    Remove(state, "debug",
           {"debug", "gethook", "getlocal", "getmetatable", "getregistry", "getupvalue", "getuservalue", "sethook",
            "setlocal", "setmetatable", "setupvalue", "setuservalue", "upvalueid", "upvaluejoin"});
    EmptySearchers(state);
    Wrap(state, "_G", "load", Load);
    Wrap(state, "_G", "setmetatable", SetMetatable);
    Wrap(state, "debug", "getinfo", GetInfo);
    Wrap(state, "string", "gsub", CallWithBuffer);
    Wrap(state, "string", "format", CallWithBuffer);
    Wrap(state, "table", "concat", CallWithBuffer);

    // Unlike Wrap, this keeps no reference to Lua's own function.
    auto replace = [&](const char* library, const char* name, lua_CFunction function) {
        lua_getglobal(state, library);
        lua_pushcfunction(state, function);
        lua_setfield(state, -2, name);
        lua_pop(state, 1);
    };
    replace("os", "time", Time);
    replace("os", "date", Date);
    replace("math", "random", NextRandom);
    replace("math", "randomseed", SeedRandom);
}

// Has to run after OpenSafeLibraries, whose base library sets a `print` of its own.
void AddHostFunctions(lua_State* state) {
    lua_register(state, "print", Print<LogKind::Log>);
    lua_register(state, "printw", Print<LogKind::Warning>);
    lua_register(state, "printe", Print<LogKind::Error>);
    lua_register(state, "timer_start", Timer<Action::Start>);
    lua_register(state, "timer_stop", Timer<Action::Stop>);
    lua_register(state, "timer_reset", Timer<Action::Reset>);
    lua_register(state, "timer_elapsed", Timer<Action::Elapsed>);
    lua_register(state, "timer_remove", Timer<Action::Remove>);
}

// A searcher for `require`: returns nothing if there is no such module, or a loader and an extra
// value for it.
int SearchModule(lua_State* state) {
    return Guarded(state, [=] {
        Bridge& bridge = Bridge::Of(state);
        const std::string name = luaL_checkstring(state, 1);
        // Without a `findModule` function, no module is found.
        const std::optional<std::string> source = bridge.findModule ? bridge.findModule(name) : std::nullopt;
        if (!source) return 0;
        // The "=" makes Lua use the name unchanged in error messages. "t" refuses bytecode, as in
        // Load.
        if (luaL_loadbufferx(state, source->data(), source->size(), ("=" + name).c_str(), "t") != LUA_OK) {
            LogError(lua_tostring(state, -1));  // `require` would only report that it found nothing
            return 0;
        }
        // The compiled chunk is already on the stack as the loader. `require` passes it the name
        // again as the second argument.
        lua_pushlstring(state, name.data(), name.size());
        return 2;
    });
}

}  // namespace pond::lua
