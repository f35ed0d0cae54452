/*
 * Runs trees of objects through their life and compares the callbacks they receive with an
 * expected text. Components append to one shared log, which a test reads and empties in one step,
 * so each comparison covers what happened since the last one. A World at the start of a test
 * registers the types and clears the log, and destroys the loaded scenes at its end. Later tests
 * cover templates, geometry and lookup, and the last one lets objects change each other at random.
 */
#include "platform/objects/object.h"

#include <doctest/doctest.h>

#include "platform/base/frame.h"
#include "platform/base/random.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/scenes.h"
#include "platform/objects/template.h"
#include "platform/types/describe.h"
#include "tests/logged.h"

using namespace pond;

namespace {

std::vector<std::string> recorded;  // "created a", in chronological order

// Empties the log while reading it, so a second call in a row returns an empty text.
std::string TakeRecorded() { return fmt::format("{}", fmt::join(std::exchange(recorded, {}), ", ")); }

// Records its callbacks, and runs code of the test in one of them.
struct Witness : Component, UpdateHandler {
    // Keyed by the word passed to Record(), such as "enabled". A test can fill it only after Add()
    // has returned, too late for the first "created" and "enabled".
    std::map<std::string, std::function<void(Witness&)>> at;
    // Lower values are created and enabled first, wherever the object is in the tree.
    int order = 0;
    std::string note;
    Ref<Witness> friendly;
    Ref<Object> target;
    std::vector<Ref<Object>> targets;

    // Logs before it runs the test's code, so whatever that code causes appears behind the
    // callback that caused it.
    void Record(const std::string& what) {
        recorded.push_back(what + " " + Host().Name());
        if (auto found = at.find(what); found != at.end()) found->second(*this);
    }
    int ExecutionOrder() const override { return order; }
    void OnCreated() override { Record("created"); }
    void OnEnabled() override { Record("enabled"); }
    void OnDisabled() override { Record("disabled"); }
    void OnFirstUpdate() override { Record("first"); }
    void OnUpdate() override { Record("update"); }
    void OnDestroyed() override { Record("destroyed"); }
    // The names given here are the keys that a template's JSON uses for the fields. As the class,
    // templates below write both "Test.Witness" and plain "Witness".
    static void Describe() {
        Class<Witness> c("Test.Witness");
        c.bases<Component>();
        c.field("order", &Witness::order);
        c.field("note", &Witness::note);
        c.field("friendly", &Witness::friendly);
        c.field("target", &Witness::target);
        c.field("targets", &Witness::targets);
    }
};
// Deactivates its own object when it is created, as components do that delay a scene.
struct HoldsUp : Component {
    // Comes before the Witness components, whose order is 0, so the object is inactive again
    // before any of them is created.
    int ExecutionOrder() const override { return -32000; }
    void OnCreated() override { Host().SetActive(false); }
    static void Describe() {
        Class<HoldsUp> c("Test.HoldsUp");
        c.bases<Component>();
    }
};

struct World {
    Frame frame{0, 0};
    // The types must be registered before a test adds components or parses a template. Resetting
    // the reader keeps templates of an earlier test from being found, and the log is cleared last,
    // when nothing of the setup can write to it anymore.
    World() {
        DescribeTypes({DescribeBase, DescribeObjects, Witness::Describe, HoldsUp::Describe});
        Template::SetReader(nullptr);
        recorded.clear();
    }
    // Goes on until no scene is left, rather than over a fixed list, because callbacks run by
    // Destroy() may change what is loaded.
    ~World() {
        while (!TheScenes().Loaded().empty()) Destroy(*TheScenes().Loaded().back());
    }
    // One frame's worth of callbacks. First updates precede the updates, so a component that is
    // enabled before this call gets both in the same frame.
    void Update() {
        TheFrameHandlers().RunFirstUpdates();
        TheFrameHandlers().RunEarlyUpdates();
        TheFrameHandlers().RunUpdates();
        TheFrameHandlers().RunLateUpdates();
    }
};

// Without a parent the object becomes a root of the active scene. Add() runs the created and
// enabled callbacks before it returns if the object is active.
Witness& MakeWitness(const std::string& name, Object* parent = nullptr) {
    return Object::Make(name, parent).Add<Witness>();
}

}  // namespace

