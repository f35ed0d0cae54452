#include <doctest/doctest.h>

#include <chrono>

#include "engine/extras/media/texture_loader.h"
#include "engine/resources/image_load_helper.h"
#include "engine/resources/resource_key.h"
#include "engine/resources/text_sprites.h"
#include "platform/base/frame.h"
#include "platform/files/files.h"
#include "platform/render/sprites.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

namespace {

struct Resources {
    // Weak pointers, so the fixture itself keeps no sprite alive. An entry expires when the last
    // shared owner elsewhere drops the sprite.
    std::map<std::string, std::weak_ptr<const gfx::Sprite>> made;  // the latest sprite for each name
    IResManager& sprites = *ResManagerProvider::Get(ResourceType::Sprite);
    std::shared_ptr<Owner> shop = Make<Owner>(), garden = Make<Owner>();
    // The state callback compares this with the requested name on each call, so clearing it is
    // enough to let a waiting load finish in a later frame.
    std::string onThreads;  // a picture that isn't decoded yet

    Resources() {
        gfx::SetSprites([this](std::string_view name) {
            // The null pointer has to be spelled with its full type: the lambda's return type is
            // deduced, and both return statements must agree on it.
            if (name.contains("none")) return std::shared_ptr<const gfx::Sprite>();
            // The size matters to the test of inline pictures, which divides its measures by 10.
            const auto sprite = std::make_shared<const gfx::Sprite>(gfx::Sprite{.size = {10, 10}});
            made[std::string(name)] = sprite;
            return sprite;
        }, {}, [this](std::string_view name) {
            return name == onThreads ? gfx::SpriteState::Decoding : gfx::SpriteState::Ready;
        });
    }
    ~Resources() {
        // The manager comes from a global provider and outlives the fixture, so whatever stayed
        // loaded would show up in the next test. The null recipient with the forced flag unloads
        // for everybody. The callbacks are replaced as well, because they capture this object.
        sprites.UnLoadAllResources({}, true);
        gfx::SetSprites({});
    }
    // Asking for a name that was not made adds an empty entry to the map, which counts as expired.
    // It also raises made.size(), so check the size before asking.
    bool Exists(const char* name) { return !made[name].expired(); }
};

}  // namespace

TEST_CASE_FIXTURE(Resources, "a picture stays loaded as long as one of its recipients needs it") {
    CHECK(sprites.LoadResource("items:rose", shop));
    // The group's name is matched without regard to case, so this adds a recipient to the same
    // resource and no second sprite is made.
    CHECK(sprites.LoadResource("ITEMS:rose", garden));
    CHECK(sprites.LoadResource("items:rose", garden));  // still counts only once
    CHECK(made.size() == 1);
    CHECK(sprites.UnLoadResource("items:rose", shop));
    CHECK(Exists("items:rose"));
    CHECK(sprites.GetResource("items:rose")->Loaded());
    CHECK(sprites.UnLoadResource("items:rose", garden));
    CHECK_FALSE(Exists("items:rose"));

    sprites.LoadResource("items:rose", shop);
    sprites.LoadResource("items:rose", garden, true);  // reloaded, and now only held by the garden
    CHECK_FALSE(sprites.HasResource("items:rose", shop));
    garden.reset();  // destroyed without unloading
    // The forced reload took the shop off the list, so this fails. With the garden destroyed there
    // is no living recipient left either, and the sprite is gone.
    CHECK_FALSE(sprites.UnLoadResource("items:rose", shop));
    CHECK_FALSE(Exists("items:rose"));
}

TEST_CASE_FIXTURE(Resources, "a resource that can't be loaded logs an error and leaves nothing behind") {
    const Errors errors;
    CHECK_FALSE(sprites.LoadResource("items:none", shop));
    CHECK_FALSE(sprites.LoadResource("", shop));
    CHECK(sprites.GetLoadedKeys().empty());
    CHECK(sprites.GetResource("items:none") == nullptr);
    CHECK(ResManagerProvider::Get(ResourceType(1)) == nullptr);
    // The count covers the whole test, so an extra message from any call above would fail it too.
    CHECK(errors.lines.size() == 4);
}

TEST_CASE_FIXTURE(Resources, "only existing recipients hold a resource") {
    const Errors errors;
    // Loading succeeds without a recipient, but nobody holds the result, as the next two checks
    // show.
    CHECK(sprites.LoadResource("items:rose", nullptr));
    CHECK_FALSE(sprites.HasResource("items:rose", nullptr));
    CHECK_FALSE(sprites.UnLoadResource("items:rose", shop));
    CHECK(errors.lines ==
          std::vector<std::string>{"GraphSpriteResManager: The recipient is null.",
                                   "GraphSpriteResManager: The recipient is null.",
                                   "GraphSpriteResManager: The recipient 'Owner' doesn't have reference."});
    // The forced flag unloads the picture although the shop never held it.
    CHECK(sprites.UnLoadResource("items:rose", shop, true));

    sprites.LoadResource("items:rose", shop);
    shop.reset();
    // Loading another picture is enough for the rose to be dropped, since its one recipient has
    // been destroyed.
    sprites.LoadResource("items:lily", garden);
    CHECK(sprites.GetLoadedKeys() == std::vector<std::string>{"items:lily"});
    CHECK_FALSE(Exists("items:rose"));
}

