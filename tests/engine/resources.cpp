#include <doctest/doctest.h>

#include "engine/resources/res_manager.h"
#include "platform/base/frame.h"
#include "platform/render/sprites.h"
#include "tests/heard.h"

using namespace DeduzUrazod;

namespace {

struct Resources {
    std::map<std::string, std::weak_ptr<const gfx::Sprite>> made;  // by whoever asked last
    IResManager& sprites = *ResManagerProvider::Get(ResourceType::Sprite);
    std::shared_ptr<Owner> shop = Make<Owner>(), garden = Make<Owner>();

    Resources() {
        gfx::SetSprites([this](std::string_view name) {
            if (name.contains("none")) return std::shared_ptr<const gfx::Sprite>();
            const auto sprite = std::make_shared<const gfx::Sprite>();
            made[std::string(name)] = sprite;
            return sprite;
        });
    }
    ~Resources() {
        sprites.UnLoadAllResources({}, true);
        gfx::SetSprites({});
    }
    bool IsThere(const char* name) { return !made[name].expired(); }
};

}  // namespace

TEST_CASE_FIXTURE(Resources, "a picture stays as long as one of its recipients needs it") {
    CHECK(sprites.LoadResource("items:rose", shop));
    CHECK(sprites.LoadResource("ITEMS:rose", garden));
    CHECK(sprites.LoadResource("items:rose", garden));  // holds it once all the same
    CHECK(made.size() == 1);
    CHECK(sprites.UnLoadResource("items:rose", shop));
    CHECK(IsThere("items:rose"));
    CHECK(sprites.GetResource("items:rose")->Loaded());
    CHECK(sprites.UnLoadResource("items:rose", garden));
    CHECK_FALSE(IsThere("items:rose"));

    sprites.LoadResource("items:rose", shop);
    sprites.LoadResource("items:rose", garden, true);  // anew, for the garden alone
    CHECK_FALSE(sprites.HasResource("items:rose", shop));
    garden.reset();  // went without a word
    CHECK_FALSE(sprites.UnLoadResource("items:rose", shop));
    CHECK_FALSE(IsThere("items:rose"));
}

TEST_CASE_FIXTURE(Resources, "what can't be loaded leaves nothing behind, and is told") {
    const Errors errors;
    CHECK_FALSE(sprites.LoadResource("items:none", shop));
    CHECK_FALSE(sprites.LoadResource("", shop));
    CHECK(sprites.GetLoadedKeys().empty());
    CHECK(sprites.GetResource("items:none") == nullptr);
    CHECK(ResManagerProvider::Get(ResourceType::Video) == nullptr);
    CHECK(errors.lines.size() == 4);
}

TEST_CASE_FIXTURE(Resources, "two loads over frames of one picture end both, and one is enough") {
    struct : Owner {
        int loaded = 0;
    } listener;
    sprites.Events().onResourceLoaded.AddListener({listener, [&](const IResource&) { listener.loaded++; }});
    const Task<> first = sprites.LoadResourceAsync("items:rose", shop),
                 second = sprites.LoadResourceAsync("items:rose", garden);
    for (int i = 0; i < 3; i++) RunFrame();
    CHECK(first.IsDone());
    CHECK(second.IsDone());
    CHECK(listener.loaded == 1);
    CHECK(sprites.HasResource("items:rose", garden));
    sprites.Events().onResourceLoaded.RemoveAllListeners();
}
