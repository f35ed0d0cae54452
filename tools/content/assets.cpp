/*
 * Turns source folders of the workshop into the contents of packs. Texts are used twice: AddTexts
 * ships each file unmerged, while ReadAllTexts merges them in memory for the template builder to
 * look up. SourcesOf gathers those texts with the pictures, types and font, for both AddTemplates
 * and WriteTemplatePictures. FilesBelow supplies the files in sorted order, so that the same
 * sources are handled in the same order each time. Mistakes found in the sources are thrown as a
 * BuildError.
 */
#include "tools/content/assets.h"

#include <fmt/format.h>

#include <sstream>

#include "engine/texts/locale_format.h"
#include "platform/files/files.h"
#include "platform/text/baked_letters.h"
#include "platform/types/json.h"
#include "platform/zip/zip.h"
#include "tools/content/templates.h"

using namespace pond;

namespace {

using std::filesystem::path;

const std::string gameData = "Assets/GameData/";
constexpr std::string_view letterFont = "@expo-google-fonts/fredoka@0.4.1/600SemiBold/Fredoka_600SemiBold.ttf";
constexpr std::string_view otherLetterFont =
    "@expo-google-fonts/m-plus-rounded-1c@0.4.4/700Bold/MPLUSRounded1c_700Bold.ttf";

std::vector<path> TextFiles(const Workshop& workshop) {
    std::vector<path> files = FilesBelow(workshop.sources / "templates");
    std::erase_if(files, [](const path& file) { return file.extension() != ".txt"; });
    return files;
}

// The asset path under which the game finds a text file, without ".txt": those of scenes and windows are beside them.
std::string TextAssetPath(const Workshop& workshop, const path& file) {
    // For example, scenes/Home.txt becomes Assets/GameData/scenes/Home/strings,
    // win_prefabs/WinShop.txt becomes Assets/GameData/win_prefabs/WinShop, and shop/offers.txt
    // becomes Assets/GameData/ui/_locale/offers. Only the innermost folder decides, so
    // fair/scenes/Home.txt is a scene too.
    const path inside = file.lexically_relative(workshop.sources / "templates").replace_extension();
    const std::string folder = inside.parent_path().filename();
    if (folder == "scenes") return gameData + inside.string() + "/strings";
    return gameData + (folder == "win_prefabs" ? inside.string() : "ui/_locale/" + inside.filename().string());
}

// _preload.txt is read before all others and is the group "preload".
std::string TextGroup(const path& file) {
    // The folder isn't part of the group, so files of the same name in different folders share one
    // and can't repeat each other's keys.
    const std::string name = file.stem().string();
    return name == "_preload" ? "preload" : name;
}

using LocaleFiles = std::map<std::string, DeduzUrazod::LocaleFile>;

// Merges texts as the game does: included files first, and the first text of a key wins.
void AddTextsOf(const std::string& assetPath, const LocaleFiles& all, const std::string& group,
                std::map<std::string, std::string>& texts, int depth = 0) {
    const auto file = all.find(assetPath);
    // The outermost file has depth 0, so includes may nest 8 deep. A circle would recurse without
    // end; it stops here at depth 9, before any of its keys are added.
    if (file == all.end() || depth > 8)
        throw BuildError(
            fmt::format("{}: can't include {}: {}", group, assetPath, depth > 8 ? "circular include" : "no such file"));
    for (const std::string& include : file->second.includes)
        AddTextsOf(DeduzUrazod::LocaleIncludePath(assetPath, include), all, group, texts, depth + 1);
    for (const auto& [key, text] : file->second.texts) {
        // Included texts get the group of the outermost file. The same key may therefore come from
        // one include in many groups, but only once in each.
        if (!texts.try_emplace(fmt::format("{}:{}", group, key), text).second)
            throw BuildError(fmt::format("{}: duplicate key {}", group, key));
    }
}

// Reads a file of texts, in which each key may occur only once.
DeduzUrazod::LocaleFile ReadTexts(const path& file) {
    const std::string source = Workshop::Read(file);
    auto read = DeduzUrazod::ReadLocale(source);
    if (!read)
        throw BuildError(fmt::format("{}:{}: no '=' in '{}'", file.string(), read.error().line, read.error().text));
    // A second pass, line by line, finds repeated keys and the number of their line. It can use
    // each result unchecked, because a line without '=' has already failed above.
    std::istringstream lines(source);
    std::set<std::string> keys;
    int number = 1;
    for (std::string line; std::getline(lines, line); number++) {
        for (const auto& [key, text] : DeduzUrazod::ReadLocale(line)->texts)
            if (!keys.insert(key).second)
                throw BuildError(fmt::format("{}:{}: duplicate key {}", file.string(), number, key));
    }
    return *std::move(read);
}

// Reads all texts that templates may name, in English: "group:KEY" to its text.
std::map<std::string, std::string> ReadAllTexts(const Workshop& workshop) {
    const std::vector<path> files = TextFiles(workshop);
    LocaleFiles locales;
    // All files must be read before the first one is merged, since an include may name a file that
    // comes later in the order.
    for (const path& file : files) locales[TextAssetPath(workshop, file)] = ReadTexts(file);
    std::map<std::string, std::string> texts;
    for (const path& file : files) AddTextsOf(TextAssetPath(workshop, file), locales, TextGroup(file), texts);
    return texts;
}

// The keys have the form "group:name". If two pictures share one, the later replaces the earlier.
std::map<std::string, KnownPicture> KnownPictures(const std::vector<PictureGroup>& groups) {
    std::map<std::string, KnownPicture> pictures;
    for (const PictureGroup& group : groups) {
        for (const Picture& picture : group.pictures) {
            auto [left, top, right, bottom] = picture.corners;
            auto [l, t, r, b] = picture.margin;
            pictures[group.name + ":" + picture.name] = {picture.width, picture.height, left,        top,
                                                         right,         bottom,         {l, t, r, b}};
        }
    }
    return pictures;
}

// Leaves the sounds and the file of kept results unset; AddTemplates adds them, and drawing
// previews goes without.
TemplateSources SourcesOf(const Workshop& workshop, const path& types, const std::vector<PictureGroup>& pictures) {
    return {.folder = workshop.sources / "templates",
            .types = types,
            .font = workshop.packages / letterFont,
            .pictures = KnownPictures(pictures),
            .texts = ReadAllTexts(workshop)};
}

// Reads a file that is shipped as it is.
std::string ReadData(const path& file) {
    std::string text = Workshop::Read(file);
    if (file.extension() != ".json") return text;
    try {
        // Parsed only to find mistakes during the build. The result is dropped, and the file is
        // shipped with its own formatting.
        Json::Parse(text);
    } catch (const std::exception& error) {
        throw BuildError(fmt::format("{}: {}", file.string(), error.what()));
    }
    return text;
}

std::string BakeLetters(const Workshop& workshop, const std::string& font) {
    // The digest makes a changed font count as a new input. A change in the baking code doesn't
    // alter the key, hence the number in it.
    return workshop.Made("letters 2\n" + Md5(font), [&] {  // increase when platform/text/ bakes fonts differently
        lettering::Font letters(font);
        return lettering::Write(lettering::Bake(letters), font);
    });
}

}  // namespace

