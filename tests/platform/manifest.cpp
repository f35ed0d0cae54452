/*
 * Feeds JSON texts to the manifest reader and checks which files come out, with which group,
 * category and variant. Entries for another device or language are dropped one by one, whereas a
 * malformed entry makes the reader throw. The list of supported languages outlives a call, so the
 * test that sets it also empties it.
 */
#include "platform/content/manifest.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

#include "tests/logged.h"

using namespace pond;
using ResourceFilesInfoUtils::DeserializeResourceFilesInfoFromJsonString;

TEST_CASE("a manifest without kinds and groups lists pictures of the first group") {
    Errors errors;
    // The first file has no "v" and no "g", so it becomes a GraphZip in group 0, "kit". The second
    // points to group 1, "texts", whose "c":1 makes it Additional.
    const auto manifest = DeserializeResourceFilesInfoFromJsonString(
        R"({"Version":11,"FilesInfo":[{"n":"kit/ui.v2.zip","m":"abc"},{"n":"x.bundle","v":5,"g":1,"c":["Assets/x"]}],)"
        R"("GroupsInfo":[{"n":"kit"},{"n":"texts","c":1}],"Unknown":[],)"
        R"("ResTypesKeyPaths":{"Audio":{"Preload":"Assets/preload/"},"Video":{}}})");
    REQUIRE(manifest.FilesInfo.size() == 2);
    const auto &pictures = manifest.FilesInfo[0], &bundle = manifest.FilesInfo[1];
    CHECK(pictures.Variant == ResourceVariant::GraphZip);
    CHECK(pictures.Group == "kit");
    // The checksum goes before the last dot, so ".v2" stays part of the name.
    CHECK(pictures.NameWithMd5() == "kit/ui.v2_abc.zip");
    CHECK(bundle.Group == "texts");
    CHECK(pictures.Category == ResourceCategory::Base);
    CHECK(bundle.Category == ResourceCategory::Additional);
    CHECK(bundle.Contents == std::vector<std::string>{"Assets/x"});
    CHECK(manifest.ResTypesKeyPaths.at("Audio").at("preload") == "Assets/preload/");
    // An older version is reported but still read, and the key "Unknown" adds no line of its own.
    CHECK(errors.lines == std::vector<std::string>{"Loaded ResourceFilesInfo version is old! Latest version is: 12!"});
}

TEST_CASE("a manifest lists a group's pictures only for this kind of device") {
    const auto manifest = DeserializeResourceFilesInfoFromJsonString(
        R"({"Version":12,"GroupsInfo":[{"n":"kit"}],"FilesInfo":[{"n":"kit_etc1@1x.zip"},{"n":"kit_etc1@2x.zip"},)"
        R"({"n":"kit_etc2@2x.zip"},{"n":"kit_etc1@2x.de-DE.zip"},{"n":"kit.zip","v":4}]})");
    std::vector<std::string> names;
    for (const auto& file : manifest.FilesInfo) names.push_back(file.Name);
    CHECK(names == std::vector<std::string>{"kit_etc1@2x.zip", "kit_etc1@2x.de-DE.zip", "kit.zip"});
}

TEST_CASE("a manifest leaves out packs of languages that the game isn't shown in") {
    ResourceFilesInfoUtils::SetSupportedLanguages({"en-US", "de-DE"});
    const auto manifest = DeserializeResourceFilesInfoFromJsonString(
        R"({"Version":12,"GroupsInfo":[{"n":"kit"}],"FilesInfo":[{"n":"t.de-DE.zip","v":4},{"n":"t.en-US.zip","v":4},)"
        R"({"n":"t.fr-FR.zip","v":4},{"n":"kit_etc1@2x.DE-de.zip"},{"n":"x.de-DE.bundle","v":5,"c":["Assets/x"]}]})");
    // The test above expects a de-DE pack to be listed, which depends on this list being empty.
    ResourceFilesInfoUtils::SetSupportedLanguages({});
    std::vector<std::string> names;
    for (const auto& file : manifest.FilesInfo) names.push_back(file.Name);
    // The list tells which suffixes count as languages: de-DE is known but not the current one, so
    // its packs go, even when spelled "DE-de". The unlisted fr-FR stays, as does the bundle.
    CHECK(names == std::vector<std::string>{"t.en-US.zip", "t.fr-FR.zip", "x.de-DE.bundle"});
}

TEST_CASE("an inconsistent manifest is rejected as a whole") {
    const auto reads = [](std::string_view file) {
        try {
            DeserializeResourceFilesInfoFromJsonString(
                fmt::format(R"({{"Version":12,"FilesInfo":[{}],"GroupsInfo":[{{"n":"kit"}}]}})", file));
            return true;
        } catch (const std::exception&) {
            return false;
        }
    };
    // Shows that the surrounding text is valid, so that a failure below is due to the entry.
    CHECK(reads(R"({"n":"ui.zip","m":"abc","s":5})"));
    // 4294967297 is 2^32 + 1 and would turn into 1 if it were cut to 32 bits.
    for (const char* file :
         {R"({"n":"../ui.zip"})", R"({"n":"/etc/ui.zip"})", R"({"n":"ui.zip","m":"/../../x"})", R"({"m":"abc"})",
          R"({"n":"ui.zip","g":1})", R"({"n":"ui.zip","g":-1})", R"({"n":"ui.zip","s":-1})",
          R"({"n":"ui.zip","s":4294967297})", R"({"n":"ui.zip","s":"big"})", R"({"n":[]})", R"({"n":"x.bundle","v":5})",
          R"({"n":"x.bundle","v":5,"c":[{}]})", "7", "{"}) {
        CAPTURE(file);
        CHECK_FALSE(reads(file));
    }
    for (const char* text : {"", "[]", "{}", R"({"FilesInfo":{},"GroupsInfo":[]})",
                             R"({"FilesInfo":[],"GroupsInfo":[],"ResTypesKeyPaths":{"Audio":{"preload":[]}}})"}) {
        CAPTURE(text);
        CHECK_THROWS_AS(DeserializeResourceFilesInfoFromJsonString(text), std::exception);
    }
}
