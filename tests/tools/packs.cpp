/*
 * Builds packs from small sources and reads them back, so that the writing and the reading side
 * are tested against each other. Write makes the archives that ship with the game, and Publish
 * adds a numbered version to a server's folder; Content opens the shipped folder, optionally with
 * a player's folder of downloaded updates on top. Later tests play through whole updates, in which
 * the order of opening, copying files and switching decides which content is seen.
 */
#include "tools/content/packs.h"

#include <doctest/doctest.h>
#include <nlohmann/json.hpp>

#include <sstream>
#include <tuple>

#include "platform/base/frame.h"
#include "platform/content/content.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"
#include "platform/zip/zip.h"
#include "tests/temporary_folder.h"

using namespace pond;

namespace {

// Makes the content that several tests share: a group of pictures, two asset groups, an empty
// script pack and two schema scripts. It must give the same bytes on each call, as one test
// compares two results.
void WriteSmallGame(const std::filesystem::path& folder) {
    Packs packs;
    PictureGroup kit{.name = "kit"};
    // Margins and corners are given in units of half a pixel row of the 2x sheet, so each one
    // counts double there: the lower margin 12 is the 24 in the sheet below.
    kit.pictures.push_back({.name = "card", .margin = {8, 6, 8, 12}, .corners = {20, 20, 20, 20}});
    packs.AddPictures(kit, {{"page_1.sprites", "card {Rect=4 6 96 90; Margin=16 24 16 12}\ntick {Rect=110 4 10 10}\n"},
                            {"page_1.webp", "texture"},
                            {"squares.sprites", "{wrap}\nsquares {Rect=0 0 40 40; Size=40 40}\n"},
                            {"squares.webp", "repeated"}});
    packs.AddAsset("audio_preload", "Assets/GameData/audio/preload/click.ogg", "sound");
    packs.AddAsset("texts", "Assets/GameData/ui/_locale/common.txt", "OK = OK\n");
    packs.AddKeyPath("Audio", "preload", "Assets/GameData/audio/preload/");
    // The pack is empty, since the tests only look for its entry in the manifest.
    packs.AddPack("_scripts.zip", "scripts", "", ResourceVariant::Zip);
    packs.AddToApplication("db_schema_game/00001_first.sql", "CREATE");
    packs.AddToApplication("db_schema_game/00002_second.sql", "ALTER");
    packs.Write(folder);
}

}  // namespace

TEST_CASE("packed content is found by path, group and name") {
    TemporaryFolder folder;
    WriteSmallGame(folder.path);
    Content content;
    REQUIRE(content.Open(folder.path));

    CHECK(content.Asset("Assets/GameData/audio/preload/click.ogg") == "sound");
    CHECK(content.Asset("Assets/GameData/ui/_locale/common.txt") == "OK = OK\n");
    CHECK(content.Assets("Assets/GameData/ui/").size() == 1);
    // The key was added in lower case and is found with a capital.
    CHECK(content.KeyPathsOf("Audio").at("Preload") == "Assets/GameData/audio/preload/");
    CHECK(content.KeyPathsOf("Video").empty());
    CHECK(content.BuiltIns("db_schema_game") ==
          std::vector<std::string>{"db_schema_game/00001_first.sql", "db_schema_game/00002_second.sql"});
    CHECK(content.BuiltIn("db_schema_game/00002_second.sql") == "ALTER");

    // Counts sheets, not pictures: one of the two sheets holds both card and tick.
    CHECK(content.Pictures("kit").size() == 2);
    auto sheet = content.Picture("kit:card");
    REQUIRE(sheet);
    CHECK(sheet->texture == "texture");
    const SheetPicture& card = sheet->pictures[0];
    CHECK(card.x == 4);
    CHECK(card.height == 90);
    // The second number of Margin in the sheet is the lower one.
    CHECK(card.margin.bottom == 24);
    // The scale is 2, so the left border is (20 + 8) * 2 = 56 and the lower one (20 + 12) * 2 =
    // 64.
    CHECK(card.border.left == 56);  // corner and margin, in pixels
    CHECK(card.border.bottom == 64);
    // The {wrap} line at the top of its sheet makes the picture a tile.
    CHECK(content.Picture("kit:squares")->pictures[0].isTile);

    CHECK_FALSE(content.Asset("Assets/GameData/audio/preload/nothing.ogg"));
    CHECK_FALSE(content.Picture("kit:nothing"));
    CHECK_FALSE(content.Picture("nothing"));
    CHECK(content.Pictures("nothing").empty());
}

