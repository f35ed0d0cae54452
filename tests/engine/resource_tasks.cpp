/*
 * Checks how pictures of a list are loaded and unloaded over several frames. The Flowers fixture
 * receives the events of the tasks and writes "+name" when loading is done and "-name" before
 * unloading, and Step runs a frame and returns that text. Setting `onThreads` to a picture's name
 * keeps it in decoding, so a test can stop in the middle of a load and then let it go on. The last
 * test puts a layout on top, which requests and releases pictures by their distance from the view.
 */
#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/core/coroutine_starter.h"
#include "engine/ui/components/resource_task_rect_layout.h"
#include "platform/base/frame.h"
#include "platform/objects/frame_handlers.h"
#include "platform/render/sprites.h"
#include "platform/types/describe.h"
#include "tests/logged.h"
#include "tests/platform/empty_page.h"

using namespace DeduzUrazod;
using namespace DeduzUrazod::UI;

namespace {

// The window of a list, which records what happens to its pictures.
struct Flowers : EmptyPage, Owner, IResourceTaskEventsHandler<std::string> {
    std::string onThreads;  // a picture that isn't decoded yet
    std::string events;
    IResManager& sprites = *ResManagerProvider::Get(ResourceType::Sprite);
    std::shared_ptr<ResourceTaskProcessor> processor = Make<ResourceTaskProcessor>();

    Flowers() {
        DescribeTypes({DescribeCore, DescribeEngineEffects, DescribeComponents});
        Object::Make("starter", root).Add<CoroutineStarter>();
        // Names with "none" have no picture. The last function reads `onThreads` on each call, so
        // changing the member takes effect without setting the sprites again.
        gfx::SetSprites([](std::string_view name) {
            return name.contains("none") ? nullptr : std::make_shared<const gfx::Sprite>();
        }, {}, [this](std::string_view name) {
            return name == onThreads ? gfx::SpriteState::Decoding : gfx::SpriteState::Ready;
        });
        processor->StartProcess();
    }
    ~Flowers() override {
        // The manager is shared between tests. Its pictures are released before the functions that
        // supplied them are removed.
        sprites.UnLoadAllResources({}, true);
        gfx::SetSprites({});
    }
    void OnLoadingDone(IResourceTask&, const std::string& flower) override { events += "+" + flower + " "; }
    void OnBeforeUnLoading(IResourceTask&, const std::string& flower) override { events += "-" + flower + " "; }

    std::shared_ptr<IResourceTask> Task(const std::string& name, const std::string& group = "garden") {
        // The task gets the fixture as its handler and the name as the value that comes back in
        // the events.
        return Make<ResourceTask<std::string>>(group, ResourceType::Sprite, "flowers:" + name, this, name);
    }
    // Returns what has happened in the frame.
    std::string Step() {
        Frame frame(0.02, 0.02);
        TheFrameHandlers().RunFirstUpdates();
        TheFrameHandlers().RunUpdates();
        frame.Animate();
        TheFrameHandlers().RunLateUpdates();
        frame.Finish();
        // Empties the text as well. Events that came before the frame are included if nobody has
        // taken them yet.
        return std::exchange(events, {});
    }
};

}  // namespace

TEST_CASE_FIXTURE(Flowers, "the pictures of a list are loaded and unloaded in the order of the requests") {
    const ResourceTaskList all = {Task("rose"), Task("lily"), Task("iris", "lake")};
    onThreads = "flowers:rose";
    CHECK(processor->Load(all));
    // Lily and iris are ready but have to wait for rose, which was requested first.
    CHECK(Step().empty());
    // Already requested, so the second request is refused.
    CHECK_FALSE(processor->Load(all[0]));
    onThreads.clear();
    CHECK(Step() == "+rose +lily +iris ");
    // Group names ignore case, and iris belongs to another group.
    CHECK(processor->GetLoadedGroupItemsCount("Garden") == 2);

    all[1]->AddReference(this);  // a view still shows it
    CHECK(processor->UnLoad(all));
    CHECK(Step() == "-rose -iris ");
    // Lily keeps its picture because of the reference, and gets no unloading event.
    CHECK(sprites.GetLoadedKeys() == std::vector<std::string>{"flowers:lily"});
    CHECK(processor->GetLoadedGroupItemsCount("lake") == 0);
}

