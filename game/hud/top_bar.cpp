#include "game/hud/top_bar.h"

#include "platform/base/format.h"
#include "platform/objects/scenes.h"
#include "platform/types/describe.h"

namespace Game::Windows {

void TopBar::OnCreated() {
    btnSettings_->OnClick.Add(
        *this, [] { TheScenes().LoadAlone("Assets/GameData/scenes/style_kit/style_kit.scene").LetRun(); });
}

void TopBar::ShowMoney() {
    const auto show = [](CurrencyType currency, Object& panel, Text& text) {
        const int64_t balance = Balance(currency);
        panel.SetActive(balance > 0);
        text.SetText(Format("{0:N0}", balance));
    };
    show(CurrencyType::Gold, *goldInfo_, *gold_);
    show(CurrencyType::Diamonds, *diamondsInfo_, *diamonds_);
}

Object& TopBar::IconOf(CurrencyType currency) {
    Object& panel = currency == CurrencyType::Diamonds ? *diamondsInfo_ : *goldInfo_;
    panel.SetActive(true);
    return *panel.Find("icon");
}

void TopBar::Describe() {
    Class<TopBar> c("Game.Windows.TopBar");
    c.bases<Component>();
    c.field("goldInfo", &TopBar::goldInfo_).hidden();
    c.field("gold", &TopBar::gold_).hidden();
    c.field("diamondsInfo", &TopBar::diamondsInfo_).hidden();
    c.field("diamonds", &TopBar::diamonds_).hidden();
    c.field("btnSettings", &TopBar::btnSettings_).hidden();
}

}  // namespace Game::Windows
