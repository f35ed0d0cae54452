/*
 * Loads the item chains from a Lua script and answers questions about them: whether an item
 * exists, which picture belongs to it and what it is called. The constructor defines the functions
 * with which the script builds its objects, then calls the script to fill ChainsInfo and
 * ChainItems. Later look-ups find a chain by the item's type and build names from its ResId and
 * the level. The last part of the code offers the same data to scripts.
 */
#include "game/mining/rules/chains.h"

#include "engine/logging/logger.h"
#include "engine/resources/graph_resource.h"
#include "engine/texts/locale_manager.h"
#include "game/economy/currency_words.h"
#include "game/merge_board/items/describe_catalogue.h"
#include "game/mining/rules/script_functions.h"
#include "platform/text/translations.h"
#include "platform/types/description.h"
#include "platform/types/shared_list.h"

namespace Game::MergeMiner {
namespace {

using MergeGames::ResKeyType;
const VortaLog log = LogManager::GetLogger("MergeMinerResourceManager");

std::string NameOf(ResKeyType kind) { return EnumerationText(typeOf<ResKeyType>, static_cast<int>(kind)); }

// Logs an error and returns null if there is no such chain.
const std::shared_ptr<ChainInfo>& FindChain(const Catalogue<ChainInfo>& chains, const std::string& name) {
    const auto& chain = chains.Find(name);
    if (!chain) log.Error("ChainsInfoMap: TryGetInfo. Chain \"{}\" is not found", name);
    return chain;
}

}  // namespace

std::optional<std::string> KeyOf(const Value& item) {
    // Only a pointer can lead to an object with a key. Values of other kinds keep an empty
    // ObjectRef and give nothing.
    const bool isObject = item.GetType().kind == Kind::Pointer;
    const ObjectRef object = isObject ? ObjectBehind(item.GetType(), item.Address()) : ObjectRef();
    if (!object) return {};
    std::string key;
    // The member is found by name at run time, so an item and its view need no common type here.
    GetMember(*object.type, object.address, "Key").TryTo(key);
    return key;
}

ResourceManager::ResourceManager() {
    // Content may add names of items in a file of its own.
    if (auto* texts = LocaleManager::Instance())
        texts->LoadStrings("Assets/GameData/merge_items/items", "__mm_locale__", true);
    LuaScriptHelper script(fmt::format("{}merge_miner_resm.lua", ScriptsFolder), NonOwning(*this));
    // Without the script the chains stay empty, and ValidateItem() then refuses each item.
    if (!script.LuaObject) return;
    // This and the following functions must be in place before the script is called below.
    Define(script, "_create_chain_info",
           [](int count, ChainType type, std::string resGroup, std::string resId, int width, int height) {
        return std::make_shared<ChainInfo>(count, type, std::move(resGroup), std::move(resId), Point(width, height));
    });
    // The script passes a number: 1 means endless, and other values don't.
    Define(script, "_create_chain_emitter",
           [](ChainInfo* chain, int endless) { chain->Emitter = std::make_shared<ChainInfoEmitter>(endless == 1); });
    Define(script, "_create_chain_currency", [](ChainInfo* chain, CurrencyType currency) {
        // The assignment also returns the pointer, so script and chain share one object. Values
        // that the script adds to it later thus reach the chain.
        return chain->Currency = std::make_shared<ChainInfoCurrency>(currency);
    });
    // The order of calls sets the levels: after 5 and then 12, Worth(1) is 5 and Worth(2) is 12.
    Define(script, "_create_chain_currency_add_value",
           [](ChainInfoCurrency* money, int value) { money->Values.push_back(value); });
    Define(script, "_setup_event_energy", [this](int capacity, int seconds) {
        EventEnergyMax = capacity;
        EventEnergyFillTime = seconds;
    });
    Define(script, "_create_chain_item_settings", [](bool isStatic, bool endlessEmitter) {
        return std::make_shared<ChainItemSettings>(isStatic, endlessEmitter);
    });
    // Build has no value until this is called for the settings.
    Define(script, "_cis_set_build_settings",
           [](ChainItemSettings* settings, int seconds, int price) { settings->Build = {seconds, price}; });
    // If the chains can't be fetched, || stops there and the item settings aren't asked for.
    if (!script.CallFunction("extern_FetchChains", ChainsInfo) ||
        !script.CallFunction("extern_FetchChainsItems", ChainItems)) {
        log.Error("FetchSettings. Fetch settings error");
    }
}

bool ResourceManager::ValidateItem(std::string_view type, int level) const {
    // Uses Find() and not FindChain(), since an unknown type is an ordinary answer here and needs
    // no log entry. With a Count of 6, levels 1 to 6 pass, while 0 and 7 don't.
    const auto& chain = ChainsInfo.Find(std::string(type));
    return chain && level >= 1 && level <= chain->Count;
}

std::string ResourceManager::GetResKey(const std::string& itemKey, ResKeyType kind) const {
    // A key that failed before ends here, so it is logged once for each kind and not at every
    // call.
    if (unknownKeys_.contains({itemKey, kind})) return "";
    BoardItem item;
    const bool isKey = MergeGames::DataMapper::TryParseBoardItemKey(itemKey, item.Type, item.Level);
    // The chain is looked up only if the key could be parsed. A well-formed key of an unknown
    // chain is logged twice, by FindChain() and below.
    const auto chain = isKey ? FindChain(ChainsInfo, item.Type) : nullptr;
    // ResGroup "mine_finds", ResId "jewels" and level 3 give "mine_finds:jewels_3", followed by
    // the suffix of the kind. The level isn't compared with Count.
    if (chain) return fmt::format("{}:{}{}", chain->ResGroup, chain->GetItemLocaleKey(item.Level), SuffixOf(kind));
    unknownKeys_.emplace(itemKey, kind);
    log.Error("GetResKeyInternal. Unknown item {} {}", itemKey, NameOf(kind));
    return "";
}

std::shared_ptr<GraphResource> ResourceManager::GetItemResource(const std::string& itemKey, ResKeyType kind) const {
    const std::string name = GetResKey(itemKey, kind);
    // GetResKey() has logged this already, so no second message is needed.
    if (name.empty()) return nullptr;
    // The picture is loaded on behalf of the current recipient_, which UnloadAll() replaces with a
    // new one.
    auto picture = GraphResource::Load(name, *recipient_);
    if (!picture) log.Error("GetItemResource. Sprite for item \"{}.{}\" is not loaded", itemKey, NameOf(kind));
    return picture;
}

std::string ResourceManager::GetResName(const BoardItem& item, std::string_view suffix) const {
    // Unlike GetResKey(), this leaves out ResGroup and remembers no failures, so an unknown chain
    // is logged at each call.
    const auto& chain = FindChain(ChainsInfo, item.Type);
    return chain ? chain->GetItemLocaleKey(item.Level).append(suffix) : "";
}

std::string ResourceManager::GetItemLocalizedName(const BoardItem& item) const {
    const auto& chain = ChainsInfo.Find(item.Type);
    if (!chain) return {};
    // A currency item is named by its amount and not by a text of its own: with the values 5 and
    // 12, level 2 puts 12 into words. A level without a value counts as 0.
    if (chain->Currency) return InWords(chain->Currency->Worth(item.Level), chain->ResId);
    return Translated("__mm_locale__", chain->GetItemLocaleKey(item.Level));
}

// --- For scripts

static void DescribeChains() {
    Enumeration<ChainType> type("Game.MergeGames.MergeMiner.ChainType");
    type.value("Item", ChainType::Item);
    type.value("Currency", ChainType::Currency);
    type.value("Emitter", ChainType::Emitter);
    type.value("Wall", ChainType::Wall);

    Class<ChainInfoCurrency> money("Game.MergeGames.MergeMiner.ChainInfoCurrency");
    money.property("Type", &ChainInfoCurrency::Type);
    money.property("Values", &ChainInfoCurrency::Values);
    Class<ChainInfoEmitter> emitter("Game.MergeGames.MergeMiner.ChainInfoEmitter");
    emitter.property("Endless", &ChainInfoEmitter::Endless);
    Class<ChainInfo> chain("Game.MergeGames.MergeMiner.ChainInfo");
    chain.property("Count", &ChainInfo::Count);
    chain.property("Type", &ChainInfo::Type);
    chain.property("ResGroup", &ChainInfo::ResGroup);
    chain.property("ResId", &ChainInfo::ResId);
    chain.property("SizeInCells", &ChainInfo::SizeInCells);
    chain.property("Currency", &ChainInfo::Currency);
    chain.property("Emitter", &ChainInfo::Emitter);
    chain.method("GetTitleLocaleKey", &ChainInfo::GetTitleLocaleKey);
    chain.method("GetItemLocaleKey", &ChainInfo::GetItemLocaleKey);

    auto chains = MergeGames::DescribeCatalogue<ChainInfo>("Game.MergeGames.MergeMiner.ChainsInfoMap");
    chains.method("Add", &Catalogue<ChainInfo>::Add);
    chains.method("TryGetInfo", +[](const Catalogue<ChainInfo>& map, const std::string& name,
                                    std::shared_ptr<ChainInfo>& info, std::optional<bool> showLog) {
        // A script can pass false to test for a chain without an entry in the log. Left out,
        // showLog counts as true.
        info = showLog.value_or(true) ? FindChain(map, name) : map.Find(name);
        return info != nullptr;
    });
    chains.method("FilterKeysByContentType", +[](const Catalogue<ChainInfo>& map, ChainType type) {
        std::vector<std::string> keys = map.Keys();
        // Find() can be used without a check because each key comes from this same map. Only the
        // local list of keys gets shorter.
        std::erase_if(keys, [&](const std::string& key) { return map.Find(key)->Type != type; });
        return keys;
    });
}

static void DescribeItemSettings() {
    Class<ChainItemSettings> settings("Game.MergeGames.MergeMiner.ChainItemSettings");
    settings.property("Static", &ChainItemSettings::Static);
    settings.property("EndlessEmitter", &ChainItemSettings::EndlessEmitter);
    // Scripts get a list of two numbers, seconds before price: 60 seconds at a price of 5 become
    // {60, 5}. Without build settings they get nothing.
    settings.property("Build", +[](const ChainItemSettings& item) {
        return item.Build ? std::optional(std::vector<int>{item.Build->Seconds, item.Build->Price}) : std::nullopt;
    });
    auto items = MergeGames::DescribeCatalogue<ChainItemSettings>("Game.MergeGames.MergeMiner.ChainItemsMap");
    items.method("Add", &Catalogue<ChainItemSettings>::Add);
}

void ResourceManager::Describe() {
    DescribeChains();
    DescribeItemSettings();
    Class<ResourceManager> c("Game.MergeGames.MergeMiner.ResourceManager");
    c.bases<IMergeGameBaseResourceManager>();
    c.property("ChainsInfo", &ResourceManager::ChainsInfo);
    c.property("ChainItems", &ResourceManager::ChainItems);
    c.property("EventEnergyMax", &ResourceManager::EventEnergyMax);
    c.property("EventEnergyFillTime", &ResourceManager::EventEnergyFillTime);
    c.property("Locale", +[](const ResourceManager&) { return LocaleManager::Instance()->GetGroup("__mm_locale__"); });
    c.method("GetResKey", +[](const ResourceManager& self, const std::string& key, std::optional<ResKeyType> kind) {
        return OrNothing(self.GetResKey(key, kind.value_or(ResKeyType::Item)));
    });
    c.method("GetItemResource",
             +[](const ResourceManager& self, const std::string& key, std::optional<ResKeyType> kind) {
        return self.GetItemResource(key, kind.value_or(ResKeyType::Item));
    });
    c.method("UnloadAll", &ResourceManager::UnloadAll);
    c.method("GetResName",
             +[](const ResourceManager& self, const Value& item, const std::optional<std::string>& suffix) {
        const auto key = KeyOf(item);
        // Only a value without any key is an error. The view of an empty cell has an empty key and
        // passes without a message.
        if (!key) log.Error("GetResName. item is null");
        // Parsing fills in Type and Level next to Key, which completes the item for GetResName().
        BoardItem named{.Key = key.value_or("")};
        const bool isItem =
            !named.Key.empty() && MergeGames::DataMapper::TryParseBoardItemKey(named.Key, named.Type, named.Level);
        return OrNothing(isItem ? self.GetResName(named, suffix.value_or("")) : "");
    });
}

}  // namespace Game::MergeMiner