TEST_CASE("a language has its own pack for pictures that differ") {
    const auto zipOf = [](const std::map<std::string, std::string>& files) {
        ZipWriter writer;
        // Stores the files uncompressed.
        writer.SetCompressLevel(0);
        for (const auto& [name, bytes] : files) writer.AddBuffer(name, bytes);
        return writer.FinalizeArchiveInMemory().value();
    };
    TemporaryFolder folder;
    Packs packs;
    // The sheet called sun holds the moon, while the sun is in another sheet, so a lookup that
    // confuses sheet names with picture names is noticed.
    packs.AddPack("kit_etc1@2x.zip", "kit",
                  zipOf({{"page.txt", "sign {Rect=0 0 8 8}\nrose {Rect=0 0 8 8}\n"},
                         {"page.etc", "all"},
                         {"page_alpha.etc", "clear"},
                         {"atlas_locale_0.txt", "sun {Rect=0 0 8 8}\n"},
                         {"atlas_locale_0.pvr", "old"},
                         {"sun.txt", "moon {Rect=0 0 8 8}\n"}}),
                  ResourceVariant::GraphZip);
    // Has the sign but no rose, so the rose must still come from the general pack.
    packs.AddPack("kit_etc1@2x.de-DE.zip", "kit",
                  zipOf({{"page.txt", "sign {Rect=0 0 8 8}\n"}, {"page.pvr", "German"}}), ResourceVariant::Zip);
    packs.AddPack("kit.zip", "kit",
                  zipOf({{"borders.json", R"({"SIGN":{"2":{"x":3,"w":4}},"rose":{"1":{"x":9}}})"},
                         {"layouts.list", "sign {Position=9 9}"},
                         {"layouts@2x.list", "sign {Position=8 6}"}}),
                  ResourceVariant::Zip);
    packs.AddPack("kit.de-DE.zip", "kit", zipOf({{"layouts@2x.list", "sign {Position=2 2}"}}), ResourceVariant::Zip);
    packs.Write(folder.path);
    Content content;
    REQUIRE(content.Open(folder.path));
    // Joins color and alpha texture with a plus. A sheet without alpha ends in the plus, and a
    // fully empty result means that no sheet was found.
    const auto textureOf = [&](const char* name) {
        const auto sheet = content.Picture(name);
        return sheet ? sheet->texture + "+" + sheet->alpha : "";
    };
    CHECK(textureOf("kit:sign") == "all+clear");
    CHECK(textureOf("kit:sun") == "old+");
    const auto border = content.Picture("kit:sign")->pictures[0].border;
    // x is the left side and w the top; the right side isn't in the file and becomes 0. The name
    // SIGN matches in spite of its capitals.
    CHECK(std::tuple(border.left, border.top, border.right) == std::tuple(3, 4, 0));
    CHECK(content.Picture("kit:sign")->pictures[1].border.left == 0);  // the sign only has a border for another scale

    // The list for 2x wins over the one without a scale, and its pixels are divided by 2: 8 and 6
    // become 4 and 3.
    CHECK(content.Layout("kit").at("Sign") == Vector2(4, 3));
    CHECK(content.Layout("nothing").empty());

    content.SetLanguage("de-DE");
    // The German list takes the place of the general one: 2 and 2 at 2x become 1 and 1.
    CHECK(content.Layout("kit").at("sign") == Vector2(1, 1));
    CHECK(textureOf("kit:sign") == "German+");
    CHECK(textureOf("kit:rose") == "all+clear");
    CHECK(content.Picture("kit:rose")->pictures.size() == 1);  // the sign beside it doesn't replace the German one
    // The sheet atlas_locale_0 of the general pack isn't used once a language with its own pack is
    // set.
    CHECK(textureOf("kit:sun") == "");
    // These are the general page with the rose, the sheet with the moon and the German page.
    CHECK(content.Pictures("kit").size() == 3);
}

