// The cost of a page for the main thread before anything is drawn: idle, with all items of a board moving, and with
// 10,000 pictures. Also the creation of objects.
#include "benchmarks/goals.h"
#include "platform/base/frame.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/redraw.h"
#include "platform/objects/scenes.h"
#include "platform/objects/template.h"
#include "platform/render/sprites.h"
#include "platform/types/types.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "platform/ui/painter.h"
#include "platform/ui/pointers.h"

using namespace pond;

namespace {

// A canvas with `count` pictures, and a recorder in place of a real graphics device. Frame() runs
// one frame up to the finished draw list.
struct Page {
    Object* root;
    std::vector<Object*> items;
    gfx::DrawList list;
    gfx::Recorder device;

    explicit Page(int count) {
        DescribeTypes({DescribeBase, DescribeObjects, DescribeUi});
        auto sprite = std::make_shared<gfx::Sprite>();
        sprite->texture = device.MakeTexture(64, 64, gfx::TextureUse::Plain);
        sprite->area = {0, 0, 0.1f, 0.1f};
        sprite->size = {96, 96};
        // Any name gives this one sprite. The lambda holds a shared pointer, so the sprite
        // outlives the constructor.
        gfx::SetSprites([sprite](std::string_view) { return sprite; });
        root = &Object::Make("page");
        root->Add<Canvas>();
        for (int i = 0; i < count; ++i) {
            Object& item = Object::Make("item", root);
            item.SetSize({96, 96});
            item.Add<Image>().SetSprite("any");
            items.push_back(&item);
        }
        // The first frame does the one-time work, such as first updates and the first painting, so
        // that it isn't measured.
        Frame();
    }
    ~Page() { Destroy(TheScenes().Active()); }

    // The order matters: input comes before the handlers that react to it, and layouts are updated
    // after everything that can move objects, just before painting. Inside this struct the method
    // hides the type of the same name, hence pond::Frame.
    void Frame() {
        pond::Frame frame(0.016, 0.016);
        TheInput().BeginFrame();
        TheFrameHandlers().RunFirstUpdates();
        TheFrameHandlers().RunEarlyUpdates();
        ThePointers().Update();
        TheFrameHandlers().RunUpdates();
        frame.Animate();
        TheFrameHandlers().RunLateUpdates();
        UpdateLayouts();
        // Takes the request and resets it in one step. Without a request the frame ends here and
        // the list keeps what was painted last.
        if (!std::exchange(redrawWanted, false)) return;
        list.Clear();
        PaintCanvases(list);
    }
};

void Idle(benchmark::State& state) {
    Page page(300);
    for (auto _ : state) page.Frame();
}
BENCHMARK(Idle);

void Moving(benchmark::State& state, int count) {
    Page page(count);
    float time = 0;
    // In seconds. Both only go down from 1, so a frame that takes longer than a second wouldn't
    // show in the ratio.
    double fastest = 1, reference = 1;  // of all frames, since other programs slow some down
    for (auto _ : state) {
        const double began = UsedByThisThread();
        time += 0.016f;
        for (size_t i = 0; i < page.items.size(); ++i) {
            // The x positions go from -350 to 349 and repeat after 700 items, so in the largest
            // case many pictures overlap. The sine gives new values each frame, so no frame can
            // skip the work as unchanged.
            page.items[i]->SetAnchoredPosition({static_cast<float>(i % 700) - 350, 100 * std::sin(time)});
            page.items[i]->SetScale(1 + 0.1f * std::sin(time));
        }
        page.Frame();
        const double used = UsedByThisThread() - began;
        // Only the frame counts. ReferenceWork() runs after the time was taken.
        state.SetIterationTime(used);
        fastest = std::min(fastest, used);
        reference = std::min(reference, ReferenceWork());
    }
    // Compares the best frame with the best reference. If they take 4 ms and 1 ms, the ratio is 4.
    state.counters["ratio"] = fastest / reference;
    state.counters["batches"] = static_cast<double>(page.list.batches.size());
}
BENCHMARK_CAPTURE(Moving, board, 50)->Unit(benchmark::kMicrosecond)->Iterations(2000)->UseManualTime();
BENCHMARK_CAPTURE(Moving, page, 300)->Unit(benchmark::kMicrosecond)->Iterations(2000)->UseManualTime();
// The goal below finds this case by its name, "Moving/storm".
BENCHMARK_CAPTURE(Moving, storm, 10'000)->Unit(benchmark::kMicrosecond)->Iterations(2000)->UseManualTime();

// A cell of the board: a dozen objects with one or two components each, some of which refer to each other.
std::string CellText() {
    // Each line is the JSON of one object. The button's label refers to part3, the only part with
    // a Text.
    std::string text = R"({"path":"cell","size":[96,96],"has":[{"is":"Pointer"},{"is":"Button","label":"part3"}]})"
                       "\n";
    for (int i = 0; i < 11; ++i) {
        // Doubled braces are fmt's escape for single ones. The root and these 11 parts make the
        // dozen.
        text +=
            fmt::format(
                R"({{"path":"cell/part{}","size":[90,90],"has":[{{"is":"{}","color":{{"r":1,"g":0.5,"b":0,"a":1}}}}]}})",
                i, i == 3 ? "Text" : "Image") +
            "\n";
    }
    return text;
}

void ReadingTemplate(benchmark::State& state) {
    Page page(0);
    const std::string text = CellText();
    for (auto _ : state) {
        Frame frame(0, 0);
        Template::Parse("cell", text);
    }
}
BENCHMARK(ReadingTemplate)->Unit(benchmark::kMicrosecond);

// The text is parsed once, before the loop. Each copy lives for one frame, so its first updates,
// layout and painting are part of the result.
void CopyingTemplate(benchmark::State& state) {
    Page page(0);
    const auto file = Template::Parse("cell", CellText());
    for (auto _ : state) {
        Object& copy = Object::Copy(file->Root(), page.root);
        page.Frame();
        Destroy(copy);
    }
}
BENCHMARK(CopyingTemplate)->Unit(benchmark::kMicrosecond);

const bool goals = AddGoals({
    {"10,000 moving pictures, compared with reference work", "Moving/storm", "ratio", 5.2, "times"},
});

}  // namespace
