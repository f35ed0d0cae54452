/*
 * Registers types of the extra features under fixed names, so that scripts and templates can use
 * them. DescribeExtras calls the local functions for graphics profiles, textures and MD5, then
 * describes three empty components and lets the remaining classes describe themselves. Where there
 * are just static members to offer, a local empty struct gives Class a type to work with.
 */
#include "engine/core/coroutine_starter.h"
#include "engine/extras/diagnostics/load_watchdog.h"
#include "engine/extras/diagnostics/log_migration.h"
#include "engine/extras/diagnostics/payload.h"
#include "engine/extras/media/asset_bundles.h"
#include "engine/extras/media/subtitles.h"
#include "engine/extras/media/texture_loader.h"
#include "engine/extras/tools/formuler.h"
#include "platform/content/known_profiles.h"
#include "platform/digests/digests.h"
#include "platform/objects/component.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

using namespace DeduzUrazod;

namespace {

// Templates may contain these components, which do nothing.
struct Cheats final : Component {};
struct FirstUpdateEventSender final : Component {};
struct AppResourcesLeakDetector final : Component {};

// The profiles themselves, which exist as long as the program.
template <const std::array<GraphProfile, 2>& (*list)()>
std::vector<std::shared_ptr<GraphProfile>> InList() {
    std::vector<std::shared_ptr<GraphProfile>> profiles;
    // The aliasing constructor with an empty shared_ptr keeps just the address, so releasing a
    // pointer never deletes the profile. The cast is needed because the element type isn't const,
    // but the profiles are const in their list and mustn't be changed through these pointers.
    for (const GraphProfile& profile : list())
        profiles.emplace_back(std::shared_ptr<void>(), const_cast<GraphProfile*>(&profile));
    return profiles;
}

void DescribeProfiles() {
    using namespace GraphProfilesConsts;
    struct Profiles {};
    using Profile = const GraphProfile&;
    Class<Profiles> c("DeduzUrazod.GraphProfilesConsts");
    // The list function is a template argument, so InList needs no captured state and can be
    // passed as a plain function pointer.
    c.staticProperty("ProfilesList", &InList<&ProfilesList>);
    c.staticProperty("AndroidBaseProfiles", &InList<&AndroidBaseProfiles>);
    c.staticProperty("AndroidETC2Profiles", &InList<&AndroidETC2Profiles>);
    // The plus sign turns the lambda into a function pointer. The return type is spelled out
    // because a lambda would otherwise return a copy of the profile.
    c.staticProperty("DXT_1x", +[]() -> Profile { return DXT_1x; });
    c.staticProperty("DXT_2x", +[]() -> Profile { return DXT_2x; });
    c.staticProperty("ETC1_1x", +[]() -> Profile { return ETC1_1x; });
    c.staticProperty("ETC1_2x", +[]() -> Profile { return ETC1_2x; });
    c.staticProperty("ETC2_1x", +[]() -> Profile { return ETC2_1x; });
    c.staticProperty("ETC2_2x", +[]() -> Profile { return ETC2_2x; });
    c.staticProperty("JNG_1x", +[]() -> Profile { return JNG_1x; });
    c.staticProperty("JNG_2x", +[]() -> Profile { return JNG_2x; });
    c.staticProperty("PVRTC_1x", +[]() -> Profile { return PVRTC_1x; });
    c.staticProperty("PVRTC_2x", +[]() -> Profile { return PVRTC_2x; });
    c.staticProperty("WEBP_1x", +[]() -> Profile { return WEBP_1x; });
    c.staticProperty("WEBP_2x", +[]() -> Profile { return WEBP_2x; });
    c.staticProperty("RGBX_1x", +[]() -> Profile { return RGBX_1x; });
    c.staticProperty("RGBX_2x", +[]() -> Profile { return RGBX_2x; });
}

// The reader for webp isn't limited to the content, and a path with a null character could name any file or device.
void CheckFormat(GraphResourcesFormat format) {
    if (format == GraphResourcesFormat::Webp) throw BadValue("scripts can't load webp files");
}

void DescribeTextures() {
    struct Loader {};
    using Picture = std::shared_ptr<gfx::Sprite>;
    Class<Loader> loader("DeduzUrazod.TextureLoader");
    loader.staticMethod(
        "LoadTexture", +[](const std::string& path, GraphResourcesFormat format, std::optional<bool> suppressNotFound) {
        // The format is checked before the loader gets the path.
        CheckFormat(format);
        // A script may leave out suppressNotFound, which then counts as false.
        return ForScripts(TextureLoader::LoadTexture(path, format, suppressNotFound.value_or(false)));
    });
    loader.staticMethod("LoadTextureAsync",
                        +[](const std::string& path, GraphResourcesFormat format, const Action<Picture>& onComplete,
                            std::optional<bool> suppressNotFound) {
        // Checked here rather than inside the coroutine, so that the exception reaches the caller
        // instead of ending up in a detached task.
        CheckFormat(format);
        // onComplete is captured by value because the report can run after this function has
        // returned.
        const auto report = [onComplete](const TextureLoader::Texture& loaded) { onComplete(ForScripts(loaded)); };
        // Nothing waits for the detached task; the texture arrives through `report` alone.
        CoroutineStarter::StartCoroutine(&TextureLoader::LoadTextureAsync, path, format, report,
                                         suppressNotFound.value_or(false))
            .RunDetached();
    });
}

void DescribeMd5() {
    struct Md5Utils {};
    Class<Md5Utils> c("DeduzUrazod.Md5Utils");
    // Hashes the bytes of the string as they are and returns the digest as hexadecimal text.
    c.staticMethod("GetMd5HashString",
                   +[](const std::string& data) { return digests::Hex(digests::Of(digests::Kind::Md5, data)); });
}

}  // namespace

void DescribeExtras() {
    DescribeProfiles();
    DescribeTextures();
    DescribeMd5();
    // The base has to be named here as well, since C++ inheritance alone doesn't tell the
    // description that these are components.
    Class<Cheats>("DeduzUrazod.Cheats").bases<Component>();
    Class<FirstUpdateEventSender>("DeduzUrazod.FirstUpdateEventSender").bases<Component>();
    Class<AppResourcesLeakDetector>("DeduzUrazod.AppResourcesLeakDetector").bases<Component>();
    AssetBundlesManager::Describe();
    Formuler::Describe();
    LoadWatchdog::Describe();
    LogMigrationHelper::Describe();
    PayloadPreprocessor::Describe();
    Subtitles::Describe();
}
