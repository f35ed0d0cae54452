/*
 * Compares strict parsing, which needs the whole text to be a number, with taking a number off the
 * front of a text, and with a lenient variant that trims whitespace and one plus sign. Failure is
 * an empty optional.
 */
#include "platform/base/numbers.h"

#include <doctest/doctest.h>

#include <cmath>
#include <limits>

using namespace pond;

TEST_CASE("what may stand before, in and behind a number") {
    constexpr double infinity = std::numeric_limits<double>::infinity();
    struct Case {
        const char* text;
        // Empty where the text is no int: 2147483648 is one above the largest.
        std::optional<int> whole;
        std::optional<double> real;
        std::string_view rest;  // what TakeNumber<double>() leaves
    };
    for (const auto& [text, whole, real, rest] : {
             Case{"12", 12, 12, ""},
             Case{"-007", -7, -7, ""},
             Case{"2147483648", {}, 2147483648, ""},
             Case{"0.1", {}, 0.1, ""},
             Case{"-.5e-1", {}, -0.05, ""},
             Case{"1.", {}, 1, ""},
             Case{"0e999", {}, 0, ""},
             Case{"-INF", {}, -infinity, ""},
             Case{"1e999", {}, {}, "1e999"},
             Case{"1e-999", {}, {}, "1e-999"},
             Case{"12_tables.sql", {}, {}, "_tables.sql"},
             Case{"1,5", {}, {}, ",5"},
             Case{"0x10", {}, {}, "x10"},
             Case{"1e", {}, {}, "e"},
             Case{"+1", {}, {}, "+1"},
             Case{" 1", {}, {}, " 1"},
             Case{"-", {}, {}, "-"},
             Case{"", {}, {}, ""},
         }) {
        CAPTURE(text);
        CHECK(ParseNumber<int>(text) == whole);
        CHECK(ParseNumber<double>(text) == real);
        std::string_view left = text;
        // A value is returned exactly when text was consumed. "12_tables.sql" yields a number and
        // leaves "_tables.sql", while the out-of-range "1e999" stays untouched.
        CHECK(TakeNumber<double>(left).has_value() == (left != text));
        CHECK(left == rest);
    }
    CHECK(std::isnan(ParseNumber<float>("nan").value()));
    // Rounds to the smallest float above zero instead of failing, whereas 1e39 exceeds the largest
    // float.
    CHECK(ParseNumber<float>("1e-45") == std::numeric_limits<float>::denorm_min());
    CHECK_FALSE(ParseNumber<float>("1e39"));
    CHECK(ParseNumber<uint8_t>("fF", 16) == 255);
    CHECK_FALSE(ParseNumber<uint8_t>("-1"));
}

TEST_CASE("a lenient parser accepts whitespace and a plus sign") {
    for (const char* text : {"5", "+5", " \t+5\r\n"}) CHECK(ParseNumberLeniently<int>(text) == 5);
    // After the plus sign a digit must follow, so "+-5" isn't read as -5.
    for (const char* text : {"", "+", "+-5", "++5", "+ 5", "5 5"}) CHECK_FALSE(ParseNumberLeniently<int>(text));
    CHECK(ParseNumberLeniently<float>(" -1.5 ") == -1.5f);
}