TEST_CASE("the pack that fits the device is chosen from a group's packs") {
    // Writes empty packs under the given names and returns the name of the profile that is picked
    // for the given memory, or an empty string if there is none.
    const auto chosen = [](const std::vector<const char*>& names, int megabytes) {
        // The environment outlives this call, so the memory stays as set until the next one
        // changes it.
        TheEnvironment().device.memory = megabytes;
        TemporaryFolder folder;
        Packs packs;
        for (const char* name : names) packs.AddPack(name, "kit", "", ResourceVariant::GraphZip);
        packs.Write(folder.path);
        Content content;
        REQUIRE(content.Open(folder.path));
        const GraphProfile* profile = content.ProfileOf("kit");
        return profile ? profile->name : "";
    };
    // With much memory the larger scale wins, and with 512 the smaller one.
    CHECK(chosen({"kit_etc1@1x.zip", "kit_etc1@2x.zip", "kit_etc2@1x.zip"}, 4096) == "etc1 2x");
    CHECK(chosen({"kit_etc1@1x.zip", "kit_etc1@2x.zip"}, 512) == "etc1 1x");
    CHECK(chosen({"kit_webp@3x.zip", "kit_webp@4x.zip"}, 4096) == "FORCED webp 4x");
    // The pack for a language isn't a choice of its own, and a single scale is taken even with
    // little memory.
    CHECK(chosen({"kit_webp@2x.de-DE.zip", "kit_webp@2x.zip"}, 512) == "FORCED webp 2x");
    // A name without format and scale has no profile.
    CHECK(chosen({"kit.zip"}, 4096) == "");
}

TEST_CASE("the manifest lists name, size and digest of every file, and which ones are shipped") {
    TemporaryFolder folder;
    WriteSmallGame(folder.path);
    ZipReader main;
    REQUIRE(main.OpenFile(folder.path / "Main.zip"));
    // All entries lie under this prefix in the archive, while the manifest gives their names
    // without it.
    auto read = [&](const std::string& name) {
        return main.ReadEntry(main.LocateEntry("assets/assetpack/" + name)->id).value();
    };
    auto manifest = nlohmann::json::parse(read("__info.json"));
    CHECK(manifest["Version"] == 12);
    CHECK(manifest["ResTypesKeyPaths"]["Audio"]["preload"] == "Assets/GameData/audio/preload/");
    std::string shipped = read("_internal_files.txt");
    std::set<std::string> names;
    for (const auto& file : manifest["FilesInfo"]) {
        std::string name = file["n"], bytes = read(name);
        CAPTURE(name);
        CHECK(file["s"] == bytes.size());
        CHECK(file["m"] == Md5(bytes));
        // g is an index into the list of groups, so it must stay below its size.
        CHECK(file["g"] < manifest["GroupsInfo"].size());
        size_t point = name.rfind('.');
        // A shipped file is listed with its digest before the extension: kit.zip becomes kit_, the
        // digest and .zip, on a line of its own.
        CHECK(shipped.contains(name.substr(0, point) + "_" + Md5(bytes) + name.substr(point) + "\n"));
        names.insert(name);
    }
    // The schema scripts are missing here because they went to the application's archive, not
    // among the packs.
    CHECK(names ==
          std::set<std::string>{"_scripts.zip", "audio_preload.bundle", "kit.zip", "kit_webp@2x.zip", "texts.bundle"});
}

