// Functions of windows and widgets that scripts can call.
#include "engine/application/descriptions.h"
#include "engine/core/container.h"
#include "engine/ui/components/badges.h"
#include "engine/ui/components/res_loaders.h"
#include "engine/ui/components/tavro_button.h"
#include "engine/ui/windows/window_stack.h"
#include "platform/base/frame.h"
#include "platform/lua/state.h"
#include "platform/objects/template.h"
#include "platform/render/sprites.h"
#include "tests/database.h"
#include "tests/logged.h"
#include "tests/platform/empty_page.h"

using namespace DeduzUrazod;

namespace {

// Each object takes one line once InOneLine has joined the text, and "is" names the component type
// to create. Values such as "windows/backPanel" are paths below the root object, here ui, whose
// name they leave out.
constexpr std::string_view windowLayer = R"({"path":"ui","has":[{"is":"Game.Canvas"},
{"is":"DeduzUrazod.WindowsManagerObjHelper","backPanel":"windows/backPanel","windows":"windows"}]}
{"path":"ui/windows","anchors":[0,0,1,1]}
{"path":"ui/windows/backPanel","anchors":[0,0,1,1],"has":[{"is":"Game.Group"},{"is":"DeduzUrazod.BackPanel"}]})";
// The scripts look up these objects by the last part of their path. usedGroups spells its type
// "sprite" in lower case and customGroups "Sprite"; the test of the resource loader depends on
// that difference.
constexpr std::string_view page = R"({"path":"map","has":[{"is":"Game.Canvas"},{"is":"Game.Group"},
{"is":"DeduzUrazod.UI.UiInputEventsBlocker","rootCanvasGroup":"."},
{"is":"DeduzUrazod.UI.TavroImageResLoader","usedGroups":["sprite:shore:hills"],"customGroups":["Sprite:shore:boat"]}]}
{"path":"map/clock","size":[20,20],"has":[{"is":"DeduzUrazod.RadialFilledSprite"}]}
{"path":"map/rabbit","size":[90,90],"has":[{"is":"DeduzUrazod.UI.TavroImage"},
{"is":"DeduzUrazod.UI.SingleSpriteLoaderHelper","_groupName":"guests","_spriteName":"rabbit"}]}
{"path":"map/btnGo","size":[90,40],"has":[{"is":"Game.Image","sprite":"kit:up"},{"is":"Game.Pointer"},
{"is":"DeduzUrazod.UI.TavroTextButton","label":"btnGo/caption","pressedSprite":"kit:down","disabledSprite":"kit:off","useDifferentTextColorsForStates":true}]}
{"path":"map/btnGo/caption","size":[90,40],"has":[{"is":"Game.Text"}]}
{"path":"map/btnLit","size":[90,40],"has":[{"is":"Game.Row"},{"is":"Game.Image","sprite":"kit:up"},{"is":"Game.Pointer"},
{"is":"DeduzUrazod.UI.TavroButton","highlightedSprite":"kit:light","haButtonBehavior":true,"transitionTime":0.2,
"shiftedTransform":"btnLit/icon","shiftAmount":{"x":0,"y":-3}}]}
{"path":"map/btnLit/icon","size":[20,20]}
{"path":"map/popup","has":[{"is":"DeduzUrazod.UI.PopupInfoPrefab","imageObj":"popup/picture","textObj":"popup/text"}]}
{"path":"map/popup/picture","has":[{"is":"Game.Image"}]}
{"path":"map/popup/text","has":[{"is":"Game.Text"}]})";

constexpr std::string_view question = R"({"path":"WinInputText","has":[{"is":"Game.Group"},
{"is":"DeduzUrazod.Windows.WinInputText","msgText":"message","inputField":"line"}]}
{"path":"WinInputText/message","has":[{"is":"Game.Text"}]}
{"path":"WinInputText/line","has":[{"is":"Game.Pointer"},{"is":"Game.TextInput"}]})";

// Joins lines that were broken after a comma, so that each object takes one line; the line ends
// between objects stay, as they follow a closing brace. The character after the comma is erased
// and the search goes on from the same place.
std::string InOneLine(std::string_view text) {
    std::string line(text);
    for (size_t at = 0; (at = line.find(",\n", at)) != line.npos;) line.erase(at + 1, 1);
    return line;
}

// Gives each test a page, a window layer, a database and a Lua state in which page, windows and
// badges are globals. Templates and pictures come from the two callbacks that the constructor
// sets.
struct Scripts : EmptyPage {
    const GameDatabase database;
    LuaState state{"page"};
    std::string ready;  // pictures that were requested

