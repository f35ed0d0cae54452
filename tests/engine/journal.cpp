/*
 * Tests how actions started by Lua scripts are stored in the table u_actions and carried out after
 * a restart. Game provides a database, an application script and one scene; the tests drive the
 * worker through Run, then compare script variables, row states and logged errors. Restart
 * discards the Lua variables and the scene but keeps the stored rows, so what is restored
 * afterwards comes from the database. A separate test covers the text form of arguments.
 */
#include "engine/application/journal.h"

#include "engine/application/descriptions.h"
#include "engine/core/container.h"
#include "engine/scenes/chapters.h"
#include "engine/scenes/closeups.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/scripting/lua_app_script.h"
#include "engine/scripting/params_text.h"
#include "platform/base/frame.h"
#include "tests/database.h"
#include "tests/logged.h"

using namespace DeduzUrazod;
using Actions::Worker;

namespace {

using Lines = std::vector<std::string>;

// One scene, called "hall".
struct OneScene final : IScenesManager {
    // Not owned: Game makes the hall and destroys it through its host object.
    LocationScene& hall;
    explicit OneScene(LocationScene& hall) : hall(hall) {}
    bool IsLoading() const override { return false; }
    const std::string& CurSceneName() const override { return hall.SceneName(); }
    Ref<SceneBase> CurSceneObject() const override { return &hall; }
    std::vector<std::string> LoadedScenes() const override { return {"hall"}; }
    bool IsLoaded(const std::string& scene) const override { return scene == "hall"; }
    // Another name, such as 'yard', gives null, which lets a test start an action for a scene that
    // isn't loaded.
    Ref<SceneBase> GetSceneObject(const std::string& scene) const override { return IsLoaded(scene) ? &hall : nullptr; }
    Ref<Object> GetSceneGameObject(const std::string&) const override { return &hall.Host(); }
    Task<bool> LoadScene(std::string, std::optional<LoadingScreenType>) override { return {}; }
    bool AddSceneToQueue(const std::string&) override { return false; }
    Task<bool> StartLoading(LoadingScreenType) override { return {}; }
    bool SceneSetActive(const std::string&, bool) override { return true; }
    Task<> DestroyScene(std::string) override { return {}; }
    Task<> DestroyUnusedScenes() override { return {}; }
    void MarkSceneForErase(const std::string&) override {}
    Task<> DestroyMarked() override { return {}; }
    Task<> DestroyChapterScenes() override { return {}; }
    void StoreScenesState() override {}
    void RestoreScenesState() override {}
    Task<bool> SwitchScene(std::string) override { return {}; }
    Task<bool> SwitchSceneForward(std::string, std::string) override { return {}; }
    Task<bool> SwitchSceneBackward() override { return {}; }
    void ResetSwitchScenesOrder() override {}
    void RegisterCloseupHandler(const std::string&, Ref<ICloseupHandler>) override {}
    void SetDefaultCloseupHandler(const std::string&) override {}
    Task<bool> OpenCloseup(std::string, Func<bool, bool>, std::string) override { return {}; }
    void CloseCloseup() override {}
    void ForceCloseCloseup() override {}
    bool IsCloseup() const override { return false; }
    void PushToLostFocus() override {}
    void PopFromLostFocus() override {}
};

// The game with its journal, an application script, and a scene with a script.
struct Game : GameDatabase {
    Errors errors;
    Game() {
        // The application script imports engine types, so they are described before Begin loads
        // it.
        DescribeTypes({DescribeBase, DescribeLua, DescribeObjects, DescribeUi, DescribeCore, DescribeScripting,
                       DescribeEngineEffects, DescribeScenes, DescribeApplication});
        Begin();
    }
    ~Game() { End(); }
    void Begin() {
        // Loading these scripts sets recorded to '' and lamps to 0, so both show what happened
        // since the last start. Give appends and Light adds, which makes a repeated execution
        // visible.
        Container::Register<ILuaFileSystem>(
            std::make_shared<ZipLuaScriptsFileSystem>(std::make_shared<ScriptsInMemory>(ScriptsInMemory{
                {"application.lua",
                 "import('Game', 'DeduzUrazod.Actions') import('Game', 'DeduzUrazod.Actions.Classes') "
                 "Worker.Initialize() worker = Worker.Instance recorded = '' "
                 "function Give(n) recorded = recorded .. n .. ' ' end function Fail() error('broken') end"},
                {"scenes/hall.lua", "lamps = 0 function Light(n) lamps = lamps + n end"}})));
        Container::Register<IChaptersManager>(std::make_shared<GameChaptersManager>());
        auto& hall = Object::Make("hall").Add<LocationScene>();
        hall.Initialize();
        Container::Register<IScenesManager>(std::make_shared<OneScene>(hall));
        // Comes last, because the application script is read from the file system registered
        // above.
        LuaAppScriptReflection::Initialize();
    }
    static void End() {
        LuaAppScriptReflection::Dispose();
        // The hall is found through the container, so the scenes manager must still be registered
        // here.
        Destroy(Container::Get<IScenesManager>()->CurSceneObject()->Host());
        EndRun();
        FreeDestroyed();
    }
    void Restart() {
        End();
        OpenDatabase();
        Begin();
    }
    // Returns the first result as text. Code without a return gives an empty text, just like a
    // returned empty string.
    static std::string Run(const std::string& code) {
        const auto results = LuaAppScriptReflection::Helper()->LuaObject->Run(code, "test");
        return results.empty() ? "" : results[0].To<std::string>();
    }
    template <class T = int>
    static T Lamps() {
        return dynamic_cast<LocationScene&>(*Container::Get<IScenesManager>()->CurSceneObject())
            .Script()
            .LuaObject->Get("lamps")
            .To<T>();
    }
    // Joins the states in the order of the rows' ids. As the tests show, 2 is a waiting action, 3
    // a finished one, 4 a failed one and 5 a cancelled one.
    static std::string States() {
        const auto states = DataRequesterLocal::Connection().ReadColumn<int>("SELECT state FROM u_actions ORDER BY id");
        return fmt::format("{}", fmt::join(*states, " "));
    }
    // Empties the list, so the next check sees just the errors logged since.
    Lines TakeErrors() { return std::exchange(errors.lines, {}); }
};

}  // namespace

