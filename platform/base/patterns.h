// Regular expressions (Perl syntax, UTF-8, case-insensitive). They may come from content, so a search that takes too
// long is aborted and counts as no match.
#pragma once
#include <memory>
#include <string_view>

#include "platform/base/namespace.h"

namespace pond {

class Pattern {
  public:
    explicit Pattern(std::string_view expression);  // throws std::invalid_argument with the position of the error
    ~Pattern();
    Pattern(Pattern&&) noexcept;

    bool IsIn(std::string_view text) const;

  private:
    struct Compiled;
    std::unique_ptr<Compiled> compiled_;
};

}  // namespace pond
