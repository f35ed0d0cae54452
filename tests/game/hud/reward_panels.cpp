// Reward panels that events use: special cards for some kinds of rewards, and text. Buttons with a price.
#include "game/hud/rewards_panel.h"

#include <doctest/doctest.h>

#include "game/hud/currency_button.h"
#include "game/orders/task_cell.h"
#include "game/startup/registration.h"
#include "platform/base/frame.h"
#include "platform/objects/template.h"
#include "platform/text/translations.h"
#include "tests/logged.h"
#include "tests/platform/empty_page.h"

using namespace Game;

namespace {

// Each line describes one object, and a path such as "@usual/iconText" puts it below another. The
// panel refers to its cards by their paths with "@". Only the usual card hides the text of a
// single item, and only the trophy card has a style, so the tests can tell which one was chosen.
constexpr std::string_view styled =
    R"({"path":"panel","has":[{"is":"Game.Row"},{"is":"Game.UI.RewardsPanelWithStyles","rewardPrefab":"@usual","stylePrefabs":["@trophy"],"rewardChestPrefab":"@chest"}]}
{"path":"@chest","has":[{"is":"Game.Image"},{"is":"Game.Button"},{"is":"Game.UI.RewardObjectChest"}]}
{"path":"@usual","has":[{"is":"Game.UI.RewardObject","hideTextForSingleItem":true,"iconImage":"iconImage","iconText":"iconText"}]}
{"path":"@usual/iconImage","has":[{"is":"Game.Image"}]}
{"path":"@usual/iconText","has":[{"is":"Game.Text"}]}
{"path":"@trophy","has":[{"is":"Game.UI.RewardObject","style":6,"iconImage":"iconImage","iconText":"iconText"}]}
{"path":"@trophy/iconImage","has":[{"is":"Game.Image"}]}
{"path":"@trophy/iconText","has":[{"is":"Game.Text"}]})";
// The prefab is a bare text without a reward component, so the panel has to fill it in itself.
constexpr std::string_view inWords =
    R"({"path":"panel","has":[{"is":"Game.Row"},{"is":"Game.UI.TextRewardsPanel","rewardPrefab":"@text"}]}
{"path":"@text","has":[{"is":"Game.Text"}]})";
// The card has two texts: "energy" is listed in currencyTexts and serves the currency of that
// name, while "usual" is the one for the rest.
constexpr std::string_view byCurrency =
    R"({"path":"panel","has":[{"is":"Game.Row"},{"is":"Game.UI.RewardsPanel","rewardPrefab":"@card"}]}
{"path":"@card","has":[{"is":"Game.UI.CurrencyRewardObject","iconImage":"icon","iconText":"usual","currencyTexts":["energy"]}]}
{"path":"@card/icon","has":[{"is":"Game.Image"}]}
{"path":"@card/usual","has":[{"is":"Game.Text"}]}
{"path":"@card/energy","has":[{"is":"Game.Text"}]})";
constexpr std::string_view priced =
    R"({"path":"panel","has":[{"is":"Game.UI.CurrencyTextButton","label":"label"}]}
{"path":"panel/label","has":[{"is":"Game.Text"}]})";
// Here the card is the panel object itself, so there is no prefab to copy and the test calls Show
// directly.
constexpr std::string_view onOrder =
    R"({"path":"panel","has":[{"is":"Game.Row"},{"is":"Game.MergeGames.MergeGame.TaskRewardObject","iconImage":"iconImage","iconText":"iconText"}]}
{"path":"panel/iconImage","has":[{"is":"Game.Image"}]}
{"path":"panel/iconText","has":[{"is":"Game.Text"}]})";

