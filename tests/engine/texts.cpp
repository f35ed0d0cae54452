/*
 * Tests the reading of text files and the lookup of texts by group and key, together with
 * conversations and text components built on them. The files come from a map in memory: a test
 * creates Texts with paths and contents, loads groups through the manager and compares both the
 * texts and the logged errors. The manager is a single shared object, so it lives just as long as
 * the Texts of its test.
 */
#include <doctest/doctest.h>
#include <fmt/format.h>

#include "engine/application/descriptions.h"
#include "engine/texts/locale_format.h"
#include "engine/texts/locale_manager.h"
#include "platform/lua/state.h"
#include "platform/objects/object.h"
#include "platform/objects/template.h"
#include "platform/text/translations.h"
#include "platform/types/types.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

namespace {

using Lines = std::vector<std::string>;

// A LocaleManager that reads these files.
struct Texts {
    std::map<std::string, std::string> files;
    Errors errors;

    // The reader captures `this`, so the object must stay where it is until the destructor removes
    // the manager. The map needs full paths with ".txt", while LoadStrings() gets them without it.
    explicit Texts(std::map<std::string, std::string> all) : files(std::move(all)) {
        LocaleManager::Initialize([this](const std::string& path) {
            const auto file = files.find(path);
            return file == files.end() ? std::nullopt : std::optional(file->second);
        });
    }
    ~Texts() { LocaleManager::DestroyObject(); }
    LocaleManager* operator->() const { return LocaleManager::Instance(); }
    // Empties the log as it returns it, so a later check sees just the errors logged since this
    // call.
    Lines TakeErrors() { return std::exchange(errors.lines, {}); }
};

// Writes the result as one line to compare: includes as <path>, texts as [key|value], or the
// number and text of the line that failed. Includes come first, wherever they stand in the file.
std::string Read(std::string_view text) {
    const auto file = ReadLocale(text);
    if (!file) return fmt::format("line {}: {}", file.error().line, file.error().text);
    std::string all;
    for (const std::string& path : file->includes) all += "<" + path + ">";
    for (const auto& [key, value] : file->texts) all += fmt::format("[{}|{}]", key, value);
    return all;
}

}  // namespace

TEST_CASE("parsing of text files") {
    CHECK(Read("") == "");
    // The first "=" separates key and value, and spaces around both are dropped. A semicolon
    // starts a remark at the beginning of a line, but is plain text inside a value.
    CHECK(Read("; remark\n\r\n A key = Yes \r\nLAST = a = b ; c") == "[A key|Yes][LAST|a = b ; c]");
    // Quotes keep the spaces inside them. A single quote at either end is removed too, and a
    // written \n becomes a line break.
    CHECK(Read("a = \" b \"\nb = \"half\nc = half\"\nd = \"\"\ne = \nf = x\\ny") ==
          "[a| b ][b|half][c|half][d|][f|x\ny]");
    // Just "#include" is special: another word after "#" belongs to an ordinary key, and even an
    // empty key is accepted.
    CHECK(Read("#include \"shared/buttons\"\n#k = v\n= nameless\n") == "<shared/buttons>[#k|v][|nameless]");
    // Empty lines are skipped but counted, while a line of spaces, an indented remark or a space
    // after an include is an error. The reported text is trimmed, so here it is empty.
    CHECK(Read("a = 1\n   \n") == "line 2: ");
    CHECK(Read("a = 1\n\n ; indented\n") == "line 3: ; indented");
    CHECK(Read("#include \"a\" \n") == "line 1: #include \"a\"");
}

TEST_CASE("the first text of a key is used, and included files come first") {
    // "shared/all" is looked up beside the including file, "/common" from Assets/GameData. The
    // files form a circle, as common.txt includes the shop again; that inner request is reported
    // as unreadable and loading goes on.
    Texts texts({{"Assets/GameData/ui/shop.txt", "A = own\nB = own\nb = twice\n#include \"shared/all\"\n"},
                 {"Assets/GameData/ui/shared/all.txt", "#include \"/common\"\na = shared\n#include \"none\"\n"},
                 {"Assets/GameData/common.txt", "#include \"/ui/shop\"\nC = common\n"}});
    REQUIRE(texts->LoadStrings("Assets/GameData/ui/shop"));
    // Groups, keys and the pattern ignore case. The order shows the included files first: C from
    // common.txt, a from shared/all.txt, then B from the shop. The shop's own A comes too late and
    // is reported as a duplicate.
    CHECK(texts->GetKeysByRegex("SHOP", "^[a-c]$") == Lines{"C", "a", "B"});
    CHECK(texts->GetString("shop", "A") == "shared");
    CHECK(texts.TakeErrors() == Lines{"LocaleManager: Unable to read file: 'Assets/GameData/ui/shop'",
                                      "LocaleManager: Unable to read file: 'Assets/GameData/ui/shared/none'",
                                      "LocaleManager: Duplicated key 'A' in the file: 'Assets/GameData/ui/shop'",
                                      "LocaleManager: Duplicated key 'b' in the file: 'Assets/GameData/ui/shop'"});
}

