#include "game/windows/style_kit.h"

#include "platform/audio/audio.h"
#include "platform/base/describe.h"
#include "platform/objects/scenes.h"
#include "platform/text/translations.h"

namespace Game::Windows {

void StyleKit::OnCreated() {
    btnBack_->OnClick.Add(*this, &StyleKit::GoBack);
    btnBurst_->OnClick.Add(*this, &StyleKit::Burst);
    btnWindow_->OnClick.Add(*this, &StyleKit::TryWindow);
}

void StyleKit::GoBack() { TheScenes().LoadAlone("Assets/GameData/scenes/merge_game/merge_game.scene").LetRun(); }

void StyleKit::Burst() {
    Skeleton& effect = Object::Copy(*burst_, effects_.Get());
    effect.Host().SetWorldPosition(btnBurst_->Host().WorldPosition());
    effect.Ended.Add(*this, [object = Ref<Object>(&effect.Host())] { Destroy(*object); });
    audio::Play("preload:collect_reward");
}

// Any of its buttons closes it.
void StyleKit::TryWindow() {
    Object& window = windows_->Open(*windowPrefab_);
    window.Find("msgText")->Get<Text>()->SetText(Translated("style_kit", "STORY"));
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
    c.field("effects", &StyleKit::effects_).hidden();
}

}  // namespace Game::Windows
