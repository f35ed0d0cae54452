/*
 * Gives scripts bounds-checked access to arrays of Values. Both classes find elements through
 * At(), which throws on a bad index.
 */
#include "engine/scripting/lua_arrays.h"

#include <fmt/format.h>

#include "platform/base/log.h"

namespace DeduzUrazod {

namespace {

template <class Array>
auto& At(Array& array, int n) {
    // In an array of 3, indices 0 to 2 pass, while -1 and 3 throw.
    if (n < 0 || static_cast<size_t>(n) >= array.size()) {
        throw BadValue(fmt::format("index {} is out of range for an array of {}", n, array.size()));
    }
    return array[static_cast<size_t>(n)];
}

}  // namespace

Value LuaArrayWrapper1D::Get(int n) const { return At(*array_, n); }

void LuaArrayWrapper1D::Set(int n, const Value& value) {
    // Tested before the index, so writing to a read-only array logs an error and doesn't throw.
    if (readOnly_)
        LogError("LuaArrayWrapper1D: Attempt to write to the readonly array!");
    else
        At(*array_, n) = value;
}

LuaArrayWrapper2D::LuaArrayWrapper2D(std::vector<LuaArrayWrapper1D::Array> array, bool asReadOnly)
    : readOnly_(asReadOnly) {
    // Each line gets the same flag, so one handed out by GetLine() is read-only too.
    for (LuaArrayWrapper1D::Array& line : array) lines_.emplace_back(std::move(line), asReadOnly);
}

void LuaArrayWrapper2D::Set(int n, int m, const Value& value) {
    if (readOnly_)
        LogError("LuaArrayWrapper2D: Attempt to write to the readonly array!");
    else
        At(lines_, n).Set(m, value);
}

const LuaArrayWrapper1D& LuaArrayWrapper2D::Line(int n) const { return At(lines_, n); }

}  // namespace DeduzUrazod
