// An opened zip with the names in it, so that looking one up costs nothing.
#pragma once
#include "platform/content/content.h"
#include "platform/zip/zip.h"

struct Content::Archive {
    explicit Archive(std::unique_ptr<ZipReader> reader);

    bool Has(const std::string& name) const { return ids.contains(name); }
    // Nothing when there is no such entry, or with one error line when it is damaged.
    std::optional<std::string> Read(const std::string& name);
    // Sorted names that begin so.
    std::vector<std::string> Names(const std::string& beginning) const;

    std::unique_ptr<ZipReader> reader;
    std::map<std::string, uint32_t> ids;
};
