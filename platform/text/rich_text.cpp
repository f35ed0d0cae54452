/*
 * Turns text with tags into plain text and a list of spans, each with the style that holds until
 * the next span begins. The free Parse resets the result and hands it to a Parser, which copies
 * text and passes what stands between angle brackets to Take. Begin and End keep a stack of open
 * tags, each with the style outside it, and both switch styles through Use. Tags that aren't
 * understood stay in the text as written.
 */
#include "platform/text/rich_text.h"

#include "platform/base/numbers.h"

namespace pond::lettering {
namespace {

std::optional<Color> ReadColor(std::string_view value) {
    if (value.starts_with('#')) value.remove_prefix(1);
    const auto number = ParseNumber<uint32_t>(value, 16);
    if (!number || (value.size() != 6 && value.size() != 8)) return {};
    // Six digits get full opacity: FF8000 becomes FF8000FF, whose bytes are then read from the
    // highest down.
    const uint32_t color = value.size() == 6 ? *number << 8 | 255 : *number;
    const auto part = [&](int shift) { return static_cast<float>(color >> shift & 255) / 255; };
    return Color{part(24), part(16), part(8), part(0)};
}

std::optional<float> ReadNumber(std::string_view value) {
    const auto number = ParseNumber<float>(value);
    return number && *number > 0 && *number <= 1000 ? number : std::nullopt;
}

std::string_view Unquoted(std::string_view value) {
    // The size check keeps a lone quote from counting as both the first and the last.
    const bool isQuoted = value.size() >= 2 && value.front() == '"' && value.back() == '"';
    return isQuoted ? value.substr(1, value.size() - 2) : value;
}

class Parser {
  public:
    explicit Parser(RichText& result) : result_(result) {}

    void Parse(std::string_view source) {
        while (!source.empty()) {
            const size_t open = source.find('<');
            result_.text += source.substr(0, open);
            if (open == source.npos) return;
            source.remove_prefix(open);
            const size_t close = source.find('>');
            const bool isMark = close != source.npos && Take(source.substr(1, close - 1));
            // Only the bracket itself becomes text and scanning goes on right behind it, so a real
            // tag that follows a stray bracket is still found.
            if (!isMark) result_.text += '<';
            source.remove_prefix(isMark ? close + 1 : 1);
        }
    }

  private:
    bool Take(std::string_view mark) {
        if (mark == "lt" || mark == "br") {
            result_.text += mark == "lt" ? '<' : '\n';
            return true;
        }
        if (mark.starts_with('/')) return End(mark.substr(1));
        if (mark == "nobr") return Begin(mark, [](RichText::Style& style) { style.keepsTogether = true; });
        const size_t equals = mark.find('=');
        if (equals == mark.npos) return false;
        return Take(mark.substr(0, equals), Unquoted(mark.substr(equals + 1)));
    }

    bool Take(std::string_view name, std::string_view value) {
        if (name == "color") {
            const auto color = ReadColor(value);
            return color && Begin(name, [&](RichText::Style& style) { style.color = color; });
        }
        if (name == "size") {
            const bool isShare = value.ends_with('%');
            const auto size = ReadNumber(value.substr(0, value.size() - isShare));
            return size && Begin(name, [&](RichText::Style& style) {
                // Percentages multiply: 50% within 80% gives 0.8 * 50 / 100 = 0.4. A fixed size
                // resets the share to 1.
                style.share = isShare ? style.share * *size / 100 : 1;
                if (!isShare) style.size = *size;
            });
        }
        if (name == "link") {
            result_.links.emplace_back(value);
            const int link = static_cast<int>(result_.links.size()) - 1;
            return Begin(name, [&](RichText::Style& style) { style.link = link; });
        }
        if (name == "sprite name") {
            result_.pictures.emplace_back(value);
            const int picture = static_cast<int>(result_.pictures.size()) - 1;
            // Opened and closed around a single sign, so that the picture's style covers nothing
            // else.
            Begin("sprite", [&](RichText::Style& style) { style.picture = picture; });
            result_.text += PictureSign;
            return End("sprite");
        }
        return false;
    }

    template <class Change>
    bool Begin(std::string_view name, Change change) {
        // A copy, because Use may add a span and thereby move the others in memory.
        const RichText::Style outer = result_.spans.back().style;
        open_.push_back({name, outer});
        RichText::Style style = outer;
        change(style);
        Use(style);
        return true;
    }

    // Also ends tags that were opened inside.
    bool End(std::string_view name) {
        // Searches from the innermost tag. If nobr was opened within size, ending size drops both,
        // and a later end of nobr is shown as text.
        const auto begun = std::ranges::find(open_.rbegin(), open_.rend(), name, &Open::name);
        if (begun == open_.rend()) return false;
        // Must come before the erase, which removes the element that holds this style.
        Use(begun->outer);
        open_.erase(begun.base() - 1, open_.end());
        return true;
    }

    // Restyles the last span if no text has followed its start, so adjacent tags leave no empty
    // spans between them. It needs at least one span, which the free Parse provides.
    void Use(const RichText::Style& style) {
        RichText::Span& last = result_.spans.back();
        if (last.begin == result_.text.size())
            last.style = style;
        else
            result_.spans.push_back({result_.text.size(), style});
    }

    struct Open {
        std::string_view name;
        RichText::Style outer;
    };
    RichText& result_;
    std::vector<Open> open_;
};

}  // namespace

void Parse(std::string_view source, bool hasMarks, RichText& result) {
    result.text.clear();
    result.links.clear();
    result.pictures.clear();
    result.spans.assign(1, {});
    if (hasMarks)
        Parser(result).Parse(source);
    else
        result.text = source;
}

// Only the opening bracket is replaced, since a closing one on its own is plain text to the
// parser.
std::string Escaped(std::string_view text) {
    std::string escaped;
    for (char c : text) {
        if (c == '<')
            escaped += "<lt>";
        else
            escaped += c;
    }
    return escaped;
}

}  // namespace pond::lettering