namespace {

// Writes the manager's events into one string, such as "items:rose 1, " for progress and "rose
// loaded, " or "rose missing, " for a result, so that a test can compare their order.
struct Progress : Owner {
    std::string recorded;
    explicit Progress(IResManager& manager) : manager_(manager) {
        manager.Events().onLoadingProgress.AddListener(
            {*this, [this](ResourceType, const std::string& key, float part) {
            recorded += fmt::format("{} {}, ", key, part);
        }});
        manager.Events().onResourceLoaded.AddListener({*this, [this](const IResource& one) {
            recorded += one.Key() + (one.Loaded() ? " loaded, " : " missing, ");
        }});
    }
    // The manager outlives this object and the listeners capture it, so they must be gone before
    // it is destroyed. This removes the listeners of others as well.
    ~Progress() override {
        manager_.Events().onLoadingProgress.RemoveAllListeners();
        manager_.Events().onResourceLoaded.RemoveAllListeners();
    }

  private:
    IResManager& manager_;
};

}  // namespace

TEST_CASE_FIXTURE(Resources, "an asynchronous load completes when the picture has been decoded on another thread") {
    const Progress progress(sprites);
    onThreads = "items:rose";
    const Task<> first = sprites.LoadResourceAsync("items:Rose", shop),
                 second = sprites.LoadResourceAsync("items:rose", garden);
    RunFrame();
    // The sprite is known by now, so the second load doesn't have to wait.
    CHECK(progress.recorded == "items:rose 1, items:rose 1, rose missing, ");
    CHECK_FALSE(Exists("items:rose"));
    // The state callback answers Ready from here on, so the next frame can complete the load.
    onThreads.clear();
    RunFrame();
    CHECK(first.IsDone());
    // Progress is reported under the key as the caller wrote it, hence the capital in
    // "items:Rose".
    CHECK(progress.recorded.ends_with("missing, rose 1, items:Rose 1, rose loaded, "));
    CHECK(sprites.HasResource("items:rose", garden));
}

TEST_CASE_FIXTURE(Resources, "a synchronous load completes a picture that is being loaded asynchronously") {
    const Progress progress(sprites);
    onThreads = "items:rose";
    const Task<> slow = sprites.LoadResourceAsync("items:rose", shop);
    // The name is still in onThreads, so the picture counts as being decoded, and yet the
    // synchronous load returns with it loaded.
    CHECK(sprites.LoadResource("items:rose", garden));
    CHECK(sprites.GetResource("items:rose")->Loaded());
    RunFrame();
    CHECK(slow.IsDone());
    // The garden joined through the synchronous load, so the sprite outlives the shop's release.
    sprites.UnLoadResource("items:rose", shop);
    CHECK(Exists("items:rose"));

    const Task<> missing = sprites.LoadResourceAsync("items:none", shop, false, LogLevel::Mute);
    RunFrame();
    // The task of a missing picture ends like that of a loaded one. The event and HasResource tell
    // the two apart.
    CHECK(missing.IsDone());
    CHECK(progress.recorded.ends_with("none 1, items:none 1, none missing, "));
    CHECK_FALSE(sprites.HasResource("items:none", shop));
}

TEST_CASE_FIXTURE(Resources, "asynchronous loads take only a few milliseconds of each frame") {
    std::vector<std::string> order;
    gfx::SetSprites([&](std::string_view name) {
        // A busy wait makes each picture cost at least 0.9 ms. Four of them take 3.6 ms, and the
        // check below demands that no fifth is started in the same frame.
        const auto began = std::chrono::steady_clock::now();
        while (std::chrono::steady_clock::now() - began < std::chrono::microseconds(900)) {
        }
        order.emplace_back(name);
        return std::make_shared<const gfx::Sprite>();
    });
    std::vector<Task<>> loads;
    std::vector<std::string> requested;
    for (char name = 'a'; name < 'm'; ++name) {
        requested.push_back(fmt::format("items:{}", name));
        loads.push_back(sprites.LoadResourceAsync(requested.back(), shop));
    }
    // On a busy machine, a frame's time can run out before anything is loaded.
    for (int frames = 0; order.size() < requested.size(); frames++) {
        // There are 12 names, 'a' to 'l', so three frames are the least that can do. The limit
        // ends the test if loading gets stuck.
        REQUIRE(frames < 100);
        const size_t before = order.size();
        RunFrame();
        CHECK(order.size() <= before + 4);
    }
    CHECK(order == requested);
}

TEST_CASE_FIXTURE(Resources, "ImageLoadHelper keeps only the last picture loaded") {
    {
        ImageLoadHelper shown(shop);
        CHECK(shown.Load("items:rose"));
        CHECK(shown.Load("items:lily"));
        CHECK_FALSE(Exists("items:rose"));
        CHECK(Exists("items:lily"));
        // A failed load lets go of the previous picture too, which is why the key is empty and the
        // lily has to be loaded again.
        CHECK_FALSE(shown.Load("items:none"));
        CHECK(shown.ResKey().empty());
        CHECK(shown.Load("items:lily"));
    }
    CHECK(sprites.GetLoadedKeys().empty());
}