TEST_CASE("a component is created, enabled, updated and destroyed, in this order") {
    World world;
    Witness& a = MakeWitness("a");
    CHECK(TakeRecorded() == "created a, enabled a");
    world.Update();
    world.Update();
    CHECK(TakeRecorded() == "first a, update a, update a");
    a.Host().SetActive(false);
    // Repeating the state that is already set records nothing: one "disabled a" is expected for
    // both calls.
    a.Host().SetActive(false);
    world.Update();
    CHECK(TakeRecorded() == "disabled a");
    // A component is on only if it is enabled itself and its object is active. Switched off while
    // the object is inactive, it stays silent when the object returns, until line by line both
    // conditions hold again.
    a.SetEnabled(false);
    a.Host().SetActive(true);
    CHECK(TakeRecorded().empty());
    a.SetEnabled(true);
    world.Update();
    // No second "first a": the first update happens once in a component's life, not once per
    // activation.
    CHECK(TakeRecorded() == "enabled a, update a");
    Ref<Witness> ref = &a;
    Destroy(a.Host());
    // Destroying twice must have the effect of destroying once, so the callbacks appear a single
    // time below.
    Destroy(a.Host());
    CHECK(TakeRecorded() == "disabled a, destroyed a");
    CHECK(!ref);
    CHECK(TheScenes().Active().Roots().empty());
    world.Update();
    CHECK(TakeRecorded().empty());
}

TEST_CASE("a copy is created as a whole, children first, also if it was inactive") {
    World world;
    Witness& parent = MakeWitness("parent");
    Witness& child = MakeWitness("child", &parent.Host());
    // Set after Add(), so it comes too late for this object's own creation but is in place when
    // the copy is created.
    MakeWitness("early", &parent.Host()).order = -1;
    child.Host().SetActive(false);
    recorded.clear();
    Object& copy = Object::Copy(parent.Host(), nullptr);
    // The whole copy is created before any of it is enabled. Order -1 puts "early" first, and
    // among equals the child precedes its parent. The inactive child is created as well but not
    // enabled.
    CHECK(TakeRecorded() == "created early, created child, created parent, enabled early, enabled parent");
    copy.Children()[0]->SetActive(true);
    CHECK(TakeRecorded() == "enabled child");
    Destroy(copy);
    // Teardown follows the tree and not the execution order: "child" precedes "early" although
    // that has order -1. Everything is disabled before the first object is destroyed.
    CHECK(TakeRecorded() ==
          "disabled child, disabled early, disabled parent, destroyed child, destroyed early, destroyed parent");
}

TEST_CASE("references within a copied tree lead to the copy, others are unchanged") {
    World world;
    Witness& outside = MakeWitness("outside");
    Witness& root = MakeWitness("root");
    Witness& inner = MakeWitness("inner", &root.Host());
    root.note = "hello";
    root.friendly = &inner;
    inner.friendly = &outside;
    inner.target = &root.Host();
    // Covers the three cases in one list: a reference into the tree, which must be redirected, one
    // to the outside, which must stay, and a null, which must keep its place.
    inner.targets = {&inner.Host(), &outside.Host(), nullptr};
    root.Host().SetAnchoredPosition({5, 6});
    // Copies the component's whole object with its children, and returns the counterpart of the
    // component that was passed.
    Witness& copy = Object::Copy(root, &outside.Host());
    REQUIRE(copy.friendly);
    Witness& innerCopy = *copy.friendly;
    CHECK(copy.note == "hello");
    CHECK(copy.Host().Name() == "root");
    CHECK(copy.Host().AnchoredPosition() == Vector2(5, 6));
    CHECK(copy.Host().Parent() == &outside.Host());
    CHECK(&innerCopy != &inner);
    CHECK(innerCopy.Host().Parent() == &copy.Host());
    CHECK(innerCopy.friendly == Ref<Witness>(&outside));
    CHECK(innerCopy.target == Ref<Object>(&copy.Host()));
    CHECK(innerCopy.targets == std::vector<Ref<Object>>{&innerCopy.Host(), &outside.Host(), nullptr});
}