TEST_CASE("a missing text is replaced by its key") {
    Texts texts({{"ui/shop.txt", "BUY = Buy\nEMPTY = \"\"\n"}, {"ui/bad.txt", "BUY = Buy\nbad\n"}});
    // The second argument names the group. Lookups ignore its case, but messages repeat this
    // spelling.
    CHECK(texts->LoadStrings("ui/shop", "Shop"));
    CHECK(Translated("shop", "buy") == "Buy");
    CHECK(texts.TakeErrors().empty());
    CHECK(Translated("shop", "SELL") == "!L!SELL");
    CHECK(texts->GetString("none", "SELL") == "!L!SELL");
    // An empty text is returned as it is and logged, unlike a missing one, which becomes "!L!" and
    // the key.
    CHECK(texts->GetString("shop", "EMPTY") == "");
    CHECK(texts->GetString("shop", "") == "!L!");
    std::string text;
    // TryGetString() is the quiet way to ask: it adds nothing to the errors below.
    CHECK_FALSE(texts->TryGetString("shop", "SELL", text));
    // One bad line rejects the whole file, so the valid BUY isn't kept and no group appears.
    CHECK_FALSE(texts->LoadStrings("ui/bad"));
    CHECK_FALSE(texts->IsGroupExists("bad"));
    CHECK(texts.TakeErrors() == Lines{"LocaleManager: Key 'SELL' in group 'Shop' doesn't exists.",
                                      "LocaleManager: There is no such items group: 'none', key: 'SELL'",
                                      "LocaleManager: Empty localization string! Group 'Shop', key 'EMPTY'.",
                                      "LocaleManager: Empty localization key!",
                                      "LocaleManager: Can't parse string: 'bad'! File: 'ui/bad'",
                                      "LocaleManager: Unable to read file: 'ui/bad'"});
}

TEST_CASE("text groups are loaded and deleted with their scenes") {
    Texts texts({{"Assets/GameData/scenes/hall/strings.txt", "TITLE = Hall\n"},
                 {"Assets/GameData/scenes/yard/items.txt", "spade = Spade\n"}});
    // The first request for a text loads the group from the scene's folder. The explicit load
    // afterwards still succeeds; a second one, further down, is refused with an error.
    CHECK(Translated("hall", "TITLE") == "Hall");  // before LoadSceneStrings()
    CHECK(texts->LoadSceneStrings("hall", "Assets/GameData/scenes/hall"));
    CHECK(texts->LoadSceneStrings("yard", "Assets/GameData/scenes/yard"));
    // A folder without text files gives false but logs nothing.
    CHECK_FALSE(texts->LoadSceneStrings("none", "Assets/GameData/scenes/none"));
    // Texts from items.txt are reached through the item functions, apart from those in
    // strings.txt.
    CHECK(texts->GetItemString("yard", "Spade") == "Spade");
    CHECK(texts->GetItemsGroup("yard")->GetString("spade") == "Spade");
    // An unknown group is answered with a nameless one instead of null, and asking for it doesn't
    // create it.
    CHECK(texts->GetGroup("none")->Name() == "");
    CHECK_FALSE(texts->IsGroupExists("none"));
    CHECK(texts.TakeErrors().empty());
    CHECK_FALSE(texts->LoadSceneStrings("Hall", "Assets/GameData/scenes/hall"));
    CHECK(texts.TakeErrors().size() == 1);
    texts->DeleteSceneStrings("hall");
    texts->DeleteSceneStrings("yard");
    CHECK_FALSE(texts->IsGroupExists("hall"));
    CHECK_FALSE(texts->IsGroupExists("yard"));
}

TEST_CASE("texts can be added to a shared group, and replace its usual ones before its first use") {
    Texts texts({{"Assets/GameData/ui/_locale/common.txt", "OK = OK\nNO = No\n"},
                 {"ui/spring.txt", "SPRING = Spring\nOK = Blossom\n"}});
    // The body runs once for each subcase. In "before", the spring file brings its OK first and
    // the usual text gives way without an error. In "after", the lookup has already loaded the
    // usual texts, so OK stays and the spring's one is logged as a duplicate.
    std::string ok = "Blossom";
    SUBCASE("before") {}
    SUBCASE("after") { ok = Translated("common", "OK"); }
    CHECK(texts->LoadStrings("ui/spring", "common"));
    CHECK(Translated("common", "SPRING") == "Spring");
    CHECK(Translated("common", "OK") == ok);
    CHECK(Translated("common", "NO") == "No");
    CHECK(texts.TakeErrors().size() == (ok == "OK" ? 1 : 0));
}

