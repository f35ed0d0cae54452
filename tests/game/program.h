// Runs the whole program in a process of its own, for tests that kill it.
#pragma once
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

#include "tests/temporary_folder.h"

// Both run the program with "steps" and "data" in `folder`: the first replaces this process, the second starts a child
// and returns its status. With `log`, the child's log goes to that file.
[[noreturn]] inline void BecomeProgram(const TemporaryFolder& folder, const std::vector<std::string>& options = {}) {
    std::vector<std::string> words{
        std::filesystem::absolute(PONDRA_CONTENT "/../pondra"), "--offscreen", "--data", "data", "--steps", "steps"};
    words.insert(words.end(), options.begin(), options.end());
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    std::filesystem::current_path(folder.path);
    execv(arguments[0], arguments.data());
    _exit(1);
}
inline int PlayProgram(const TemporaryFolder& folder, const std::vector<std::string>& options = {},
                       const std::filesystem::path& log = {}) {
    const pid_t child = fork();
    if (child == 0) {
        std::freopen("/dev/null", "w", stdout);
        if (!log.empty()) std::freopen(log.c_str(), "w", stderr);
        BecomeProgram(folder, options);
    }
    int status = 1;
    waitpid(child, &status, 0);
    return status;
}