TEST_CASE("handlers can activate and destroy the objects being notified") {
    World world;
    Witness& root = MakeWitness("root");
    Witness& a = MakeWitness("a", &root.Host());
    MakeWitness("b", &root.Host());
    // doctest runs the test case anew for each SUBCASE, so each starts with this inactive tree,
    // whose components have all been created already.
    root.Host().SetActive(false);
    recorded.clear();
    SUBCASE("deactivated by its own enabled handler") {
        a.at["enabled"] = [&](Witness&) { root.Host().SetActive(false); };
        root.Host().SetActive(true);
        // Enabling goes a, b, root. As the first handler switches the root off, b and root are
        // never enabled and so get no "disabled" either.
        CHECK(TakeRecorded() == "enabled a, disabled a");
        CHECK(!root.Host().IsActiveInHierarchy());
    }
    SUBCASE("destroys the tree in which it is enabled") {
        a.at["enabled"] = [&](Witness&) { Destroy(root.Host()); };
        root.Host().SetActive(true);
        // Every object gets "destroyed", but "disabled" goes to a alone, the one that had been
        // enabled.
        CHECK(TakeRecorded() == "enabled a, disabled a, destroyed a, destroyed b, destroyed root");
    }
    SUBCASE("creates a child while it is being destroyed") {
        a.at["disabled"] = [&](Witness& me) { MakeWitness("late", &me.Host()); };
        root.Host().SetActive(true);
        recorded.clear();
        Destroy(root.Host());
        // The late child joins a tree that is already being torn down. It must neither be
        // forgotten nor be destroyed twice.
        CHECK(std::ranges::count(recorded, "destroyed late") == 1);
    }
    SUBCASE("destroys the next one in an update") {
        root.Host().SetActive(true);
        world.Update();
        recorded.clear();
        // Index 1 is b, which would be updated next. It must be skipped although the round of
        // updates had begun while it was still there.
        a.at["update"] = [&](Witness& me) { Destroy(*me.Host().Parent()->Children()[1]); };
        world.Update();
        // The root is updated before a, although a was enabled before it: updates don't follow the
        // order of enabling.
        CHECK(TakeRecorded() == "update root, update a, disabled b, destroyed b");
    }
    SUBCASE("a failing handler doesn't affect the others") {
        a.at["enabled"] = [&](Witness&) { throw std::runtime_error("expected in this test"); };
        root.Host().SetActive(true);
        // The exception ends the handler of a, not the activation: b and root are still enabled.
        CHECK(TakeRecorded() == "enabled a, enabled b, enabled root");
    }
}

TEST_CASE("an override can call the base class's update") {
    World world;
    struct Louder : Witness {
        void OnUpdate() override {
            UpdateHandler::OnUpdate();
            Witness::OnUpdate();
        }
        static void Describe() { Class<Louder>("Test.Louder").bases<Witness>(); }
    };
    DescribeTypes({DescribeBase, DescribeObjects, Witness::Describe, Louder::Describe});
    Object::Make("a").Add<Louder>();
    // Several frames are needed to see that calling the base version neither ends the later
    // updates nor doubles them.
    for (int i = 0; i < 3; ++i) world.Update();
    CHECK(TakeRecorded() == "created a, enabled a, first a, update a, update a, update a");
}

TEST_CASE("an object activated during the updates has its first update in the next frame") {
    World world;
    Witness& a = MakeWitness("a");
    a.at["update"] = [](Witness& me) {
        me.at.clear();
        MakeWitness("b");
    };
    a.at["first"] = [](Witness&) { MakeWitness("c"); };
    recorded.clear();
    world.Update();
    // Object c appears during the first updates and is still included in them, so it is updated in
    // this frame too. Object b appears during the updates, when the first updates are over, and
    // has to wait.
    CHECK(TakeRecorded() == "first a, created c, enabled c, first c, update a, created b, enabled b, update c");
    world.Update();
    CHECK(TakeRecorded() == "first b, update a, update c, update b");
}

