/*
 * Registers the program's descriptions, then fails with the names of types still undescribed, one
 * per line.
 */
#include "game/startup/registration.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

#include "platform/types/description.h"

using namespace pond;

TEST_CASE("every type that a description uses is described") {
    DescribeProgram();
    CHECK(fmt::format("{}", fmt::join(UndescribedTypes(), "\n")) == "");
}
