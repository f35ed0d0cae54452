/*
 * Builds bot names by picking at random from three lists that the constructor reads, so generating
 * a name reads no files. Generate() draws each part independently, so the same name can come up
 * twice.
 */
#include "game/bots/random_name_gen.h"

#include "engine/resources/resource_helper.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace Game {

namespace {

std::vector<std::string> ReadNames(const char* list) {
    return ResourceHelper::ReadStringsList(fmt::format("Assets/GameData/names/{}.txt", list));
}

// The result refers to an element of the list or to the static fallback, so it must not outlive
// the list.
const std::string& AnyOf(const std::vector<std::string>& names) {
    static const std::string none = "Rosie";  // if a list is missing, which has been logged already
    return names.empty() ? none : names[TheEnvironment().random.Range(0, static_cast<int>(names.size()))];
}

}  // namespace

RandomNameGen::RandomNameGen() : male_(ReadNames("male")), female_(ReadNames("female")), last_(ReadNames("last")) {}

std::string RandomNameGen::Generate(Sex sex, NameFormat format) const {
    // Relies on First and Full being the lowest and highest values; a format added outside them
    // would be rejected here.
    if (format < NameFormat::First || format > NameFormat::Full)
        throw std::invalid_argument(fmt::format("Names of format {} aren't supported", static_cast<int>(format)));
    // Last names ignore the sex.
    if (format == NameFormat::Last) return AnyOf(last_);
    std::string name = AnyOf(sex == Sex::Male ? male_ : female_);
    // If both lists are missing, the fallback fills each part, giving "Rosie Rosie".
    if (format == NameFormat::Full) name += " " + AnyOf(last_);
    return name;
}

void RandomNameGen::Describe() {
    Enumeration<Sex> sex("Game.Sex");
    sex.value("Male", Sex::Male);
    sex.value("Female", Sex::Female);
    Enumeration<NameFormat> format("Game.NameFormat");
    format.value("First", NameFormat::First);
    format.value("Last", NameFormat::Last);
    format.value("Full", NameFormat::Full);
    Class<RandomNameGen> c("Game.RandomNameGen");
    c.constructor<>();
    c.method("Generate", &RandomNameGen::Generate);
}

}  // namespace Game
