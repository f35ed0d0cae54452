#include "platform/content/content.h"

#include <charconv>
#include <nlohmann/json.hpp>

#include "platform/base/log.h"
#include "platform/zip/zip.h"

namespace {

const std::string Shipped = "assets/assetpack/";

// The numbers behind `key` in a line like "close {Rect=4 4 152 160; Margin=16 24 16 12}".
std::vector<int> Numbers(std::string_view line, std::string_view key) {
    std::vector<int> numbers;
    size_t at = line.find(key);
    if (at == line.npos) return numbers;
    const char *next = line.data() + at + key.size(), *end = line.data() + line.size();
    for (int number; next < end; ++next) {
        auto [behind, error] = std::from_chars(next, end, number);
        if (error != std::errc()) break;
        numbers.push_back(number);
        next = behind;
    }
    return numbers;
}

// Lists give sides in the order left, bottom, right, top.
SheetPicture::Sides ToSides(const std::vector<int>& n) {
    return n.size() == 4 ? SheetPicture::Sides{n[0], n[3], n[2], n[1]} : SheetPicture::Sides{};
}

}  // namespace

struct Content::Archive {
    std::unique_ptr<ZipReader> reader;
    std::map<std::string, uint32_t> ids;

    std::optional<std::string> Read(const std::string& name) {
        const auto found = ids.find(name);
        if (found == ids.end()) return {};
        auto bytes = reader->ReadEntry(found->second);
        if (!bytes) {
            LogError(fmt::format("\"{}\" in the content is damaged", name));
            ids.erase(found);  // said once
        }
        return bytes;
    }
    // Sorted names that begin so.
    std::vector<std::string> Names(const std::string& beginning) const {
        std::vector<std::string> names;
        for (auto i = ids.lower_bound(beginning); i != ids.end() && i->first.starts_with(beginning); ++i) {
            names.push_back(i->first);
        }
        return names;
    }
};

Content::Content() = default;
Content::~Content() = default;

std::unique_ptr<Content::Archive> Content::OpenArchive(std::unique_ptr<ZipReader> reader) const {
    auto archive = std::make_unique<Archive>();
    for (const ZipEntry& entry : reader->GetFiles()) archive->ids[entry.fileName] = entry.id;
    archive->reader = std::move(reader);
    return archive;
}

bool Content::Open(const std::filesystem::path& folder) {
    inner_.clear();
    auto open = [&](const char* name) {
        auto reader = std::make_unique<ZipReader>();
        return reader->OpenFile(folder / name) ? OpenArchive(std::move(reader)) : nullptr;
    };
    main_ = open("Main.zip");
    application_ = open("Application.zip");
    return main_ && application_ && ReadManifest();
}

bool Content::ReadManifest() {
    bundles_.clear();
    graphics_.clear();
    auto manifest = nlohmann::json::parse(main_->Read(Shipped + "__info.json").value_or(""), nullptr, false);
    if (manifest.is_discarded()) {
        LogError("The content's manifest can't be read");
        return false;
    }
    for (const auto& file : manifest["FilesInfo"]) {
        std::string name = file["n"];
        if (file.contains("c")) {
            for (const auto& path : file["c"]) bundles_[path] = name;
        } else if (file["v"] == 0) {
            graphics_[manifest["GroupsInfo"][int(file["g"])]["n"]] = name;
        }
    }
    return true;
}

std::unique_ptr<ZipReader> Content::Pack(const std::string& name) {
    if (!main_) return nullptr;
    auto found = main_->ids.find(Shipped + name);
    return found == main_->ids.end() ? nullptr : main_->reader->CreateReaderFromStoredZipFile(found->second);
}

Content::Archive* Content::Inner(const std::string& name) {
    auto [place, isNew] = inner_.try_emplace(name);
    if (isNew) {
        if (auto reader = Pack(name)) place->second = OpenArchive(std::move(reader));
    }
    return place->second.get();
}