TEST_CASE_FIXTURE(Resources, "all pictures of a group can be unloaded together") {
    for (const char* key : {"Items:rose", "items:lily", "icons:gem"}) sprites.LoadResource(key, shop);
    sprites.LoadResource("items:lily", garden);
    CHECK(sprites.HasGroup("items"));
    // A group has to match as a whole: neither the beginning of its name nor a full key will do.
    CHECK_FALSE(sprites.HasGroup("item"));
    CHECK_FALSE(sprites.HasGroup("items:rose"));
    CHECK(sprites.UnLoadResourceByGroup("items", shop));
    // The lily stays because the garden holds it as well, while the rose had no other recipient.
    CHECK(sprites.GetLoadedKeys() == std::vector<std::string>{"icons:gem", "items:lily"});
    CHECK_FALSE(sprites.UnLoadResourceByGroup("items", shop));
    CHECK(sprites.UnLoadResourceByGroup("items", nullptr, true));
    CHECK_FALSE(sprites.HasGroup("items"));
}

TEST_CASE("both parts of a resource key can be changed") {
    CompositeKey key("hall:spade");
    key.SetResourceName("rake");
    CHECK(key.FullKey() == "hall:rake");
    key.SetGroupName("yard");
    key.SetResourceName("");
    // Without a resource name the key has no colon either.
    CHECK(key.FullKey() == "yard");
    CHECK_FALSE(key.HasResourceName());
}

TEST_CASE("pictures can be decoded from memory, and an unsupported format logs an error") {
    const std::string file = *files::Read(PONDRA_SOURCE "/tests/platform/pictures/flower.jng");
    const auto photo = TextureLoader::LoadTexture(std::as_bytes(std::span(file)), GraphResourcesFormat::Jng);
    REQUIRE(photo);
    CHECK(photo->size == Vector2(32, 32));
    const Errors errors;
    // The first 100 bytes are a cut-off picture, which gives null and one error, like the unknown
    // format below.
    CHECK_FALSE(TextureLoader::LoadTexture(std::as_bytes(std::span(file)).first(100), GraphResourcesFormat::Jng));
    CHECK_FALSE(TextureLoader::LoadTexture("a", GraphResourcesFormat::Rgbx));
    CHECK(errors.lines.back() == "TextureLoader: Can't find texture reader for format: rgbx");
    CHECK(errors.lines.size() == 2);
}

TEST_CASE_FIXTURE(Resources, "texts show inline pictures once their group is loaded") {
    IResManager& groups = *ResManagerProvider::Get(ResourceType::UISprite);
    const auto more = Make<Tavro_TMP_SpriteAsset>(Glyphs{{"gem", {.group = "shop:gem", .horizontalAdvance = 20}}});
    const auto coins = Make<Tavro_TMP_SpriteAsset>(
        Glyphs{{"coin", {.group = "shop:coin", .horizontalBearingX = 2, .horizontalBearingY = 8, .scale = 2}},
               {"rose", {.group = "shop:coin"}},
               {"leaf", {.group = "garden", .resType = ResourceType::Anim}}},
        more);
    Container::Register<ITMP_SpriteAssetsHolder>(std::make_shared<TMP_SpriteAssetsHolder>());
    coins->OnBegin();
    CHECK_FALSE(lettering::FindInlinePicture("coin").sprite);
    CHECK(lettering::FindInlinePicture("tick").sprite);  // icons are still found

    const int before = gfx::SpritesVersion();
    const Errors errors;
    groups.LoadResource("shop:coin", shop);
    CHECK(gfx::SpritesVersion() != before);
    const auto coin = lettering::FindInlinePicture("coin");
    REQUIRE(coin.sprite);
    // The glyph's scale of 2 times 0.95 gives 1.9. The bottom is then 1.9 * 8 / 10 - 1.9 = -0.38,
    // and the left edge 1.9 * 2 / 10 = 0.38.
    CHECK(coin.height == doctest::Approx(1.9));
    CHECK(coin.bottom == doctest::Approx(1.9 * 8 / 10 - 1.9));
    CHECK(coin.left == doctest::Approx(1.9 * 2 / 10));
    CHECK(errors.lines == std::vector<std::string>{"Can't load sprite with name 'rose' from group 'shop:coin'!"});
    groups.LoadResource("shop:gem", shop);
    // This glyph belongs to the second asset, which is reached through the first one. Its scale is
    // the default, so the advance is 0.95 * 20 / 10 = 1.9.
    CHECK(lettering::FindInlinePicture("gem").advance == doctest::Approx(0.95 * 20 / 10));

    Container::Dispose();  // ends both assets
    CHECK(lettering::FindInlinePicture("coin").height == doctest::Approx(1.2));
    // The fixture's destructor empties the manager of the other resource type, so this one has to
    // be emptied here.
    groups.UnLoadAllResources({}, true);
}
