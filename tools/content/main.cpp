// Builds content/ into the packs that the game loads. Does nothing when neither the sources nor this program changed.
//     content_builder SOURCES PACKAGES OUTPUT
#include <cstdio>
#include <cstdlib>

#include "platform/files/files.h"
#include "platform/zip/zip.h"
#include "tools/content/packs.h"
#include "tools/content/sounds.h"

namespace {

using std::filesystem::path;

std::vector<path> FilesBelow(const path& folder) {
    std::vector<path> files;
    if (!std::filesystem::exists(folder)) return files;
    for (auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.is_regular_file()) files.push_back(file.path());
    }
    std::ranges::sort(files);
    return files;
}

// Changes with every source and with this program.
std::string State(const path& sources) {
    std::string text = Md5(Workshop::Read("/proc/self/exe"));
    for (const path& file : FilesBelow(sources)) text += file.string() + Md5(Workshop::Read(file));
    return Md5(text);
}

// The letters in pictures are the game's own.
void UseFontsOf(const Workshop& workshop) {
    path settings = workshop.cache / "fonts.conf";
    std::string text =
        fmt::format("<fontconfig><dir>{}</dir><cachedir>{}</cachedir></fontconfig>",
                    (workshop.packages / "@expo-google-fonts").string(), (workshop.cache / "fonts").string());
    if (files::Read(settings) != text) files::Write(settings, text).value();
    setenv("FONTCONFIG_FILE", settings.c_str(), 1);
}

void AddScripts(const Workshop& workshop, Packs& packs) {
    ZipWriter writer;
    for (const path& file : FilesBelow(workshop.sources / "scripts")) {
        writer.AddBuffer(file.lexically_relative(workshop.sources / "scripts").string(), Workshop::Read(file));
    }
    packs.AddPack("_scripts.zip", "scripts", writer.FinalizeArchiveInMemory().value(), ResourceVariant::Zip);
}

void AddApplication(const Workshop& workshop, Packs& packs) {
    for (const char* folder : {"application", "database"}) {
        for (const path& file : FilesBelow(workshop.sources / folder)) {
            packs.AddToApplication(file.lexically_relative(workshop.sources / folder).string(), Workshop::Read(file));
        }
    }
}

void Build(const Workshop& workshop, const path& output) {
    Packs packs;
    for (const PictureGroup& group : ListPictures(workshop)) packs.AddPictures(group, DrawPictures(workshop, group));
    AddSounds(workshop, packs);
    AddScripts(workshop, packs);
    AddApplication(workshop, packs);
    packs.Write(output);
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 4) {
        std::fputs("usage: content_builder SOURCES PACKAGES OUTPUT\n", stderr);
        return 2;
    }
    const char* home = std::getenv("XDG_CACHE_HOME");
    path cache = home ? path(home) : path(std::getenv("HOME")) / ".cache";
    Workshop workshop{.sources = arguments[1], .packages = arguments[2], .cache = cache / "pondra/made"};
    path output = arguments[3];
    try {
        std::string state = State(workshop.sources);
        if (files::Read(output / "state") == state) return 0;
        UseFontsOf(workshop);
        Build(workshop, output);
        files::Write(output / "state", state).value();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
