// A small content for tests of the rules: one chain of each kind and one item for each behaviour.
//     a 1-5 plain, b 1-3 refuses boosters, j joker, s scissors
//     e1 drops items one by one, f1 all at once; t1 and t2 are temporary
//     p timed boxes, c1 and c2 chests, o1 an open box, q1 the story's box
#pragma once
#include <cstddef>
#include <memory>
#include <string>
#include <string_view>

#include "game/merge_board/rules/board.h"
#include "game/startup/registration.h"
#include "platform/outside/environment.h"

namespace Game::MergeGames {

// Acts as its own resource manager: the settings are made with `*this`, and the calls that take a
// manager to check a key get `*this` as well. The override below passes the question back to the
// settings.
struct TestContent : IMergeGameBaseResourceManager {
    std::shared_ptr<MergeGameSettings> settings = std::make_shared<MergeGameSettings>(*this);

    using IMergeGameBaseResourceManager::ValidateItem;
    // Overriding one overload hides the base's others of the same name, hence the
    // using-declaration above.
    bool ValidateItem(std::string_view type, int level) const override { return settings->ValidateItem(type, level); }

    TestContent(int width = 5, int height = 5) {
        DescribeProgram();
        settings->BoardSize = {width, height};
        settings->Map.resize(static_cast<size_t>(width) * height);
        // Chains come before everything else: operator[] needs their entries in ChainItems, and
        // AddDropItem and AddItem are given this object to check their keys.
        AddChain("a", 5, ChainType::Item, true);
        AddChain("b", 3, ChainType::Item, false);
        AddChain("e", 1, ChainType::Item, false);
        AddChain("f", 1, ChainType::Item, false);
        AddChain("t", 2, ChainType::Item, false);
        AddChain("j", 1, ChainType::Joker, false);
        AddChain("s", 1, ChainType::Scissors, false);
        AddChain("p", 2, ChainType::Box, false);
        AddChain("c", 2, ChainType::Box, false, "chest");
        AddChain("o", 1, ChainType::Box, false);
        AddChain("q", 1, ChainType::Box, false);

        auto& emitter = *(*this)["e1"].AddEmitterSettings(EmitterType::ConstOneByOne);
        emitter.AddDropItem("a1", 1, *this);
        // Five items, then a rest of 600 seconds.
        emitter.AddCycle(5, 600);
        auto& all = *(*this)["f1"].AddEmitterSettings(EmitterType::ConstAllAtOnce);
        all.AddDropItem("b3", 1, *this);
        all.AddCycle(3, 60);
        // Gives 2 items, rests for 30 seconds, gives 1 more and then turns into level 1 of its
        // chain, t1.
        auto& short_ = *(*this)["t2"].AddEmitterSettings(EmitterType::Temporary);
        short_.ReducedLevel = 1;
        short_.AddDropItem("a5", 1, *this);
        short_.AddCycle(2, 30);
        short_.AddCycle(1, 30);

        for (const char* key : {"p1", "p2"}) {
            auto& box = *(*this)[key].AddBoxSettings();
            box.LockedTime = 3600;
            box.ItemsCount = 2;
            box.AddItem("a2", 1, *this);
        }
        for (const char* key : {"c1", "c2", "o1"}) {
            auto& box = *(*this)[key].AddBoxSettings();
            // The number of items that come out. The 1 given to AddItem doesn't limit it: o1
            // yields a2 twice.
            box.ItemsCount = 2;
            box.Closed = key[0] == 'c';
            box.AddItem("a2", 1, *this);
        }
        auto& story = *(*this)["q1"].AddBoxSettings();
        story.ItemsSource = "tasks";
        story.AddItem("e1", 2, *this);
        story.AddItem("f1", 1, *this);
    }

    ChainItemSettings& operator[](const std::string& key) { return *settings->ChainItems.Find(key); }
    // `data` is a saved state as JSON; without it the item is new. The result of Load is
    // dereferenced at once, so the key must be one that the content has.
    BoardItemState Item(std::string_view key, std::string_view data = {}) const {
        return *BoardItemState::Load(*settings, key, data);
    }
    BoardItemState Closed(const std::string& key) const {
        // A blocker's key is the item's key, a dot and a level, so "a1" becomes "a1.1".
        std::shared_ptr<BlockerInfo> blocker;
        BlockerInfo::TryCreate(key + ".1", blocker, *this);
        return BoardItemState::Blocked(blocker);
    }
    BoardItemState Webbed(std::string_view key) const { return Item(key, "{\"l\":1}"); }

  private:
    void AddChain(const std::string& name, int levels, ChainType type, bool canUseBooster, std::string resId = "item") {
        settings->ChainsInfo.Add(name, std::make_shared<ChainInfo>(levels, type, "items", resId, canUseBooster, 1));
        // Levels start at 1, and each gets settings of its own, so giving t2 an emitter leaves t1
        // without one.
        for (int level = 1; level <= levels; level++) {
            settings->ChainItems.Add(DataMapper::ToKey(name, level), std::make_shared<ChainItemSettings>());
        }
    }
};

}  // namespace Game::MergeGames