    Scripts() {
        DescribeTypes({DescribeLua, DescribeLogging, DescribeResources, DescribeScripting, DescribeEngineEffects,
                       DescribeComponents, DescribeScenes, DescribeEngineWindows});
        // Any name gives a 10 by 10 picture, so the tests can use sprite names freely.
        gfx::SetSprites([this](std::string_view name) {
            ready += std::string(name) + " ";
            return std::make_shared<const gfx::Sprite>(gfx::Sprite{.size = {10, 10}});
        });
        // WinInputText is tested before the general window pattern, which its path may match too.
        // The other windows share one template, so WinHelp and WinMore have the same content,
        // including meadow. An unlisted path gives nullopt.
        Template::SetReader([](const std::string& path) -> std::optional<std::string> {
            if (path == "layer") return InOneLine(windowLayer);
            if (path == "map") return InOneLine(page);
            if (path.contains("WinInputText")) return InOneLine(question);
            if (path.contains("win_prefabs/Win"))
                return R"({"path":"WinHelp","has":[{"is":"DeduzUrazod.WindowAbstract"},{"is":"Game.Group"}]}
{"path":"WinHelp/meadow","has":[{"is":"Game.Group"}]})";
            return std::nullopt;
        });
        Container::Register<IWindowsManager>(Make<WindowsManager>());
        Container::Register<IBadgeHandler>(std::make_shared<BadgeHandler>());
        Object::Copy(Template::Load("layer")->Root(), nullptr);
        state.Set("page", &Object::Copy(Template::Load("map")->Root(), nullptr));
        state.Set("windows", Container::Get<IWindowsManager>());
        state.Set("badges", Container::Get<IBadgeHandler>());
    }
    // The run ends before the callbacks are reset, so they remain available while objects go away.
    // They must be reset here, because the sprite callback captures this and would otherwise
    // outlive the fixture.
    ~Scripts() {
        Clear();
        EndRun();
        Template::SetReader({});
        gfx::SetSprites({});
    }
};

}  // namespace

TEST_CASE_FIXTURE(Scripts, "scripts can open, sort, close and queue windows") {
    const Errors errors;
    // The windows get the ids 1 and 2, and bringing 1 to the front makes it the last one. When it
    // closes, its own onCloseWindow writes "!" before the manager's event writes "-1", hence
    // "+1+2!-1-2". Using meadow as a custom back moves it to the window's parent and hides the
    // shared back panel. In the queue part, the first show() opens WinHelp with the next id, 3.
    // WinMore is bound to the scene garden, so the second show() opens nothing and WinMore is
    // still there to be removed.
    state.Run(R"(
        recorded = ""
        windows.OnOpenWindowEvent:Add(function(window) recorded = recorded .. "+" .. window.Id end)
        windows.OnCloseWindowEvent:Add(function(window) recorded = recorded .. "-" .. window.Id end)
        local first, second = windows:OpenWindowLua("WinHelp"), windows:OpenWindow("WinMore", {})
        first.onCloseWindow = function() recorded = recorded .. "!" end
        assert(windows.LastWindowId == 2 and windows:GetWindow("WinMore") == second)
        windows:BringWindowToFront(1)
        assert(windows.LastWindowId == 1 and first.Interactive and windows:IsModalWindowOpened())
        windows:SetBackAlpha(128)
        assert(windows.Canvas and windows.BackPanel.IsAlphaLow and first.WindowsManager == windows)
        windows.BackPanel:ResetAlphaToDefault()
        assert(windows.BackPanel.Alpha == 1.0)
        local meadow = first.RectTransform:Find("meadow")
        first:SetupCustomBack(meadow:Get("Game.Group"))
        assert(meadow.Parent == first.RectTransform.Parent and windows.BackPanel.Alpha == 0.0)
        assert(first.LocalePath:match("win_prefabs$") and not first.Animator)
        assert(windows.CanvasRectTransform == first.RectTransform.Parent)
        first.CloseOnBackClick = true
        assert(first.CloseOnBackClick and first.PauseSceneAnimation and first.LocaleGroupName == "WinHelp")
        windows:CloseWindowById(1)
        second:OnClosePressed()
        assert(recorded == "+1+2!-1-2" and windows.LastWindowId == 0)

        windows:SetWindowPriority("WinMore", 3)
        windows:PushWindow("WinHelp")
        windows:PushWindowExcludeScenes("WinHelp", {"garden"})
        windows:PushWindowInScene("WinMore", "garden")
        local show = windows:GetShowDelegate()
        assert(windows:IsWindowInQueue("WinMore") and show() and not show())
        assert(windows.LastWindowId == 3 and windows:GetWindow("WinHelp").Id == 3)
        assert(windows:RemoveWindowFromQueue("WinMore") and not windows:RemoveWindowFromQueue("WinMore"))
        windows:DestroyAllWindows()
    )",
              "windows");
    CHECK(errors.lines.empty());
    // Window 2 is closed already, but its name is remembered and appears in the error; 9 was never
    // given out, so the name is "unknown".
    state.Run("windows:CloseWindowById(2) windows:CloseWindowById(9)", "windows");
    REQUIRE(errors.lines.size() == 2);
    CHECK(errors.lines[0] == "There is no window 'WinMore' with requested id!");
    CHECK(errors.lines[1] == "There is no window 'unknown' with requested id!");
}

