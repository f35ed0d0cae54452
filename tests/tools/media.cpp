// Groups of sounds and videos in a small content.
#include <doctest/doctest.h>

#include "engine/extras/media/texture_loader.h"
#include "engine/resources/sounds/audio_resource.h"
#include "engine/resources/videos/video_resource.h"
#include "platform/app/app.h"
#include "platform/app/options.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"
#include "tools/content/packs.h"

using namespace DeduzUrazod;

namespace {

// Packs a small content of sounds, videos and pictures into a temporary folder and starts an
// offscreen app on it, so that each test loads from real packs. The tests call the resource
// managers as the owners shop and garden, and compare what was logged through TakeErrors. The
// managers are reached by reference and aren't owned here, so the destructor empties them before
// it ends the app.
struct Media : app::Game {
    TemporaryFolder folder;
    // Optional because the packs must be on disk before the app opens them, which is only the case
    // late in the constructor.
    std::optional<app::App> app;
    IResManager &sounds = *ResManagerProvider::Get(ResourceType::Audio),
                &films = *ResManagerProvider::Get(ResourceType::Video);
    // Two recipients, so that a test can tell the holder of a resource from a stranger.
    std::shared_ptr<Owner> shop = Make<Owner>(), garden = Make<Owner>();
    // Created after the app has started, at the end of the constructor.
    std::optional<Errors> errors;

    Media() {
        const std::string audio = "Assets/GameData/audio/", video = "Assets/GameData/video/";
        const std::string pop = *files::Read(PONDRA_SOURCE "/tests/platform/sounds/short.ogg");
        Packs packs;
        for (const char* name : {"one", "two", "three"}) packs.AddAsset("bells", audio + "bells/" + name + ".ogg", pop);
        // Mixes both kinds of line ends with a blank line and has no line end after the last name,
        // yet must give exactly three names.
        packs.AddAsset("bells", audio + "bells/audiolist.txt", "one\r\ntwo\n\nthree");
        packs.AddAsset("drums", audio + "drums/low.ogg", pop);
        // No asset exists for high, so this group loads with one sound instead of two.
        packs.AddAsset("drums", audio + "drums/audiolist.txt", "high\nlow\n");
        // The list exists but names nothing, which makes the whole group fail, unlike a list with
        // one missing member.
        packs.AddAsset("empty", audio + "empty/audiolist.txt", "\r\n");
        packs.AddAsset("story", video + "story/begin.ogv.bytes", "a film");
        packs.AddAsset("story", video + "story/end.ogv.bytes", "another");
        // The lost film has no asset, and it stands in the middle so that loading has to go on
        // after it.
        packs.AddAsset("story", video + "story/list.txt", "begin\nlost\nend\n");
        packs.AddAsset("photos", "flower.jng.bytes", *files::Read(PONDRA_SOURCE "/tests/platform/pictures/flower.jng"));
        // Only the first four bytes of a webp file, so the asset is found but can't be decoded.
        packs.AddAsset("photos", "packed.webp.bytes", "RIFF");
        for (const char* group : {"bells", "drums", "empty"}) packs.AddKeyPath("Audio", group, audio + group + "/");
        packs.AddKeyPath("Video", "story", video + "story/");
        packs.Write(folder.path / "content");
        app.emplace(app::Options{.data = folder.path / "data", .content = folder.path / "content", .isOffscreen = true},
                    *this);
        errors.emplace();
    }
    ~Media() override {
        // The managers outlast this fixture's app, so what a test left loaded must go while the
        // app still exists.
        for (IResManager* manager : {&sounds, &films}) manager->UnLoadAllResources({}, true);
        app.reset();
    }
    void Begin() override {}
    void End() override {}
    bool RunScript(const std::string& /*code*/) override { return false; }
    // Hands over the lines and leaves none behind, so each check sees only what was logged since
    // the previous one.
    std::vector<std::string> TakeErrors() { return std::exchange(errors->lines, {}); }
};
using Lines = std::vector<std::string>;

}  // namespace