TEST_CASE("arguments are serialised to a single text") {
    Errors errors;
    // Serialises, reads back and serialises again; both texts must be equal. "refused" means that
    // no text was made, "other" that the round trip failed or changed it.
    const auto both = [](std::vector<Value> values) {
        const auto text = ParamsSerializer::Serialize(values);
        if (!text) return std::string("refused");
        const auto back = ParamsSerializer::Deserialize(*text);
        return back && ParamsSerializer::Serialize(*back) == text ? *text : "other";
    };
    // A text may contain a colon, but not the semicolon that separates arguments. The 64-bit -7 is
    // written as a plain i because it fits; 2 to the 40th below doesn't.
    CHECK(both({5, "a:b", Value(), true, 0.5f, 2.25, int64_t{-7}}) == "i:5;s:a:b;n:;b:True;f:0.5;d:2.25;i:-7");
    CHECK(both({std::vector{1, 2, 3}, std::vector<Value>{"a"}, std::vector<Value>()}) == "l:i[1,2,3];l:s[a];l:s[]");
    CHECK(errors.lines.empty());
    CHECK(both({int64_t{1} << 40}) == "refused");
    CHECK(both({"a;b"}) == "refused");
    // A comma separates list elements, so none may contain one. The next list is refused because
    // its elements differ in type.
    CHECK(both({1, std::vector<Value>{"a,b"}}) == "refused");
    CHECK(both({1, std::vector<Value>{1, "a"}}) == "refused");
    CHECK(errors.lines.size() == 4);
    for (const char* text : {"", "i:1;x:2", "i:1;", "i:one", "l:i[1", ":", "l:x[1]"})
        CHECK_FALSE(ParamsSerializer::Deserialize(text));
    // The 4 refusals above plus 7 unreadable texts, with one error for each.
    CHECK(errors.lines.size() == 11);
}

