// The builder's workshop: folders to read, programs that it runs, and things that take long and are made only once.
#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

// Stops the build. The text says where and what.
struct BuildError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct Workshop {
    std::filesystem::path sources;   // content/
    std::filesystem::path packages;  // what tools/fetch_assets fetched, a folder for each package
    std::filesystem::path cache;     // shared by all builds of this user; may be deleted at any time

    // A source or package file. Throws BuildError when it can't be read.
    static std::string Read(const std::filesystem::path& file);

    // The result of `make` for this recipe the first time. The recipe must hold everything that the result depends on.
    std::string Made(std::string_view recipe, const std::function<std::string()>& make) const;

    // A file of the cache for these sources alone, so that work trees don't undo each other's.
    std::filesystem::path KeptFor(std::string_view what) const;

    // Writes a file of the cache, also while other builds write the same one.
    void Keep(const std::filesystem::path& file, std::string_view bytes) const;

    // Runs a program that writes one file, and returns that file. OUTPUT and INPUT among its arguments become paths;
    // `input` is what stands in INPUT. Throws BuildError when the program fails or writes nothing.
    std::string Run(std::vector<std::string> arguments, std::string_view input, std::string_view outputEnding) const;

    // An empty folder that no other build uses. Who asks for it removes it.
    std::filesystem::path NewFolder() const;

  private:
    std::filesystem::path Part() const;
};

// Calls `work` for 0 to count - 1 on several threads and waits for all. The first exception comes through.
void ForAll(size_t count, const std::function<void(size_t)>& work);

std::string Md5(std::string_view bytes);  // 32 small hexadecimal digits