std::optional<std::string> Content::Asset(const std::string& path) {
    auto found = bundles_.find(path);
    Archive* bundle = found == bundles_.end() ? nullptr : Inner(found->second);
    return bundle ? bundle->Read(path) : std::nullopt;
}

std::vector<std::string> Content::Assets(const std::string& beginning) const {
    std::vector<std::string> paths;
    for (auto i = bundles_.lower_bound(beginning); i != bundles_.end() && i->first.starts_with(beginning); ++i) {
        paths.push_back(i->first);
    }
    return paths;
}

std::optional<PictureSheet> Content::Sheet(const std::string& group, const std::string& name) {
    auto pack = graphics_.find(group);
    Archive* archive = pack == graphics_.end() ? nullptr : Inner(pack->second);
    if (!archive) return {};
    auto list = archive->Read(name + ".sprites"), webp = archive->Read(name + ".webp");
    if (!list || !webp) return {};

    PictureSheet sheet{.name = group + ":" + name, .webp = *std::move(webp)};
    for (size_t begin = 0, end; (end = list->find('\n', begin)) != list->npos; begin = end + 1) {
        std::string_view line(list->data() + begin, end - begin);
        if (line.starts_with('{')) {
            sheet.isTile = line.contains("wrap");
            continue;
        }
        std::vector<int> rect = Numbers(line, "Rect=");
        if (rect.size() != 4) continue;
        SheetPicture picture{std::string(line.substr(0, line.find(' '))), rect[0], rect[1], rect[2], rect[3]};
        picture.margin = ToSides(Numbers(line, "Margin="));
        sheet.pictures.push_back(std::move(picture));
    }
    ReadBorders(group, sheet);
    return sheet;
}

void Content::ReadBorders(const std::string& group, PictureSheet& sheet) {
    Archive* archive = Inner(group + ".zip");
    auto text = archive ? archive->Read("borders.json") : std::nullopt;
    if (!text) return;
    auto borders = nlohmann::json::parse(*text, nullptr, false);
    std::string scale = std::to_string(int(sheet.pixelsPerUnit));
    for (SheetPicture& picture : sheet.pictures) {
        auto found = borders.find(picture.name);
        if (found == borders.end() || !found->contains(scale)) continue;
        const auto& sides = (*found)[scale];
        picture.border = {sides["x"], sides["w"], sides["z"], sides["y"]};
    }
}

std::optional<PictureSheet> Content::Picture(const std::string& name) {
    size_t colon = name.find(':');
    if (colon == name.npos) return {};
    std::string group = name.substr(0, colon), picture = name.substr(colon + 1);
    if (auto sheet = Sheet(group, picture)) return sheet;
    for (PictureSheet& sheet : Pictures(group)) {
        if (std::ranges::find(sheet.pictures, picture, &SheetPicture::name) != sheet.pictures.end())
            return std::move(sheet);
    }
    return {};
}

std::vector<PictureSheet> Content::Pictures(const std::string& group) {
    std::vector<PictureSheet> sheets;
    auto pack = graphics_.find(group);
    Archive* archive = pack == graphics_.end() ? nullptr : Inner(pack->second);
    if (!archive) return sheets;
    for (const std::string& file : archive->Names("")) {
        std::string_view name = file;
        if (!name.ends_with(".sprites")) continue;
        name.remove_suffix(std::string_view(".sprites").size());
        if (auto sheet = Sheet(group, std::string(name))) sheets.push_back(*std::move(sheet));
    }
    return sheets;
}

std::optional<std::string> Content::Sound(const std::string& name) {
    std::string path = name;
    if (size_t colon = path.find(':'); colon != path.npos) path[colon] = '/';
    return Asset("Assets/GameData/audio/" + path + ".ogg");
}

std::optional<std::string> Content::BuiltIn(const std::string& path) {
    return application_ ? application_->Read(path) : std::nullopt;
}

std::vector<std::string> Content::BuiltIns(const std::string& folder) const {
    return application_ ? application_->Names(folder + "/") : std::vector<std::string>();
}
