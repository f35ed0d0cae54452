// An empty folder that is deleted in the destructor.
#pragma once
#include <cstdlib>
#include <filesystem>
#include <string>
#include <system_error>

// Makes a uniquely named folder in the system's temporary directory and owns it: the destructor
// removes it with all its contents.
struct TemporaryFolder {
    std::filesystem::path path;

    TemporaryFolder() {
        std::string name = std::filesystem::temp_directory_path() / "pondra_test_XXXXXX";
        // mkdtemp overwrites the six X in place, so name is the real path only after this call.
        if (!mkdtemp(name.data())) std::abort();
        path = name;
    }
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
    // A copy would delete the folder while the first owner still uses it.
    TemporaryFolder(const TemporaryFolder&) = delete;
};
