// The schema scripts of the real game, from content/database.
#pragma once
#include <vector>

#include "engine/database/schema_updater.h"
#include "platform/files/files.h"

// Pairs the two schema profiles with their scripts: a profile's name is also the folder that is
// listed, and each file in it becomes a script of stem and text, in the order List returns.
inline std::vector<DeduzUrazod::SchemaProfile> SchemaProfiles() {
    std::vector<DeduzUrazod::SchemaProfile> profiles{{"db_schema_engine", "engine_version", {}},
                                                     {"db_schema_game", "game_version", {}}};
    for (auto& profile : profiles) {
        for (auto& file : pond::files::List(PONDRA_SOURCE "/content/database/" + profile.name)) {
            profile.scripts.push_back({file.stem().string(), *pond::files::Read(file)});
        }
    }
    return profiles;
}
