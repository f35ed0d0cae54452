#include "game/startup/registration.h"

#include "platform/types/types.h"

// One function per folder, defined in its describe_... file.
void DescribeAds();
void DescribeAnalytics();
void DescribeApplication();
void DescribeBots();
void DescribeChapters();
void DescribeCloudSave();
void DescribeComponents();
void DescribeConsole();
void DescribeCore();
void DescribeDatabase();
void DescribeDecor();
void DescribeEconomy();
void DescribeEffects();
void DescribeEngineEffects();
void DescribeEngineWindows();
void DescribeEvents();
void DescribeHiddenObjects();
void DescribeHud();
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
void DescribeRewards();
void DescribeScenes();
void DescribeScripting();
void DescribeServices();
void DescribeSettings();
void DescribeShop();
void DescribeSounds();
void DescribeStartup();
void DescribeSystemUi();
void DescribeTasks();
void DescribeTexts();
void DescribeTime();
void DescribeTournaments();
void DescribeTutorial();
void DescribeUi();
void DescribeWindows();

void DescribeProgram() {
    // One folder per line, so that branches which add one rarely conflict.
    // clang-format off
    DescribeTypes({
        DescribeBase,
        DescribeAds,
        DescribeAnalytics,
        DescribeApplication,
        DescribeBots,
        DescribeChapters,
        DescribeCloudSave,
        DescribeComponents,
        DescribeConsole,
        DescribeCore,
        DescribeDatabase,
        DescribeDecor,
        DescribeEconomy,
        DescribeEffects,
        DescribeEngineEffects,
        DescribeEngineWindows,
        DescribeEvents,
        DescribeHiddenObjects,
        DescribeHud,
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
        DescribeRewards,
        DescribeScenes,
        DescribeScripting,
        DescribeServices,
        DescribeSettings,
        DescribeShop,
        DescribeSounds,
        DescribeStartup,
        DescribeSystemUi,
        DescribeTasks,
        DescribeTexts,
        DescribeTime,
        DescribeTournaments,
        DescribeTutorial,
        DescribeUi,
        DescribeWindows,
    });
    // clang-format on
}
