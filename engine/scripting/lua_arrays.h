// Arrays for scripts: zero-based, of fixed length, and optionally read-only.
#pragma once
#include <memory>
#include <utility>
#include <vector>

#include "platform/types/types.h"

namespace DeduzUrazod {

class LuaArrayWrapper1D {
  public:
    using Array = std::vector<Value>;
    LuaArrayWrapper1D(Array array, bool asReadOnly)
        : LuaArrayWrapper1D(std::make_shared<Array>(std::move(array)), asReadOnly) {}
    LuaArrayWrapper1D(std::shared_ptr<Array> array, bool asReadOnly)
        : array_(std::move(array)), readOnly_(asReadOnly) {}

    Value Get(int n) const;  // both throw BadValue if the index is out of range
    void Set(int n, const Value& value);
    int Length() const { return static_cast<int>(array_->size()); }

  private:
    std::shared_ptr<Array> array_;
    bool readOnly_;
};

// An array of lines, which may have different lengths.
class LuaArrayWrapper2D {
  public:
    LuaArrayWrapper2D(std::vector<LuaArrayWrapper1D::Array> array, bool asReadOnly);

    Value Get(int n, int m) const { return Line(n).Get(m); }
    void Set(int n, int m, const Value& value);
    std::shared_ptr<LuaArrayWrapper1D> GetLine(int n) const { return std::make_shared<LuaArrayWrapper1D>(Line(n)); }
    int Length() const { return static_cast<int>(lines_.size()); }

  private:
    const LuaArrayWrapper1D& Line(int n) const;
    std::vector<LuaArrayWrapper1D> lines_;
    bool readOnly_;
};

}  // namespace DeduzUrazod
