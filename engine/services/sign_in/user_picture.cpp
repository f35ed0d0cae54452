/*
 * Gets a player's Facebook picture as a sprite and keeps a copy on disk to avoid needless
 * downloads. Request() asks for the picture's key and address, then uses the cached file if size
 * and key match the saved hash, or else calls Download(). Both ways lead through ShowBytes() to
 * SetSprite(), whose event updates the images given to ShowOn().
 */
#include "engine/services/sign_in/user_picture.h"

#include "engine/core/app_paths.h"
#include "platform/base/log.h"
#include "platform/files/files.h"
#include "platform/http/http.h"
#include "platform/kits/social.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"
#include "platform/preferences/preferences.h"
#include "platform/render/pixels.h"
#include "platform/render/sprites.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"
#include "platform/ui/image.h"

namespace DeduzUrazod {
namespace {

// The preference under this key describes the picture in CacheFile(), so the two must change
// together.
constexpr const char* hashKey = "FacebookPicture.Hash";
constexpr int pixelsPerUnit = 2;  // as for all pictures of the game

std::filesystem::path CacheFile() { return AppPaths::TemporaryCache() / "facebook_user_picture.jpg"; }

// The picture in the network's response; nullopt if the player hasn't uploaded one.
struct Found {
    std::string cacheKey, url;
};
std::optional<Found> FoundIn(const std::string& answer) {
    const Json json = Json::Parse(answer);
    const Json& picture = json["picture"]["data"];
    // A silhouette is the network's placeholder. Request() then stops and leaves the current
    // sprite as it is.
    if (picture.IsNull() || picture["is_silhouette"] == Json(true)) return {};
    return Found{picture["cache_key"].To<std::string>(""), picture["url"].To<std::string>("")};
}

}  // namespace

void FacebookPicture::SetPreferedSize(int prefferedWidth, int prefferedHeight) {
    // A preferred size of 50 x 50 requests 100 x 100 pixels. A size below 1 is stored too, and
    // RequestPicture() then does nothing.
    width_ = prefferedWidth * pixelsPerUnit;
    height_ = prefferedHeight * pixelsPerUnit;
    if (width_ < 1 || height_ < 1)
        LogError("FacebookPicture. RequestPicture. Incorrect preferred size ({}, {})", width_, height_);
}

// Gives "100x100-abc" for the key "abc". An empty key gives "100x100-", the beginning shared by
// all hashes of this size.
std::string FacebookPicture::HashOf(const std::string& cacheKey) const {
    return fmt::format("{}x{}-{}", width_, height_, cacheKey);
}

void FacebookPicture::RequestPicture(const std::string& userId) {
    if (width_ >= 1 && height_ >= 1) Request(userId.empty() ? "me" : userId).RunDetached();
}

// Takes the id by value, since the coroutine can outlive the caller's string.
Task<> FacebookPicture::Request(std::string userId) {
    std::optional<Found> found;
    bool isAnswered = false;
    try {
        if (TheEnvironment().HasNetwork()) {
            // Doubled braces are fmt's way to write single ones, which enclose the requested
            // fields.
            const std::string answer = co_await social::Get(fmt::format(
                "{}?fields=picture.width({}).height({}){{cache_key,is_silhouette,url}}", userId, width_, height_));
            found = FoundIn(answer);
            // Set after parsing, so an unreadable answer counts as none and the cached picture is
            // tried. An answer without a picture doesn't bring the cached one back.
            isAnswered = true;
        }
    } catch (const std::exception& error) {
        LogWarning("FacebookPicture. Can't perform get user picture request. {}", error.what());
    }
    if (!isAnswered) TryLoadImageFromCache();
    if (!found) co_return;
    const std::string hash = HashOf(found->cacheKey);
    // A matching hash isn't enough: if the file is missing or can't be decoded, the picture is
    // downloaded again.
    if (hash == preferences_.GetText(hashKey) && TryLoadImageFromCache()) co_return;
    if (found->url.empty())
        SetSprite(nullptr);
    else
        co_await Download(found->url, hash);
}

Task<> FacebookPicture::Download(std::string url, std::string hash) {
    const http::Response response = co_await http::Send({.url = url, .limits = {.headers = 10, .stall = 15}});
    // Shown before it is stored, so only bytes that can be decoded get into the cache, and a
    // failed write doesn't keep the picture from the player.
    if (!response.IsSuccess() || !ShowBytes(response.body)) co_return;
    if (const auto written = files::Write(CacheFile(), response.body); !written)
        LogError("FacebookPicture. DownloadPicture {}", written.error().text);
    else
        preferences_.SetText(hashKey, hash);
}

bool FacebookPicture::TryLoadImageFromCache() {
    // Compares the size alone, because the current key is unknown without an answer: "100x100-abc"
    // fits any request for 100 x 100, but none for 200 x 200.
    if (!preferences_.GetText(hashKey).starts_with(HashOf(""))) return false;
    const auto bytes = files::Read(CacheFile());
    return bytes && ShowBytes(*bytes);
}

bool FacebookPicture::ShowBytes(const std::string& bytes) {
    const auto pixels = gfx::Decode(bytes);
    if (!pixels) {
        LogError("FacebookPicture. {}", pixels.error());
        return false;
    }
    LogInfo("FacebookPicture. Texture created. {}x{}", pixels->width, pixels->height);
    SetSprite(gfx::MakeSprite(*pixels));
    return true;
}

// A null sprite removes the picture, and listeners are told about that as well.
void FacebookPicture::SetSprite(std::shared_ptr<const gfx::Sprite> sprite) {
    sprite_ = std::move(sprite);
    created_.Invoke();
}

void FacebookPicture::ShowOn(Ref<Image> image) {
    // Reads sprite_ when it runs and not when it is created, so each event shows the newest
    // picture. The image is checked again each time.
    const auto show = [this, image] {
        if (image) image->SetPicture(sprite_);
    };
    // An existing sprite has already raised its event, so it is shown at once; the listener takes
    // care of later ones.
    if (sprite_) show();
    if (image) created_.AddListener({*image, show});
}

void FacebookPicture::Describe() {
    Class<IUserPicture> c("DeduzUrazod.Social.IUserPicture");
    c.property("Sprite", +[](const IUserPicture& picture) { return ForScripts(picture.Sprite()); });
    c.method("ShowOn", &IUserPicture::ShowOn);
    c.method("SetPreferedSize", &IUserPicture::SetPreferedSize);
    c.method("RequestPicture", &IUserPicture::RequestPicture).optional();
    c.method("TryLoadImageFromCache", &IUserPicture::TryLoadImageFromCache);
    c.property("OnSpriteCreated", &IUserPicture::OnSpriteCreated);
}

}  // namespace DeduzUrazod
