// The shop's window in the real game, with products that somebody supplies.
#include <doctest/doctest.h>

#include "engine/core/container.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/player_game.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/reward.h"
#include "game/shop/bank_manager.h"
#include "platform/ui/controls.h"
#include "tests/game/running_game.h"
#include "tests/heard.h"

using namespace Game;
using DeduzUrazod::Container;

namespace {

// Sells gold for diamonds. The type is written as Game::Reward because the method Reward() hides
// its name within the class.
struct Offer final : IRewardContent {
    std::string name = "gold_for_diamonds", key;
    Game::Reward reward{"shop"};
    int price;

    Offer(int gold, int diamonds) : price(diamonds) { reward.AddCurrency(CurrencyType::Gold, gold); }
    bool IsActive() const override { return true; }
    const std::string& Name() const override { return name; }
    const Game::Reward& Reward() const override { return reward; }
    bool Advertised() const override { return false; }
    CurrencyValue GetPrice() const override { return {CurrencyType::Diamonds, price}; }
    const std::string& AmountKey() const override { return key; }
    int AmountModificator() const override { return 0; }
};

// A group that is active and offers exactly the items that the test puts in.
struct Products final : IProductGroup {
    std::vector<std::shared_ptr<IContent>> items;
    bool IsActive() const override { return true; }
    std::vector<std::shared_ptr<IContent>> Items() const override { return items; }
};

// The base has started the game by the time this constructor runs, so the container already holds
// the real services.
struct Shopping : RunningGame {
    Shopping() {
        const auto deals = std::make_shared<Products>();
        deals->items = {std::make_shared<Offer>(1000, 40), std::make_shared<Offer>(3500, 120)};
        // The cast is unchecked: what is registered as IBankManager has to be a BankManager. The
        // group must be added before the window is opened, as the test does afterwards.
        std::static_pointer_cast<BankManager>(Container::Get<IBankManager>())
            ->AddGroup(ProductGroupType::BestDeals, deals);
    }
    static int64_t Has(CurrencyType currency) { return Container::Get<IPlayerGame>()->GetCurrencyValue(currency); }
    // Looks the window up anew with each call and gives null when it isn't open, so no pointer to
    // a closed window is kept.
    static DeduzUrazod::WindowAbstract* Window() {
        return Container::Get<DeduzUrazod::IWindowsManager>()->GetWindow("WinShop").Get();
    }
};

}  // namespace

TEST_CASE("the shop sells what it is given, once, and only to who can pay") {
    Shopping shopping;
    const Errors errors;
    const auto money = Container::Get<ICurrencyHelper>();
    // Sets the amount to exactly 50, whatever the new player has: with 70 diamonds the change
    // would be -20. 50 are enough for the offer at 40, but not for the one at 120.
    money->ModifyCurrency(CurrencyType::Diamonds, 50 - Shopping::Has(CurrencyType::Diamonds), "test");
    const int64_t gold = Shopping::Has(CurrencyType::Gold);
    Container::Get<DeduzUrazod::IWindowsManager>()->OpenWindow("WinShop",
                                                               {static_cast<int>(ProductGroupType::BestDeals)});
    // The window needs frames to open and fill itself; time passes nowhere else.
    shopping.Wait(2);
    REQUIRE(Shopping::Window());
    std::vector<Button*> buttons;
    // Buttons with this name also exist in hidden parts of the window, so those that aren't
    // visible are skipped.
    for (Button* button : Shopping::Window()->Host().GetAllInChildren<Button>())
        if (button->Host().Name() == "btnBuy" && button->Host().IsActiveInHierarchy()) buttons.push_back(button);
    REQUIRE(buttons.size() == 2);  // where nothing stands, nothing can be pressed
    // The buttons follow the order of the group's items, so the second one belongs to the dearer
    // offer.
    CHECK(buttons[1]->Label()->GetText() == "120");
    buttons[1]->Click();  // too dear
    shopping.Wait(1);
    // No gold came, and the window must still be open, since its buttons are used again below.
    CHECK(Shopping::Has(CurrencyType::Gold) == gold);
    buttons[0]->Click();
    // Pressed twice without a frame in between, as by a quick double tap. The gold may come once:
    // 1000, not 2000.
    buttons[0]->Click();
    shopping.Wait(2);
    CHECK(Shopping::Has(CurrencyType::Gold) == gold + 1000);
    // 50 - 40 = 10: paid once. The purchase has also closed the window, and none of this may log
    // an error.
    CHECK(Shopping::Has(CurrencyType::Diamonds) == 10);
    CHECK_FALSE(Shopping::Window());
    CHECK(errors.lines.empty());
}

