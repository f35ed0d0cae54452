#include "tools/content/templates.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

#include "platform/files/files.h"
#include "tests/temporary_folder.h"

using namespace pond;

namespace {

// A few classes of the program, as written by `--types`.
constexpr const char* typesJson = R"([
{"name":"Game.Color","bases":[],"component":false,"fields":[{"name":"r","kind":"number","json":"r"},{"name":"g","kind":"number","json":"g"},
 {"name":"b","kind":"number","json":"b"},{"name":"a","kind":"number","json":"a"}]},
{"name":"Game.Side","values":{"left":0,"center":1,"right":2}},
{"name":"Game.Object","bases":[],"component":false,"fields":[]},
{"name":"Game.Picture","bases":[],"component":true,"fields":[{"name":"sprite","kind":"text"}]},
{"name":"Game.Label","bases":[],"component":true,"fields":[{"name":"text","kind":"text"},{"name":"color","kind":"value","type":"Game.Color"},
 {"name":"side","kind":"enumeration","type":"Game.Side"}]},
{"name":"Game.Shop","bases":[],"component":true,"fields":[{"name":"btnBuy","kind":"reference","type":"Game.Picture"},
 {"name":"price","kind":"reference","type":"Game.Label","optional":true},{"name":"places","kind":"list","element":{"kind":"reference","type":"Game.Picture"},"optional":true},
 {"name":"rowPrefab","kind":"reference","type":"Game.Object","optional":true},{"name":"count","kind":"integer"}]}
])";

// A small kit of widgets, so that changes of the game's style don't affect the tests.
constexpr const char* kitScript = R"(
grounds{ cream = { color = "#6B3E26" }, green = { color = "#FFFFFF" } }
widget("box", {}, function(p) return object{} end)
widget("picture", { sprite = a.picture(), sample = "sprite" }, function(p) return object{ image = { sprite = p.sprite } } end)
widget("text", { text = a.words "", size = 20, wrap = false, fit = false, sample = "text" }, function(p)
    return object{ words = { text = p.text, size = p.size, color = ground(p.on).color, wrap = p.wrap, fit = p.fit } }
end)
widget("row", { gap = 10 }, function(p) return object{ arrange = { kind = "row", gap = p.gap, pad = 0, align = "center" } } end)
widget("button", { text = a.words(), color = a.choice{ "green", "gold" } }, function(p)
    return picture{ sprite = "panel", on = "green", w = 100, h = 40, text{ "label", text = p.text } }
end)
platform(function(o)
    local list = {}
    if o.image then list[#list + 1] = Picture{ sprite = o.image.sprite or "" } end
    if o.words then list[#list + 1] = Label{ text = o.words.shown, color = o.words.color } end
    return list
end)
)";

class Folder {
  public:
    Folder() {
        Write("sources/kit.lua", kitScript);
        Write("sources/frames.lua",
              R"(return { margins = {}, { "panel", 40, 40, corners = 10 }, { "mark", 30, 20 } })");
        Write("types.json", typesJson);
    }

    void Write(const std::string& name, std::string_view text) { files::Write(folder_.path / name, text).value(); }
    std::string Read(const std::string& name) const {
        const auto file = built_.files.find(name);
        return file == built_.files.end() ? "nothing" : file->second;
    }

    std::filesystem::path Kept() { return folder_.path / "kept"; }

    // Returns all errors, one per line.
    std::string Build() {
        TemplateSources sources{.folder = folder_.path / "sources", .types = folder_.path / "types.json"};
        sources.texts = texts;
        sources.kept = folder_.path / "kept";
        std::string errors;
        built_ = BuildTemplates(sources);
        for (const TemplateError& error : built_.errors)
            errors += fmt::format("{}:{}: {}\n", error.file, error.line, error.text);
        return errors;
    }
    std::string BuildFrom(std::string_view source) {
        Write("sources/shop.lua", source);
        return Build();
    }

    std::map<std::string, std::string> texts{{"shop:BUY", "Buy it"}, {"common:YES", "Yes"}};

  private:
    TemporaryFolder folder_;
    BuiltTemplates built_;
};

}  // namespace

