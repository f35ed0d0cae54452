// The environment of the content builder: its folders, the programs that it runs, and a cache for slow steps.
#pragma once
#include <cstddef>
#include <filesystem>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// Aborts the build. The text contains the place and the reason.
struct BuildError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct Workshop {
    std::filesystem::path sources;   // content/
    std::filesystem::path packages;  // downloaded by tools/fetch_assets, one folder for each package
    std::filesystem::path cache;     // shared by all builds of this user; may be deleted at any time

    // Reads a source or package file. Throws BuildError if that fails.
    static std::string Read(const std::filesystem::path& file);

    // Returns the cached result for this recipe, or calls `make`. The recipe must contain everything that affects it.
    std::string Made(std::string_view recipe, const std::function<std::string()>& make) const;

    // Returns a cache file specific to this source folder, so that work trees don't overwrite each other's.
    std::filesystem::path CachePathFor(std::string_view what) const;

    // Writes a cache file. Safe while other builds write the same one.
    void Keep(const std::filesystem::path& file, std::string_view bytes) const;

    // Runs a program that writes one file, and returns that file. The argument OUTPUT is replaced by its path. Throws
    // BuildError if the program fails or writes nothing.
    std::string Run(std::vector<std::string> arguments, std::string_view outputEnding) const;

    // Returns the error of a script below `sources`, whose text begins with its file and line.
    BuildError ScriptMistake(std::string_view text) const;

    // Creates an empty folder that no other build uses. The caller has to remove it.
    std::filesystem::path NewFolder() const;

  private:
    std::filesystem::path Part() const;
};

// Calls `work` with 0 to count - 1 on several threads and waits for all. Rethrows the first exception.
void ForAll(size_t count, const std::function<void(size_t)>& work);

std::string Md5(std::string_view bytes);  // 32 lower-case hexadecimal digits
