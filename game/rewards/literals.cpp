/*
 * A recursive parser that turns the text of a Lua table into a list of keys and values. Both
 * public functions create a Reader and differ only in `isFlat_`. Read() loops over the entries,
 * taking a key with ReadKey() and a value with ReadValue(), which comes back to Read() for a
 * nested table. The methods share `rest_`, the text not yet read, and consume it from the front.
 * Text that doesn't fit ends in Fail(), which throws, so no partial result is returned.
 */
#include "game/rewards/literals.h"

#include <algorithm>
#include <cstdlib>

#include "platform/base/numbers.h"
#include "platform/base/texts.h"

namespace Game {
namespace {

// `c | 32` turns an ASCII capital into its small letter: 'F' (0x46) becomes 'f' (0x66).
bool IsHexDigit(char c) { return IsDigit(c) || ((c | 32) >= 'a' && (c | 32) <= 'f'); }
bool IsNamePart(char c) { return IsDigit(c) || c == '_' || ((c | 32) >= 'a' && (c | 32) <= 'z'); }
bool IsReserved(std::string_view name) {
    static constexpr std::string_view words[] = {"and",      "break",  "do",   "else", "elseif", "end",  "false", "for",
                                                 "function", "goto",   "if",   "in",   "local",  "nil",  "not",   "or",
                                                 "repeat",   "return", "then", "true", "until",  "while"};
    return std::ranges::find(words, name) != std::end(words);
}

// Compares only text keys. For other kinds the result is false, so entries with equal numbers as
// keys stay side by side.
bool IsSameName(const Value& a, const Value& b) {
    const auto text = [](const Value& key) {
        return key.GetType().kind == Kind::Text ? static_cast<const std::string*>(key.Address()) : nullptr;
    };
    return text(a) && text(b) && *text(a) == *text(b);
}

class Reader {
  public:
    Reader(std::string_view text, bool isFlat) : rest_(text), isFlat_(isFlat) {}

    Entries ReadAll() {
        Entries entries = Read();
        // Read() also stops at a stray brace or a missing separator. In "a = 1 b = 2" it stops
        // before b, and the rest is an error.
        if (!rest_.empty()) Fail();
        return entries;
    }

  private:
    // Limits the recursion through ReadTable(), so that deeply nested text can't exhaust the
    // stack. The 201st level fails.
    static constexpr int deepest = 200;

    // Reads up to the closing brace or the end of the text.
    Entries Read() {
        Entries entries;
        int64_t index = 0;
        for (Skip(); !rest_.empty() && rest_[0] != '}'; Skip()) {
            Value key = ReadKey();
            // Only values without a key advance the counter: "5, a = 6, 7" gets the keys 1, a and
            // 2.
            if (key.IsNothing()) key = ++index;
            Value value = ReadValue();
            const auto existing =
                std::ranges::find_if(entries, [&](const auto& entry) { return IsSameName(entry.first, key); });
            if (existing == entries.end())
                entries.emplace_back(std::move(key), std::move(value));
            else
                existing->second = std::move(value);  // the last one wins
            Skip();
            // A separator may follow the last entry, but two in a row fail, because ReadValue()
            // finds no value at the second.
            if (!Take(",") && !Take(";")) break;
        }
        Skip();
        // Done at the end, so that nil also removes an earlier value: "a = 1, a = nil" leaves no
        // a. A nil without a key still uses up its number: "5, nil, 7" leaves 1 and 3.
        std::erase_if(entries, [](const auto& entry) { return entry.second.IsNothing(); });
        return entries;
    }