TEST_CASE("equal sources give equal files, and no two assets share a path") {
    // Two folders, so that a path or a time that slips into an archive would show as a difference.
    TemporaryFolder first, second;
    WriteSmallGame(first.path);
    WriteSmallGame(second.path);
    for (const char* name : {"Main.zip", "Application.zip"}) {
        CHECK(files::Read(first.path / name).value() == files::Read(second.path / name).value());
    }
    Packs packs;
    packs.AddAsset("a", "Assets/x", "1");
    // The path alone must be unique: another group and other bytes don't help.
    CHECK_THROWS_AS(packs.AddAsset("b", "Assets/x", "2"), BuildError);
}

TEST_CASE("publishing creates a new resources version only when something changed") {
    TemporaryFolder folder;
    // Publishes one text into the same folder each time, so every call is compared with what the
    // calls before it left there.
    const auto publish = [&](std::string_view text, const char* types = "types", const char* schema = "CREATE") {
        Packs packs;
        packs.AddAsset("texts", "Assets/GameData/ui/_locale/common.txt", std::string(text));
        packs.AddToApplication("db_schema_game/00001_first.sql", schema);
        const std::string version = packs.Publish(folder.path, "1.4.2", types, "");
        // This file names the newest version, also when nothing new was created.
        CHECK(files::Read(folder.path / "1.4.2.version") == version);
        return version;
    };
    CHECK(publish("OK = OK\n") == "1.4.2.1");
    // The same content gets the same version back instead of 1.4.2.2.
    CHECK(publish("OK = OK\n") == "1.4.2.1");
    CHECK(publish("OK = Fine\n") == "1.4.2.2");
    CHECK_THROWS_AS(publish("OK = New\n", "more types"), BuildError);  // players of this version don't have them
    // A changed schema script is refused within a version just like changed types.
    CHECK_THROWS_AS(publish("OK = New\n", "types", "ALTER"), BuildError);
    for (const char* version : {"1.4.2.1", "1.4.2.2"}) {  // players may still be downloading the older one
        auto manifest = nlohmann::json::parse(files::Read(folder.path / version / "__info.json").value());
        // Each version has its own manifest, but the packs of all versions share one folder. The
        // digest in a pack's name keeps the old and the new texts apart.
        const std::string md5 = manifest["FilesInfo"][0]["m"];
        CHECK(Md5(files::Read(folder.path / "res" / ("texts_" + md5 + ".bundle")).value()) == md5);
    }
}