std::vector<path> FilesBelow(const path& folder) {
    std::vector<path> files;
    if (!std::filesystem::exists(folder)) return files;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.is_regular_file()) files.push_back(file.path());
    }
    // The directory iterator gives files in no defined order. MistakesInSchema in checks.cpp also
    // relies on the sorting, to run its numbered scripts in sequence.
    std::ranges::sort(files);
    return files;
}

void AddTemplates(const Workshop& workshop, const path& types, const std::vector<PictureGroup>& pictures,
                  const std::set<std::string>& sounds, Packs& packs) {
    TemplateSources sources = SourcesOf(workshop, types, pictures);
    sources.sounds = sounds;
    // A builder of another preset may produce other templates, so each has its own file.
    const std::string program = std::filesystem::read_symlink("/proc/self/exe");
    // The digest is of the program's path, not of its bytes: a program that is rebuilt in place
    // keeps its file.
    sources.kept = workshop.CachePathFor("templates_" + Md5(program));
    const BuiltTemplates built = BuildTemplates(sources);
    std::string mistakes;
    // Collects every error before throwing, so that one build shows them all. Nothing has been
    // added to the packs by then.
    for (const TemplateError& error : built.errors)
        mistakes += fmt::format("{}:{}: {}\n", (sources.folder / error.file).string(), error.line, error.text);
    if (!mistakes.empty()) throw BuildError(mistakes);
    for (const auto& [name, text] : built.files) {
        path inside = name;
        if (inside.extension() == ".sample") continue;
        // A scene gets a folder of its own, where its texts are too: scenes/Home.scene becomes
        // scenes/Home/Home.scene.
        if (inside.extension() == ".scene") inside = inside.parent_path() / inside.stem() / inside.filename();
        // The first folder of the path is the bundle: "fair" for fair/scenes/Home.scene.
        packs.AddAsset(inside.begin()->string(), gameData + inside.string(), text);
    }
}

