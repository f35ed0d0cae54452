// Publishes the game's own content with changes, as the backend would. The program itself acts as the server.
#pragma once
#include <doctest/doctest.h>
#include <fmt/format.h>

#include <algorithm>
#include <cstddef>
#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "platform/digests/digests.h"
#include "platform/files/files.h"
#include "platform/kits/peer/peer.h"
#include "platform/outside/environment.h"
#include "platform/types/json.h"
#include "platform/zip/zip_pack.h"

// Replaces one text by another in a file of a pack.
struct ContentChange {
    // All four members must match what was shipped: the pack is looked up in the manifest, and the
    // text in the entry called file. Just the first occurrence of from is replaced.
    std::string pack, file, from, to;
};

class PublishedContent {
  public:
    // The environment's answer is written as a JSON string, hence the quotes around the path.
    explicit PublishedContent(std::filesystem::path server) : server_(std::move(server)) {
        pond::peer::Open();
        pond::TheEnvironment().hosts["content"] = "peer://content";
        pond::TheEnvironment().answers["peer.Content"] = fmt::format("\"{}\"", server_.string());
    }
    PublishedContent(const PublishedContent&) = delete;

    // Writes the changed packs, a manifest that names them, and at last the version file, so that
    // this one names content that exists by then. Each change starts from the shipped pack, so two
    // changes to the same pack don't add up.
    void Publish(int number, const std::vector<ContentChange>& changes) const {
        const std::string inside = "assets/assetpack/";
        const auto shipped = pond::ZipPack::OpenFromPath(PONDRA_CONTENT "/Main.zip");
        REQUIRE(shipped);
        pond::Json manifest = pond::Json::Parse(shipped->GetEntryData(inside + "__info.json").value());
        pond::Json::List files = *manifest["FilesInfo"].AsList();
        for (const ContentChange& change : changes) {
            const auto file =
                std::ranges::find(files, pond::Json(change.pack), [](const pond::Json& entry) { return entry["n"]; });
            REQUIRE(file != files.end());
            const std::string bytes = Changed(*shipped->OpenFromUncompressedZipPack(inside + change.pack), change);
            const std::string md5 = pond::digests::Hex(pond::digests::Of(pond::digests::Kind::Md5, bytes));
            // The digest goes before the extension: a.zip with the digest 5d41 becomes
            // res/a_5d41.zip. The name of a pack must therefore contain a dot.
            const size_t point = change.pack.rfind('.');
            Write("res/" + change.pack.substr(0, point) + "_" + md5 + change.pack.substr(point), bytes);
            // Size and digest have to describe the rewritten bytes, not the shipped ones.
            file->Set("s", bytes.size());
            file->Set("m", md5);
        }
        // The list is a copy, so the manifest has to take it back.
        manifest.Set("FilesInfo", files);
        // Version 1.0.0 and number 3 give 1.0.0.3.
        const std::string game = pond::TheEnvironment().device.version, version = fmt::format("{}.{}", game, number);
        Write(version + "/__info.json", manifest.ToText());
        Write(game + ".version", version);
    }

  private:
    // Copies the pack entry by entry in its order; entries other than the changed one keep their
    // bytes.
    static std::string Changed(const pond::ZipPack& pack, const ContentChange& change) {
        pond::ZipWriter writer;
        // Level 0 stores entries without compression, as Publish() expects of a shipped pack.
        writer.SetCompressLevel(0);
        for (const std::string& name : pack.EntriesNames()) {
            std::string bytes = pack.GetEntryData(name).value();
            if (name == change.file) {
                const size_t offset = bytes.find(change.from);
                REQUIRE(offset != bytes.npos);
                bytes.replace(offset, change.from.size(), change.to);
            }
            writer.AddBuffer(name, bytes);
        }
        return writer.FinalizeArchiveInMemory().value();
    }
    void Write(const std::string& name, const std::string& bytes) const {
        REQUIRE(pond::files::Write(server_ / name, bytes));
    }

    std::filesystem::path server_;
};
