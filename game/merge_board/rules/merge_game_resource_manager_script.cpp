// The merge board's content service, as scripts see it.
#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "engine/resources/graph_resource.h"
#include "engine/texts/locale_manager.h"
#include "game/economy/energy_boost.h"
#include "game/merge_board/rules/merge_game_resource_manager.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::MergeGames {
namespace {

using Resources = IMergeGameResourceManager;
const VortaLog log = LogManager::GetLogger("MergeGameResourceManager");

// Adds entries to the class object that Describe passes by reference, as do DescribePictures and
// DescribeOrders, so the three together build one description of the interface. A lambda stands in
// where the C++ result has to be adapted for scripts; plain members are bound directly.
void DescribeContent(Class<Resources>& c) {
    c.property("Settings", +[](Resources& resources) { return ForScripts(resources.Settings()); });
    c.property("ChainsInfoMap", +[](Resources& resources) {
        const auto settings = ForScripts(resources.Settings());
        // This shared pointer points at the ChainsInfo member but shares ownership of the whole
        // settings object. A script that holds on to the map thus keeps the settings alive, and
        // the map isn't copied.
        return std::shared_ptr<Catalogue<ChainInfo>>(settings, &settings->ChainsInfo);
    });
    c.property("Blockers", +[](Resources& resources) { return resources.Settings()->Blockers; });
    // The service passed in is ignored: the boost comes from the global container, so the answer
    // doesn't depend on which service a script asks.
    c.property("EnergyBoost", +[](Resources&) { return Container::Get<IEnergyBoost>(); });
    c.property("CollectionsGroups", &Resources::CollectionsGroups);
    c.method("GetCollectionsRewardCount", &Resources::GetCollectionsRewardCount);
    c.property("PropsStorage", &Resources::PropsStorage);
    c.property("Inventory", +[](Resources& resources) { return NonOwning(resources.Inventory()); });
    c.method("GetBoardAndInventoryItems", &Resources::GetBoardAndInventoryItems);
    c.field("OnCollectionsPropsChanged", &Resources::OnCollectionsPropsChanged);
}

void DescribePictures(Class<Resources>& c) {
    Enumeration<ResKeyType> kind("Game.MergeGames.ResKeyType");
    kind.value("Item", ResKeyType::Item);
    kind.value("ItemIcon", ResKeyType::ItemIcon);
    kind.value("ItemOpen", ResKeyType::ItemOpen);
    kind.value("ItemOpenIcon", ResKeyType::ItemOpenIcon);
    kind.value("ItemRewardIcon", ResKeyType::ItemRewardIcon);

    c.method("GetResKey", +[](const Resources& items, const std::string& itemKey, ResKeyType kind) {
        return OrNothing(items.GetResKey(itemKey, kind));
    });
    // Builds the name from the chain's ResId, the item's level and the suffix: ResId "tea", level
    // 3 and "_icon" give "tea_3_icon", and without a suffix "tea_3". A null item gives nothing and
    // logs an error, while an item of an unknown chain gives nothing silently.
    c.method("GetResName",
             +[](const Resources& items, const BoardItem* item,
                 const std::optional<std::string>& suffix) -> std::optional<std::string> {
        if (!item) {
            log.Error("GetResName. item is null");
            return std::nullopt;
        }
        const auto& chain = items.Settings()->ChainsInfo.Find(item->Type);
        if (!chain) return {};
        return fmt::format("{}_{}{}", chain->ResId, item->Level, suffix.value_or(""));
    }).optional();
    c.method("HasIconResource", &Resources::HasIconResource);
    c.property("Locale", +[](Resources&) { return LocaleManager::Instance()->GetGroup("__mg_locale__"); });
    c.method("GetItemLocalizedName", +[](const Resources& items, const std::string& itemKey) {
        return OrNothing(items.GetItemLocalizedName(itemKey));
    });
}

// Loads a picture, and keeps it loaded until UnloadAll() is called or the service ends. An Image needs none of this.
std::shared_ptr<GraphResource> GetItemResource(MergeGameResourceManager& items, const std::string& itemKey,
                                               ResKeyType kind) {
    const std::string name = items.GetResKey(itemKey, kind);
    // An empty name means that the item has no picture of this kind. That isn't logged as an
    // error, unlike a name that fails to load below, though the caller gets null in both cases.
    if (name.empty()) return nullptr;
    // The service is passed as the owner of the picture. UnloadAll asks for resources of this same
    // owner, so a picture loaded under another owner would be missed there.
    auto picture = GraphResource::Load(name, items);
    if (!picture) {
        log.Error("GetItemResource. Sprite for item '{}.{}' is not loaded", itemKey,
                  EnumerationText(typeOf<ResKeyType>, static_cast<int>(kind)));
    }
    return picture;
}

// Goes through the keys of the loaded sprites, whoever loaded them, and releases just those held
// for this service. Sprites that only other owners hold are left alone.
void UnloadAll(MergeGameResourceManager& items) {
    auto& pictures = *ResManagerProvider::Get(ResourceType::Sprite);
    for (const std::string& key : pictures.GetLoadedKeys()) {
        if (pictures.HasResource(key, &items)) pictures.UnLoadResource(key, &items, false, LogLevel::Mute);
    }
}

void DescribeOrders(Class<Resources>& c) {
    // Orders() may be null, so the accessors here test it on each call and answer with an empty
    // value, an empty list or null. Scripts can therefore ask about orders even when no sources
    // are set.
    c.method("GeTaskGenerator", +[](Resources& resources, TaskType type) {
        return resources.Orders() ? resources.Orders()->Find(type) : Value();
    });
    c.property("TaskGenerators", +[](Resources& resources) {
        return resources.Orders() ? resources.Orders()->Generators() : std::vector<std::shared_ptr<ITaskGenerator>>();
    });
    c.property("TaskReader",
               +[](Resources& resources) { return resources.Orders() ? resources.Orders()->Reader() : nullptr; });
    c.property("TaskSettings",
               +[](Resources& resources) { return resources.Orders() ? resources.Orders()->Settings() : nullptr; });
    c.method("GetTasks", +[](Resources& resources) {  // scripts can't create the list to fill
        std::vector<std::shared_ptr<BaseTask>> tasks;
        resources.GetTasks(tasks);
        return tasks;
    });
    c.property("EndlessModeFlag", &Resources::EndlessModeFlag);
    c.field("OnGetTasks", &Resources::OnGetTasks);
    c.field("OnEndlessModeChanged", &Resources::OnEndlessModeChanged);
}

}  // namespace

// Describes the interface first and then the concrete class, which names it as its base. Only the
// concrete class gets the functions for setting up, loading and unloading, since they work on
// MergeGameResourceManager itself.
void MergeGameResourceManager::Describe() {
    Class<Resources> c("Game.MergeGames.MergeGame.IMergeGameResourceManager");
    c.bases<IMergeGameBaseResourceManager>();
    DescribeContent(c);
    DescribePictures(c);
    DescribeOrders(c);

    Class<MergeGameResourceManager> manager("Game.MergeGames.MergeGame.MergeGameResourceManager");
    manager.bases<IMergeGameResourceManager>();
    manager.constructor<std::shared_ptr<IDbAccess>>().optional();
    manager.method("OneTimeInit", &MergeGameResourceManager::OneTimeInit);
    manager.method("FetchSettings", &MergeGameResourceManager::FetchSettings);
    manager.method("GetItemResource", GetItemResource);
    manager.method("UnloadAll", UnloadAll);
    manager.method("RegisterTaskGenerators", +[](MergeGameResourceManager& resources) {
        // Sets the order sources that the accessors in DescribeOrders read. They are created from
        // this same service.
        resources.SetOrders(IOrderSources::CreateSources(resources));
    });
}

}  // namespace Game::MergeGames