TEST_CASE("a scene whose root deactivates itself is created when the root is active again") {
    World world;
    Template::SetReader([](const std::string& path) -> std::optional<std::string> {
        if (path != "scenes/garden") return {};
        // One JSON object per line, each with its full path. References are relative to the
        // scene's root: "hidden" is a child of it and "." is the root itself.
        return R"({"path":"garden","has":[{"is":"Test.HoldsUp"},{"is":"Test.Witness"}]}
{"path":"garden/hidden","off":true,"has":[{"is":"Test.Witness","note":"n"}]}
{"path":"garden/child","has":[{"is":"Test.Witness","friendly":"hidden","target":"."}]}
)";
    });
    Task<Ref<Scene>> loading = TheScenes().Load("scenes/garden");
    CHECK(!loading.IsDone());
    RunFrame();
    REQUIRE(loading.IsDone());
    Ref<Scene> scene = loading.Result();
    REQUIRE(scene);
    // The root's HoldsUp ran first and deactivated the tree, so none of the Witness components was
    // created, not even those of the children.
    CHECK(TakeRecorded().empty());
    CHECK(scene->Name() == "garden");
    Object& root = *scene->Roots().front();
    CHECK(!root.IsActive());
    Witness& child = *root.Find("child")->Get<Witness>();
    CHECK(child.friendly->note == "n");  // accessible before it is created
    CHECK(child.target == Ref<Object>(&root));
    root.SetActive(true);
    // Creation now catches up for the whole tree, including "hidden", which is off itself and
    // therefore isn't enabled.
    CHECK(TakeRecorded() == "created hidden, created child, created garden, enabled child, enabled garden");
    root.SetActive(false);
    root.SetActive(true);
    // Creation isn't repeated on later activations.
    CHECK(TakeRecorded() == "disabled child, disabled garden, enabled child, enabled garden");
    TheScenes().Unload(scene).RunDetached();
    // Unloading takes effect in the next frame, so the scene can still be used for the rest of
    // this one.
    CHECK(scene);
    RunFrame();
    CHECK(!scene);
    CHECK(TakeRecorded().ends_with("destroyed garden"));
}

TEST_CASE("two templates can refer to each other") {
    World world;
    // Answers for any path, with a target that names the other template. Loading one thus asks for
    // the other, which refers back to the first while that is still being loaded. This must end
    // instead of going on forever.
    Template::SetReader([](const std::string& path) {
        return fmt::format(R"({{"path":"{}","has":[{{"is":"Test.Witness","target":"{}"}}]}})", path,
                           path == "shop" ? "bag" : "shop");
    });
    const auto shop = Template::Load("shop");
    const Ref<Object> bag = shop->Root().Get<Witness>()->target;
    REQUIRE(bag);
    CHECK(bag->Name() == "bag");
    CHECK(bag->Get<Witness>()->target == Ref<Object>(&shop->Root()));
    // Replacing the reader also drops the references between templates, so "bag" goes away
    // although "shop" is still held here.
    Template::SetReader(nullptr);
    CHECK_FALSE(bag);  // only the circular reference kept it alive
}

TEST_CASE("a template whose objects were destroyed is loaded again") {
    World world;
    Template::SetReader([](const std::string&) {
        return R"({"path":"shop"}
{"path":"@row"}
)";
    });
    auto shop = Template::Load("shop");
    Destroy(shop->Root());
    // Frees the root for good while the variable still holds the template. The next Load() must
    // notice that this template has lost its objects and read the file again.
    FreeDestroyed();
    shop = Template::Load("shop");
    REQUIRE(shop);
    CHECK(shop->Root().Name() == "shop");
    // With its objects intact, a loaded template is shared: the same pointer comes back.
    CHECK(Template::Load("shop") == shop);
}

