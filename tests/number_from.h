// Reads the settings of long tests, such as PONDRA_SEED=7.
#pragma once
#include <cstdlib>

inline int NumberFrom(const char* variable, int fallback) {
    const char* text = std::getenv(variable);
    return text ? std::atoi(text) : fallback;
}
