/*
 * Hands a list of describe functions, one per folder, to DescribeTypes(), so that classes can be
 * found by name afterwards, as CreateMissingServices() does with FindType(). The functions of the
 * game's own folders are declared here, in the global namespace; the others come from the included
 * headers.
 */
#include "game/startup/registration.h"

#include "engine/application/descriptions.h"
#include "platform/types/types.h"

using namespace pond;

// One function per folder, defined in its describe_... file.
void DescribeAds();
void DescribeAnalytics();
void DescribeBots();
void DescribeCloudSave();
void DescribeDecor();
void DescribeEconomy();
void DescribeEvents();
void DescribeHud();
void DescribeLinks();
void DescribeMainScreen();
void DescribeMergeBoard();
void DescribeMergeBoardView();
void DescribeMergeScreen();
void DescribeMiningEvent();
void DescribeMiningRules();
void DescribeMiningScreen();
void DescribeMiningView();
void DescribeOrders();
void DescribeRewards();
void DescribeSettings();
void DescribeShop();
void DescribeStartup();
void DescribeTasks();
void DescribeTournaments();
void DescribeTutorial();
void DescribeWindows();

// A new game folder needs both a declaration above and an entry in the list. An entry without a
// declaration doesn't compile, but a declared function without an entry raises no error: its types
// just stay undescribed, which shows only when the game runs. Because of `using namespace pond`, a
// declaration with the same name and signature as a function in that namespace would make the
// entry ambiguous.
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
        DescribeExtras,
        DescribeHiddenObjects,
        DescribeHud,
        DescribeKits,
        DescribeLinks,
        DescribeLogging,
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
        DescribeResources,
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
