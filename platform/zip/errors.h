// The names of archive errors in log messages.
#pragma once
#include <string_view>

// Takes an error code of libzip (ZIP_ER_...).
std::string_view ZipErrorName(int code);