TEST_CASE_FIXTURE(Game, "a script's pending actions are executed once, even after a restart") {
    Run("worker:StartActionLua(ActionCallAppLuaFunc('gift_1', 'Give', 5))"
        "worker:StartActionLua(ActionCallAppLuaFunc('gift_2', 'Give', 'six'))"
        "worker:StartActionLua(ActionCallAppLuaFunc('a_gift_', 'Fail', 7), function() recorded = recorded .. 'ended ' "
        "end)"
        "worker:StartActionLua(ActionCallAppLuaFunc('none', 'None', nil))");
    CHECK(States() == "2 2 2 2");
    CHECK(Run("return recorded") == "");
    Restart();
    // The mask matches the beginning of a tag: gift_1 and gift_2, but not a_gift_, whose Fail
    // would have logged an error. The second call finds nothing waiting, so 5 and six are recorded
    // once.
    Run("worker:RestorePendingActionsByTagMask('gift_') worker:RestorePendingActionsByTagMask('gift_')");
    CHECK(Run("return recorded") == "5 six ");
    CHECK(States() == "3 3 2 2");
    CHECK(TakeErrors().empty());
    Run("worker:CancelPendingActionsByTag('a_gift_') worker:RestorePendingActionsByTag('none')");
    CHECK(States() == "3 3 5 4");
    CHECK(TakeErrors() == Lines{"ActionCallAppLuaFunc: There is no 'None' function in the application script!"});
}

TEST_CASE_FIXTURE(Game, "a recoverable action sets a scene's value at each start until it is finished") {
    Run("function set(n) return tostring(worker:StartActionLua(ActionSetSceneLuaValue('lamps', 'hall', 'lamps', n))) "
        "end");
    CHECK(Run("return set(3)") == "true");
    CHECK(Lamps() == 3);
    // Started directly instead of through the worker, this action changes the lamps but leaves no
    // row.
    Run("local unstored = ActionSetSceneLuaValue('other', 'hall', 'lamps', 7) unstored:Start()");
    CHECK(Lamps() == 7);
    // The tag still belongs to the unfinished action that set 3, so the worker refuses a second
    // one.
    CHECK(Run("return set(4)") == "false");
    CHECK(TakeErrors().size() == 1);
    Restart();
    CHECK(Lamps() == 0);
    // The stored 3 returns, neither the 7 that bypassed the worker nor the refused 4.
    Run("worker:RestorePendingActionsByTag('lamps')");
    CHECK(Lamps() == 3);
    Run("worker:FinishRecoverableAction('lamps') worker:FinishRecoverableAction('lamps')");
    CHECK(TakeErrors() == Lines{"Worker: There is no recoverable action with tag 'lamps'!"});
    CHECK(States() == "3");
    // The finished tag 'lamps' can be used again, but its action fails for want of a scene 'yard'.
    // Restoring 'light' adds 2 to the 3 that is still set, which gives 5.
    Run("worker:StartActionLua(ActionCallSceneLuaFunc('light', 'hall', 'Light', 2))"
        "worker:StartActionLua(ActionSetSceneLuaValue('lamps', 'yard', 'lamps', 1))"
        "worker:RestorePendingActionsByTag('light')");
    CHECK(Lamps() == 5);
    CHECK(States() == "3 3 4");
    CHECK(TakeErrors() ==
          Lines{"ActionSetSceneLuaValue: There is no loaded scene with name 'yard' (or scene has no Lua)!"});
}

TEST_CASE_FIXTURE(Game, "an action that can't be stored works until the next restart") {
    // The semicolon keeps the arguments from being stored, so no row exists. The first action
    // still runs when the script completes it, the second as soon as it is started.
    Run("gift = ActionCallAppLuaFunc('gift', 'Give', 'a;b') worker:StartActionLua(gift) gift:Complete()"
        "worker:StartActionLua(ActionSetSceneLuaValue('lamps', 'hall', 'lamps', 'a;b'))");
    CHECK(Run("return recorded") == "a;b ");
    CHECK(Lamps<std::string>() == "a;b");
    CHECK(States() == "");
    CHECK(TakeErrors().size() == 2);
}

TEST_CASE_FIXTURE(Game, "an action that can't be read fails, and the others are executed") {
    Run("for i = 1, 3 do worker:StartActionLua(ActionCallAppLuaFunc('gift', 'Give', i)) end");
    // Row 1 gets arguments that can't be parsed, and row 2 the name 'Old', which belongs to no
    // action. That name has id 2, since the three actions share the first one.
    DataRequesterLocal::ExecuteQuery("UPDATE u_actions SET args='i:x' WHERE id=1");
    DataRequesterLocal::ExecuteQuery("INSERT INTO u_actions_h(name) VALUES('Old')");
    DataRequesterLocal::ExecuteQuery("UPDATE u_actions SET name_id=2 WHERE id=2");
    Run("worker:RestorePendingActionsByTag('gift')");
    CHECK(Run("return recorded") == "3 ");
    CHECK(States() == "4 4 3");
    CHECK(TakeErrors().size() == 2);
}
