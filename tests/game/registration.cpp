/*
 * After DescribeProgram() no used type may remain undescribed; a failure lists the remaining ones.
 */
#include "game/startup/registration.h"

#include <doctest/doctest.h>

#include "platform/base/description.h"

TEST_CASE("every type that a description uses is described") {
    DescribeProgram();
    CHECK(fmt::format("{}", fmt::join(UndescribedTypes(), "\n")) == "");
}