// Sets up an empty page with a few translations that are short enough to check by eye. The
// translations are global, so the destructor takes them away again and later tests don't see them.
struct Panels : EmptyPage {
    Frame frame{0, 0};
    Panels() {
        DescribeProgram();
        // A key that isn't in the table comes back unchanged, so a missing translation would show
        // up in a checked text as its key.
        SetTranslations([](const std::string&, const std::string& key) -> std::optional<std::string> {
            return key == "CURRENCY_STRING"       ? "{0} {1}"
                   : key == "X_NUMBER_TMPLT"      ? "×{0}"
                   : key == "ADD_SCORE_TMPLT"     ? "+{0}"
                   : key == "CURRENCY_BUTTON"     ? "{0}: {1}"
                   : key == "THOUSANDS_SEPARATOR" ? ","
                   : key == "CURRENCY_diamonds_1" ? "diamonds"
                                                  : key;
        });
    }
    ~Panels() { SetTranslations({}); }
    Object& Make(std::string_view file) const { return Object::Copy(Template::Parse("panel", file)->Root(), root); }
};

}  // namespace

TEST_CASE_FIXTURE(Panels, "a kind of reward with a style has its own card") {
    const Object& panel = Make(styled);
    Reward reward("test");
    reward.AddCurrency(CurrencyType::Gold, 5);
    reward.AddTrophy(1);
    panel.Get<Game::UI::RewardsPanel>()->AddReward(reward);
    std::string cards;
    for (const Object* card : panel.Children()) cards += card->Name() + " ";
    // The trophy comes first although gold was added first: the panel orders the cards itself. The
    // names also show which prefab each card was copied from.
    CHECK(cards == "trophy usual ");
    panel.Get<Game::UI::RewardsPanel>()->UpdateView();
    // Updating has to reuse or replace the cards. If it added to them, there would be four.
    CHECK(panel.Children().size() == 2);

    panel.Get<Game::UI::RewardsPanel>()->AddRewardAsChest(std::make_shared<Reward>(reward), "kit:chest");
    // The reward holds two items, but as a chest it takes a single card, which is added after the
    // two that are already there.
    REQUIRE(panel.Children().size() == 3);
    CHECK(panel.Children()[2]->Get<Image>()->Sprite() == "kit:chest");
    panel.Get<Game::UI::RewardsPanel>()->Clear();
    CHECK(panel.Children().empty());
}

TEST_CASE_FIXTURE(Panels, "currencies show their amount, other rewards how many there are, unless it is one") {
    const Object& panel = Make(styled);
    Reward reward("test");
    reward.AddCurrency(CurrencyType::Gold, 1500);
    reward.AddLootbox(LootBoxType::Reward1, 2);
    reward.AddLootbox(LootBoxType::Reward2, 1);
    panel.Get<Game::UI::RewardsPanel>()->AddReward(reward);
    std::string texts;
    for (const Object* card : panel.Children()) {
        const Text& text = *card->Find("iconText")->Get<Text>();
        // A hidden text is noted as "-", whatever it still contains, so that hiding it can be told
        // from showing an empty one.
        texts += (text.IsActive() ? text.GetText() : "-") + " ";
    }
    // Two lootboxes show "×2", the single one hides its text, and gold comes last with its amount,
    // without the "×", although it was added first.
    CHECK(texts == "×2 - 1,500 ");
}

TEST_CASE_FIXTURE(Panels, "an order shows what it pays with a plus, unless it isn't an amount") {
    const Object& card = Make(onOrder);
    // Both items are shown on the same card, one after the other, so the trophy also has to clear
    // the "+1,500" that the gold left behind.
    const auto textOf = [&](const std::shared_ptr<IRewardItem>& item) {
        card.Get<MergeGames::TaskRewardObject>()->Show(item);
        return card.Find("iconText")->Get<Text>()->GetText();
    };
    CHECK(textOf(std::make_shared<RewardItemCurrency>(CurrencyValue{CurrencyType::Gold, 1500})) == "+1,500");
    CHECK(textOf(std::make_shared<RewardItemTrophy>(1)).empty());
}

TEST_CASE_FIXTURE(Panels, "a text panel only shows a single currency") {
    const Object& panel = Make(inWords);
    auto& words = *panel.Get<Game::UI::TextRewardsPanel>();
    Reward reward("test");
    reward.AddCurrency(CurrencyType::Diamonds, 1500);
    words.AddReward(reward);
    REQUIRE(panel.Children().size() == 1);
    // The translation is "diamonds" in lower case, and the panel puts the capital letter at the
    // start.
    CHECK(panel.Children()[0]->Get<Text>()->GetText() == "1,500 Diamonds");
    // Without this the first text would still be there when the reward is added again, now with
    // two items.
    words.Clear();
    const Errors errors;
    reward.AddTrophy(1);
    words.AddReward(reward);
    CHECK(errors.lines.size() == 3);  // too many rewards, one without a text, and one without a colour
}

