// The names by which error lines tell what went wrong with an archive.
#pragma once
#include <string_view>

// For a code of libzip (ZIP_ER_...).
std::string_view ZipErrorName(int code);
