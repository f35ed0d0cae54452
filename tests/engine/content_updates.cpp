// Content updates whose server interrupts downloads and sends wrong data, and which are cut off at any moment.
#include <doctest/doctest.h>
#include <fmt/format.h>

#include <chrono>
#include <fstream>
#include <thread>

#include "engine/updates/resources_updater.h"
#include "platform/base/frame.h"
#include "platform/content/content.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"
#include "platform/http/http.h"
#include "platform/kits/peer/peer.h"
#include "platform/outside/environment.h"
#include "platform/zip/zip.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace DeduzUrazod;
using std::filesystem::path;

namespace {

// Two packs whose content is their version, so that a mix of old and new is detected. The second one's size depends on
// its version.
struct SmallGame {
    TemporaryFolder folder;
    // Both paths are built from the temporary folder, which therefore has to be declared before
    // them. One is the data folder of an installed game, the other holds what the server offers.
    path player = folder.path / "player", server = folder.path / "server";
    mutable bool hasChanged = false;  // the last update requires a restart
    mutable std::string states;       // numbers of the states of the last update, in order

    SmallGame() : SmallGame({"rose", "tulip"}) {}
    // Ships only the given packs, while the manifest lists the rose and the tulip in any case. A
    // game made with "rose" alone thus knows of a tulip that it doesn't have.
    explicit SmallGame(std::initializer_list<const char*> packs) {
        ZipWriter(folder.path / "Application.zip").AddBuffer("nothing", "");
        ZipWriter main(folder.path / "Main.zip");
        main.SetCompressLevel(0);
        std::string shipped;
        for (const char* name : packs) {
            main.AddBuffer(fmt::format("assets/assetpack/{}.bundle", name), Pack(name, 0));
            // The shipped list has one stored name per line, digest included, although the archive
            // itself holds the packs under their plain names.
            shipped += StoredName(name, 0) + "\n";
        }
        main.AddBuffer("assets/assetpack/__info.json", Manifest(0));
        main.AddBuffer("assets/assetpack/_internal_files.txt", shipped);
        peer::Open();
        TheEnvironment().hosts["content"] = "peer://content";
        // The answer is JSON, hence the quotes around the folder's path.
        TheEnvironment().answers["peer.Content"] = fmt::format("\"{}\"", server.string());
    }
    // Builds the pack anew at each call. Digests, sizes and file names are computed from separate
    // calls, so the same arguments have to give the same bytes.
    static std::string Pack(const std::string& name, int version) {
        ZipWriter pack;
        // Without compression a pack is about as large as its content. A run of one repeated digit
        // would otherwise shrink to almost nothing and leave little to interrupt.
        pack.SetCompressLevel(0);
        // The content is the version's digit, repeated. A rose has 50'000 of them in each version,
        // a tulip 1, 100'001 or 200'001 for the versions 0, 1 and 2, so a mix-up of roses can't be
        // noticed by size.
        pack.AddBuffer("Assets/" + name, std::string(name == "rose" ? 50'000 : 100'000 * version + 1, '0' + version));
        return pack.FinalizeArchiveInMemory().value();
    }
    static std::string Md5(const std::string& name, int version) {
        std::string digest = digests::Hex(digests::Of(digests::Kind::Md5, Pack(name, version)));
        if (version == 2) std::ranges::transform(digest, digest.begin(), ::toupper);  // manifests may use either case
        return digest;
    }
    // With the digest in its name, a new version of a pack lies beside the old one instead of
    // overwriting it.
    static std::string StoredName(const std::string& name, int version) {
        return fmt::format("{}_{}.bundle", name, Md5(name, version));
    }
    // The game requires roses. It requires tulips only if `kindOfTulips` is 0.
    static std::string Manifest(int version, int kindOfTulips = 0) {
        std::string files;
        // The rose belongs to group 0 and the tulip to group 1, in the order of the groups listed
        // below. Size and digest are those of the whole pack and not of the asset in it.
        for (const auto& [group, name] : {std::pair(0, "rose"), {1, "tulip"}})
            files += fmt::format(R"({}{{"n":"{}.bundle","s":{},"m":"{}","v":5,"g":{},"c":["Assets/{}"]}})",
                                 files.empty() ? "" : ",", name, Pack(name, version).size(), Md5(name, version), group,
                                 name);
        return fmt::format(
            R"({{"Version":12,"FilesInfo":[{}],"GroupsInfo":[{{"n":"roses","c":0}},{{"n":"tulips","c":{}}}]}})", files,
            kindOfTulips);
    }
    // Adds the content's number to the program's own version, so the published versions suit the
    // device that runs the test.
    static std::string VersionOf(int version) { return fmt::format("{}.{}", TheEnvironment().device.version, version); }
    // Replaces an existing file, which lets a test spoil a published file and Publish repair it.
    // The stream is a temporary, so the file is closed when the statement ends.
    void Write(const std::string& name, const std::string& bytes) const {
        std::filesystem::create_directories((server / name).parent_path());
        std::ofstream(server / name) << bytes;
    }
    // Packs of earlier versions stay on the server, but the version file names only the latest one
    // published, even if its number is lower.
    void Publish(int version) const {
        for (const char* name : {"rose", "tulip"}) Write("res/" + StoredName(name, version), Pack(name, version));
        Write(VersionOf(version) + "/__info.json", Manifest(version));
        // The second line isn't part of the version; a reader must stop at the line break.
        Write(TheEnvironment().device.version + ".version", VersionOf(version) + "\r\nas of today");
    }

