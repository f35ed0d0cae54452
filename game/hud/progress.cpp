/*
 * Formats progress as a translated text and shows it on a slider together with that text.
 */
#include "game/hud/progress.h"

#include "game/settings/tools.h"
#include "platform/base/format.h"
#include "platform/text/translations.h"
#include "platform/ui/controls.h"
#include "platform/ui/text.h"

namespace Game::UI {

std::string ProgressText(int64_t value, int64_t total) {
    return Format(Translated("common", "PROGRESS_TMPLT"), Tools::NumberToString(value), Tools::NumberToString(total));
}

void ShowProgress(Slider& bar, Text& text, int64_t value, int64_t total) {
    // A total of 0 gives a maximum of 1 and a value of 1, while the text still shows the real
    // numbers.
    bar.SetMaximum(static_cast<float>(std::max<int64_t>(total, 1)));
    bar.SetValue(static_cast<float>(total > 0 ? value : 1));
    text.SetText(ProgressText(value, total));
}

}  // namespace Game::UI
