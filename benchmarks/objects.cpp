// What a page costs the main thread before anything is drawn: at rest, with a board's items moving, with 10,000 pictures.
#include <benchmark/benchmark.h>

#include "platform/base/frame.h"
#include "platform/base/types.h"
#include "platform/input/pointers.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/redraw.h"
#include "platform/objects/scenes.h"
#include "platform/render/sprites.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "platform/ui/painter.h"

namespace {

struct Page {
    std::vector<Object*> items;
    gfx::DrawList list;
    gfx::Recorder device;

    explicit Page(int count) {
        DescribeTypes({DescribeBase, DescribeObjects, DescribeUi});
        auto sprite = std::make_shared<gfx::Sprite>();
        sprite->texture = device.MakeTexture(64, 64, gfx::TextureUse::Plain);
        sprite->area = {0, 0, 0.1f, 0.1f};
        sprite->size = {96, 96};
        gfx::SetSprites([sprite](std::string_view) { return sprite; });
        Object& root = Object::Make("page");
        root.Add<Canvas>();
        for (int i = 0; i < count; ++i) {
            Object& item = Object::Make("item", &root);
            item.SetSize({96, 96});
            item.Add<Image>().SetSprite("any");
            items.push_back(&item);
        }
        Frame();
    }
    ~Page() { Destroy(TheScenes().Active()); }

    void Frame() {
        ::Frame frame(0.016, 0.016);
        TheInput().BeginFrame();
        TheFrameHandlers().RunFirstUpdates();
        TheFrameHandlers().RunEarlyUpdates();
        ThePointers().Update();
        TheFrameHandlers().RunUpdates();
        frame.Animate();
        TheFrameHandlers().RunLateUpdates();
        UpdateLayouts();
        if (!std::exchange(redrawWanted, false)) return;
        list.Clear();
        PaintCanvases(list);
    }
};

void Resting(benchmark::State& state) {
    Page page(300);
    for (auto _ : state) page.Frame();
}
BENCHMARK(Resting);

void Moving(benchmark::State& state) {
    Page page(static_cast<int>(state.range(0)));
    float time = 0;
    for (auto _ : state) {
        time += 0.016f;
        for (size_t i = 0; i < page.items.size(); ++i) {
            page.items[i]->SetAnchoredPosition({static_cast<float>(i % 700) - 350, 100 * std::sin(time)});
            page.items[i]->SetScale(1 + 0.1f * std::sin(time));
        }
        page.Frame();
    }
    state.counters["batches"] = static_cast<double>(page.list.batches.size());
}
BENCHMARK(Moving)->Arg(50)->Arg(300)->Arg(10'000)->Unit(benchmark::kMicrosecond);

}  // namespace