void WriteTemplatePictures(const Workshop& workshop, const path& types, const path& folder) {
    std::vector<PictureGroup> pictures = ListPictures(workshop);
    WritePictures(workshop, pictures, folder);
    const auto drawn = DrawTemplates(SourcesOf(workshop, types, pictures));
    ForAll(drawn.size(), [&](size_t i) {
        // ForAll works with indexes, which `drawn` doesn't offer, so this walks to the entry from
        // the beginning.
        const auto& [name, svg] = *std::next(drawn.begin(), static_cast<std::ptrdiff_t>(i));
        const std::string file = folder / path(name).filename();
        files::Write(file + ".svg", svg).value();  // in the folder of the pictures that it refers to
        const std::string png = workshop.Run({"rsvg-convert", "--unlimited", file + ".svg", "-o", "OUTPUT"}, ".png");
        files::Write(file + ".png", png).value();
    });
}

void AddTexts(const Workshop& workshop, Packs& packs) {
    // Includes stay unresolved here. Duplicate keys and lines without '=' are found by ReadTexts,
    // which runs for the templates and not for this step.
    for (const path& file : TextFiles(workshop)) {
        packs.AddAsset("texts", TextAssetPath(workshop, file) + ".txt", Workshop::Read(file));
    }
    for (const path& file : FilesBelow(workshop.sources / "data")) {
        const path relative = file.lexically_relative(workshop.sources / "data");
        packs.AddAsset("data", gameData + relative.string(), ReadData(file));
        if (relative.string().starts_with("video/") && relative.filename() == "list.txt")
            packs.AddKeyPath("Video", relative.parent_path().filename(),
                             gameData + relative.parent_path().string() + "/");
    }
}

void AddScripts(const Workshop& workshop, Packs& packs) {
    ZipWriter writer;
    for (const path& file : FilesBelow(workshop.sources / "scripts")) {
        writer.AddBuffer(file.lexically_relative(workshop.sources / "scripts"), Workshop::Read(file));
    }
    packs.AddPack("_scripts.zip", "scripts", writer.FinalizeArchiveInMemory().value(), ResourceVariant::Zip);
}

void AddApplication(const Workshop& workshop, Packs& packs) {
    for (const char* folder : {"application", "database"}) {
        for (const path& file : FilesBelow(workshop.sources / folder)) {
            // The names "application" and "database" are dropped, so files from both folders share
            // one set of paths and must not collide.
            packs.AddToApplication(file.lexically_relative(workshop.sources / folder), ReadData(file));
        }
    }
    // Read once, so that the shipped font and its baked form come from the same bytes.
    const std::string letters = Workshop::Read(workshop.packages / letterFont);
    packs.AddToApplication("fonts/letters.ttf", letters);
    packs.AddToApplication("fonts/letters.baked", BakeLetters(workshop, letters));
    packs.AddToApplication("fonts/other_letters.ttf", Workshop::Read(workshop.packages / otherLetterFont));
}
