/*
 * Works out what an item gives or where the player can get it. FindOrigin answers in a fixed
 * order: items missing from the content have no origin, emitters list their drops, boosters are
 * only marked as such, and the rest get their sources. Sources are looked for among the player's
 * items first, and in the whole content only if that finds none. The result depends on the
 * arguments alone.
 */
#include "game/merge_screen/item_origin.h"

#include <tuple>

namespace Game::MergeGames {
namespace {

// Compares chains, not levels: an emitter that drops level 1 also counts as a source of level 5,
// which is merged from it. An item without an emitter gives nothing.
bool Gives(const std::shared_ptr<EmitterSettings>& emitter, const std::string& chain) {
    return emitter && std::ranges::find(emitter->DropList, chain, &BoardItem::Type) != emitter->DropList.end();
}

std::optional<BoardItem> Parse(const std::string& key) {
    BoardItem item{.Key = key};
    return DataMapper::TryParseBoardItemKey(key, item.Type, item.Level) ? std::optional(item) : std::nullopt;
}

// Returns the player's items that give items of the chain, without duplicates, in the order of `present`.
std::vector<BoardItem> PlayersSources(const std::string& chain, const MergeGameSettings& content,
                                      const std::vector<std::string>& present) {
    std::vector<BoardItem> sources;
    for (const std::string& key : present) {
        // Duplicates are found by key, so two levels of the same emitter chain both stay in the
        // list.
        const bool isNew = std::ranges::find(sources, key, &BoardItem::Key) == sources.end();
        if (!isNew || !Gives(content.EmitterOf(key), chain)) continue;
        if (const auto source = Parse(key)) sources.push_back(*source);
    }
    return sources;
}

// Returns all emitters in the content that give items of the chain; of each emitter chain only the lowest.
std::vector<BoardItem> AllSources(const std::string& chain, const MergeGameSettings& content) {
    std::vector<BoardItem> sources;
    for (const auto& [key, settings] : content.ChainItems) {
        if (!Gives(settings->Emitter, chain)) continue;
        const auto source = Parse(key);
        if (!source) continue;
        // Each emitter chain keeps one entry, replaced in place: if levels 5, 3 and 7 come in, 3
        // is left.
        const auto same = std::ranges::find(sources, source->Type, &BoardItem::Type);
        if (same == sources.end())
            sources.push_back(*source);
        else if (source->Level < same->Level)
            *same = *source;
    }
    return sources;
}

// Returns what gives this temporary emitter: one of the player's items, or else the item with the lowest level.
std::optional<BoardItem> SourceOf(const BoardItem& emitter, const MergeGameSettings& content,
                                  const std::vector<std::string>& present) {
    std::vector<BoardItem> sources = PlayersSources(emitter.Type, content, present);
    if (!sources.empty()) return sources[0];
    sources = AllSources(emitter.Type, content);
    // An emitter that drops its own chain would otherwise be named as its own source.
    std::erase_if(sources, [&](const BoardItem& source) { return source.Key == emitter.Key; });
    // For an empty list this is end(), which becomes nullopt below.
    const auto lowest = std::ranges::min_element(sources, {}, &BoardItem::Level);
    return lowest == sources.end() ? std::nullopt : std::optional(*lowest);
}

ItemOrigin Sorted(ItemOrigin::Kind kind, std::vector<BoardItem> items) {
    // Compares by chain, then by level: b1, a3, a2 become a2, a3, b1.
    std::ranges::sort(items, {}, [](const BoardItem& item) { return std::tie(item.Type, item.Level); });
    return {kind, std::move(items)};
}

}  // namespace

ItemOrigin FindOrigin(const BoardItem& item, const MergeGameSettings& content,
                      const std::vector<std::string>& present) {
    using Kind = ItemOrigin::Kind;
    if (!content.ChainItems.Find(item.Key)) return {};
    // Comes before the search for sources, so an emitter shows its drops even if something else
    // gives it.
    if (const auto emitter = content.EmitterOf(item.Key))
        return Sorted(Kind::Gives, {emitter->DropList.begin(), emitter->DropList.end()});
    const auto& chain = content.ChainsInfo.Find(item.Type);
    if (chain && chain->IsBooster) return {Kind::Booster, {}};

    std::vector<BoardItem> sources = PlayersSources(item.Type, content, present);
    if (sources.empty()) sources = AllSources(item.Type, content);
    if (sources.empty()) return {};
    // Sources have passed Gives, so they have an emitter. If the only source is temporary, the
    // player also needs to know where to get that.
    if (sources.size() == 1 && content.EmitterOf(sources[0].Key)->Type == EmitterType::Temporary) {
        if (const auto first = SourceOf(sources[0], content, present))
            return {Kind::ComesThrough, {*first, sources[0]}};
    }
    return Sorted(Kind::ComesFrom, std::move(sources));
}

}  // namespace Game::MergeGames
