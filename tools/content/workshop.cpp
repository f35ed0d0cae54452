/*
 * Runs external programs, caches their results and spreads work over threads. Files for the cache
 * are first written under a unique name from Part and then renamed, so builds that share the
 * folder never see half a file. Failures to read, write or run a program become a BuildError.
 */
#include "tools/content/workshop.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>
#include <utility>

#include "platform/files/files.h"

using namespace pond;

extern char** environ;

std::string Workshop::Read(const std::filesystem::path& file) {
    auto bytes = files::Read(file);
    if (!bytes) throw BuildError(bytes.error().text);
    return *std::move(bytes);
}

// Returns a name that no other thread or build uses, for files that are still being written.
std::filesystem::path Workshop::Part() const {
    // The process ID separates running builds, and the counter separates threads and calls within
    // one.
    static std::atomic<int> number = 0;
    return cache / fmt::format("part_{}_{}", getpid(), ++number);
}

std::filesystem::path Workshop::NewFolder() const {
    std::filesystem::path folder = Part();
    std::filesystem::create_directories(folder);
    return folder;
}

// The file name is the digest of the recipe. Two threads may both miss and call `make`; the later
// rename then wins. If `make` throws, nothing is kept.
std::string Workshop::Made(std::string_view recipe, const std::function<std::string()>& make) const {
    std::filesystem::path kept = cache / Md5(recipe);
    if (auto bytes = files::Read(kept)) return *std::move(bytes);
    std::string created = make();
    Keep(kept, created);
    return created;
}

std::filesystem::path Workshop::CachePathFor(std::string_view what) const {
    // The absolute path tells work trees apart: "content" gives different names in /a and /b.
    return cache / fmt::format("{}_{}", what, Md5(std::filesystem::absolute(sources).string()));
}

void Workshop::Keep(const std::filesystem::path& file, std::string_view bytes) const {
    std::filesystem::path part = Part();
    if (auto written = files::Write(part, bytes); !written) throw BuildError(written.error().text);
    // Both paths are usually in the cache folder, where a rename replaces the old file in one
    // step.
    std::filesystem::rename(part, file);
}

std::string Workshop::Run(std::vector<std::string> arguments, std::string_view outputEnding) const {
    const std::string outputPath = Part().string() + std::string(outputEnding);
    std::vector<char*> list;
    for (std::string& argument : arguments) {
        if (argument == "OUTPUT") argument = outputPath;
        // The pointer is taken after the replacement, since assigning may move the string's
        // buffer.
        list.push_back(argument.data());
    }
    list.push_back(nullptr);
    pid_t process;
    // Stays -1 if the program can't be started, so that counts as a failure below.
    int status = -1;
    if (posix_spawnp(&process, list[0], nullptr, nullptr, list.data(), environ) == 0) waitpid(process, &status, 0);

    auto output = files::Read(outputPath);
    // The program may have written nothing, so a failed removal must not throw.
    std::error_code ignored;
    std::filesystem::remove(outputPath, ignored);
    if (status != 0 || !output || output->empty()) throw BuildError(fmt::format("{} failed", arguments[0]));
    return *std::move(output);
}

// With sources "content", the text "sounds/recipes:7: bad" becomes "content/sounds/recipes.lua:7:
// bad".
BuildError Workshop::ScriptMistake(std::string_view text) const {
    const std::string_view file = text.substr(0, text.find(':'));
    return BuildError(fmt::format("{}{}{}", (sources / file).string(), file.ends_with(".lua") ? "" : ".lua",
                                  text.substr(file.size())));
}

void ForAll(size_t count, const std::function<void(size_t)>& work) {
    std::atomic<size_t> next = 0;
    std::exception_ptr failure;
    std::mutex lock;
    auto help = [&] {
        // Each increment claims one index, so no two threads get the same one.
        for (size_t i; (i = next++) < count;) {
            try {
                work(i);
            } catch (...) {
                std::lock_guard guard(lock);
                if (!failure) failure = std::current_exception();
                // Stops the others from claiming further indexes; calls already running still
                // finish.
                next = count;
            }
        }
    };
    std::vector<std::thread> threads;
    // The calling thread helps too, so 16 cores give 7 extra threads. If the number of cores is
    // unknown, it is 0 and the caller does everything.
    for (unsigned i = 1; i < std::min(std::thread::hardware_concurrency(), 8u); ++i) threads.emplace_back(help);
    help();
    for (std::thread& thread : threads) thread.join();
    if (failure) std::rethrow_exception(failure);
}

std::string Md5(std::string_view bytes) {
    std::array<unsigned char, 16> digest;
    EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, EVP_md5(), nullptr);
    std::string text;
    // Two digits for each byte, so 5 becomes "05" and the length stays 32.
    for (unsigned char byte : digest) text += fmt::format("{:02x}", byte);
    return text;
}
