// Builds content/ into the packs that the game loads. Does nothing when neither the sources, the game's types nor this
// program changed.
//     content_builder SOURCES TYPES OUTPUT
//     content_builder SOURCES --pictures FOLDER    only draws the pictures, as PNG files to look at
// TYPES is what `pondra --types TYPES` wrote. Packages come from the user's cache, where tools/fetch_assets puts them.
#include <cstdio>
#include <cstdlib>

#include "platform/files/files.h"
#include "tools/content/assets.h"
#include "tools/content/sounds.h"
#include "tools/content/templates.h"

namespace {

using std::filesystem::path;

// Changes with every source and with this program.
std::string State(const path& sources, const path& types) {
    path program = std::filesystem::read_symlink("/proc/self/exe");
    auto changed = std::filesystem::last_write_time(program).time_since_epoch().count();
    std::string text = fmt::format("{} {}", changed, Md5(files::Read(types).value_or("")));
    for (const path& folder : {sources, TemplateTools()}) {
        for (const path& file : FilesBelow(folder)) text += file.string() + Md5(Workshop::Read(file));
    }
    return Md5(text);
}

// The letters in pictures are the game's own.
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
    return (cache && *cache ? path(cache) : path(std::getenv("HOME")) / ".cache") / "pondra";
}

void Build(const Workshop& workshop, const path& types, const path& output) {
    Packs packs;
    std::vector<PictureGroup> pictures = ListPictures(workshop);
    for (const PictureGroup& group : pictures) packs.AddPictures(group, DrawPictures(workshop, group));
    std::set<std::string> sounds = AddSounds(workshop, packs);
    // As long as there is no game program, nobody knows what templates may hold.
    if (std::filesystem::exists(types)) AddTemplates(workshop, types, pictures, sounds, packs);
    AddTexts(workshop, packs);
    AddScripts(workshop, packs);
    AddApplication(workshop, packs);
    packs.Write(output);
}

}  // namespace

int main(int count, char** arguments) {
    const bool isLook = count == 5 && arguments[3] == std::string_view("--look");
    if (count != 4 && !isLook) {
        std::fputs(
            "usage: content_builder SOURCES TYPES OUTPUT\n"
            "       content_builder SOURCES TYPES --look FOLDER\n"
            "       content_builder SOURCES --pictures FOLDER\n",
            stderr);
        return 2;
    }
    Workshop workshop{.sources = arguments[1], .packages = UserCache() / "packages", .cache = UserCache() / "made"};
    path types = arguments[2], output = arguments[3];
    try {
        UseFontsOf(workshop);
        if (types == "--pictures") {
            WritePictures(workshop, ListPictures(workshop), output);
            return 0;
        }
        if (isLook) {
            WriteTemplatePictures(workshop, types, arguments[4]);
            return 0;
        }
        std::string state = State(workshop.sources, types);
        if (files::Read(output / "state") == state) return 0;
        Build(workshop, types, output);
        files::Write(output / "state", state).value();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
