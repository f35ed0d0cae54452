// The precompiled header. It only makes builds faster: no file relies on it. Large, rarely needed headers stay out of it.
#pragma once
// The standard library's stable_sort uses a function that the library itself marks as deprecated.
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wdeprecated-declarations"
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <bit>
#include <charconv>
#include <chrono>
#include <cmath>
#include <compare>
#include <concepts>
#include <condition_variable>
#include <coroutine>
#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <exception>
#include <expected>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <limits>
#include <map>
#include <memory>
#include <mutex>
#include <numbers>
#include <numeric>
#include <optional>
#include <set>
#include <source_location>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <tuple>
#include <type_traits>
#include <typeinfo>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <variant>
#include <vector>
#pragma clang diagnostic pop

// Instantiates common templates once, here, instead of in every file that uses them.
static_assert(sizeof(std::vector<std::string>) > 0);
static_assert(sizeof(std::shared_ptr<void>) > 0);
static_assert(sizeof(std::map<std::string, std::string>) > 0);
static_assert(sizeof(std::map<int, std::string>) > 0);
static_assert(sizeof(std::unordered_map<std::string, std::string>) > 0);