TEST_CASE_FIXTURE(Scripts, "scripts can restrict what the player types") {
    // Both validation functions stay in force: the first makes the letter at index 0 upper case,
    // the second drops an "x" by returning an empty text. From "-axnn1" the "-" is refused as not
    // alphanumeric, "a" becomes "A", "x" is dropped, "nn" is taken, and "1" no longer fits into 3
    // characters, which leaves "Ann".
    state.Run(R"(
        import("Game", "Game")
        question = windows:OpenWindow("WinInputText", {})
        question:SetInputParams(InputContentType.Alphanumeric, 3)
        question:SetInputValidation(function(text, index, letter) return index == 0 and letter:upper() or letter end)
        question:SetInputValidation(function(text, index, letter) return letter == "x" and "" or letter end)
        question:ActivateInputField()
    )",
              "windows");
    TheInput().Type("-axnn1");
    TheInput().BeginFrame();
    ThePointers().Update();
    CHECK(state.Run("return question.InputFieldText", "windows")[0].To<std::string>() == "Ann");
}

// A picture is known by a group and a name. Assigning a plain name such as "crab" keeps the group,
// while assigning "guests:rabbit" splits at the colon and changes both. SetSprite with an explicit
// group doesn't split: "guests:fox" stays whole as the name and shore remains the group.
// ChildWalker visits page first and finishes the children of an object before its next sibling, as
// in "btnGo caption btnLit icon".
TEST_CASE_FIXTURE(Scripts, "scripts can change pictures, captions, effects and badges") {
    const Errors errors;
    // The saved effect state must not follow later changes: it brings Grayscale back after
    // everything was removed. The popup is created as a copy, so after SetInfo the caption of the
    // original is still empty, and SetImage(nil) hides the picture but leaves "+5".
    // UpdateBadgeStatus adds to the value instead of replacing it: 2 and then 1 give 3.
    state.Run(R"(
        import("Game", "DeduzUrazod")
        import("Game", "Game")
        local function part(name, component) return page:Find(name):Get(component) end
        local image, loader = part("rabbit", "DeduzUrazod.UI.TavroImage"), part("rabbit", "DeduzUrazod.UI.SingleSpriteLoaderHelper")
        loader:Load()
        assert(image.Group == "guests" and image.Sprite == "rabbit")
        loader:ResetImage()
        loader:Unload()
        assert(image.Sprite == "" and loader.Image == image and image.enabled and not image.HasEffectsInstance)
        image:SetSprite("fox", "shore", ResourceType.UISprite, LogLevel.Info)
        assert(image.Sprite == "fox" and image.Group == "shore")
        image.Sprite = "crab"
        assert(image.Group == "shore")
        image:SetSprite("guests:fox", "shore", ResourceType.UISprite)
        assert(image.Sprite == "guests:fox" and image.Group == "shore")
        image.Sprite = "guests:rabbit"
        assert(image.Sprite == "rabbit" and image.Group == "guests")
        local names = ""
        import("Game", "DeduzUrazod.UI").TavroImageResLoader.ChildWalker(page, function(one) names = names .. one.Name .. " " end)
        assert(names == "map clock rabbit btnGo caption btnLit icon popup picture text ")
        page:Get("DeduzUrazod.UI.TavroImageResLoader"):ApplyAll(page)

        local glow = image.Effects:Set("Glow", true)
        glow:SetParams(3, Color(1, 0, 0, 1))
        assert(glow.Distance == 3 and not image.Effects:SetList({"Grayscale", "HSXA"}, true))
        local before = image.Effects:GetState()
        local entry = before.EffectsInOrder[1]
        assert(entry.Name == "Grayscale" and entry.Enabled and entry.JsonSettings == "{}")
        assert(image.Effects:Remove("HSXA") and not image.Effects:Get("hsxa"))
        assert(image.Effects.TargetGraphic == image.Image)
        assert(ShaderEffectsManager.GetTypeByEffectName("glow") == "DeduzUrazod.EffectGlow")
        assert(ShaderEffectsManager.GetNameByEffectType("DeduzUrazod.EffectGlow") == "Glow")
        assert(not ShaderEffectsManager.TryGetTypeByEffectName("snow"))
        image.Effects:RemoveAll()
        assert(not image.Effects:GetState().EffectsInOrder)
        image.Effects:SetState(before)
        assert(image.Effects:Get("Grayscale").Enabled and image.HasEffectsInstance)

        local lit = part("btnLit", "DeduzUrazod.UI.TavroButton")
        lit:ApplySprite()
        assert(lit.TargetImage == lit.TavroImage and lit.HelperTavroImage.Host.Name == "_buttonHighlightHelper")
        lit.soundClick, lit.transitionTime = "click", 0.1
        local row = part("btnLit", "Game.Row")
        local padding = row.Padding
        padding.left = 8
        row.Padding, row.Gap = padding, 5
        assert(row.Padding.left == 8 and row.Gap == 5 and lit.soundClick == "click")
        part("btnGo", "DeduzUrazod.UI.TavroTextButton").Text = "On"
        part("btnGo", "DeduzUrazod.UI.TavroTextButton").PressedSpriteName = "kit:deep"
        assert(part("btnGo", "DeduzUrazod.UI.TavroTextButton").PressedSpriteName == "kit:deep")
        assert(part("caption", "Game.Text").Text == "On")
        local popup = part("popup", "DeduzUrazod.UI.PopupInfoPrefab"):Create(page)
        popup:SetInfo(CompositeKey("guests", "fox"), "+5")
        assert(popup.Host:Find("picture"):Get("Game.Image").Sprite == "guests:fox" and part("text", "Game.Text").Text == "")
        assert(CompositeKey("guests", nil).FullKey == "guests" and not CompositeKey.HasDelimiter("guests"))
        assert(not CompositeKey.ValidateInputKey(nil, LogLevel.Mute))
        popup:SetImage("guests:crab")
        popup:SetImage(nil)
        assert(popup.Host:Find("text"):Get("Game.Text").Text == "+5" and not popup.Host:Find("picture").IsActive)
        local blocker = page:Get("DeduzUrazod.UI.UiInputEventsBlocker")
        blocker.EventsEnabled = false
        assert(not blocker.EventsEnabled)

        badges:SetBadgeStatus("shop", 2)
        badges:UpdateBadgeStatus("shop", 1)
        assert(badges:GetBadgeStatus("shop") == 3)
        badges:ResetAll()
    )",
              "page");
    CHECK(errors.lines.empty());
}

