// Builds content/ into the packs that the game loads. Does nothing if sources, types and this program are unchanged.
//     content_builder SOURCES TYPES OUTPUT
//     content_builder SOURCES TYPES --look FOLDER    only draws the templates with their sample data, as PNG files
//     content_builder SOURCES TYPES --publish FOLDER writes what a content server offers to players of this version
//     content_builder SOURCES --pictures FOLDER      only draws the pictures
// TYPES is the output of `pondra --types TYPES`. Packages come from the user's cache (see tools/fetch_assets).
#include <fmt/format.h>

#include <cstdio>
#include <cstdlib>
#include <exception>

#include "platform/base/heap.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"
#include "tools/content/assets.h"
#include "tools/content/checks.h"
#include "tools/content/progress.h"
#include "tools/content/sounds.h"
#include "tools/content/templates.h"

using namespace pond;

namespace {

using std::filesystem::path;

// A digest of all sources, of this program and of the files that it reads.
std::string State(const path& sources, const path& types) {
    path program = std::filesystem::read_symlink("/proc/self/exe");
    auto changed = std::filesystem::last_write_time(program).time_since_epoch().count();
    std::string text = fmt::format("{} {}", changed, Md5(Workshop::Read(types)));
    for (const path& folder : {sources, TemplateTools().parent_path()}) {
        for (const path& file : FilesBelow(folder)) text += file.string() + Md5(Workshop::Read(file));
    }
    return Md5(text);
}

// Makes rsvg-convert use the game's own fonts.
void UseFontsOf(const Workshop& workshop) {
    path settings = workshop.cache / "fonts.conf";
    std::string text =
        fmt::format("<fontconfig><dir>{}</dir><cachedir>{}</cachedir></fontconfig>",
                    (workshop.packages / "@expo-google-fonts").string(), (workshop.cache / "fonts").string());
    if (files::Read(settings) != text) workshop.Keep(settings, text);
    setenv("FONTCONFIG_FILE", settings.c_str(), 1);
}

path UserCache() {
    const char* cache = std::getenv("XDG_CACHE_HOME");
    return (cache && *cache ? path(cache) : files::HomeFolder() / ".cache") / "pondra";
}

// Reports all errors at once.
Packs Build(const Workshop& workshop, const path& types) {
    std::string mistakes =
        MistakesInScripts(workshop.sources / "scripts") + MistakesInSchema(workshop.sources / "database");
    Packs packs;
    std::vector<PictureGroup> pictures = ListPictures(workshop);
    const auto drawn = DrawPictures(workshop, pictures);
    for (size_t i = 0; i < pictures.size(); ++i) packs.AddPictures(pictures[i], drawn[i]);
    std::set<std::string> sounds = AddSounds(workshop, packs);
    try {
        AddTemplates(workshop, types, pictures, sounds, packs);
    } catch (const BuildError& error) {
        mistakes += error.what();
    }
    if (!mistakes.empty()) throw BuildError(mistakes);
    AddTexts(workshop, packs);
    AddScripts(workshop, packs);
    AddApplication(workshop, packs);
    return packs;
}

void BuildWhatChanged(const Workshop& workshop, const path& types, const path& output) {
    const std::string state = State(workshop.sources, types);
    if (files::Read(output / "state") == state) return;
    Packs packs = Build(workshop, types);
    std::filesystem::remove(output / "state");  // the output may turn out to be wrong
    packs.Write(output);
    if (const std::string wrong = MistakesInLog(PlayWith(workshop, output)); !wrong.empty()) throw BuildError(wrong);
    files::Write(output / "state", state).value();
}

void Publish(const Workshop& workshop, const path& types, const path& folder) {
    Packs packs = Build(workshop, types);
    const path trial = workshop.NewFolder();
    packs.Write(trial);
    const std::string log = PlayWith(workshop, trial);
    std::filesystem::remove_all(trial);
    if (const std::string mistakes = MistakesInLog(log); !mistakes.empty()) throw BuildError(mistakes);
    const std::string version = packs.Publish(folder, Device().version, Workshop::Read(types), ProgressIn(log));
    fmt::print("{} offers version {}\n", folder.string(), version);
}

}  // namespace

int main(int count, char** words) {
    const bool isPictures = count == 4 && words[2] == std::string_view("--pictures");
    const std::string_view option = count == 5 ? words[3] : "";
    if (count != 4 && option != "--look" && option != "--publish") {
        std::fputs(
            "usage: content_builder SOURCES TYPES OUTPUT\n"
            "       content_builder SOURCES TYPES --look FOLDER\n"
            "       content_builder SOURCES TYPES --publish FOLDER\n"
            "       content_builder SOURCES --pictures FOLDER\n",
            stderr);
        return 2;
    }
    const Workshop workshop{.sources = words[1], .packages = UserCache() / "packages", .cache = UserCache() / "made"};
    heap::KeepLargeBlocks();
    try {
        UseFontsOf(workshop);
        if (isPictures)
            WritePictures(workshop, ListPictures(workshop), words[3]);
        else if (option == "--look")
            WriteTemplatePictures(workshop, words[2], words[4]);
        else if (option == "--publish")
            Publish(workshop, words[2], words[4]);
        else
            BuildWhatChanged(workshop, words[2], words[3]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
