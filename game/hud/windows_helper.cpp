/*
 * Keeps windows in the database so that a restart doesn't lose them. ShowWindow writes a row with
 * the model's type name and its JSON, and queues the window after the commit. At the next start,
 * RestoreWindows builds the models from the rows and queues them again, until Destroy has deleted
 * the row. Level-ups come from OnLevelChanged, and a global value holds the last level handled,
 * from which the constructor finds those that were missed.
 */
#include "game/hud/windows_helper.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/database/data_access.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/player_game.h"
#include "game/merge_board/items/db_access.h"
#include "game/rewards/reward.h"
#include "platform/audio/audio.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game {

using MergeGames::IDbAccess;
using MergeGames::MergeGameWindow;

// A failed deletion is only logged, so the caller's unit of work goes on. The typeid of *this
// names the derived class.
void WinModelBase::Destroy() const {
    if (!Container::Get<IDbAccess>()->RemoveWindow(Id))
        LogError("{}: Destroy. Window deletion error \"{}\"", ClassName(typeid(*this)), Id);
}

bool WinPlayerLevelUpModel::CanShow() const {
    const auto reward = LevelReward(Level);
    return reward && !reward->IsEmpty();
}

namespace {

// The last level for which a window was stored.
constexpr const char* lastStoredLevel = "level_up_window";

class WindowsHelper final : public Owner, public IWindowsHelper {
  public:
    WindowsHelper() {
        // Must precede the catch-up below: that stores and queues new windows, and restoring
        // afterwards would read their rows and queue them twice.
        RestoreWindows();
        auto& levels = Container::Get<IPlayerGame>()->XpPointsHandler();
        levels.OnLevelChanged.Add(*this, &WindowsHelper::ShowPlayerLevelUp);
        // The game may have ended between reaching a level and storing its window.
        if (!DataAccess::GlobalValueIsExists(lastStoredLevel))
            DataAccess::GlobalValueSet(lastStoredLevel, levels.Level());
        constexpr int mostMissing = 5;  // more can only be missing in a damaged database
        // With 7 stored and the player at level 9, windows for 8 and 9 follow. With 2 stored at
        // level 20, counting starts from 15, so only 16 to 20 get one. A stored number above the
        // player's level gives none.
        int level = std::max(DataAccess::GlobalValueGetAs(lastStoredLevel, 0), levels.Level() - mostMissing);
        while (level < levels.Level()) ShowPlayerLevelUp(++level);  // a script may have stored any number
    }

    void ShowDecorLocationCompletedWindow(int locIndex) override {
        const auto model = std::make_shared<WinDecorLocationCompletedModel>();
        model->LocationIndex = locIndex;
        ShowWindow(model);
    }

  private:
    void ShowPlayerLevelUp(int level) {
        const auto model = std::make_shared<WinPlayerLevelUpModel>();
        model->Level = level;
        // The number and the window's row belong to one unit of work. If the game ends before the
        // commit, neither is kept, and the next start finds the level missing again.
        db::UnitOfWork work(DataRequesterLocal::Connection());
        DataAccess::GlobalValueSet(lastStoredLevel, level);
        ShowWindow(model);
        work.CommitOrRestart();
    }

    // The window is queued after the commit, so never if the unit of work is rolled back.
    void ShowWindow(const std::shared_ptr<WinModelBase>& model) override {
        const MergeGameWindow row{
            .WinName = model->WindowName(), .ModelType = Value(model).TypeName(), .Model = ToJson(model)};
        if (!Container::Get<IDbAccess>()->PushWindow(row, model->Id)) return;
        // The lambda shares ownership of the model, which therefore lives until the commit even if
        // the caller lets go of it.
        AfterCommit([model] { Queue(model); });
    }

    static void Queue(const std::shared_ptr<WinModelBase>& model) {
        Container::Get<IWindowsManager>()->PushWindow(model->WindowName(), {model});
    }

    // Rows may come from another version of the game or from another device, so unknown models are skipped.
    static void RestoreWindows() {
        for (const MergeGameWindow& row : Container::Get<IDbAccess>()->GetWindows()) {
            const Type* type = FindType(row.ModelType);
            std::shared_ptr<WinModelBase> model(type ? NewObject<WinModelBase>(*type) : nullptr);
            // Each row has its own try, so that one unreadable row doesn't keep the others from
            // being restored. It is logged and stays in the database.
            try {
                if (!model) throw BadValue("there is no such window");
                // The described fields belong to the derived type, so they need the address of the
                // whole object; dynamic_cast to void* gives that, whatever the position of the
                // base within it.
                FillFromJson(*type, dynamic_cast<void*>(model.get()), Json::Parse(row.Model));
            } catch (const std::exception& error) {
                LogError("WindowsHelper: RestoreWindows. {} {}: {}", row.ModelType, row.Model, error.what());
                continue;
            }
            if (!model->CanShow()) continue;
            if (row.Scene.empty())
                Queue(model);
            else
                Container::Get<IWindowsManager>()->PushWindowInScenes(model->WindowName(), {row.Scene}, {model});
        }
    }
};

}  // namespace

// The models' type names and the JSON keys, such as "l" for the level, end up in stored rows. If
// one is changed, rows written before can't be restored properly.
void DescribeWindowsHelper() {
    Class<WinModelBase> base("Game.MergeGames.MergeGame.WinModelBase");
    base.field("Id", &WinModelBase::Id).json("id");
    Class<WinPlayerLevelUpModel> level("Game.MergeGames.MergeGame.WinPlayerLevelUpModel");
    level.bases<WinModelBase>();
    level.constructor<>();
    level.field("Level", &WinPlayerLevelUpModel::Level).json("l");
    Class<WinDecorLocationCompletedModel> garden("Game.MergeGames.MergeGame.WinDecorLocationCompletedModel");
    garden.bases<WinModelBase>();
    garden.constructor<>();
    garden.field("LocationIndex", &WinDecorLocationCompletedModel::LocationIndex).json("i");

    Class<IWindowsHelper> c("Game.IWindowsHelper");
    c.method("ShowDecorLocationCompletedWindow", &IWindowsHelper::ShowDecorLocationCompletedWindow);
    Class<WindowsHelper> helper("Game.WindowsHelper");
    helper.bases<IWindowsHelper>();
    helper.constructor<>();
    helper.staticMethod("Beep", +[] { audio::Play("preload:menu_click"); });
    helper.staticMethod("PlayCollectRewardSound", +[] { audio::Play("preload:collect_reward"); });
}

}  // namespace Game