TEST_CASE("focus, pause and quit reach active objects, by order of execution") {
    struct Listener : Component {
        int order = 0;
        int ExecutionOrder() const override { return order; }
        void Record(std::string_view what) { recorded.push_back(fmt::format("{} {}", what, Host().Name())); }
        void OnFirstUpdate() override { Record("first"); }
        void OnFocus(bool focus) override { Record(focus ? "focus" : "no focus"); }
        void OnPause(bool pause) override { Record(pause ? "pause" : "resume"); }
        void OnQuit() override { Record("quit"); }
    };
    World world;
    // The plus sign turns the lambda into a plain function pointer, the same kind of value as the
    // Describe functions passed elsewhere.
    DescribeTypes({+[] { Class<Listener>("Test.Listener").bases<Component>(); }});
    // Set before there are any listeners, so they can learn of it only when they join.
    TheFrameHandlers().SetFocus(true);
    // Created before "a" but with a higher order, so the expected texts show that the order
    // decides and not the time of creation.
    Object::Make("b").Add<Listener>().order = 1;
    Object& hidden = Object::Make("hidden");
    hidden.Add<Listener>();
    Object::Make("a").Add<Listener>();
    hidden.SetActive(false);
    world.Update();
    // A newcomer is told of the focus just before its own first update. The inactive object hears
    // nothing.
    CHECK(TakeRecorded() == "focus a, first a, focus b, first b");  // late components are notified too
    TheFrameHandlers().SetFocus(false);
    TheFrameHandlers().NotifyPause(true);
    TheFrameHandlers().NotifyQuit();
    CHECK(TakeRecorded() == "no focus a, no focus b, pause a, pause b, quit a, quit b");
}

TEST_CASE("loading a single scene replaces all others") {
    World world;
    Template::SetReader([](const std::string& path) {
        return fmt::format(R"({{"path":"{}","has":[{{"is":"Test.Witness"}}]}})", path);
    });
    MakeWitness("old");
    recorded.clear();
    Ref<Scene> old = &TheScenes().Active();
    Task<Ref<Scene>> loading = TheScenes().LoadAlone("new");
    // The old scene stays until the next frame, when the new one is ready to take its place.
    CHECK(old);
    RunFrame();
    CHECK(!old);
    // The old objects are gone before the new ones are created, so the two scenes' components
    // never run side by side here.
    CHECK(TakeRecorded() == "disabled old, destroyed old, created new, enabled new");
    CHECK(&TheScenes().Active() == loading.Result().Get());
    CHECK(TheScenes().FindObject("new"));
}

TEST_CASE("a scene that is requested while the run ends never appears") {
    World world;
    Template::SetReader([](const std::string&) { return R"({"path":"s","has":[{"is":"Test.Witness"}]})"; });
    Task<Ref<Scene>> loading;
    // Requests a scene from within the teardown that EndRun() causes, the last moment at which
    // game code can still do so.
    MakeWitness("window").at["destroyed"] = [&](Witness&) { loading = TheScenes().Load("s"); };
    TheScenes().EndRun();
    RunFrame();
    // Nothing may follow the window's end, above all no "created s".
    CHECK(TakeRecorded().ends_with("destroyed window"));
}

TEST_CASE("objects that were never created are destroyed too") {
    World world;
    Template::SetReader([](const std::string&) { return R"({"path":"s","off":true,"has":[{"is":"Test.Witness"}]})"; });
    Task<Ref<Scene>> loading = TheScenes().Load("s");
    RunFrame();
    CHECK(TakeRecorded().empty());
    Destroy(*loading.Result());
    // A component can be destroyed without ever having been created or enabled, so its
    // OnDestroyed() can't rely on anything that OnCreated() sets up.
    CHECK(TakeRecorded() == "destroyed s");
}