TEST_CASE_FIXTURE(Scripts, "scripts align a round picture by number, and are warned if it has no name") {
    const Errors errors;
    // The alignment may be given as a plain number: 8 reads back as BottomRight. Custom isn't kept
    // and reads back as Center.
    state.Run(R"(
        import("Game", "DeduzUrazod")
        local clock = page:Find("clock"):Get("DeduzUrazod.RadialFilledSprite")
        clock.SpriteAlignment = 8
        assert(clock.SpriteAlignment == SpriteAlignment.BottomRight)
        clock.SpriteAlignment = SpriteAlignment.Custom
        assert(clock.SpriteAlignment == SpriteAlignment.Center)
        clock:SetSprite("", "", ResourceType.Sprite, LogLevel.Error)
        clock.Sprite = ""
    )",
              "page");
    CHECK(errors.lines == std::vector<std::string>{"Sprite name is empty in 'clock' game object!",
                                                   "Group name is empty in 'clock' game object!"});
}

TEST_CASE_FIXTURE(Scripts, "a resource loader lists its groups as tasks, and holds them until it is destroyed") {
    Object& map = *TheScenes().FindObject("map");
    auto& loader = *map.Get<UI::TavroImageResLoader>();
    // The page lists two pictures, but hills has its type in lower case and gets no task. A task
    // from one call equals the task from the next, so tasks can be compared by what they load.
    state.Run(R"(
        local loader = page:Get("DeduzUrazod.UI.TavroImageResLoader")
        local tasks = loader:GetResourcesForLoading()
        assert(tasks.Count == 1)  -- only if the type is written in exactly this case
        assert(tasks[0]:ToString() == "Sprite > shore:boat" and tasks[0]:Equals(loader:GetResourcesForLoading()[0]))
    )",
              "page");
    const IResManager& sprites = *ResManagerProvider::Get(ResourceType::Sprite);
    // LoadResources is less strict than the task list: hills is held afterwards too. The second
    // argument of HasResource asks whether this loader is a holder.
    state.Run("page:Get('DeduzUrazod.UI.TavroImageResLoader'):LoadResources(false, 1)", "page");
    CHECK(sprites.HasResource("shore:boat", &loader));
    CHECK(sprites.HasResource("shore:hills", &loader));

    // Two loaders may hold the same picture.
    const Errors errors;
    Object& rabbit = *TheScenes().FindObject("rabbit");
    Object& other = Object::Copy(rabbit, &map);
    // Both objects hold guests:rabbit, which counts as one key. Destroying one of them must not
    // release it for the other: boat, hills and rabbit make the expected 3. Destroying map then
    // ends the remaining holds without a call to Unload.
    for (const Object* one : {&rabbit, &other}) one->Get<UI::SingleSpriteLoaderHelper>()->Load();
    Destroy(other);
    CHECK(sprites.GetLoadedKeys().size() == 3);
    Destroy(map);
    CHECK(sprites.GetLoadedKeys().empty());
    CHECK(errors.lines.empty());
}

