// Patterns in texts (Perl's syntax, UTF-8, ignoring case). They may come from content: a search that takes too long ends
// without a match.
#pragma once
#include <memory>
#include <string_view>

class Pattern {
  public:
    explicit Pattern(std::string_view expression);  // throws std::invalid_argument, with the place
    ~Pattern();
    Pattern(Pattern&&) noexcept;

    bool IsIn(std::string_view text) const;

  private:
    struct Compiled;
    std::unique_ptr<Compiled> compiled_;
};
