// The shop's window in the real game, with products that somebody supplies.
#include <doctest/doctest.h>

#include "engine/core/container.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/player_game.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/reward.h"
#include "game/shop/bank_manager.h"
#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "platform/outside/outside.h"
#include "platform/ui/controls.h"
#include "tests/heard.h"
#include "tests/temporary_folder.h"

using namespace Game;
using DeduzUrazod::Container;

namespace {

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

struct Products final : IProductGroup {
    std::vector<std::shared_ptr<IContent>> items;
    bool IsActive() const override { return true; }
    std::vector<std::shared_ptr<IContent>> Items() const override { return items; }
};

struct Shopping {
    TemporaryFolder folder;
    Startup game;
    std::optional<app::App> app;

    Shopping() {
        DescribeProgram();
        app.emplace(app::Options{.data = folder.path, .content = PONDRA_CONTENT, .isOffscreen = true}, false, game);
        while (!app::FindVisible("cell_00")) app->PlayFrame();
        const auto deals = std::make_shared<Products>();
        deals->items = {std::make_shared<Offer>(1000, 40), std::make_shared<Offer>(3500, 120)};
        std::static_pointer_cast<BankManager>(Container::Get<IBankManager>())
            ->AddGroup(ProductGroupType::BestDeals, deals);
    }
    ~Shopping() {
        app.reset();
        TheOutside().StepClock(false);
    }
    void Wait(double seconds) {
        for (double passed = 0; passed < seconds; passed += 1.0 / 60) {
            TheOutside().Advance(TimeSpan::Seconds(1.0 / 60));
            app->PlayFrame();
        }
    }
    static int64_t Has(CurrencyType currency) { return Container::Get<IPlayerGame>()->GetCurrencyValue(currency); }
    static DeduzUrazod::WindowAbstract* Window() {
        return Container::Get<DeduzUrazod::IWindowsManager>()->GetWindow("WinShop").Get();
    }
};

}  // namespace

TEST_CASE("the shop sells what it is given, once, and only to who can pay") {
    Shopping shopping;
    const Errors errors;
    const auto money = Container::Get<ICurrencyHelper>();
    money->ModifyCurrency(CurrencyType::Diamonds, 50 - Shopping::Has(CurrencyType::Diamonds), "test");
    const int64_t gold = Shopping::Has(CurrencyType::Gold);
    Container::Get<DeduzUrazod::IWindowsManager>()->OpenWindow("WinShop",
                                                               {static_cast<int>(ProductGroupType::BestDeals)});
    shopping.Wait(2);
    REQUIRE(Shopping::Window());
    std::vector<Button*> buttons;
    for (Button* button : Shopping::Window()->Host().GetAllInChildren<Button>())
        if (button->Host().Name() == "btnBuy" && button->Host().IsActiveInHierarchy()) buttons.push_back(button);
    REQUIRE(buttons.size() == 2);  // where nothing stands, nothing can be pressed
    CHECK(buttons[1]->Label()->GetText() == "120");
    buttons[1]->Click();  // too dear
    shopping.Wait(1);
    CHECK(Shopping::Has(CurrencyType::Gold) == gold);
    buttons[0]->Click();
    buttons[0]->Click();
    shopping.Wait(2);
    CHECK(Shopping::Has(CurrencyType::Gold) == gold + 1000);
    CHECK(Shopping::Has(CurrencyType::Diamonds) == 10);
    CHECK_FALSE(Shopping::Window());
    CHECK(errors.lines.empty());
}
