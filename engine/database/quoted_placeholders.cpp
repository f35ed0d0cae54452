/*
 * Rewrites SQL text so that placeholders inside string literals become operands of || outside the
 * quotes. ToBound() walks through the query and hands each literal to TakeLiteral(), which
 * consumes it from the front; the rest is copied unchanged.
 */
#include "engine/database/quoted_placeholders.h"

#include <fmt/format.h>

#include <algorithm>

namespace DeduzUrazod {

// Removes a literal from the beginning of a query, and returns it without placeholders in quotes.
static std::string TakeLiteral(std::string_view& query) {
    std::string literal = "'";
    bool isExpression = false, isOpen = true;
    const auto add = [&](std::string_view text, size_t taken) {
        literal += text;
        query.remove_prefix(taken);
    };
    query.remove_prefix(1);
    while (isOpen && !query.empty()) {
        const size_t end = query.find_first_not_of("0123456789", 1);
        // Requires at least one digit and a closing brace: for "{12}%'" end is 3. Other braces are
        // plain text.
        const bool isPlaceholder = query[0] == '{' && end != 1 && end != query.npos && query[end] == '}';
        isExpression |= isPlaceholder || query.starts_with("{{");
        if (isPlaceholder) {
            // NULL joined with || makes the whole text NULL, hence ifnull.
            add(fmt::format("'||ifnull({},'')||'", query.substr(0, end + 1)), end + 1);
        } else if (query.starts_with("{{")) {
            add("{'||'", 2);  // split, since {{0}} would look like a placeholder otherwise
        } else if (query.starts_with("}}")) {
            add("}", 2);
        } else if (query.starts_with("''")) {
            // A doubled quote is an escaped one and must be tested before the single quote that
            // ends the literal.
            add("''", 2);
        } else {
            isOpen = query[0] != '\'';
            add(query.substr(0, 1), 1);
        }
    }
    // The parentheses keep the parts together, as COLLATE binds more tightly than ||.
    return isExpression ? "(" + literal + ")" : literal;
}

std::string ToBound(std::string_view query) {
    std::string bound;
    while (!query.empty()) {
        if (query[0] == '\'') {
            bound += TakeLiteral(query);
            continue;
        }
        // Quoted names and comments are copied in one piece, so an apostrophe in them doesn't
        // start a literal. An unclosed one reaches to the end of the query.
        size_t length = 1;
        if (query[0] == '"') length = std::min(query.find('"', 1), query.size() - 1) + 1;
        if (query.starts_with("--")) length = std::min(query.find('\n'), query.size());
        bound += query.substr(0, length);
        query.remove_prefix(length);
    }
    return bound;
}

}  // namespace DeduzUrazod