TEST_CASE("a conversation follows the order of the lines in the file") {
    DescribeTypes({&DescribeBase, &DescribeObjects, &DescribeUi, &DescribeTexts});
    Texts texts({{"ui/story.txt", "intro_2_bob = Hi\nintro_1_anna = Hello\nintro_x_anna = a\nintro_3_the_king = b\n"}});
    texts->LoadStrings("ui/story");
    LuaState script("test");
    // Stepping past the last phrase leaves none current, and stepping back returns to the last
    // one, so anna's line is said twice. With its own pattern, the second talk also includes
    // intro_x_anna. Setting PhraseIndex to 2 puts it behind both phrases; the current phrase
    // changes with the next step, when PrevPhrase() goes to index 1.
    CHECK(script
              .Run(R"(
        import("Game", "DeduzUrazod")
        assert(Conversation.IsConversationExist("Intro", "story"))
        assert(not LocaleManager.Instance:LoadStrings("ui/none", "none", true))
        assert(not LocaleManager.Instance:GetGroup("none", true):IsAnyKeyMatchRegex("intro"))
        local talk = Conversation("intro", LocaleManager.Instance:GetGroup("story"))
        local said = {}
        local function Say() said[#said + 1] = talk.CurrentPhrase.CharName .. ": " .. talk.CurrentPhrase.Text end
        repeat Say() until not talk:NextPhrase()
        assert(talk.CurrentPhrase == nil and talk:PrevPhrase())
        Say()
        assert(Conversation("intro", nil).Count == 0)
        assert(LocaleManager.Instance:GetString("story", nil) == "!L!")
        for _, key in ipairs{"intro_x_anna", "none"} do
            local isFound, text = LocaleManager.Instance:TryGetString("story", key)
            assert(isFound == (text == "a") and isFound == (text ~= nil))
            assert(select(2, talk.Locale:TryGetString(LocaleKey(key))) == text)
        end
        talk = Conversation("intro", "story", "intro_.*_anna")
        talk.PhraseIndex = 2
        assert(talk.CurrentPhrase.Key == "intro_1_anna")  -- until the next step
        assert(talk:PrevPhrase() and talk.CurrentPhrase.Text == talk.Locale:GetString("intro_x_anna"))
        talk.CurrentPhrase = Conversation.Phrase("KEY", "Well ...", "fox")
        talk.DialogName, talk.Locale = "other", LocaleManager.Instance:GetGroup("none", true)
        assert(talk.CurrentPhrase.CharName == "fox" and talk.DialogName == "other")
        return table.concat(said, ", ")
    )",
                   "test")[0]
              .To<std::string>() == "bob: Hi, anna: Hello, anna: Hello");
    // Calls with the final true stay silent about a missing file or group, so just the
    // conversation without a group and the nil key are logged.
    CHECK(texts.TakeErrors() ==
          Lines{"Conversation: There is no conversation with key 'intro'.", "LocaleManager: Empty localization key!"});
}

TEST_CASE("LocalizedText uses the text group of its page") {
    DescribeTypes({&DescribeBase, &DescribeObjects, &DescribeUi, &DescribeTexts});
    Texts texts({{"ui/hall.txt", "TITLE = Hall\n"}});
    texts->LoadStrings("ui/hall");
    // The component names no group: the text is found in "hall", the name of the page. The object
    // "lone" has no text component to fill, which causes the one error below.
    const auto page = Template::Parse("hall", R"({"path":"hall"}
{"path":"hall/title","has":[{"is":"Game.Text"},{"is":"DeduzUrazod.LocalizedText","key":"TITLE"}]}
{"path":"hall/lone","has":[{"is":"DeduzUrazod.LocalizedText","key":"TITLE"}]})");
    REQUIRE(page);
    Object& hall = Object::Copy(page->Root(), nullptr);
    LuaState script("hall");
    script.Set("title", hall.Find("title"));
    CHECK(script.Run("return title:Get('DeduzUrazod.LocalizedText').TextMeshComponent.Text", "hall")[0]
              .To<std::string>() == "Hall");
    CHECK(texts.TakeErrors() == Lines{"LocalizedText: Couldn't find any Text component!"});
    // The page was copied without a parent, so the test removes it itself while the manager still
    // exists.
    Destroy(hall);
}