namespace {

// Contains two currencies, although the window has a place just for the diamonds. The gold is
// there to cause the error that the test expects.
struct Pack final : IStoreContent {
    // What a store would tell about a product. One text serves for the fields that don't matter
    // here.
    struct Product final : DeduzUrazod::IInAppProduct {
        // Shown on the button exactly as the store supplies it, with its currency sign, and not
        // computed from Price().
        std::string name = "starter_pack", price = "1.99 \u20AC";
        const std::string& Sku() const override { return name; }
        const std::string& Title() const override { return name; }
        const std::string& Description() const override { return name; }
        const std::string& LocalizedPrice() const override { return price; }
        const std::string& PriceCurrencyCode() const override { return name; }
        std::optional<float> Price() const override { return 1.99f; }
    };
    // Shared with whoever asks for the product, so it remains valid even after the pack is gone.
    std::shared_ptr<Product> product = std::make_shared<Product>();
    Game::Reward reward{"starter_pack"};

    Pack() {
        reward.AddCurrency(CurrencyType::Diamonds, 1200);
        reward.AddCurrency(CurrencyType::Gold, 5);
    }
    bool IsActive() const override { return true; }
    const std::string& Sku() const override { return product->name; }
    const Game::Reward& Reward() const override { return reward; }
    std::shared_ptr<DeduzUrazod::IInAppProduct> StoreProduct() const override { return product; }
};

struct StarterPack final : IStarterPackStoreGroup {
    bool IsActive() const override { return true; }
    std::vector<std::shared_ptr<IContent>> Items() const override { return {StoreItems().front()}; }
    // Makes a new pack with each call. Callers own what they receive, and Items() can take the
    // first element out of the temporary list.
    std::vector<std::shared_ptr<IStoreContent>> StoreItems() const override { return {std::make_shared<Pack>()}; }
};

}  // namespace

TEST_CASE("the offer without ads tells what is in it, and what it costs once the store answers") {
    Shopping shopping;
    const Errors errors;
    const auto windows = Container::Get<DeduzUrazod::IWindowsManager>();
    // Held as a pointer to the interface, not to the class, since this is the type under which the
    // window receives it.
    const std::shared_ptr<IStarterPackStoreGroup> pack = std::make_shared<StarterPack>();
    const Ref<DeduzUrazod::WindowAbstract> window = windows->OpenWindow("WinOfferNoAds", {pack});
    shopping.Wait(1);
    REQUIRE(window);
    // 1200 is shown with a separator for the thousands, behind the icon of the currency.
    CHECK(window->Host().Find("diamondsText")->Get<Text>()->GetText() == "<sprite name=\"diamonds_icon\"> 1,200");
    // The pack contains no energy, so its place is hidden and doesn't show a zero.
    CHECK_FALSE(window->Host().Find("energyText")->IsActive());
    CHECK(window->Host().Find("btnOk")->Get<Button>()->Label()->GetText() == "1.99 \u20AC");
    window->Host().Find("btnOk")->Get<Button>()->Click();  // the store has sold nothing yet: the offer stays
    shopping.Wait(1);
    CHECK(window);
    REQUIRE(errors.lines.size() == 1);  // gold has no place there
    CHECK(errors.lines[0].contains("Wrong reward type found"));
}