    // Reads the folder with a new object each time, as a start of the game would, so nothing
    // remembered from an earlier update can hide a fault on disk.
    std::shared_ptr<Content> Open(const path& data) const {
        auto content = std::make_shared<Content>();
        REQUIRE(content->Open(folder.path, data / "assetpack", VersionOf(0)));
        return content;
    }
    // Returns the versions that a start finds in the two packs, such as "00" or "11".
    std::string Seen(const path& data) const {
        const auto content = Open(data);
        std::string seen;
        // The first character of an asset is its version. A question mark stands for an asset that
        // can't be found.
        for (const char* name : {"Assets/rose", "Assets/tulip"}) seen += content->Asset(name).value_or("?")[0];
        return seen;
    }
    // Goes through check, download and installation as the game does and returns the state it
    // ended in. The optional function is called after each frame of waiting, while files may be
    // half written.
    UpdateState Update(const path& data, const UpdateOptions& options = {},
                       const std::function<void()>& eachFrame = {}) const {
        const auto content = Open(data);
        const std::shared_ptr<IUrlProvider> urls =
            std::make_shared<SecureUpdatesUrlProvider>(60, ResourcesUpdater::ServerUpdatePath() + "/*");
        const auto updater = Make<ResourcesUpdater>(*content, data, urls, options);
        // Emptied before the listener is added, so the text covers this update alone.
        states.clear();
        // Captures the mutable member by reference, since the method is const and the updater
        // needs nothing else of the game.
        updater->OnUpdateStateChange.Add([&all = states](ResourcesUpdater&, UpdateState state) {
            all += fmt::format("{} ", static_cast<int>(state));
        });
        const auto wait = [&](const Task<>& phase) {
            while (!phase.IsDone()) {
                // Time stands still while work outside the frames is pending and otherwise
                // advances by 1 per frame. Pauses of the updater pass quickly this way, without a
                // slow download running into a time limit.
                RunFrame(ExternalWork::IsPending() ? 0 : 1);
                if (eachFrame) eachFrame();
                std::this_thread::sleep_for(std::chrono::microseconds(100));
            }
            phase.Result();
            return updater->State();
        };
        // The second phase begins only if the first has found updates, and the installation only
        // if the download succeeded. After a failure the state is left as it was for the caller to
        // check.
        const bool hasCome = wait(updater->Check()) == UpdateState::UpdatesAvailable &&
                             wait(updater->Download()) == UpdateState::DownloadUpdatesSuccessfull;
        if (hasCome) wait(updater->Install());
        hasChanged = updater->NeedsRestart();
        return updater->State();
    }
};

}  // namespace

TEST_CASE("an update is installed once, and the next one when it is published") {
    const SmallGame game;
    const Errors errors;
    // A server without a version file counts as having nothing new and logs no error.
    CHECK(game.Update(game.player) == UpdateState::NothingToUpdate);  // nothing is published yet
    for (const int version : {1, 2}) {
        game.Publish(version);
        CHECK(game.Update(game.player) == UpdateState::InstallUpdatesSuccessfull);
        CHECK(game.hasChanged);
        // The numbers are values of the state enumeration, so this pins the whole sequence. A
        // renumbered or additional state has to be entered here.
        CHECK(game.states == "1 3 5 6 8 9 ");
        CHECK(game.Seen(game.player) == fmt::format("{0}{0}", version));
        // The same version is still published; that it is installed already must be noticed, and
        // the download folder must be left empty.
        CHECK(game.Update(game.player) == UpdateState::NothingToUpdate);
        CHECK(files::List(game.player / "Updates").empty());
    }
    game.Publish(1);  // older than the installed one: nothing is installed, and no restart is needed
    game.Update(game.player);
    CHECK_FALSE(game.hasChanged);
    CHECK(game.Seen(game.player) == "22");
    // Being offline is no error either. The environment is shared with other tests, so the network
    // is restored afterwards.
    TheEnvironment().SetNetwork("none");
    CHECK(game.Update(game.player) == UpdateState::NothingToUpdate);
    TheEnvironment().SetNetwork("local");
    CHECK(errors.lines.size() == 1);  // about the older version
}

