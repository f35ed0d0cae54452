// The game's database with its real tables, new and empty, for tests that store something.
#pragma once
#include <doctest/doctest.h>

#include "engine/database/data_requester.h"
#include "engine/database/schema_updater.h"
#include "platform/files/files.h"
#include "tests/temporary_folder.h"

inline std::vector<DeduzUrazod::SchemaProfile> SchemaProfiles() {
    std::vector<DeduzUrazod::SchemaProfile> profiles{{"db_schema_engine", "engine_version", {}},
                                                     {"db_schema_game", "game_version", {}}};
    for (auto& profile : profiles) {
        for (auto& file : files::List(PONDRA_SOURCE "/content/database/" + profile.name)) {
            profile.scripts.push_back({file.stem().string(), *files::Read(file)});
        }
    }
    return profiles;
}

struct GameDatabase {
    TemporaryFolder folder;
    std::filesystem::path file = folder.path / "data.db";

    GameDatabase() {
        REQUIRE(DeduzUrazod::SchemaUpdater::UpdateDatabase(file, SchemaProfiles()));
        REQUIRE(DeduzUrazod::DataRequesterLocal::Initialize(file));
        REQUIRE(DeduzUrazod::QueriesHolder::Initialize());
    }
    ~GameDatabase() { DeduzUrazod::DataRequesterLocal::Destroy(); }
};
