#include "platform/base/log.h"

#include <doctest/doctest.h>

TEST_CASE("a log listener hears every message, but not its own") {
    std::vector<std::string> heard;
    int id = AddLogListener([&](const LogMessage& message) {
        heard.push_back(std::string(message.text));
        LogInfo("from the listener");
    });
    LogWarning("one");
    try {
        throw std::runtime_error("two");
    } catch (...) {
        LogCurrentException("test");
    }
    RemoveLogListener(id);
    LogInfo("three");
    CHECK(heard == std::vector<std::string>{"one", "test: two"});
}