TEST_CASE("an update interrupted at any moment leaves the old content or the new one, and can be completed later") {
    const SmallGame game;
    game.Publish(1);
    // Each number is below the 50'000 bytes of a rose, so a pack cut off there is incomplete and
    // its download has to go on later.
    TheEnvironment().answers["peer.CutAfter"] = "[20000, 10000, 0, null]";
    std::vector<path> moments;
    std::set<std::string> known;
    std::string seen;
    game.Update(game.player, {}, [&] {
        // Lists the paths and sizes of all files, which serves to recognise a state of the folder
        // that was seen before.
        std::string state;
        std::error_code moving;  // set if a file is moved meanwhile
        for (std::filesystem::recursive_directory_iterator file(game.player, moving), end; file != end;
             file.increment(moving))
            state +=
                fmt::format("{} {}\n", file->path().string(), file->is_regular_file() ? file->file_size(moving) : 0);
        // A listing disturbed by a move is dropped without being remembered, so the same state can
        // still be caught in a later frame.
        if (moving || !known.insert(state).second) return;
        // The copies lie beside the player's folder. Inside it they would appear in the next
        // listing.
        moments.push_back(game.folder.path / fmt::format("moment{}", known.size()));
        std::filesystem::copy(game.player, moments.back(), std::filesystem::copy_options::recursive, moving);
        // An incomplete copy is a state that the folder never had, so it isn't examined.
        if (moving) return moments.pop_back();
        // Starts the game from the copy, as if the program had ended at this moment, and leaves
        // the running update alone.
        const std::string now = game.Seen(moments.back());
        // Only changes are added. A pair such as "10" or a return from "11" to "00" would
        // therefore show up in the text.
        if (!seen.ends_with(now)) seen += " " + now;
    });
    CHECK(moments.size() >= 3);  // a busy machine may miss some
    // The moment after the installation may be missed, so the old content alone is accepted too.
    CHECK((seen == " 00 11" || seen == " 00"));
    CHECK(game.Seen(game.player) == "11");
    // Each copy is then updated on its own and must reach the new version from whatever was left
    // in it.
    for (const path& moment : moments) {
        CAPTURE(moment.filename().string());
        game.Update(moment);
        CHECK(game.Seen(moment) == "11");
    }
}

TEST_CASE("wrong data from the server is rejected, and correct data is accepted afterwards") {
    const std::string version = TheEnvironment().device.version + ".version",
                      manifest = SmallGame::VersionOf(1) + "/__info.json";
    // One manifest names a file outside the folder, the other gives a word where a digest belongs.
    const std::string
        outside =
            R"({"Version":12,"GroupsInfo":[{"n":"a"}],"FilesInfo":[{"n":"../../a.zip","m":"0cc175b9c0f1b6a831c399e269772661"}]})",
        unchecked = R"({"Version":12,"GroupsInfo":[{"n":"a"}],"FilesInfo":[{"n":"_.json","m":"info"}]})";
    // Each entry replaces one published file. The packs come with the right size but wrong bytes,
    // too short, and too long, so neither the size nor the beginning of a file suffices as a
    // check.
    const std::pair<std::string, std::string> wrongFiles[] = {
        {version, ""},
        {version, "\n"},
        {version, "<html>Welcome to the hotel's network</html>"},
        {version, "../../etc"},
        {version, "0.0.0.9"},
        {manifest, ""},
        {manifest, "{}"},
        {manifest, "{ half of it"},
        {manifest, "<html>"},
        {manifest, outside},
        {manifest, unchecked},
        {"res/" + SmallGame::StoredName("rose", 1), std::string(SmallGame::Pack("rose", 1).size(), 'x')},
        {"res/" + SmallGame::StoredName("rose", 1), "short"},
        {"res/" + SmallGame::StoredName("tulip", 1), std::string(1'000'000, 'x')},
    };
    for (const auto& [file, wrong] : wrongFiles) {
        CAPTURE(file);
        CAPTURE(wrong.substr(0, 100));
        const SmallGame game;
        game.Publish(1);
        // Has to follow Publish, which would overwrite the wrong file.
        game.Write(file, wrong);
        game.Update(game.player);
        CHECK(game.Seen(game.player) == "00");
        // Publishes the same version again. Having been rejected with wrong data, it must not be
        // remembered as unusable.
        game.Publish(1);
        game.Update(game.player);
        CHECK(game.Seen(game.player) == "11");
    }
}