TEST_CASE("a template is never active but accessible, and its copies keep it loaded") {
    World world;
    // The lines with "@part" form a second tree beside the root. The root refers to it by
    // "target", and paths in it are relative to the part: "deep/er" leads to "@part/deep/er".
    auto file = Template::Parse(
        "row",
        R"({"path":"row","anchors":[0,1,1,1],"pivot":[0.5,1],"pos":[0,-20],"size":[0,72],"has":[{"is":"Witness","target":"@part","note":"row"}]}
{"path":"row/icon","size":[40,30],"turn":90,"scale":2,"has":[{"is":"Witness","friendly":"."}]}
{"path":"@part","has":[{"is":"Witness","note":"part","friendly":"deep/er"}]}
{"path":"@part/deep"}
{"path":"@part/deep/er","has":[{"is":"Witness"}]}
)");
    REQUIRE(file);
    Object& root = file->Root();
    world.Update();
    root.SetActive(false);
    root.SetActive(true);
    // Neither an update nor switching the root off and on wakes a template: its components get no
    // callbacks.
    CHECK(TakeRecorded().empty());
    CHECK(root.Get<Witness>()->note == "row");
    CHECK(root.GetScene() == nullptr);
    // Without a parent the anchors span nothing, so the size is just the "size" from the file.
    CHECK(root.Size() == Vector2(0, 72));

    Object& list = Object::Make("list");
    list.SetSize({300, 500});
    Object& copy = Object::Copy(root, &list);
    CHECK(TakeRecorded() == "created icon, created row, enabled icon, enabled row");
    // The anchors span the list's full width and none of its height: 300 * 1 + 0 = 300 and 500 * 0
    // + 72 = 72.
    CHECK(copy.Size() == Vector2(300, 72));
    CHECK(copy.Children()[0]->Size() == Vector2(40, 30));
    CHECK(copy.Children()[0]->Rotation() == 90);
    CHECK(copy.Children()[0]->Scale() == Vector2(2, 2));
    // Gives up the test's own hold on the template. The copy still refers to "@part", which has to
    // stay usable.
    file.reset();
    Ref<Object> part = copy.Get<Witness>()->target;
    REQUIRE(part);
    CHECK(part->Get<Witness>()->friendly->Host().Name() == "er");
    Object& partCopy = Object::Copy(*part, &list);
    CHECK(partCopy.Name() == "part");
    recorded.clear();
    Destroy(copy);
    RunFrame();
    // The first copy is gone, but the copy of the part still lives and keeps the template loaded.
    CHECK(part);
    Destroy(partCopy);
}

TEST_CASE("a template with errors is used as far as possible") {
    World world;
    // Has to exist before Parse() runs, as it collects the lines that are logged in the meantime.
    const Errors errors;
    auto file = Template::Parse(
        "bad",
        R"({"path":"bad","has":[{"is":"NoSuchThing"},{"is":"Witness","nope":1,"note":[5],"order":7,"target":"nowhere","friendly":"a"}]}
{"path":"bad/a"}
{"path":"missing/b"}
not json
{"path":"bad/c"}
)");
    REQUIRE(file);
    // The seven causes are the unknown class, the unknown field, the list given as a note, the
    // missing target, "a" having no Witness, the missing parent of "b", and the line that isn't
    // JSON.
    CHECK(errors.lines.size() == 8);  // one for each, and "there is no template 'nowhere'"
    // "a" and "c" are there: a bad line is skipped and reading goes on behind it.
    CHECK(file->Root().Children().size() == 2);
    CHECK(file->Root().Get<Witness>()->order == 7);
}

TEST_CASE("positions and sizes follow anchors, pivot and parents") {
    World world;
    Object& root = Object::Make("root");
    root.SetSize({200, 100});
    Object& child = Object::Make("child", &root);
    child.SetAnchors({0, 0}, {1, 0.5f});
    // Offsets are measured from the anchors. The root spans -100 to 100 and -50 to 50, so the
    // anchors enclose x -100 to 100 and y -50 to 0. Adding the offsets gives x -90 to 70 and y -30
    // to -5, hence a size of 160 by 25.
    child.SetOffsets({10, 20}, {-30, -5});
    CHECK(child.Size() == Vector2(160, 25));
    auto corners = child.WorldCorners();
    // The corners run clockwise from the lower left.
    CHECK(corners[0] == Vector2(-90, -30));
    CHECK(corners[1] == Vector2(-90, -5));
    CHECK(corners[2] == Vector2(70, -5));
    CHECK(corners[3] == Vector2(70, -30));
    root.SetSize({400, 100});
    // The width follows the parent, less the fixed margins: 400 - 10 - 30 = 360. The height is
    // unchanged because the parent's is.
    CHECK(child.Size() == Vector2(360, 25));
    child.SetPivot({0, 0});
    // Sets the resulting size, whatever the anchors span, so 50 by 50 is what Size() returns.
    child.SetSize({50, 50});
    child.SetSize({std::numeric_limits<float>::infinity(), 50});  // ignored
    CHECK(child.Size() == Vector2(50, 50));
    child.SetWorldPosition({7, 8});
    CHECK(child.WorldPosition() == Vector2(7, 8));

    root.SetScale(2);
    root.SetRotation(90);
    const Vector2 point = child.ToWorld({10, 0});
    CHECK((child.ToLocal(point) - Vector2(10, 0)).Length() < 0.001f);
    CHECK(child.WorldScale() == Vector2(2, 2));
    const Vector2 before = child.ToWorld({50, 50});
    // The parent's scale and rotation have to move into the child's own placement. The far corner
    // is compared because it would shift if either were lost, while the pivot alone wouldn't show
    // it.
    child.SetParent(nullptr, Object::Keep::WorldPlacement);
    CHECK((child.ToWorld({50, 50}) - before).Length() < 0.01f);
    CHECK(child.Size() == Vector2(50, 50));
    root.SetScale(0);
    CHECK(root.ToLocal({5, 5}) == Vector2(0, 0));  // scale 0: no point can be inside, and nothing divides by 0
}

