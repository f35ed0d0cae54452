// An empty folder in place of the player's, for programs that must leave no data behind.
#pragma once
#include <fmt/format.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <system_error>

#include "platform/base/namespace.h"

namespace pond::app {

class TemporaryFolder {
  public:
    TemporaryFolder() : path_((std::filesystem::temp_directory_path() / "pondra-XXXXXX").string()) {
        if (!mkdtemp(path_.data()))
            throw std::runtime_error(fmt::format("Can't create the temporary folder {}", path_));
    }
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path_, ignored);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    const std::string& Path() const { return path_; }

  private:
    std::string path_;
};

}  // namespace pond::app