TEST_CASE_FIXTURE(Flowers, "a request can be withdrawn at any time") {
    const auto rose = Task("rose");
    processor->Load(rose);
    processor->UnLoad(rose);
    // Both requests came before the frame, so they cancel out and nothing is loaded.
    CHECK(Step().empty());
    CHECK(rose->State() == ResourceTaskState::Idle);

    onThreads = "flowers:rose";
    processor->Load(rose);
    Step();
    CHECK(processor->UnLoad(rose));  // while it is being loaded
    onThreads.clear();
    // A load that has begun is finished and reported first, and only then undone, so the events
    // stay in pairs.
    CHECK(Step() == "+rose -rose ");
    CHECK(sprites.GetLoadedKeys().empty());

    const Errors errors;
    onThreads = "flowers:rose";
    processor->Load(rose);
    Step();
    processor->CleanupTasks();
    rose->UnLoad(false);
    onThreads.clear();
    CHECK(Step().empty());
    CHECK(errors.lines.empty());

    processor->PreLoad(rose, true);
    CHECK(events == "+rose ");
    processor->UnLoad(rose);
    processor->Load(rose);
    // This "+rose" is the one from PreLoad, which was checked but not taken out. Unloading and
    // loading within one frame adds nothing.
    CHECK(Step() == "+rose ");
    CHECK(rose->State() == ResourceTaskState::LoadingDone);
}

TEST_CASE_FIXTURE(Flowers, "closing the list releases all pictures, even one that is being loaded") {
    const ResourceTaskList all = {Task("rose"), Task("lily")};
    onThreads = "flowers:rose";
    processor->Load(all);
    Step();
    processor->StopProcess(all, [](const ResourceTaskList& tasks) {
        for (const auto& task : tasks) task->UnLoad(true);
    });
    // The test gives up its own pointer while rose is still decoding. The processor must stay
    // alive until that picture is released, and no longer. Lily, which hadn't begun, leaves no
    // events.
    const std::weak_ptr<ResourceTaskProcessor> stopping = processor;
    processor.reset();
    CHECK_FALSE(stopping.expired());
    onThreads.clear();
    CHECK(Step() == "+rose -rose ");
    CHECK(sprites.GetLoadedKeys().empty());
    CHECK(stopping.expired());
}

TEST_CASE_FIXTURE(Flowers, "errors of resource tasks are logged, and the list goes on") {
    const Errors errors;
    const ResourceTaskList all = {Task("none"), Task("rose")};
    processor->Load(all);
    // A missing picture still reports that it is done, so that the list doesn't wait for it.
    CHECK(Step() == "+none +rose ");
    CHECK(errors.lines.back() == "ResourceTask<String>: LoadAsync. Resource flowers:none is not found");
    CHECK_FALSE(all[1]->WaitLoading());
    CHECK(errors.lines.back() ==
          "ResourceTask<String>: WaitLoading. Incorrect state [garden] - flowers:rose LoadingDone 0");
    all[1]->RevertState();
    CHECK(errors.lines.back() ==
          "ResourceTask<String>: RevertState: Can't revert state [garden] - flowers:rose LoadingDone 0");
    CHECK(all[1]->State() == ResourceTaskState::LoadingDone);
}

namespace {

struct Row final : Component, IResourceTaskRectElement {
    ResourceTaskList pictures;
    const Object& RectTransform() const override { return Host(); }
    const ResourceTaskList& ResourceTasks() const override { return pictures; }
};

}  // namespace

TEST_CASE_FIXTURE(Flowers, "a list only keeps the pictures near its visible part") {
    Class<Row>("Row").bases<Component>();
    Object& view = Object::Make("view", root);
    view.SetSize({100, 200});
    Object& content = Object::Make("content", &view);
    auto& layout = view.Add<ResourceTaskRectLayout>();
    // The two members are set by name, as a template would do, before Initialize uses the layout.
    SetMember(layout.GetType(), &layout, "container", Value(Ref<Object>(&content)));
    SetMember(layout.GetType(), &layout, "visibleRect", Value(Ref<Object>(&view)));
    layout.Initialize(RectLayoutScroll::Vertical, RectLayoutStrategy::LoadUnload, processor, 50, 100);
    for (int i = 0; i < 6; ++i) {  // a row every 100 units, from the middle of the view downwards
        Row& row = Object::Make("row", &content).Add<Row>();
        row.Host().SetSize({100, 100});
        row.Host().SetLocalPosition({0, static_cast<float>(-100 * i)});
        row.pictures = {Task(fmt::format("{}", i))};
        row.pictures[0]->PreloadFlag = i == 1;
        layout.Add(&row);
    }
    // The view reaches from -100 to 100. The results fit a margin of 50 for loading and 100 for
    // unloading: row 2 begins at -150 and just touches the first.
    layout.UpdateVisibility();
    CHECK(events == "+1 ");
    // Row 1 has the preload flag and was loaded without a frame. Its event is still in the text,
    // and rows 0 and 2 follow through the processor.
    CHECK(Step() == "+1 +0 +2 ");
    content.SetLocalPosition({0, 40});
    CHECK(Step().empty());
    content.SetLocalPosition({0, 300});
    // Row 0 now begins at 250, beyond 100 + 100, and is unloaded. Row 1 begins at 150 and stays,
    // and row 5 touches -150 and is loaded.
    CHECK(Step() == "+3 +4 +5 -0 ");
}
