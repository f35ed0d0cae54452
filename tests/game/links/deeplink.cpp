/*
 * Follows links from their text to what they do in the game. Deeplink splits a text into a type
 * and parameters, and GameDeeplinkHandler then stores a gift or pays a reward, while
 * InAppMessagesHandler brings in links from the buttons of messages. The parsing test only needs
 * the settings that UseCode reads beforehand. The others start a full game and look at the
 * preferences, the player's currencies and the focus of the scene, because these are what the
 * handlers change.
 */
#include "game/links/deeplink.h"

#include "engine/scenes/scenes_manager.h"
#include "game/economy/player_game.h"
#include "game/links/game_deeplink_handler.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"
#include "platform/preferences/preferences.h"
#include "tests/game/full_game.h"
#include "tests/logged.h"

using namespace Game;

TEST_CASE("links are parsed, and malformed ones are refused") {
    Deeplink::UseCode(*files::Read(PONDRA_SOURCE "/content/application/links.json"));
    // Each pair is split at its first "=", so mg_items keeps "bB1=1". The empty pair in "&&" is
    // skipped, and the space at the very end is dropped, while the one before the 5 stays in the
    // text and is only ignored when it is read as a number.
    const Deeplink prize("n_rwrd?diamonds=15&mg_items=bB1=1&&Gold= 5 ");
    CHECK(prize.IsValid());
    CHECK(prize.Type() == DeeplinkType::Reward);
    CHECK(prize.Data() == Deeplink::Parameters{{"Gold", " 5"}, {"diamonds", "15"}, {"mg_items", "bB1=1"}});
    CHECK(prize.GetCurrencyData() == Deeplink::Parameters{{"Gold", " 5"}, {"diamonds", "15"}});
    CHECK(prize.GetInteger("Gold") == 5);
    CHECK_FALSE(prize.GetInteger("mg_items"));
    CHECK_FALSE(prize.GetText("gold"));

    // A scrambled link, with a checksum of everything before it.
    std::string text = "gift?uts=12&lt=48&crc=";
    uint32_t check = 0x2C9277B5;
    // Adds each character's position to its value before mixing it in, so the order of the
    // characters counts too. The first step uses 0 + 103 for "g", the second 1 + 105 for "i". It
    // stops before "&crc", as the checksum can't cover itself.
    for (uint32_t i = 0; i < text.find("&crc"); i++) check ^= i + static_cast<uint8_t>(text[i]);
    text += std::to_string(check);
    // Even positions are mixed with one byte and odd ones with another, then the result becomes
    // Base64. The prefix "c_" marks such links, while plain ones start with "n_".
    const auto scrambled = [](std::string plain) {
        for (size_t i = 0; i < plain.size(); i++) plain[i] ^= static_cast<char>(i % 2 ? 0xA5 : 0x5A);
        return "c_" + digests::Base64(plain);
    };
    const Deeplink gift(scrambled(text));
    CHECK(gift.IsValid());
    CHECK(gift.Data() == Deeplink::Parameters{{"lt", "48"}, {"uts", "12"}});

    // The text changes after its checksum was computed, so the two no longer match. The other
    // links fail by their form, such as a pair without "=", no pairs, no type, an unknown prefix,
    // an empty name or a checksum that isn't a number.
    text.replace(text.find("48"), 2, "49");
    for (const std::string& link : {scrambled(text), std::string("n_gift?gold"), std::string("n_gift?"), std::string(),
                                    std::string("n_gold=5"), std::string("x_rwrd?gold=5"), std::string("c_*"),
                                    std::string("n_rwrd?=5"), std::string("n_rwrd?gold=5&crc=a")}) {
        CAPTURE(link);
        const Errors errors;
        CHECK_FALSE(Deeplink(link).IsValid());
        // Only the last message is compared, so a more specific one may come before it.
        CHECK(errors.lines.back() == "Deeplink: \"" + link + "\" has wrong format!");
    }
}

TEST_CASE("gifts that weren't taken stay stored when another one arrives before they are offered again") {
    const FullGame game;
    Preferences& preferences = app::TheApp().GetPreferences();
    const std::string stored = R"({"1":"n_gift?uts=1&gold=5","2":"n_gift?uts=2&gold=5"})";
    preferences.SetText("offered_gifts", stored);
    GameDeeplinkHandler(nullptr, nullptr).HandleDeeplink("n_gift?uts=3&gold=5");
    // The new gift gets the next number, 3, and is added before the closing brace. The two older
    // ones stay exactly as they were.
    CHECK(preferences.GetText("offered_gifts") ==
          stored.substr(0, stored.size() - 1) + R"(,"3":"n_gift?uts=3&gold=5"})");
}

TEST_CASE("a reward that waits for the next run is stored before its link is deleted") {
    FullGame game;
    Preferences& preferences = app::TheApp().GetPreferences();
    preferences.SetText("links_for_next_run", R"(["n_rwrd?diamonds=5"])");
    // The handler is made after the link is stored, because it stands for the one that finds the
    // list at the next start.
    const auto nextRun = Make<GameDeeplinkHandler>(nullptr, nullptr);
    game.Wait(0.1);
    const auto player = Container::Get<IPlayerGame>();
    CHECK(player->GetCurrencyValue(CurrencyType::Diamonds) == 25);
    CHECK(preferences.GetText("links_for_next_run") == "[]");
}

TEST_CASE("the game loses the focus while any service shows a message, and follows its button") {
    struct Messages final : IInAppEvents {
        // This stays false throughout, so the focus can only follow the show and dismiss actions.
        bool IsShown() const override { return false; }
    };
    const FullGame game;
    const auto player = Container::Get<IPlayerGame>();
    const auto scene = Container::Get<IScenesManager>()->GetSceneObject("merge_game");
    const auto messages = std::make_shared<Messages>();
    const auto handler = Make<InAppMessagesHandler>(messages);
    const GameDeeplinkHandler links(nullptr, handler);
    messages->OnShowAction();
    CHECK_FALSE(scene->InFocus());
    messages->OnButtonAction("n_rwrd?diamonds=5");
    CHECK(player->GetCurrencyValue(CurrencyType::Diamonds) == 25);
    messages->OnShowAction();  // a second message above the first
    // Two messages were shown, so one dismissal isn't enough: the focus returns only when each has
    // been dismissed. The button's action doesn't count as a dismissal.
    messages->OnDismissAction();
    CHECK_FALSE(scene->InFocus());
    messages->OnDismissAction();
    CHECK(scene->InFocus());

    const Errors errors;
    CHECK(Make<InAppMessagesHandler>(nullptr)->OnShowAction.IsEmpty());
    CHECK(errors.lines == std::vector<std::string>{"InAppMessagesHandler.Initialize: listener is null"});
}
