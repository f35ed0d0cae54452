#include "game/windows/style_kit.h"

#include "platform/audio/audio.h"
#include "platform/base/format.h"
#include "platform/objects/scenes.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::Windows {

void StyleKit::OnCreated() {
    btnBack_->OnClick.Add(*this, &StyleKit::GoBack);
    btnWindow_->OnClick.Add(*this, &StyleKit::TryWindow);
    btnBurst_->OnClick.Add(*this, [this] {
        Burst(*burst_, *btnBurst_);
        audio::Play("preload:collect_reward");
    });
    for (Button* button : Host().GetAllInChildren<Button>()) MakeAnswer(*button);
    slider_->OnChanged.Add(*this, [this](float value) { bar_->SetValue(value); });
    bar_->SetValue(slider_->Value());
}

// Nothing on this page is without an effect.
void StyleKit::MakeAnswer(Button& button) {
    if (&button == btnBack_.Get() || &button == btnWindow_.Get() || &button == btnBurst_.Get()) return;
    button.OnClick.Add(*this, [this, pressed = Ref<Button>(&button)] {
        Burst(*spark_, *pressed);
        if (pressed->Host().Name() == "plus") CountUp(*pressed);
    });
}

void StyleKit::CountUp(const Button& plus) {
    Text& label = *plus.Host().Parent()->Find("label")->Get<Text>();
    std::string digits = label.GetText();
    std::erase(digits, ',');
    label.SetText(Format("{0:N0}", std::stoi(digits) + 10));
}

void StyleKit::GoBack() { TheScenes().LoadAlone("Assets/GameData/scenes/merge_game/merge_game.scene").LetRun(); }

void StyleKit::Burst(const Skeleton& effect, const Button& button) {
    Skeleton& copy = Object::Copy(effect, effects_.Get());
    copy.Host().SetWorldPosition(button.Host().WorldPosition());
    copy.Ended.Add(*this, [object = Ref<Object>(&copy.Host())] { Destroy(*object); });
}

// Any of its buttons closes it.
void StyleKit::TryWindow() {
    Object& window = windows_->Open(*windowPrefab_);
    window.Find("msgText")->Get<Text>()->SetText(Translated("style_kit", "QUESTION"));
    for (Button* button : window.GetAllInChildren<Button>()) button->OnClick.Add(*windows_, &WindowLayer::Close);
}

void StyleKit::Describe() {
    Class<StyleKit> c("Game.Windows.StyleKit");
    c.bases<Component>();
    c.field("btnBack", &StyleKit::btnBack_).hidden();
    c.field("btnWindow", &StyleKit::btnWindow_).hidden();
    c.field("btnBurst", &StyleKit::btnBurst_).hidden();
    c.field("windowPrefab", &StyleKit::windowPrefab_).hidden();
    c.field("windows", &StyleKit::windows_).hidden();
    c.field("burst", &StyleKit::burst_).hidden();
    c.field("spark", &StyleKit::spark_).hidden();
    c.field("slider", &StyleKit::slider_).hidden();
    c.field("bar", &StyleKit::bar_).hidden();
    c.field("effects", &StyleKit::effects_).hidden();
}

}  // namespace Game::Windows