    [[noreturn]] static void Fail() { throw std::invalid_argument("only plain values are allowed"); }
    char Next() const { return rest_.empty() ? '\0' : rest_[0]; }
    bool Take(std::string_view text) {
        if (!rest_.starts_with(text)) return false;
        rest_.remove_prefix(text.size());
        return true;
    }
    char TakeOne() {
        if (rest_.empty()) Fail();
        const char c = rest_[0];
        rest_.remove_prefix(1);
        return c;
    }
    void Expect(std::string_view text) {
        Skip();
        if (!Take(text)) Fail();
    }
    template <class F>
    std::string_view TakeWhile(F belongs) {
        const auto length = std::ranges::find_if_not(rest_, belongs) - rest_.begin();
        const std::string_view taken = rest_.substr(0, length);
        rest_.remove_prefix(length);
        return taken;
    }

    // Skips blanks and comments.
    void Skip() {
        for (;;) {
            TakeWhile([](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); });
            if (isFlat_ || !Take("--")) return;
            // A long bracket right after the dashes makes a comment that may span lines.
            // Otherwise, also for "--[=" without a second bracket, the comment ends with the line.
            if (!StartsLong() || !TryReadLong()) TakeWhile([](char c) { return c != '\n' && c != '\r'; });
        }
    }

    // Returns nothing for a value without a key.
    Value ReadKey() {
        // "[[" opens a long string, which is a value and not a key. A long string as a key needs a
        // blank after the first bracket.
        if (Next() == '[' && !StartsLong()) {
            rest_.remove_prefix(1);
            Skip();
            Value key = ReadValue();
            if (key.IsNothing()) Fail();
            Expect("]");
            Expect("=");
            Skip();
            return key;
        }
        if (!IsNamePart(Next()) || IsDigit(Next())) return {};
        const std::string_view before = rest_;
        const std::string_view name = TakeWhile(IsNamePart);
        Skip();
        // A name is a key only if "=" follows. Otherwise it is put back, so that ReadValue() can
        // read it again as true, false or nil.
        if (IsReserved(name) || !Take("=")) {
            rest_ = before;
            return Value();
        }
        Skip();
        return name;
    }

    Value ReadValue() {
        const char c = Next();
        // Keys in brackets come through here too, so the same limits hold for them.
        if (isFlat_ && !IsDigit(c) && !std::string_view("\"'-.").contains(c)) Fail();
        if (c == '{') return ReadTable();
        if (c == '"' || c == '\'') return ReadQuoted();
        if (StartsLong()) return ReadLong();
        if (Take("-")) {
            Skip();
            return ReadNumber(true);
        }
        if (IsDigit(c) || c == '.') return ReadNumber(false);
        const std::string_view name = TakeWhile(IsNamePart);
        if (name == "true" || name == "false") return name == "true";
        if (name != "nil") Fail();
        return {};
    }
    Value ReadTable() {
        if (++depth_ > deepest) Fail();
        rest_.remove_prefix(1);
        auto table = std::make_shared<Literals>(Read());
        // Read() leaves the closing brace in place; if the text ended instead, this fails.
        Expect("}");
        --depth_;
        return table;
    }

    Value ReadNumber(bool isNegative) {
        const bool isHex = rest_.starts_with("0x") || rest_.starts_with("0X");
        // In hexadecimal, 'e' is a digit, so the exponent starts with 'p'. The sign in 1e+2
        // therefore belongs to the number, while 0x1e+2 ends after 0x1e. Letters are taken along,
        // so that 5abc fails as a whole instead of giving 5.
        const char exponent = isHex ? 'p' : 'e';
        char last = '\0';
        const std::string text(TakeWhile([&](char c) {
            const bool isSign = (c == '+' || c == '-') && (last | 32) == exponent;
            last = c;
            return isSign || c == '.' || IsNamePart(c);
        }));
        const std::string_view digits = std::string_view(text).substr(isHex ? 2 : 0);
        if (const auto integer = ParseNumber<int64_t>(digits, isHex ? 16 : 10))
            return isNegative ? -*integer : *integer;
        // A fraction, or too large for an integer.
        char* end = nullptr;
        // Gets the text with its "0x", which strtod() understands itself. It has to use up
        // everything: for 1.2.3 it stops after 1.2, and the number is refused.
        const double real = std::strtod(text.c_str(), &end);
        if (end != text.data() + text.size() || !(IsDigit(text[0]) || text[0] == '.'))
            Fail();  // strtod() also accepts "inf"
        return isNegative ? -real : real;
    }

