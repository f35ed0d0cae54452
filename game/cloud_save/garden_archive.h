// A garden in a form that can be uploaded: a zip file with a copy of the database, identified by its MD5 hash.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>

#include "platform/base/task.h"

namespace Game {

struct GardenArchive {
    std::string bytes, hash;  // both empty on failure

    // Packs the current garden while the game continues.
    static Task<GardenArchive> Pack(Owner& owner);
    // Extracts the database from an archive into a file. Returns false and logs an error if there is none.
    static Task<bool> Unpack(std::string archive, std::filesystem::path file);
    static std::string HashOf(std::string_view archive);
};

}  // namespace Game