TEST_CASE_FIXTURE(Media, "a group's list names its sounds, and a missing one is logged") {
    CHECK(sounds.GetKeys() == Lines{"bells", "drums", "empty"});
    // The key is found in spite of its capital, and the clip's name below keeps the spelling used
    // in this call.
    CHECK(sounds.LoadResource("Bells", shop));
    CHECK(sounds.GetResource<AudioResourceGroup>("bells")->Items().size() == 3);
    CHECK(sounds.GetResource<AudioResource>("bells:two")->Clip()->name == "Bells:two");
    CHECK(TakeErrors().empty());

    CHECK(sounds.LoadResource("drums", shop));
    CHECK(sounds.GetResource<AudioResourceGroup>("drums")->Items().size() == 1);
    CHECK_FALSE(sounds.LoadResource("empty", shop));
    CHECK_FALSE(sounds.LoadResource("flutes", shop));
    CHECK(TakeErrors() == Lines{"AudioResManager: Can't load asset 'Assets/GameData/audio/drums/high.ogg'",
                                "Empty string list in asset 'Assets/GameData/audio/empty/audiolist.txt'",
                                "AudioResManager: Can't load resource by key 'empty'",
                                "ResPathsProvider: Can't resolve path for key 'flutes' with type Audio"});
    // A key must fit the type asked for: a group isn't a sound, nor is a member a group. Within a
    // loaded group the member's name must also match in case.
    CHECK_FALSE(sounds.GetResource<AudioResource>("bells"));
    CHECK_FALSE(sounds.GetResource<AudioResource>("bells:TWO"));
    CHECK_FALSE(sounds.GetResource<AudioResourceGroup>("bells:two"));
    CHECK(TakeErrors() == Lines{"AudioResManager: Audio 'bells' isn't found",
                                "AudioResManager: Audio 'bells:TWO' isn't found",
                                "AudioResManager: Audio group 'bells:two' isn't found"});
}

TEST_CASE_FIXTURE(Media, "a group can't be loaded beside a single member of it") {
    CHECK(sounds.LoadResource("bells:one", shop));
    CHECK(sounds.LoadResource("bells:two", shop));
    // Unlike a member of a loaded group, a sound that was loaded on its own is found whatever the
    // case of its key.
    CHECK(sounds.GetResource<AudioResource>("Bells:TWO")->Clip()->name == "bells:two");
    CHECK_FALSE(sounds.LoadResource("bells", shop));
    CHECK(films.LoadResource("story", shop));
    CHECK(films.GetResource<VideoResourceGroup>("story")->Items().size() == 2);  // the missing one isn't logged
    // The conflict holds in the other direction too: with the group loaded, its member can't be
    // loaded separately, but it can still be read through the group.
    CHECK_FALSE(films.LoadResource("story:end", shop));
    CHECK(*films.GetResource<VideoResource>("story:end")->RawData() == "another");
    CHECK(TakeErrors() ==
          Lines{"AudioResManager: Can't create a new group 'bells'. Audio group 'bells:one' already exists.",
                "VideoResManager: Can't create a new group 'story:end'. Video group 'story' already exists."});
}

TEST_CASE_FIXTURE(Media, "only sounds accept a null recipient, and a release by a stranger changes nothing") {
    sounds.LoadResource("bells", shop);
    films.LoadResource("story", shop);
    // The sound manager answers true without logging, while the video manager answers false and
    // logs that the recipient is null.
    CHECK(sounds.HasResource("bells", nullptr));
    CHECK_FALSE(films.HasResource("story", nullptr));
    // Releasing something that garden never held is logged but still returns true; the shop's hold
    // on the film survives it.
    CHECK(sounds.UnLoadResource("bells", garden));
    CHECK(films.UnLoadResource("story", garden));
    CHECK(films.HasResource("story", shop));
    CHECK(sounds.UnLoadResource("bells", shop));
    // The shop was the last holder, so the resource is already gone and this second release
    // returns false.
    CHECK_FALSE(sounds.UnLoadResource("bells", shop));
    CHECK(TakeErrors() == Lines{"VideoResManager: The recipient is null.",
                                "AudioResManager: The recipient 'Owner' doesn't have reference.",
                                "VideoResManager: The recipient 'Owner' doesn't have reference.",
                                "AudioResManager: Resource 'bells' is not exists."});
    // An empty second argument throws instead of being logged.
    CHECK_THROWS_AS(films.SubscribeToResourceLoadEnd("story", {}), std::logic_error);
}

