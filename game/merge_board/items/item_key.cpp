/*
 * Splits item keys into a type and a level and checks them against the game's content. Parsing
 * tests only the form; the TryCreate() functions then ask the resource manager whether such an
 * item exists. Failures give an empty result instead of an exception.
 */
#include "game/merge_board/items/item_key.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "platform/base/numbers.h"
#include "platform/base/texts.h"

namespace Game::MergeGames {
namespace {

const VortaLog log = LogManager::GetLogger("DataMapper");

bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

}  // namespace

// The outputs are reset first, so after a failure they hold no old values. "abc12" gives "abc" and
// 12.
bool DataMapper::TryParseBoardItemKey(std::string_view itemKey, std::string& type, int& level) {
    type.clear();
    level = 0;
    if (itemKey.empty()) {
        log.Error("TryParseBoardItemKey. itemKey is null or empty");
        return false;
    }
    const size_t letters = std::ranges::find_if_not(itemKey, IsLetter) - itemKey.begin();
    const std::string_view digits = itemKey.substr(letters);
    if (letters < 1 || letters > 4 || digits.empty() || digits.size() > 10 || !std::ranges::all_of(digits, IsDigit)) {
        log.Error("TryParseBoardItemKey. Incorrect item key format \"{}\"", itemKey);
        return false;
    }
    // Only digits get here, so what can still fail is the range: 9999999999 has ten digits but
    // doesn't fit an int.
    const auto number = ParseNumber<int>(digits);
    if (!number) {
        log.Error("TryParseBoardItemKey. Parse level error \"{}\"", digits);
        return false;
    }
    level = *number;
    type = itemKey.substr(0, letters);
    return true;
}

// Leading zeros aren't restored: "ab01" is parsed as level 1, which gives "ab1" here.
std::string DataMapper::ToKey(std::string_view type, int level) { return fmt::format("{}{}", type, level); }

bool IMergeGameBaseResourceManager::ValidateItem(std::string_view itemKey) const {
    // TryCreate() calls the overload with type and level, not this one, so there is no recursion.
    return BoardItem::TryCreate(itemKey, *this).has_value();
}

bool IMergeGameBaseResourceManager::IsKnown(std::string_view itemKey) {
    // Without loaded content only the form of the key can be checked, so any well-formed key
    // passes.
    if (const auto content = Container::Find<IMergeGameBaseResourceManager>()) return content->ValidateItem(itemKey);
    std::string type;
    int level = 0;
    return DataMapper::TryParseBoardItemKey(itemKey, type, level);
}

std::optional<BoardItem> BoardItem::TryCreate(std::string_view itemKey, const IMergeGameBaseResourceManager& resm) {
    BoardItem item{.Key = std::string(itemKey)};
    if (!DataMapper::TryParseBoardItemKey(itemKey, item.Type, item.Level)) return {};
    if (!resm.ValidateItem(item.Type, item.Level)) return {};
    return item;
}

std::optional<BoardItemCount> BoardItemCount::TryCreate(std::string_view itemKey, int count,
                                                        const IMergeGameBaseResourceManager& resm) {
    auto item = BoardItem::TryCreate(itemKey, resm);
    // A count of zero or less gives no value, so an existing BoardItemCount from here is positive.
    if (!item || count <= 0) return {};
    return BoardItemCount{std::move(*item), count};
}

std::optional<BoardItemCount> BoardItemCount::Parse(std::string_view text, const IMergeGameBaseResourceManager& resm) {
    const size_t sign = text.find('=');
    // Expects the form of ToString(), such as "abc12=3". A text without a sign or without a key
    // before it is rejected unlogged.
    if (sign == std::string_view::npos || sign == 0) return {};
    const auto count = ParseNumberLeniently<int>(text.substr(sign + 1));
    return count ? TryCreate(text.substr(0, sign), *count, resm) : std::nullopt;
}

std::string BoardItemCount::ToString() const { return fmt::format("{}={}", Key, Count); }

}  // namespace Game::MergeGames
