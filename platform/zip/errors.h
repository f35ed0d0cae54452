// The names of archive errors in log messages.
#pragma once
#include <string_view>

#include "platform/base/namespace.h"

namespace pond {

// Takes an error code of libzip (ZIP_ER_...).
std::string_view ZipErrorName(int code);

}  // namespace pond
