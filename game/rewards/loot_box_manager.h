/*
 * Declares the manager that creates loot boxes by type or by name, and adds, opens and receives
 * them, with a persisted list of shared boxes.
 */
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/rewards/loot_box.h"
#include "platform/types/persisted_json.h"

namespace Game {

class LootBoxManager final : public ILootBoxManager {
  public:
    LootBoxManager();
    std::shared_ptr<LootBox> CreateLootBox(LootBoxType type, const std::string& source) override;
    std::shared_ptr<LootBox> CreateLootBox(const std::string& name, const std::string& source) override;
    using ILootBoxManager::AddLootBox;
    // This override would hide inherited overloads of the same name, hence the using-declaration
    // above.
    bool AddLootBox(const std::shared_ptr<LootBox>& box) override;
    void OpenLootBox(const std::shared_ptr<LootBox>& box, const Action<>& onComplete) override;
    void ReceiveContent(const std::shared_ptr<LootBox>& box) override;

    static void Describe();

  private:
    PersistedJson<std::vector<std::shared_ptr<LootBox>>> boxes_;
};

}  // namespace Game