TEST_CASE_FIXTURE(Scripts, "a button has a picture and a colour for each state") {
    auto& button = *TheScenes().FindObject("btnGo")->Get<UI::TavroTextButton>();
    constexpr Color white{1, 1, 1, 1}, red{1, 0, 0, 1}, grey{0.5f, 0.5f, 0.5f, 1};
    button.SetTextColor(Control::State::Pressed, red);
    button.SetTextColor(Control::State::Disabled, grey);
    PointerEvent finger;
    // The steps must run in this order, as each starts from the state that the one before left.
    const struct {
        std::function<void()> change;
        const char* sprite;
        Color color;
    } steps[] = {{[&] {
        button.OnPointerEnter(finger);
        button.OnPointerDown(finger);
    }, "kit:down", red},
                 {[&] { button.SetInteractable(false); }, "kit:off", grey},
                 {[&] {
        // The new picture is set while the button is disabled and becomes its resting picture.
        // Enabling the button shows "kit:down" again, because the finger is still down, and
        // "kit:new" appears after the release in the last step.
        button.Picture()->SetSprite("kit:new");
        button.SetInteractable(true);
    }, "kit:down", red},
                 {[&] {
        button.OnPointerUp(finger);
        button.OnPointerExit(finger);
    }, "kit:new", white}};
    for (const auto& step : steps) {
        CAPTURE(step.sprite);
        step.change();
        CHECK(button.Picture()->Sprite() == step.sprite);
        CHECK(button.Label()->GetColor() == step.color);
    }
}

TEST_CASE_FIXTURE(Scripts, "a button's highlight fades in under a pointer, and appears at once on release") {
    auto& button = *TheScenes().FindObject("btnLit")->Get<UI::TavroButton>();
    PointerEvent finger;
    // Advances the animations by the given time without running a whole frame, and returns the
    // opacity of the highlight, which lies on a child object of its own.
    const auto light = [&](double seconds) {
        Frame(seconds, seconds).Animate();
        return button.Host().Find("_buttonHighlightHelper")->Get<Image>()->GetColor().a;
    };
    button.OnPointerEnter(finger);
    // The transition takes 0.2 s, so 0.1 s gives half the opacity. Another 0.2 s would make 1.5,
    // but the value stops at exactly 1.
    CHECK(light(0.1) == doctest::Approx(0.5));
    CHECK(light(0.2) == 1);
    CHECK(button.Picture()->Sprite() == "kit:up");
    const Object& icon = *button.Host().Find("icon");
    // The button arranges its children in a row, and the highlight helper is one more child. If it
    // counted in the layout, icon would be pushed aside.
    RebuildLayout(button.Host());
    CHECK(icon.LocalPosition() == Vector2());  // the highlight takes no room
    // Pressing moves icon by shiftAmount and removes the highlight at once: 0.01 s is just a
    // twentieth of the transition.
    button.OnPointerDown(finger);
    CHECK(icon.LocalPosition() == Vector2(0, -3));
    CHECK(light(0.01) == 0);
    // The layout is rebuilt while icon is shifted, and the release still has to bring it back to
    // exactly (0, 0). The shift must not become part of its resting position.
    RebuildLayout(button.Host());
    button.OnPointerUp(finger);
    CHECK(icon.LocalPosition() == Vector2());
    CHECK(light(0.01) == 1);
    // Leaving fades just as entering does: after 0.1 of 0.2 s half the light is left.
    button.OnPointerExit(finger);
    CHECK(light(0.1) == doctest::Approx(0.5));
}