    Value ReadQuoted() {
        const char quote = TakeOne();
        std::string text;
        // TakeOne() fails at the end of the text, so a missing closing quote is an error.
        for (char c; (c = TakeOne()) != quote;) {
            if (c == '\n' || c == '\r') Fail();
            if (c == '\\')
                ReadEscape(text);
            else
                text.push_back(c);
        }
        return text;
    }
    void ReadEscape(std::string& text) {
        // The two strings run in parallel: 'n' is at index 3 of the first, and the line feed at
        // index 3 of the second. An escape has to be added to both at the same place.
        static constexpr std::string_view names = "abfnrtv\\\"'\n", characters = "\a\b\f\n\r\t\v\\\"'\n";
        const char c = TakeOne();
        if (const size_t index = names.find(c); index != names.npos) {
            text += characters[index];
        } else if (c == 'z') {
            TakeWhile([](char blank) { return blank == ' ' || (blank >= '\t' && blank <= '\r'); });
        } else if (c == 'x') {
            if (rest_.size() < 2 || !IsHexDigit(rest_[0]) || !IsHexDigit(rest_[1])) Fail();
            text += static_cast<char>(std::stoi(std::string(rest_.substr(0, 2)), nullptr, 16));
            rest_.remove_prefix(2);
        } else if (c == 'u') {
            if (!Take("{")) Fail();
            const std::string code(TakeWhile(IsHexDigit));
            // The length is checked before std::stoul() runs, so the number can't overflow.
            // 0x10FFFF is the last Unicode code point.
            if (code.empty() || code.size() > 6 || std::stoul(code, nullptr, 16) > 0x10FFFF || !Take("}")) Fail();
            text += WriteCharacter(static_cast<char32_t>(std::stoul(code, nullptr, 16)));
        } else if (IsDigit(c)) {
            int code = c - '0';
            // Takes at most three digits in all: \65 gives 6 * 10 + 5 = 65, and in \1234 the 4
            // remains ordinary text.
            for (int i = 0; i < 2 && IsDigit(Next()); ++i) code = code * 10 + TakeOne() - '0';
            if (code > 255) Fail();
            text += static_cast<char>(code);
        } else {
            Fail();
        }
    }

    // Long strings: [[text]], [=[text]=] ...
    bool StartsLong() const { return rest_.starts_with("[[") || rest_.starts_with("[="); }
    std::optional<std::string> TryReadLong() {
        // Counts the equals signs between the brackets: in "[==[" the first other character is at
        // index 3, which gives 2. If the text ends before one is found, its size is used instead.
        const size_t equals = std::min(rest_.find_first_not_of('=', 1), rest_.size()) - 1;
        // Nothing has been consumed yet, so Skip() can still treat the text as a comment of one
        // line.
        if (rest_.substr(equals + 1, 1) != "[") return {};
        const std::string close = "]" + std::string(equals, '=') + "]";
        rest_.remove_prefix(equals + 2);
        const size_t end = rest_.find(close);
        if (end == rest_.npos) Fail();
        std::string text(rest_.substr(0, end));
        rest_.remove_prefix(end + close.size());
        // As in Lua, a line break right after the opening bracket isn't part of the text.
        if (text.starts_with("\r\n")) return text.substr(2);
        return text.starts_with('\n') ? text.substr(1) : text;
    }
    Value ReadLong() {
        auto text = TryReadLong();
        if (!text) Fail();
        return *text;
    }

    std::string_view rest_;
    const bool isFlat_;
    int depth_ = 0;
};

}  // namespace

Entries ReadLiterals(std::string_view text) { return Reader(text, false).ReadAll(); }
Entries ReadFlatLiterals(std::string_view text) { return Reader(text, true).ReadAll(); }

}  // namespace Game
