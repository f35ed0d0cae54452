/*
 * Builds the table of translated duration formats and offers it to scripts under one name, for
 * either a group's name or a group object.
 */
#include "game/settings/time_format_loc_strings.h"

#include "engine/texts/locale_manager.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game {

std::vector<std::vector<std::string>> TimeFormatLocStrings::CreateList(const std::string& localeGroup) {
    // One row for each largest unit, from days to seconds. Along a row the smallest unit is
    // dropped each time, so row 0, entry 2 shows days and hours.
    std::vector<std::vector<std::string>> texts{{"TIME_D_H_M_S", "TIME_D_H_M", "TIME_D_H", "TIME_D"},
                                                {"TIME_H_M_S", "TIME_H_M", "TIME_H"},
                                                {"TIME_M_S", "TIME_M"},
                                                {"TIME_S"}};
    for (auto& unit : texts) {
        for (std::string& text : unit) text = Translated(localeGroup, text);
    }
    return texts;
}

void TimeFormatLocStrings::Describe() {
    Class<TimeFormatLocStrings> c("Game.TimeFormatLocStrings");
    c.staticMethod("CreateList", &TimeFormatLocStrings::CreateList);
    // A null group gives an empty result, without any lookup.
    c.staticMethod("CreateList", +[](const std::shared_ptr<LocaleGroup>& group) {
        return group ? std::optional(CreateList(group->Name())) : std::nullopt;
    }).optional();
}

}  // namespace Game
