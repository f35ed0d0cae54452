/*
 * Compiles an expression once with PCRE2 and then searches texts with it. The constructor also
 * creates the match data and the limit that IsIn() reuses, so two threads must not search with the
 * same Pattern at once.
 */
#include "platform/base/patterns.h"

#include <fmt/format.h>

#include <cstddef>
#include <stdexcept>

// Must come before the include: it selects the functions for 8-bit units, so lengths and offsets
// are in bytes.
#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

namespace pond {

struct Pattern::Compiled {
    pcre2_code* code = nullptr;
    pcre2_match_data* match = nullptr;
    pcre2_match_context* limits = nullptr;
    // Also runs when the constructor throws; PCRE2 ignores the pointers that are still null.
    ~Compiled() {
        pcre2_match_context_free(limits);
        pcre2_match_data_free(match);
        pcre2_code_free(code);
    }
};

Pattern::Pattern(std::string_view expression) : compiled_(std::make_unique<Compiled>()) {
    int errorCode = 0;
    size_t offset = 0;
    compiled_->code = pcre2_compile(reinterpret_cast<PCRE2_SPTR>(expression.data()), expression.size(),
                                    PCRE2_CASELESS | PCRE2_UTF | PCRE2_MATCH_INVALID_UTF, &errorCode, &offset, nullptr);
    if (!compiled_->code) {
        char text[128] = {};
        pcre2_get_error_message(errorCode, reinterpret_cast<PCRE2_UCHAR*>(text), sizeof(text));
        throw std::invalid_argument(fmt::format("'{}' is not a valid pattern: {} at {}", expression, text, offset));
    }
    compiled_->match = pcre2_match_data_create_from_pattern(compiled_->code, nullptr);
    compiled_->limits = pcre2_match_context_create(nullptr);
    pcre2_set_match_limit(compiled_->limits, 100'000);
}

Pattern::~Pattern() = default;
Pattern::Pattern(Pattern&&) noexcept = default;

// Finding nothing and exceeding the match limit both give a negative number, hence false.
bool Pattern::IsIn(std::string_view text) const {
    return pcre2_match(compiled_->code, reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(), 0, 0, compiled_->match,
                       compiled_->limits) >= 0;
}

}  // namespace pond
