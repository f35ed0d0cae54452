// The garden as a file that travels: a zip with a copy of the database, known by the MD5 of the whole.
#pragma once
#include <filesystem>

#include "platform/base/task.h"

namespace Game {

struct GardenArchive {
    std::string bytes, hash;  // both empty when it can't be made

    // Of the garden as it is now, while the game goes on.
    static Task<GardenArchive> Pack(Owner& owner);
    // Puts the database of an archive into a file. False, with an error line, when there is none in it.
    static Task<bool> Unpack(std::string archive, std::filesystem::path file);
    static std::string HashOf(std::string_view archive);
};

}  // namespace Game