TEST_CASE("a rectangle stays in place when its pivot changes, and converts to other objects' coordinates") {
    World world;
    Object& root = Object::Make("root");
    root.SetSize({200, 200});
    Object& child = Object::Make("child", &root);
    child.SetSize({100, 50});
    child.SetLocalPosition({10, 20});
    // With the pivot in the middle, at (10, 20), the lower left corner is at (10 - 50, 20 - 25).
    // That becomes the new position, and the rectangle doesn't move.
    child.MovePivot({0, 0});
    CHECK(child.LocalPosition() == Vector2(-40, -5));
    CHECK(child.RectangleIn(root) == Rect{-40, -5, 100, 50});

    // Mirrored and rotated, so that moving the pivot has to take both into account. Rounding makes
    // an exact comparison impossible.
    child.SetScale({2, -1});
    child.SetRotation(30);
    const auto corners = child.WorldCorners();
    child.MovePivot({1, 0.5f});
    for (int i = 0; i < 4; ++i) CHECK((child.WorldCorners()[i] - corners[i]).Length() < 0.01f);
    child.SetRotation(0);
    // The size keeps the sign of the scale: 100 * 2 and 50 * -1. Callers can't assume that a
    // rectangle's height is positive.
    CHECK(child.RectangleIn(root).Size() == Vector2(200, -50));

    Object& other = Object::Make("other", &root);
    other.SetLocalPosition({100, 0});
    // The root's corner is at (-100, -100), seen from 100 further right: -200.
    CHECK(root.RectangleIn(other) == Rect{-200, -100, 200, 200});
}

TEST_CASE("children are found by name, path and class, and keep their order") {
    World world;
    Object& root = Object::Make("root");
    Object& column = Object::Make("column", &root);
    Object& first = Object::Make("btn", &column);
    Object& second = Object::Make("btn", &root);
    Witness& witness = second.Add<Witness>();
    // The search goes down into "column" before it reaches the root's second child, so the nested
    // button wins over the direct one.
    CHECK(root.Find("btn") == &first);
    CHECK(root.Find("column/btn") == &first);
    // A path starts below the object that is searched and doesn't include its name.
    CHECK(root.Find("root/btn") == nullptr);
    CHECK(root.GetInChildren<Witness>() == &witness);
    second.SetActive(false);
    CHECK(root.GetInChildren<Witness>(Search::ActiveOnly) == nullptr);
    CHECK(first.GetInParents<Witness>() == nullptr);
    second.SetIndex(0);
    CHECK(root.Children() == std::vector{&second, &column});
    second.MoveToEnd();
    CHECK(second.Index() == 1);
    column.SetParent(&first);
    CHECK(column.Parent() == &root);  // would be its own ancestor: refused
}

namespace {

// Objects that do random things to each other at any time. Each checks the order of its own callbacks.
struct Wild : Component, UpdateHandler {
    static inline Random chance;
    static inline std::vector<Ref<Object>> all;
    // "alive" counts component instances until their destructors run, so destroyed but unfreed
    // ones are included. "depth" counts nested calls of Act().
    static inline int alive = 0, depth = 0;
    // What the callbacks have reported so far. A copy has to begin with all three false, or its
    // first OnCreated() would count as a repetition.
    bool isCreated = false, isOn = false, isStarted = false;

