#define DOCTEST_CONFIG_IMPLEMENT
#include <doctest/doctest.h>

#include <filesystem>

int main(int argc, char** argv) {
    std::filesystem::current_path(PONDRA_ROOT);
    return doctest::Context(argc, argv).run();
}
