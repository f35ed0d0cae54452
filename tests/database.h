// A new, empty database with the game's real tables, for tests that store something.
#pragma once
#include <doctest/doctest.h>

#include <filesystem>

#include "engine/core/run_end.h"
#include "engine/database/data_requester.h"
#include "tests/schema_profiles.h"
#include "tests/temporary_folder.h"

struct GameDatabase {
    TemporaryFolder folder;
    std::filesystem::path file = folder.path / "data.db";

    GameDatabase() {
        REQUIRE(DeduzUrazod::SchemaUpdater::UpdateDatabase(file, SchemaProfiles()));
        OpenDatabase();
    }
    ~GameDatabase() { DeduzUrazod::EndRun(); }
    // For the next run.
    void OpenDatabase() const {
        REQUIRE(DeduzUrazod::DataRequesterLocal::Initialize(file));
        REQUIRE(DeduzUrazod::QueriesHolder::Initialize());
    }
};
