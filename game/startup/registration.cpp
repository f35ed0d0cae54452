#include "game/startup/registration.h"

#include "platform/types/types.h"

// One function a folder, in the folder's own describe_... file.
void DescribeCloudSave();
void DescribeEffects();
void DescribeEvents();
void DescribeKits();
void DescribeLinks();
void DescribeLua();
void DescribeMainScreen();
void DescribeMergeBoard();
void DescribeMergeBoardView();
void DescribeMergeScreen();
void DescribeMiningEvent();
void DescribeMiningRules();
void DescribeMiningScreen();
void DescribeMiningView();
void DescribeObjects();
void DescribeOrders();
void DescribeSounds();
void DescribeShop();
void DescribeTasks();
void DescribeTournaments();
void DescribeTutorial();
void DescribeUi();
void DescribeWindows();
namespace system_ui {
void DescribeSystemUi();
}
namespace DeduzUrazod {
void DescribeChapters();
void DescribeComponents();
void DescribeConsole();
void DescribeApplication();
void DescribeCore();
void DescribeDatabase();
void DescribeEffects();
void DescribeHiddenObjects();
void DescribeScenes();
void DescribeScripting();
void DescribeServices();
void DescribeTexts();
void DescribeTime();
void DescribeWindows();
}  // namespace DeduzUrazod
namespace Game {
void DescribeAnalytics();
void DescribeBots();
void DescribeDecor();
void DescribeEconomy();
void DescribeRewards();
void DescribeHud();
void DescribeSettings();
void DescribeStartup();
}  // namespace Game

void DescribeProgram() {
    DescribeTypes({
        DescribeBase,
        DescribeCloudSave,
        DescribeEffects,
        DescribeEvents,
        DescribeKits,
        DescribeLinks,
        DescribeLua,
        DescribeMainScreen,
        DescribeMergeBoard,
        DescribeMergeBoardView,
        DescribeMergeScreen,
        DescribeMiningEvent,
        DescribeMiningRules,
        DescribeMiningScreen,
        DescribeMiningView,
        DescribeObjects,
        DescribeOrders,
        DescribeSounds,
        DescribeShop,
        DescribeTasks,
        DescribeTournaments,
        DescribeTutorial,
        DescribeUi,
        DescribeWindows,
        system_ui::DescribeSystemUi,
        DeduzUrazod::DescribeApplication,
        DeduzUrazod::DescribeChapters,
        DeduzUrazod::DescribeComponents,
        DeduzUrazod::DescribeConsole,
        DeduzUrazod::DescribeCore,
        DeduzUrazod::DescribeDatabase,
        DeduzUrazod::DescribeEffects,
        DeduzUrazod::DescribeHiddenObjects,
        DeduzUrazod::DescribeScenes,
        DeduzUrazod::DescribeScripting,
        DeduzUrazod::DescribeServices,
        DeduzUrazod::DescribeTexts,
        DeduzUrazod::DescribeTime,
        DeduzUrazod::DescribeWindows,
        Game::DescribeAnalytics,
        Game::DescribeBots,
        Game::DescribeDecor,
        Game::DescribeEconomy,
        Game::DescribeRewards,
        Game::DescribeHud,
        Game::DescribeSettings,
        Game::DescribeStartup,
    });
}
