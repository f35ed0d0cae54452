/*
 * Gives a fixed name for a libzip error code, which the reader and the writer put in brackets at
 * the front of their log lines. Related codes share one name, so a name can't always be turned
 * back into its code. The results are views of string literals and stay valid for the whole run.
 */
#include "platform/zip/errors.h"

#include <zip.h>

namespace pond {

std::string_view ZipErrorName(int code) {
    switch (code) {
        case ZIP_ER_OK: return "NoError";
        case ZIP_ER_MULTIDISK: return "UnsupportedMultidisk";
        case ZIP_ER_RENAME:
        case ZIP_ER_TMPOPEN: return "FileCreateFailed";
        case ZIP_ER_CLOSE: return "FileCloseFailed";
        case ZIP_ER_SEEK:
        case ZIP_ER_TELL: return "FileSeekFailed";
        case ZIP_ER_READ: return "FileReadFailed";
        case ZIP_ER_WRITE: return "FileWriteFailed";
        case ZIP_ER_CRC: return "CrcCheckFailed";
        case ZIP_ER_NOENT:
        case ZIP_ER_OPEN: return "FileOpenFailed";
        case ZIP_ER_ZLIB:
        case ZIP_ER_COMPRESSED_DATA: return "DecompressionFailed";
        case ZIP_ER_MEMORY: return "AllocFailed";
        case ZIP_ER_COMPNOTSUPP: return "UnsupportedMethod";
        case ZIP_ER_ENCRNOTSUPP:
        case ZIP_ER_NOPASSWD:
        case ZIP_ER_WRONGPASSWD: return "UnsupportedEncryption";
        case ZIP_ER_OPNOTSUPP: return "UnsupportedFeature";
        case ZIP_ER_NOZIP: return "NotAnArchive";
        case ZIP_ER_EOF:
        case ZIP_ER_INCONS: return "InvalidHeaderOrCorrupted";
        case ZIP_ER_INVAL: return "InvalidParameter";
        case ZIP_ER_INTERNAL: return "InternalError";
        // Also catches codes without a case, such as ZIP_ER_EXISTS for a name that is added twice.
        default: return "UndefinedError";
    }
}

}  // namespace pond
