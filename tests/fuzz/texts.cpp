/*
 * Feeds arbitrary bytes to the formula evaluator, the formatter, several small parsers and the
 * text layout. Apart from patterns that the formatter rejects with FormatError, no exception is
 * expected. Results aren't compared with anything; the targets look for crashes and hangs. The
 * text target keeps one set of fonts for the whole process, while the other state is made anew for
 * each input.
 */
#include <bit>

#include "engine/core/parsing.h"
#include "engine/extras/tools/formuler.h"
#include "platform/base/format.h"
#include "platform/files/files.h"
#include "platform/render/device.h"
#include "platform/text/fonts.h"
#include "platform/text/text_block.h"
#include "platform/ui/painter.h"
#include "tests/fuzz/fuzz.h"

using namespace pond;

static const FuzzTarget formulaTarget("formula", [](std::string_view bytes) {
    double result;
    DeduzUrazod::Formuler::Evaluate(std::string(bytes), result, [](std::string_view name) -> std::optional<double> {
        // One known name and no others, so formulas reach both outcomes of the lookup.
        return name == "x" ? std::optional(3.0) : std::nullopt;
    });
});

// The first eight bytes are a number, the others a format pattern and other texts.
static const FuzzTarget formatTarget("format", [](std::string_view bytes) {
    if (bytes.size() < 8) return;
    int64_t number;
    // Copied because the bytes needn't be aligned for an int64_t.
    std::memcpy(&number, bytes.data(), 8);
    const std::string text(bytes.substr(8));
    // Any eight bytes are possible, so the number is brought into range first; negative ones
    // become 0.
    const DateTime time{std::clamp<int64_t>(number, 0, 3155378975999999999)};
    // The same bits read as a double can also give infinities and NaN.
    const auto real = std::bit_cast<double>(number);
    try {
        Format(text, number, real, static_cast<float>(real), "text", time, true, static_cast<uint64_t>(number));
    } catch (const FormatError&) {
    }
    using namespace DeduzUrazod::Utils;
    int whole;
    float part;
    Vector2 point;
    TimeSpan span;
    DateTime moment;
    Int32TryParseFast(text, whole);
    FloatTryParseFast(text, part);
    Vector2TryParse(text, point);
    TryParseIso8601Duration(text, span);
    DateTime::TryParse(text, moment);
    CompareVersions(text, "1.2.3");
    ColorFromHex(text);
    time.ToText(text);
});

namespace {

// The order of the members matters: the atlas refers to the device and the fonts to the atlas.
struct Page {
    gfx::Recorder device;
    gfx::Atlas atlas{device};
    lettering::Fonts fonts{atlas, [](const std::string& path) -> std::optional<std::string> {
        // Only the built-in font can be read; any other path looks like a missing file.
        return path == lettering::Fonts::Own ? std::optional(files::Read(ROBOTO).value()) : std::nullopt;
    }};
};

}  // namespace

// The first two bytes select the text options.
static const FuzzTarget textTarget("text", [](std::string_view bytes) {
    using namespace lettering;
    if (bytes.size() < 2) return;
    const auto how = static_cast<uint8_t>(bytes[0]), number = static_cast<uint8_t>(bytes[1]);
    bytes.remove_prefix(2);
    static Page& page = *new Page;
    TextBlock block;
    gfx::Mesh mesh;
    Look look;
    look.wraps = how & 1;
    look.fits = how & 2;
    look.outline.a = how & 4 ? 1 : 0;
    // Runs from -2 to 253, so the caret can lie before the start and far behind the end of the
    // text.
    if (how & 8) look.caret = number - 2;
    // Bit 16 leaves the block without fonts.
    block.Set(how & 16 ? nullptr : &page.fonts, bytes, !(how & 32), 20);
    block.Draw({0, 0, static_cast<float>(number), 50}, look, mesh);
    block.Size(number);
    Escaped(bytes);
});