TEST_CASE("content that would ruin players' progress isn't published") {
    TemporaryFolder folder;
    // Publishes a description of the progress and returns either the new version or the reason for
    // the refusal, so that the table below can hold both as text.
    const auto publish = [&](const std::string& version, const std::string& content) {
        Packs packs;
        // The description is also packed as an asset, so that other progress means other content
        // and thus a new version.
        packs.AddAsset("texts", "Assets/GameData/progress", content);
        std::istringstream words(content);
        std::string progress;
        // Splits at commas: "chain aa, day 12" gives the lines "progress: chain aa" and "progress:
        // day 12". The value keeps the space before it, which separates it from the kind.
        for (std::string kind, value; words >> kind && std::getline(words, value, ',');)
            progress += "progress: " + kind + value + "\n";
        try {
            return packs.Publish(folder.path, version, "types", progress);
        } catch (const BuildError& error) {
            const std::string text = error.what();
            // Drops everything up to the first colon and space, so only the reason itself is
            // compared.
            return text.substr(text.find(": ") + 2);
        }
    };
    const std::string first = "chain aa, chain ab, garden cottage 8, garden lake 8, day 12, day 20";
    // Holds only allowed changes: chains in another order and a new one, a garden with more
    // stages, a new garden at the end, a larger last day and a day after it.
    const std::string longer =
        "chain ab, chain ac, chain aa, garden cottage 9, garden lake 8, garden hill 1, day 12, day 21, day 5";
    struct Case {
        const char* version;
        std::string content, result;
    };
    // The order matters, as each case meets what the earlier ones published. A refusal uses up no
    // number: after 1.4.1 and four refusals comes 1.4.2.
    const Case cases[] = {
        {"1.4", first, "1.4.1"},
        {"1.4", "chain aa, garden cottage 8, garden lake 8, day 12, day 20",
         "the chain \"ab\" is gone, and with it the items that players have of it"},
        {"1.4", "chain aa, chain ab, garden lake 8, garden cottage 8, day 12, day 20",
         "garden 1 was \"cottage\" and is now \"lake\""},
        {"1.4", "chain aa, chain ab, garden cottage 8, garden lake 7, day 12, day 20",
         "the garden \"lake\" had 8 stages and now has 7"},
        {"1.4", "chain aa, chain ab, garden cottage 8, garden lake 8, day 13, day 20",
         "day 1 of the story had 12 orders and now has 13"},
        {"1.4", longer, "1.4.2"},
        {"1.10", first, "the chain \"ac\" is gone, and with it the items that players have of it"},
        {"1.10", longer, "1.10.1"},
        {"1.4", first, "1.4.3"},  // withdraws an update
    };
    // The first try for 1.10 is measured against 1.4.2, the newest content at that point, so a new
    // version can't drop the chain ac either. Going back to the first content within 1.4 is
    // accepted and gets a new number.
    for (const Case& known : cases) CHECK(publish(known.version, known.content) == known.result);
}

