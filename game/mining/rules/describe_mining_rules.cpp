#include "game/mining/rules/board_item.h"
#include "game/mining/rules/board_repository.h"
#include "game/mining/rules/mine_level.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game::MergeMiner {
namespace {

// What scripts get from Event.Helper besides the classes of this folder.

struct DataMapper {
    static void Describe() {
        using Mapper = const DataMapper&;
        Class<DataMapper> c("Game.MergeGames.MergeMiner.DataMapper");
        c.method("TryParseBoardItemKey", +[](Mapper, std::string_view itemKey, std::string& type, int& level) {
            return MergeGames::DataMapper::TryParseBoardItemKey(itemKey, type, level);
        });
        c.method("ToKey",
                 +[](Mapper, std::string_view type, int level) { return MergeGames::DataMapper::ToKey(type, level); });
        c.method("ToJson", +[](Mapper, const Value& object) { return ToJson(object.GetType(), object.Address()); });
    }
};

struct BoardItemFactory {
    std::shared_ptr<const ResourceManager> resources;

    template <class T>
    static bool Pass(const std::optional<T>& created, std::shared_ptr<T>& item) {
        item = created ? std::make_shared<T>(*created) : nullptr;
        return item != nullptr;
    }
    static void Describe() {
        using Factory = const BoardItemFactory&;
        Class<BoardItemFactory> c("Game.MergeGames.MergeMiner.BoardItemFactory");
        c.method("TryCreate", +[](Factory factory, std::string_view key, std::shared_ptr<BoardItem>& item) {
            return Pass(BoardItem::TryCreate(key, *factory.resources), item);
        });
        c.method("TryCreate",
                 +[](Factory factory, std::string_view key, int count, std::shared_ptr<BoardItemCount>& item) {
            return Pass(BoardItemCount::TryCreate(key, count, *factory.resources), item);
        });
    }
};

void DescribeLevel() {
    Class<MineLevel> level("Game.MergeGames.MergeMiner.MergeMinerHelper");
    level.constructor<int>();
    level.property("LocationIndex", &MineLevel::LocationIndex);
    level.property("Resm", +[](const MineLevel& level) {  // scripts don't have const
        return std::const_pointer_cast<ResourceManager>(level.Resources);
    });
    level.property("DataMapper", +[](const MineLevel&) { return std::make_shared<DataMapper>(); });
    level.property("BoardItemFactory",
                   +[](const MineLevel& level) { return std::make_shared<BoardItemFactory>(level.Resources); });
    level.property("BoardRepository", +[](const MineLevel&) { return std::make_shared<BoardRepository>(); });
    level.property("LocationsReader", &MineLevel::Locations);
    level.method("Dispose", +[](const MineLevel&) {});  // released with its last reference
}

}  // namespace
}  // namespace Game::MergeMiner

void DescribeMiningRules() {
    using namespace Game::MergeMiner;
    ResourceManager::Describe();
    LocationInfo::Describe();
    LocationsReader::Describe();
    BoardItemModel::Describe();
    BoardRepository::Describe();
    Game::MergeMiner::DataMapper::Describe();
    BoardItemFactory::Describe();
    DescribeLevel();
}
