// A whole game, which counts the player's taps: the beginning of another one with this framework.
#include "engine/application/descriptions.h"
#include "engine/core/run_end.h"
#include "platform/app/app.h"
#include "platform/base/frame.h"
#include "platform/lua/state.h"
#include "platform/objects/object.h"
#include "platform/types/types.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"
#include "platform/ui/text.h"

using namespace pond;

// Builds a page with one counter, whose text each click replaces by the number of clicks so far.
// main describes the types before it hands the game to app::Run, while Begin makes the objects.
class Hello final : public app::Game {
    void Begin() override {
        Object& page = Object::Make("page");
        page.Add<Canvas>();
        Object& counter = Object::Make("counter", &page);
        counter.SetSize({400, 200});
        Ref<Text> text = &counter.Add<Text>();
        text->SetText("Tap me");
        text->SetTakesPointer(true);
        // The count lives in the handler itself, so the lambda must be mutable. It is raised
        // before it is shown, so the first click gives 1.
        counter.Add<Button>().OnClick.Add([text, taps = 0]() mutable { text->SetText(fmt::to_string(++taps)); });
    }
    void End() override { DeduzUrazod::EndRun(); }
    bool RunScript(const std::string& code) override { return LuaState("step").Run(code, "step").empty(); }
};

int main(int argc, char** argv) {
    SetMainThread();
    DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeEffects, DescribeSystemUi, DescribeLua});
    Hello game;
    // argv[0] is the program's name, so the options start one later and are one fewer.
    return app::Run("Hello", {argv + 1, static_cast<size_t>(argc - 1)}, game);
}
