#include "game/startup/registration.h"

#include "platform/base/types.h"

// One function a folder, in the folder's own describe_... file.
void DescribeEffects();
void DescribeLua();
void DescribeMergeBoard();
void DescribeObjects();
void DescribeUi();
namespace DeduzUrazod {
void DescribeScripting();
}
namespace Game {
void DescribeEconomy();
}

void DescribeProgram() {
    DescribeTypes({
        DescribeBase,
        DescribeEffects,
        DescribeLua,
        DescribeMergeBoard,
        DescribeObjects,
        DescribeUi,
        DeduzUrazod::DescribeScripting,
        Game::DescribeEconomy,
    });
}