TEST_CASE("a template becomes one line per object, with the values that differ from the defaults") {
    Folder folder;
    CHECK(folder.BuildFrom(R"(
return picture{ "shop", sprite = "panel", w = 300, h = 200, Shop{ count = 2 },
    row{ top = 10, button{ "btnBuy", text = "@BUY" }, each(2, function() return picture{ "places", sprite = "mark" } end) },
    text{ "price", left = 20, right = 20, sample = "20" },
    template(box{ "rowPrefab", size = 50, hidden = true, picture{ sprite = "mark", left = 5, turn = 90 } }) })") == "");
    CHECK(
        folder.Read("shop.template") ==
        R"({"path":"shop","size":[300,200],"has":[{"is":"Game.Picture","sprite":"kit:panel"},{"is":"Game.Shop","btnBuy":"row/btnBuy","count":2,"places":["row/places","row/places2"],"price":"price","rowPrefab":"@rowPrefab"}]}
{"path":"shop/row","anchors":[0.5,1,0.5,1],"pos":[0,-10],"size":[180,40],"pivot":[0.5,1]}
{"path":"shop/row/btnBuy","size":[100,40],"has":[{"is":"Game.Picture","sprite":"kit:panel"}]}
{"path":"shop/row/btnBuy/label","size":[66,25],"has":[{"is":"Game.Label","color":{"a":1,"b":1,"g":1,"r":1},"text":"Buy it"}]}
{"path":"shop/row/places","size":[30,20],"has":[{"is":"Game.Picture","sprite":"kit:mark"}]}
{"path":"shop/row/places2","size":[30,20],"has":[{"is":"Game.Picture","sprite":"kit:mark"}]}
{"path":"shop/price","anchors":[0,0.5,1,0.5],"size":[-40,25],"has":[{"is":"Game.Label","color":{"a":1,"b":0.149,"g":0.2431,"r":0.4196},"text":""}]}
{"path":"@rowPrefab","size":[50,50],"off":true}
{"path":"@rowPrefab/picture","anchors":[0,0.5,0,0.5],"pos":[20,0],"size":[30,20],"turn":90,"has":[{"is":"Game.Picture","sprite":"kit:mark"}]}
)");
    CHECK(folder.Read("shop.sample").find(R"("text":"20")") != std::string::npos);
    CHECK(folder.Read("shop.sample").find("Game.Shop") == std::string::npos);
}

TEST_CASE("errors in a template give the line and suggest the nearest valid name") {
    struct Case {
        const char *source, *error;
    };
    const Case cases[] = {
        {"return box{ 'shop',\n buton{} }", R"(2: there is no widget "buton", did you mean "button"?)"},
        {"return box{ 'shop',\n button{ text = '@common:YES',\n colour = 'gold' } }",
         R"(3: button has no parameter "colour", did you mean "color"?)"},
        {"return box{ 'shop', button{\n color = 'glod' } }",
         R"(2: button: color must be one of green, gold, not "glod", did you mean "gold"?)"},
        {"return box{ 'shop', text{\n size = 'big' } }", "2: text: size takes a number"},
        {"return box{ 'shop', Shopp{} }", R"(1: the program has no component "Shopp", did you mean "Shop"?)"},
        {"return box{ 'shop', Shop{ btnBuy = 'buy',\n cuont = 1 }, picture{ 'buy' } }",
         R"(2: Game.Shop has no field "cuont", did you mean "count"?)"},
        {"return box{ 'shop', Shop{ btnBuy = 'buy', count = 1.5 }, picture{ 'buy' } }",
         "1: Game.Shop.count takes a whole number"},
        {"return box{ 'shop', picture{ sprite = 'pannel' } }",
         R"(1: there is no picture "kit:pannel", did you mean "kit:panel"?)"},
        {"return box{ 'shop', text{ text = '@BUI' } }",
         R"(1: there is no text "BUI" in the group "shop", did you mean "shop:BUY"?)"},
        {"return box{ 'shop', text{ text = 'Buy it' } }",
         R"(1: "Buy it" can't be translated: add it to the texts beside the file and write "@KEY", or use "sample")"},
        {"return box{ 'shop',\n Shop{} }", R"(2: Game.Shop needs "btnBuy", an object with Game.Picture)"},
        {"return box{ 'shop', Shop{},\n box{ 'btnBuy' } }",
         R"(2: Game.Shop.btnBuy takes an object with Game.Picture, and "btnBuy" has none)"},
        {"return box{ 'shop', Shop{}, picture{ 'btnBuy' },\n picture{ 'btnBuy' } }",
         R"(2: Game.Shop.btnBuy: two objects are called "btnBuy")"},
        {"return box{ 'shop', Shop{}, picture{ 'btnBuy' },\n text{ 'prise' } }",
         R"(2: is "prise" meant for Game.Shop.price? Then it must be called "price")"},
        {"return box{ 'shop', template(box{ 'row' }),\n template(box{ 'row' }) }",
         R"(2: duplicate template name "row")"},
        {"return row{ 'shop',\n picture{ left = 5 } }",
         "2: picture: \"left\" has no effect in a row, which positions its children, unless free = true is set"},
        {"local lost = button{}\nreturn box{ 'shop' }",
         "1: button is created but never used: return it or add it to a widget"},
        {"return box{ 'shop',\n picture{ hidden = true } }",
         "2: picture is hidden and has no name, so nothing can show it"},
        {"return row{ 'shop', w = 90, button{ 'a' } }", "1: shop: its content needs a width of 100 but has 90"},
        {"return text{ 'shop', w = 30, text = '@BUY' }", R"(1: shop: "Buy it" needs a width of 66 but has 30)"},
        {"return text{ 'shop', w = 30, fit = true, text = '@BUY' }",
         R"(1: shop: "Buy it" needs a width of 40 but has 30)"},
        {"return text{ 'shop', w = 30, wrap = true, text = '@BUY' }",
         R"(1: shop: "Buy it" has a word that is wider than the available 30)"},
        {"return text{ 'shop', size = 12 }", "1: shop: font size 12 is too small to read, the minimum is 18"},
        {"return picture{ 'shop', sprite = 'panel', w = 15, h = 30 }",
         "1: shop: 15 x 30 is smaller than the corners of the picture kit:panel"},
        {"return box{ 'shop',\n nothing.here }", "2: attempt to index a function value (global 'nothing')"},
        {"return box{ 'shop' ", "1: '}' expected near <eof>"},
        {"return include 'parts/gone'", R"(1: there is no file "parts/gone.lua")"},
        {"return box{ 'shop', include 'shop' }", "1: circular include: shop.lua, shop.lua"},
    };
    Folder folder;
    for (const Case& each : cases) {
        CAPTURE(each.source);
        const std::string errors = folder.BuildFrom(each.source);
        CHECK_MESSAGE(errors.find(fmt::format("shop.lua:{}\n", each.error)) != std::string::npos, errors);
        CHECK(folder.Read("shop.template") == "nothing");
    }
}

TEST_CASE("a text that may shrink fits into the space left in its row") {
    Folder folder;
    CHECK(folder.BuildFrom("return row{ 'shop', w = 60, text{ wide = true, fit = true, text = '@BUY' } }") == "");
}

TEST_CASE("all errors of all files are reported at once, in order") {
    Folder folder;
    folder.Write("sources/a.lua", "return box{ 'a', buton{},\n txet{} }");
    folder.Write("sources/b.lua", "return box{ 'b', rwo{} }");
    const std::string errors = folder.Build();
    CHECK(errors.find("a.lua:1") < errors.find("a.lua:2"));
    CHECK(errors.find("a.lua:2") < errors.find("b.lua:1"));
}

TEST_CASE("files share functions, and refer to each other's templates") {
    Folder folder;
    folder.Write("sources/parts/price.lua", "return function(name) return text{ name, sample = '5' } end");
    folder.Write("sources/parts/reward.lua", "return picture{ 'reward', sprite = 'mark' }");
    CHECK(folder.BuildFrom(R"(local price = include "parts/price"
return box{ "shop", Shop{ btnBuy = ".", rowPrefab = "parts/reward" }, Picture{}, price "price" })") == "");
    const std::string made = folder.Read("shop.template");
    CHECK(made.find(R"("btnBuy":".","price":"price","rowPrefab":"parts/reward")") != std::string::npos);
    CHECK(folder.Read("parts/reward.template").starts_with(R"({"path":"reward")"));
}

TEST_CASE("a build only remakes templates that depend on a change") {
    Folder folder;
    folder.Write("sources/parts/price.lua", "return function() return text{ 'price', text = '@shop:BUY' } end");
    folder.Write("sources/other.lua", "return picture{ 'other', sprite = 'mark', w = 11 }");
    folder.Write("sources/list.lua",
                 "return box{ 'list', include 'parts/price'(), picture{ 'btnBuy' }, Shop{ rowPrefab = 'other' } }");
    CHECK(folder.Build() == "");

    // Cached results are used as they are.
    std::string kept = files::Read(folder.Kept()).value();
    for (size_t at; (at = kept.find("[11,20]")) != std::string::npos;) kept.replace(at, 7, "[12,20]");
    files::Write(folder.Kept(), kept).value();
    folder.texts["shop:BUY"] = "Take it";
    CHECK(folder.Build() == "");
    CHECK(folder.Read("other.template").find("[12,20]") != std::string::npos);
    CHECK(folder.Read("list.template").find("Take it") != std::string::npos);

    folder.Write("sources/parts/price.lua", "return function() return text{ 'price', size = 30 } end");
    CHECK(folder.Build() == "");
    CHECK(folder.Read("list.template").find("Take it") == std::string::npos);
    folder.Write("sources/other.lua", "return picture{ 'another', sprite = 'mark' }");
    CHECK(folder.Build().starts_with("list.lua:1: Game.Shop.rowPrefab takes an object: there is no \"other\""));
    folder.Write("sources/other.lua", "return picture{ 'other', sprite = 'mark' }");
    CHECK(folder.Build() == "");
    CHECK(folder.Read("other.template").find("[30,20]") != std::string::npos);
}

TEST_CASE("a clip's keys become animation records, by the paths of the parts that they move") {
    Folder folder;
    folder.Write("types.json", R"([{"name":"Game.Ease","values":{"Linear":0,"OutQuad":5}},
{"name":"Game.Key","bases":[],"component":false,"fields":[{"name":"time","kind":"number"},{"name":"value","kind":"number"},
 {"name":"ease","kind":"enumeration","type":"Game.Ease"}]},
{"name":"Game.Tracks","bases":[],"component":false,"fields":[{"name":"scale","kind":"list","element":{"kind":"record","type":"Game.Key"}}]},
{"name":"Game.Clip","bases":[],"component":false,"fields":[{"name":"name","kind":"text"},{"name":"seconds","kind":"number"},
 {"name":"parts","kind":"map","key":{"kind":"text"},"element":{"kind":"record","type":"Game.Tracks"}}]},
{"name":"Game.Moving","bases":[],"component":true,"fields":[{"name":"clips","kind":"list","element":{"kind":"record","type":"Game.Clip"}}]}])");
    folder.Write("sources/kit.lua", R"(grounds{ cream = {} }
widget("box", {}, function(p) return object{} end)
platform(function(o) return { o.clips and Moving{ clips = o.clips } or false } end))");
    const std::string begin = "return box{ 'ball', box{ 'inner', box{ 'dot' } }, clip{ 'start', seconds = 1,\n ";
    CHECK(folder.BuildFrom(begin + "dot = { scale = { { 0, 1 }, { 0.5, 2, 'outQuad' } } } } }") == "");
    CHECK(folder.Read("shop.template") == "nothing");  // the template is named after the object
    CHECK(folder.Read("ball.template")
              .starts_with(
                  R"({"path":"ball","has":[{"is":"Game.Moving","clips":[{"name":"start","parts":{"inner/dot":{"scale":)"
                  R"([{"time":0,"value":1},{"ease":5,"time":0.5,"value":2}]}},"seconds":1}]}]})"));
    CHECK(folder.BuildFrom(begin + "dto = { scale = { { 0, 1 } } } } }") ==
          "shop.lua:2: there is no object \"dto\" to animate, did you mean \"dot\"?\n");
    CHECK(folder.BuildFrom(begin + "dot = { scael = { { 0, 1 } } } } }") ==
          "shop.lua:2: there is no track \"scael\", did you mean \"scale\"?\n");
    CHECK(folder.BuildFrom(begin + "dot = { scale = { { 0, 1 }, { 0.5, 2, 'outQaud' } } } } }") ==
          "shop.lua:2: scale: key 2 has an unknown ease \"outQaud\", did you mean \"outQuad\"?\n");
}
