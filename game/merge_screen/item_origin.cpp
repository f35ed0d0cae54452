#include "game/merge_screen/item_origin.h"

namespace Game::MergeGames {
namespace {

const EmitterSettings* EmitterOf(const MergeGameSettings& content, const std::string& key) {
    const auto& settings = content.ChainItems.Find(key);
    return settings ? settings->Emitter.get() : nullptr;
}

bool Gives(const EmitterSettings* emitter, const std::string& chain) {
    return emitter && std::ranges::find(emitter->DropList, chain, &BoardItem::Type) != emitter->DropList.end();
}

std::optional<BoardItem> Parse(const std::string& key) {
    BoardItem item{.Key = key};
    return DataMapper::TryParseBoardItemKey(key, item.Type, item.Level) ? std::optional(item) : std::nullopt;
}

// Returns the player's items that give items of the chain, without duplicates, in the order of `present`.
std::vector<BoardItem> PresentMakers(const std::string& chain, const MergeGameSettings& content,
                                     const std::vector<std::string>& present) {
    std::vector<BoardItem> makers;
    for (const std::string& key : present) {
        const bool isNew = std::ranges::find(makers, key, &BoardItem::Key) == makers.end();
        if (!isNew || !Gives(EmitterOf(content, key), chain)) continue;
        if (const auto maker = Parse(key)) makers.push_back(*maker);
    }
    return makers;
}

// Returns all emitters in the content that give items of the chain; of each emitter chain only the lowest.
std::vector<BoardItem> AllMakers(const std::string& chain, const MergeGameSettings& content) {
    std::vector<BoardItem> makers;
    for (const auto& [key, settings] : content.ChainItems) {
        if (!Gives(settings->Emitter.get(), chain)) continue;
        const auto maker = Parse(key);
        if (!maker) continue;
        const auto same = std::ranges::find(makers, maker->Type, &BoardItem::Type);
        if (same == makers.end())
            makers.push_back(*maker);
        else if (maker->Level < same->Level)
            *same = *maker;
    }
    return makers;
}

// Returns what gives this temporary emitter: one of the player's items, or else the item with the lowest level.
std::optional<BoardItem> MakerOf(const BoardItem& emitter, const MergeGameSettings& content,
                                 const std::vector<std::string>& present) {
    std::vector<BoardItem> makers = PresentMakers(emitter.Type, content, present);
    if (!makers.empty()) return makers[0];
    makers = AllMakers(emitter.Type, content);
    std::erase_if(makers, [&](const BoardItem& maker) { return maker.Key == emitter.Key; });
    const auto lowest = std::ranges::min_element(makers, {}, &BoardItem::Level);
    return lowest == makers.end() ? std::nullopt : std::optional(*lowest);
}

ItemOrigin Sorted(ItemOrigin::Kind kind, std::vector<BoardItem> items) {
    std::ranges::sort(items, {}, [](const BoardItem& item) { return std::tie(item.Type, item.Level); });
    return {kind, std::move(items)};
}

}  // namespace

ItemOrigin FindOrigin(const BoardItem& item, const MergeGameSettings& content,
                      const std::vector<std::string>& present) {
    using Kind = ItemOrigin::Kind;
    if (!content.ChainItems.Find(item.Key)) return {};
    if (const EmitterSettings* emitter = EmitterOf(content, item.Key))
        return Sorted(Kind::Gives, {emitter->DropList.begin(), emitter->DropList.end()});
    const auto& chain = content.ChainsInfo.Find(item.Type);
    if (chain && chain->IsBooster) return {Kind::Booster, {}};

    std::vector<BoardItem> makers = PresentMakers(item.Type, content, present);
    if (makers.empty()) makers = AllMakers(item.Type, content);
    if (makers.empty()) return {};
    if (makers.size() == 1 && EmitterOf(content, makers[0].Key)->Type == EmitterType::Temporary) {
        if (const auto first = MakerOf(makers[0], content, present)) return {Kind::ComesThrough, {*first, makers[0]}};
    }
    return Sorted(Kind::ComesFrom, std::move(makers));
}

}  // namespace Game::MergeGames
