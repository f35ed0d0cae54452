/*
 * Gathers the Describe calls of the tutorial's types, so that one call registers them together.
 */
#include "game/tutorial/tutorial.h"
#include "game/tutorial/tutorial_hand.h"
#include "game/tutorial/tutorial_popup.h"

void DescribeTutorial() {
    using namespace Game;
    IAnimation::Describe();
    TutorialHelper::Describe();
    TutorialHand::Describe();
    TutorialPopup::Describe();
    TutorialEntityBase::Describe();
    Tutorial::Describe();
}