TEST_CASE("an installed update is only used if it is complete") {
    const SmallGame game;
    game.Publish(1);
    game.Update(game.player);
    for (const char* name : {"rose", "tulip"}) {
        const path data = game.folder.path / name;
        std::filesystem::copy(game.player, data, std::filesystem::copy_options::recursive);
        // Damages one pack in each copy. The start then falls back to the shipped content for
        // both, because a single intact pack of the update would make a mix.
        std::filesystem::resize_file(data / "assetpack" / SmallGame::StoredName(name, 1), 100);
        CHECK(game.Seen(data) == "00");
        game.Update(data);
        CHECK(game.Seen(data) == "11");
    }
    // An update with which the game doesn't start isn't installed again, but the next one is.
    CHECK(game.Open(game.player)->RejectUpdate());
    CHECK(game.Seen(game.player) == "00");
    CHECK_FALSE(game.Open(game.player)->RejectUpdate());
    // Version 1 is still published but has been rejected, so it isn't offered again.
    CHECK(game.Update(game.player) == UpdateState::NothingToUpdate);
    game.Publish(2);
    game.Update(game.player);
    CHECK(game.Seen(game.player) == "22");
}

TEST_CASE("an update isn't mixed with the files of an earlier one that can't be deleted") {
    const SmallGame game;
    game.Publish(1);
    const path manifest = game.player / "Updates" / "__info.json";
    // A folder with something in it takes the place of the manifest, because a simple removal
    // fails on it.
    std::filesystem::create_directories(manifest / "folder");
    const Errors errors;
    CHECK(game.Update(game.player) == UpdateState::UpdatesCheckFailed);
    REQUIRE(errors.lines.size() == 1);
    CHECK(errors.lines[0].starts_with("ResourcesUpdater: Can't delete pending ResourcesInfo file: "));
    std::filesystem::remove_all(manifest);
    // With the obstacle gone the same version installs, so the failed check has left nothing
    // behind that prevents it.
    CHECK(game.Update(game.player) == UpdateState::InstallUpdatesSuccessfull);
}

TEST_CASE("content that the game doesn't require can be downloaded later") {
    const SmallGame game;
    game.Publish(1);
    // Replaces the manifest by one that makes the tulips optional.
    game.Write(SmallGame::VersionOf(1) + "/__info.json", SmallGame::Manifest(1, 1));
    CHECK(game.Update(game.player, {.baseOnly = true}) == UpdateState::InstallUpdatesSuccessfull);
    // The rose is new and the tulip is the shipped one. This mix is intended, since the game can
    // do without new tulips.
    CHECK(game.Seen(game.player) == "10");
    game.Publish(2);  // isn't downloaded
    // Asks for the tulips of the installed version. The result is "11" and not "12" or "22",
    // although version 2 is published by now.
    CHECK(game.Update(game.player, {.forced = {"tulips"}}) == UpdateState::InstallUpdatesSuccessfull);
    CHECK(game.Seen(game.player) == "11");
}

TEST_CASE("content that isn't shipped with the game is downloaded") {
    const SmallGame game{"rose"};
    // Publishes the very version that the game has, so only the missing tulip is a reason to
    // update.
    game.Publish(0);
    CHECK(game.Seen(game.player) == "0?");
    CHECK(game.Update(game.player) == UpdateState::InstallUpdatesSuccessfull);
    CHECK(game.Seen(game.player) == "00");
    // The clean-up must spare the downloaded tulip, which belongs to the current version and
    // exists nowhere else in the game.
    game.Open(game.player)->CleanupOldResources();
    CHECK(game.Seen(game.player) == "00");
}

TEST_CASE("a failed installation is completed by the next start") {
    const SmallGame game;
    game.Publish(1);
    // A folder is in the way of a file.
    const path blocked = game.player / "assetpack" / "resources.ver" / "x";
    // Creates "resources.ver" as a folder with content, so no file of that name can be written or
    // moved there.
    std::filesystem::create_directories(blocked);
    CHECK(game.Update(game.player) == UpdateState::InstallUpdatesFailed);
    std::filesystem::remove_all(blocked.parent_path());
    // No further update runs here. Opening the content is enough to finish the installation from
    // the files already downloaded.
    CHECK(game.Seen(game.player) == "11");
}
