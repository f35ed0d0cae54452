/*
 * Registers the answers of dialogs and the outcomes of ads under the names by which they can be
 * given as text. A renamed string here no longer matches answers written with the old one.
 */
#include "platform/system_ui/panels.h"
#include "platform/types/describe.h"

namespace pond {

using namespace system_ui;

void DescribeSystemUi() {
    Enumeration<DialogAnswer> answer("Kits.DialogAnswer");
    answer.value("Yes", DialogAnswer::Yes);
    answer.value("No", DialogAnswer::No);
    answer.value("Closed", DialogAnswer::Closed);
    Enumeration<AdOutcome> outcome("Kits.AdOutcome");
    outcome.value("Rewarded", AdOutcome::Rewarded);
    outcome.value("RewardedLate", AdOutcome::RewardedLate);
    outcome.value("Closed", AdOutcome::Closed);
    outcome.value("Failed", AdOutcome::Failed);
}

}  // namespace pond