TEST_CASE_FIXTURE(Media, "sounds loaded over several frames become available together") {
    std::string recorded;
    sounds.Events().onLoadingProgress.AddListener({*shop, [&](ResourceType, const std::string& key, float part) {
        recorded += fmt::format("{} {:.1f}, ", key, part);
        // As long as the progress is below the end, no key may count as loaded, so a half loaded
        // group is never visible.
        if (part < 0.95f) CHECK(sounds.GetLoadedKeys().empty());
    }});
    sounds.Events().onResourceLoaded.AddListener(
        {*shop, [&](const IResource& one) { recorded += one.Key() + " loaded, "; }});
    // The second load starts while the first is under way. It adds no steps of its own to the
    // record, just a final 1.0 and its own loaded event.
    const Task<> first = sounds.LoadResourceAsync("bells", shop), second = sounds.LoadResourceAsync("bells", garden);
    // The limit of 100 frames turns a load that never ends into a failed check instead of a
    // hanging test. The three sounds advance by 0.3 each; even thirds would print 0.7 as the
    // second step.
    for (int i = 0; i < 100 && !second.IsDone(); ++i) app->PlayFrame();
    CHECK(recorded == "bells 0.3, bells 0.6, bells 0.9, bells 1.0, bells loaded, bells 1.0, bells loaded, ");
    CHECK(sounds.HasResource("bells", garden));
    recorded.clear();
    // An unknown key ends within the call: its 1.0 is recorded without a frame being played, and
    // no loaded event follows.
    sounds.LoadResourceAsync("flutes", shop).RunDetached();
    CHECK(recorded == "flutes 1.0, ");
    // The listeners refer to the local string, so they must be gone before it is, as the managers
    // live on.
    sounds.Events().onLoadingProgress.RemoveAllListeners();
    sounds.Events().onResourceLoaded.RemoveAllListeners();
}

TEST_CASE_FIXTURE(Media, "a video isn't given to a recipient that was destroyed while it loaded") {
    const Task<> first = films.LoadResourceAsync("story:end", shop),
                 second = films.LoadResourceAsync("story:end", garden);
    // Makes sure that the film is still loading when garden is destroyed, or the test would prove
    // nothing.
    REQUIRE_FALSE(first.IsDone());
    garden.reset();
    while (!first.IsDone() || !second.IsDone()) app->PlayFrame();
    CHECK(films.HasResource("story:end", shop));
    // The load for the destroyed recipient ends quietly, and the shop's load of the same film is
    // unaffected.
    CHECK(TakeErrors().empty());
}

TEST_CASE_FIXTURE(Media, "single pictures are loaded by path and format, at once or over several frames") {
    using enum GraphResourcesFormat;
    // The result keeps a place for each name, with null for the missing one. That one isn't among
    // the lines checked at the end, so the last argument keeps it silent.
    const auto all = TextureLoader::LoadTextures({"flower", "lost"}, Jng, true);
    CHECK(all[0]->size == Vector2(32, 32));
    CHECK_FALSE(all[1]);
    const std::string torn = folder.path / "torn";
    // The torn picture is a file with a full path and the packed one lies in the content; the two
    // failures are logged with different texts.
    REQUIRE(files::Write(torn + ".webp.bytes", "RIFF"));
    CHECK_FALSE(TextureLoader::LoadTexture(torn, Webp));
    CHECK_FALSE(TextureLoader::LoadTexture("packed", Webp));
    CHECK_FALSE(TextureLoader::LoadTexture("lost", Etc1));
    std::vector<TextureLoader::Texture> loaded;
    // Collects null results too, so the size below counts calls and not successes.
    const Action<TextureLoader::Texture> note(*shop, [&](const TextureLoader::Texture& one) { loaded.push_back(one); });
    const Task<> flower = TextureLoader::LoadTextureAsync(*shop, "flower", Jng, note);
    while (!flower.IsDone()) app->PlayFrame();
    TextureLoader::LoadTextureAsync(*shop, "lost", Jng, note, true).RunDetached();
    TextureLoader::LoadTextureAsync(*shop, "flower", None, note).RunDetached();
    // The flower and the missing picture were reported, the latter as null; the unknown format
    // made no call.
    REQUIRE(loaded.size() == 2);
    CHECK(loaded[0]->size == Vector2(32, 32));
    CHECK_FALSE(loaded[1]);
    const Lines lines = TakeErrors();
    // Stops here on another count, since the checks below index the lines.
    REQUIRE(lines.size() == 4);
    // Only the beginning is compared, because the decoder's own message follows it.
    CHECK(
        lines[0].starts_with(fmt::format("WebpReader: Can't load webp from path: '{}.webp.bytes'. Exception: ", torn)));
    CHECK(lines[1] == "WebpReader: Can't load webp file: 'packed.webp.bytes'!");
    CHECK(lines[2] == "PvrReader: Can't load pvr file: 'lost.etc1.bytes'!");
    CHECK(lines[3] == "TextureLoader: Can't find texture reader for format: none");
}