TEST_CASE_FIXTURE(Panels, "a currency can have a text of its own on a card") {
    const Object& panel = Make(byCurrency);
    auto& rewards = *panel.Get<Game::UI::RewardsPanel>();
    // The same amount is used for both currencies, so the texts differ only in the object that
    // shows them.
    for (const CurrencyType currency : {CurrencyType::Energy, CurrencyType::Gold})
        rewards.AddRewardItem(std::make_shared<RewardItemCurrency>(CurrencyValue{currency, 1500}));
    std::string texts;
    for (const Object* card : panel.Children()) {
        // The search also finds hidden texts, so each is checked. A card that showed both of its
        // texts would add two entries.
        for (const Text* text : card->GetAllInChildren<Text>())
            texts += text->IsActive() ? text->Host().Name() + " " + text->GetText() + "; " : "";
    }
    CHECK(texts == "energy 1,500; usual 1,500; ");
    const Errors errors;
    rewards.AddRewardItem(std::make_shared<RewardItemTrophy>(1));
    CHECK(errors.lines.size() == 1);
    // The trophy is refused with an error, and no empty card is left in the panel for it.
    CHECK(panel.Children().size() == 2);
    // This card already holds the energy from above. A refused item must also clear the old one,
    // or the card would go on reporting a reward that it no longer shows.
    const Ref<Game::UI::RewardObject> card = rewards.Objects()[0];
    CHECK_FALSE(card->AssignRewardItem(std::make_shared<RewardItemTrophy>(1)));
    CHECK_FALSE(card->RewardItem());
}

// The path "." stands for the object itself, which has both an image and a text. Each round
// assigns only one of them to the card, so the other counts as absent even though the component
// exists.
TEST_CASE_FIXTURE(Panels, "a card can have only a picture, or only an amount") {
    for (const std::string part : {"iconImage", "iconText"}) {
        const auto file = Template::Parse("panel", R"({"path":"panel","has":[{"is":"Game.Image"},{"is":"Game.Text"},)"
                                                   R"({"is":"Game.UI.RewardObject",")" +
                                                       part + R"(":"."}]})");
        auto& card = *Object::Copy(file->Root(), root).Get<Game::UI::RewardObject>();
        const Errors errors;
        CHECK(card.AssignRewardItem(std::make_shared<RewardItemCurrency>(CurrencyType::Gold, 5)));
        CHECK(errors.lines.empty());
        CHECK(card.AssignRewardItem(std::make_shared<RewardItemInfEnergy>(60)));
        const std::string noRoomForTime = "RewardObject: Infinite Energy display is not correct!";
        // Infinite energy is accepted in both rounds, but its time needs a text. With only a
        // picture the message is logged once, and with a text not at all. Only this message is
        // counted, so others wouldn't matter.
        CHECK(std::ranges::count(errors.lines, noRoomForTime) == (part == "iconText" ? 0 : 1));
    }
}

TEST_CASE_FIXTURE(Panels, "a button shows a price in any currency") {
    auto& button = *Make(priced).Get<Game::UI::CurrencyTextButton>();
    button.SetValue(1500, CurrencyType::Gold);
    // In the template {0} is the icon and {1} the formatted amount. Without a template of its own,
    // the button uses the translation of CURRENCY_BUTTON.
    CHECK(button.GetText() == "gold_icon: 1,500");
    button.SetValue(5, CurrencyType::Diamonds, "{1} of {0}");
    CHECK(button.GetText() == "5 of diamonds_icon");
    const Errors errors;
    button.SetValue(5, CurrencyType::Unknown);
    CHECK(errors.lines.size() == 1);
    // An unknown currency logs an error and leaves the previous text in place, so the button never
    // shows half a price.
    CHECK(button.GetText() == "5 of diamonds_icon");
}
