/*
 * Turns a link into a kind and a map of parameters. Decoded removes the "n_" or "c_" prefix and
 * unscrambles the latter, Parse cuts off the kind, ReadParameters fills data_, and CheckCrc
 * compares the checksum if the link has one. UseCode must run before a scrambled link or one with
 * a checksum is read, as both need the code that is shared here by all links.
 */
#include "game/links/deeplink.h"

#include "engine/logging/logger.h"
#include "game/economy/currency.h"
#include "platform/base/numbers.h"
#include "platform/base/texts.h"
#include "platform/digests/digests.h"
#include "platform/types/json.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("Deeplink");

struct Code {
    uint8_t payloadMask;
    uint32_t checkSeed;
};
std::optional<Code> code;

std::optional<std::string> Decoded(const std::string& link) {
    if (link.starts_with("n_")) return link.substr(2);
    if (!link.starts_with("c_")) {
        log.Error("DecodeLink. Incorrect prefix \"{}\"", link.substr(0, 2));
        return {};
    }
    if (!code) {
        log.Error("Scrambled links require the code from links.json");
        return std::nullopt;
    }
    auto bytes = digests::FromBase64(link.substr(2));
    if (!bytes) {
        log.Error("Converting string from Base64 caught error: not valid Base64");
        return std::nullopt;
    }
    uint8_t mask = code->payloadMask;
    // The mask alternates with its complement: with 0x0F, the bytes are combined with 0x0F, 0xF0,
    // 0x0F and so on. The exchange hands out the current mask and stores the next one.
    for (char& byte : *bytes) byte ^= static_cast<char>(std::exchange(mask, static_cast<uint8_t>(~mask)));
    return bytes;
}

size_t FindIgnoringCase(std::string_view text, std::string_view part) {
    // The sum on the left avoids a subtraction, which would wrap around if the text is shorter
    // than the part.
    for (size_t i = 0; i + part.size() <= text.size(); ++i)
        if (EqualIgnoringCase(text.substr(i, part.size()), part)) return i;
    return text.npos;
}

// Converts the text to UTF-16 code units.
std::u16string Units(std::string_view text) {
    std::u16string units;
    while (!text.empty()) {
        const char32_t letter = TakeCharacter(text);
        if (letter < 0x10000) {
            units += static_cast<char16_t>(letter);
        } else {
            // Letters beyond 0xFFFF become a surrogate pair: for 0x1F600, the rest is 0xF600,
            // which gives 0xD83D and 0xDE00.
            units += static_cast<char16_t>(0xD800 + ((letter - 0x10000) >> 10));
            units += static_cast<char16_t>(0xDC00 + ((letter - 0x10000) & 0x3FF));
        }
    }
    return units;
}

}  // namespace

void Deeplink::UseCode(std::string_view json) {
    const Json read = Json::Parse(json);
    code = {read["payload_mask"].To<uint8_t>(), read["check_seed"].To<uint32_t>()};
}

Deeplink::Deeplink(const std::string& link) {
    const std::string trimmed(Trimmed(link));
    if (trimmed.size() < link.size()) log.Warning("\"{}\" contains unnecessary space(s).", link);
    isValid_ = Parse(trimmed);
    if (isValid_) return;
    // Parse may fail after it has read parameters, for instance at a wrong checksum, and an
    // invalid link must not offer them.
    data_.clear();
    text_.clear();
    log.Error("\"{}\" has wrong format!", link);
}

bool Deeplink::Parse(const std::string& link) {
    const auto decoded = Decoded(link);
    if (!decoded) return false;
    constexpr std::pair<std::string_view, DeeplinkType> kinds[] = {{"gift?", DeeplinkType::Gift},
                                                                   {"rwrd?", DeeplinkType::Reward}};
    for (const auto& [prefix, type] : kinds) {
        if (!decoded->starts_with(prefix)) continue;
        type_ = type;
        text_ = decoded->substr(prefix.size());
        // The order matters: CheckCrc takes the expected value from data_, which ReadParameters
        // fills.
        return ReadParameters(text_) && CheckCrc(*decoded);
    }
    return false;
}

bool Deeplink::ReadParameters(std::string_view text) {
    while (!text.empty()) {
        const std::string_view piece = text.substr(0, text.find('&'));
        // The last piece has no '&' after it, so the length is limited to what is left.
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
        if (piece.empty()) continue;
        const size_t end = piece.find_first_of(" =");
        // Refuses an empty name, an empty value, a missing '=' and a space before it.
        // "gold=5&&energy=10" gives two parameters, as empty pieces are skipped; if a name is
        // repeated, the last value counts.
        if (end == 0 || end >= piece.size() - 1 || piece[end] != '=') {
            log.Error("Couldn't parse parameters from string!");
            return false;
        }
        data_[std::string(piece.substr(0, end))] = piece.substr(end + 1);
    }
    return !data_.empty();
}

bool Deeplink::CheckCrc(std::string_view decoded) {
    const size_t position = FindIgnoringCase(decoded, "&crc=");
    if (position == decoded.npos) return true;
    const auto expected = GetInteger("crc");
    // The number must fit into a signed 32-bit integer: 3000000000 is refused here, while -1
    // passes and fails at the comparison below.
    if (!expected || *expected != static_cast<int32_t>(*expected)) {
        log.Error("Parsing CRC value has failed!");
        return false;
    }
    if (!code) {
        log.Error("Links with a checksum require the code from links.json");
        return false;
    }
    uint32_t check = code->checkSeed, i = 0;
    // Covers the decoded text from the kind up to "&crc=", in UTF-16 units, so a letter outside
    // the basic plane counts as two. With a seed of 0, "ab" would give 0 ^ 97 = 97 and then 97 ^
    // (1 + 98) = 2.
    for (const char16_t unit : Units(decoded.substr(0, position))) check ^= i++ + unit;
    if (*expected < 0 || *expected != check) {
        log.Error("\"{}\" Wrong CRC!", decoded);
        return false;
    }
    // Callers see only the real parameters; text_ still contains the checksum.
    data_.erase("crc");
    return true;
}

Deeplink::Parameters Deeplink::GetCurrencyData() const {
    // Filters a copy, so data_ keeps the parameters that aren't currencies.
    Parameters found = data_;
    std::erase_if(found, [](const auto& entry) { return CurrencyByName(entry.first) == CurrencyType::Unknown; });
    return found;
}

std::optional<std::string> Deeplink::GetText(const std::string& name) const {
    const auto found = data_.find(name);
    return found != data_.end() ? std::optional(found->second) : std::nullopt;
}

std::optional<int64_t> Deeplink::GetInteger(const std::string& name) const {
    const auto found = data_.find(name);
    return found != data_.end() ? ParseNumberLeniently<int64_t>(found->second) : std::nullopt;
}

}  // namespace Game