TEST_CASE("an installed update replaces shipped content, unless it is old or damaged") {
    constexpr auto path = "Assets/GameData/ui/_locale/common.txt";
    // The two variants differ in the texts only, so the pack with the sounds is equal on both
    // sides.
    const auto gameWith = [&](const char* text) {
        Packs packs;
        packs.AddAsset("texts", path, text);
        packs.AddAsset("sounds", "Assets/click", "click");
        return packs;
    };
    TemporaryFolder shipped, server;
    gameWith("old").Write(shipped.path);
    gameWith("new").Publish(server.path, "1.4.2", "types", "");
    const auto offered = files::List(server.path / "res", "texts_*");
    REQUIRE(offered.size() == 1);
    // otherBytes has exactly the pack's size, so only its digest can give the damage away.
    const std::string pack = offered[0].filename().string(), otherBytes(std::filesystem::file_size(offered[0]), 'x');

    // The other pack hasn't changed, so players have it, even if the manifest writes its digest in capitals.
    const auto manifest = server.path / "1.4.2.1/__info.json";
    auto list = nlohmann::json::parse(files::Read(manifest).value());
    for (auto& file : list["FilesInfo"]) {
        std::string md5 = file["m"];
        if (file["n"] != "sounds.bundle") continue;
        // Rewrites the digest of the unchanged pack, whose file isn't renamed.
        std::ranges::transform(md5, md5.begin(), ::toupper);
        file["m"] = md5;
    }
    files::Write(manifest, list.dump()).value();

    struct Case {
        // The version of the installed game, the file to overwrite with which bytes, and the text
        // that the player must see then.
        const char *application, *damagedFile, *bytes, *text;
        // Whether the manifest and the texts pack are still in the player's folder after the first
        // reads.
        bool keepsManifest, keepsPack;
    };
    for (const Case& one : {Case{"1.4.2.0", "", "", "new", true, true},
                            {"1.4.3.0", "", "", "old", false, false},
                            {"1.4.2.1", "", "", "old", false, false},
                            {"1.4.2.0", "resources.ver", "1.4.", "old", false, false},
                            {"1.4.2.0", "__info.json", "{\"Version\":12", "old", false, false},
                            {"1.4.2.0", pack.c_str(), "cut off", "old", false, false},
                            {"1.4.2.0", pack.c_str(), otherBytes.c_str(), "old", true, false}}) {
        CAPTURE(one.application);
        CAPTURE(one.damagedFile);
        TemporaryFolder player;
        // Lays out the player's folder as a finished download: the packs beside the manifest and
        // the version file.
        std::filesystem::copy(server.path / "res", player.path);
        std::filesystem::copy(server.path / "1.4.2.version", player.path / "resources.ver");
        std::filesystem::copy(server.path / "1.4.2.1/__info.json", player.path);
        if (*one.damagedFile) files::Write(player.path / one.damagedFile, one.bytes).value();

        Content content;
        REQUIRE(content.Open(shipped.path, player.path, one.application));
        // The load over several frames comes before the direct read, so it is the first to meet a
        // damaged pack and must fall back to the shipped text by itself.
        const Task<Content::AssetPtr> task = content.LoadResourceAsync(path);
        while (!task.IsDone()) RunFrame();
        CHECK(*task.Result() == one.text);
        CHECK(content.Asset(path) == one.text);
        CHECK(content.Asset("Assets/click") == "click");
        CHECK(std::filesystem::exists(player.path / "__info.json") == one.keepsManifest);
        // The version file goes in every damaged case, even in the one that keeps its manifest.
        CHECK(std::filesystem::exists(player.path / "resources.ver") == (one.keepsManifest && !*one.damagedFile));
        CHECK(std::filesystem::exists(player.path / pack) == one.keepsPack);
        content.SwitchToUpdate();
        // The letter o stands for the old text: after the switch, a player's folder that gave no
        // update must be empty.
        CHECK(files::List(player.path).empty() == (*one.text == 'o'));
    }

    TemporaryFolder player;
    Content content;
    // Opened before anything is downloaded, to play an update that arrives while the game runs.
    REQUIRE(content.Open(shipped.path, player.path, "1.4.2.0"));
    CHECK(content.Asset(path) == "old");
    std::filesystem::copy(server.path / "res", player.path);
    std::filesystem::copy(server.path / "1.4.2.1/__info.json", player.path);
    // Without the version file nothing changes, but the downloaded files stay, as the next switch
    // needs them.
    content.SwitchToUpdate();
    CHECK(content.Asset(path) == "old");
    std::filesystem::copy(server.path / "1.4.2.version", player.path / "resources.ver");
    // Copying the file isn't enough: the version in use changes only with the switch.
    CHECK(content.ResourcesVersion() == "1.4.2.0");
    content.SwitchToUpdate();
    CHECK(content.Asset(path) == "new");
    CHECK(content.ResourcesVersion() == "1.4.2.1");

    const auto packs = [&] { return files::List(player.path, "*.bundle").size(); };
    // A leftover that the manifest doesn't list, which the cleanup below must find.
    files::Write(player.path / "old_abc.bundle", "").value();
    CHECK(packs() == 2);  // the one that is also shipped is already deleted
    content.CleanupOldResources();
    // The leftover is gone, and the pack in use must still be there and readable.
    CHECK(packs() == 1);
    CHECK(content.Asset(path) == "new");
}

TEST_CASE("a folder with missing or damaged content can't be opened") {
    TemporaryFolder folder;
    Content content;
    // Nothing has been written yet, so this is the case of missing archives; reading from the
    // unopened content gives nothing instead of failing.
    CHECK_FALSE(content.Open(folder.path));
    CHECK_FALSE(content.BuiltIn("anything"));
    WriteSmallGame(folder.path);
    std::string bytes = files::Read(folder.path / "Main.zip").value();
    // A zip archive has its directory at the end, so the first half alone has lost it.
    files::Write(folder.path / "Main.zip", bytes.substr(0, bytes.size() / 2)).value();
    CHECK_FALSE(content.Open(folder.path));
}