    Wild() { ++alive; }
    ~Wild() override { --alive; }

    // Removes references to destroyed objects before choosing. The upper bound of Range() is
    // exclusive, or the index could be one too far.
    static Object* Any() {
        std::erase(all, nullptr);
        return all.empty() ? nullptr : all[chance.Range(0, static_cast<int>(all.size()))].Get();
    }
    static void Act() {
        // Actions run callbacks, which may act again. At most four calls are nested, which keeps
        // the recursion finite.
        if (depth > 3) return;
        ++depth;
        Object* object = Any();
        Object* other = Any();
        switch (chance.Range(0, 12)) {
            case 0:
                // Limits growth. A copy may still exceed 60, since the check comes before a whole
                // tree is added.
                if (all.size() < 60) Grow(object);
                break;
            case 1:
                if (object && all.size() < 60) Remember(Object::Copy(*object, other));
                break;
            case 2:
                if (object) Destroy(*object);
                break;
            case 3:
                if (object && !object->Components().empty()) Destroy(*object->Components().front());
                break;
            case 4:
                // Leaves out moves that would make an object its own ancestor.
                if (object && other && !other->IsWithin(*object)) object->SetParent(other);
                break;
            case 5:
                if (object) object->SetIndex(chance.Range(0, 5));
                break;
            case 6:
                if (object && !object->Components().empty())
                    object->Components().front()->SetEnabled(chance.Range(0, 2));
                break;
            // Covers 7 to 11, so switching objects on and off is the most frequent action, at 5 in
            // 12.
            default:
                if (object) object->SetActive(chance.Range(0, 2));
        }
        --depth;
    }
    // A copied tree doesn't pass through Grow(), so its objects are listed here, with all their
    // descendants.
    static void Remember(Object& object) {
        all.push_back(&object);
        for (Object* child : object.Children()) Remember(*child);
    }
    static void Grow(Object* parent) {
        Object& object = Object::Make("wild", parent);
        // Listed before Add(), whose callbacks may already act on this object or destroy it.
        all.push_back(&object);
        object.Add<Wild>();
    }
    // The argument, with its change of the flags, is evaluated before the call. Callbacks nested
    // in Act() therefore see the new state.
    void Live(bool isInOrder) {
        CHECK(isInOrder);
        if (chance.Range(0, 3) == 0) Act();
    }

    void OnCreated() override { Live(!std::exchange(isCreated, true)); }
    // Fails if the component wasn't created or is on already; the exchange returns the former
    // value.
    void OnEnabled() override { Live(isCreated && !std::exchange(isOn, true)); }
    void OnDisabled() override { Live(std::exchange(isOn, false)); }
    void OnFirstUpdate() override { Live(isOn && !std::exchange(isStarted, true)); }
    void OnUpdate() override { Live(isOn && isStarted); }
    void OnLateUpdate() override { Live(isOn && isStarted); }
    void OnDestroyed() override {
        // Doesn't ask for isCreated, as objects that were never created are destroyed too. It must
        // be disabled by now and no longer count as existing.
        Live(!isOn && !StillExists());
        if (all.size() < 60 && chance.Range(0, 10) == 0) Grow(&Host());  // below a destroyed object
    }
    static void Describe() { Class<Wild>("Test.Wild").bases<Component>(); }
};

}  // namespace

TEST_CASE("whatever objects do to each other, their callbacks stay in order and nothing leaks") {
    DescribeTypes({DescribeBase, DescribeObjects, Wild::Describe});
    for (int seed = 0; seed < 300; ++seed) {
        // Seeding each round makes a failing one repeatable from its number.
        Wild::chance = Random(seed);
        {
            // The inner block ends the world first. Its destructor runs callbacks that can still
            // act and add objects, and these must be cleaned up as well.
            World world;
            for (int i = 0; i < 5; ++i) Wild::Grow(nullptr);
            for (int i = 0; i < 10; ++i) {
                Frame frame(0.02, 0.02);
                world.Update();
                Wild::Act();
            }
        }
        Wild::all.clear();
        // Destroyed objects are freed in the course of a frame, so the count is checked after it.
        RunFrame();
        CHECK(Wild::alive == 0);
    }
}
