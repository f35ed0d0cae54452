#include "game/tutorial/tutorial.h"
#include "platform/types/describe.h"

void DescribeTutorial() {
    using namespace Game;
    Class<ITutorial> tutorial("Game.ITutorial");
    tutorial.property("IsActive", &ITutorial::IsActive);
    tutorial.method("IsCompleted", &ITutorial::IsCompleted);
    tutorial.method("Close", &ITutorial::Close);
    Class<Tutorial> made("Game.Tutorial");
    made.bases<ITutorial>();
    made.constructor<>();
}
