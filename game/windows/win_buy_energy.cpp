/*
 * Sells energy for diamonds, for a watched ad or as a store product. A derived window describes
 * its sale in an `Offer` and passes it to `Show`, after which the base class handles price,
 * payment and the buy button. Purchases and ads both end in `Give`, which adds the energy and
 * raises a counter in one transaction; that counter then sets the next price or the remaining ads.
 * Code that changes a balance suspends the HUD counters first, and then either starts the
 * animation or resumes them.
 */
#include "game/windows/win_buy_energy.h"

#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "engine/scripting/lua_app_config.h"
#include "game/ads/ads.h"
#include "game/hud/counters.h"
#include "game/mining/event/game_event_merge_miner_info.h"
#include "game/rewards/currency_helper.h"
#include "game/settings/remote_config.h"
#include "game/settings/remote_models.h"
#include "game/settings/tools.h"
#include "game/shop/win_purchase_helper.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace Game::Windows {

namespace {

int Setting(const char* name, int fallback) { return LuaAppConfig::Get(fmt::format("AppConfig.{}", name), fallback); }

// Returns false if the energy can't be given.
bool Give(CurrencyType currency, int amount, IBankManager::Counter counter, const std::string& source) {
    // Energy and counter are saved together, so the next price can't get out of step with what was
    // given.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    const auto bank = Container::Get<IBankManager>();
    const auto mine = Container::Get<GameEvents::IGameEventsManager>()->GetEvent<GameEvents::GameEventMergeMinerInfo>();
    // Event energy goes through the event while there is one. Without it, and for other
    // currencies, the common currency helper is used.
    const bool isGiven = currency == CurrencyType::EventEnergy && mine
                             ? mine->GiveBoughtEnergy(amount)
                             : Container::Get<ICurrencyHelper>()->ModifyCurrency(currency, amount, source);
    // A failed attempt doesn't raise the price of the next one.
    if (isGiven) bank->SetCount(counter, bank->GetCount(counter) + 1);
    // `Commit` stands first on purpose: in the opposite order `&&` would skip it whenever nothing
    // was given.
    return work.Commit() && isGiven;
}

void Fly(CurrencyType currency, const Object& from) {
    constexpr int pieces = 15;
    Container::Get<UI::ICurrencyUIHandlersManager>()->AnimateCharging(currency, pieces, from.WorldPosition());
}

}  // namespace

void WinBuyEnergyBase::Show(Offer offer) {
    offer_ = std::move(offer);
    // `Price` needs at least one entry, so an empty list from the settings is replaced by a single
    // price of 20.
    if (offer_.prices.empty()) {
        LogError("Recreate{}PriceList Unable fetch energy price list",
                 EnumerationText(typeOf<CurrencyType>, static_cast<int>(offer_.currency)));
        offer_.prices = {20};
    }
    purchaseAmount_->SetText(Tools::GainToString(offer_.amount));
    ShowPrice();
    // When the counters are reset, the price falls back to the first in the list, and an open
    // window has to show that.
    Container::Get<IBankManager>()->OnCountersReset.Add(*this, &WinBuyEnergyBase::ShowPrice);
    btnBuy_->OnClick.Add(*this, &WinBuyEnergyBase::Buy);
}

int WinBuyEnergyBase::Price() const {
    // A free offer ignores the price list, but `Give` still counts it, which is how the free
    // refills run out.
    if (offer_.isFree) return 0;
    const int last = static_cast<int>(offer_.prices.size()) - 1;
    const int count = Container::Get<IBankManager>()->GetCount(offer_.counter);
    // The count of earlier purchases is the index, and the last price repeats. With prices of 10,
    // 20 and 40, a count of 0 costs 10, a count of 1 costs 20, and a count of 5 is clamped to
    // index 2 and costs 40.
    return offer_.prices[static_cast<size_t>(std::clamp(count, 0, last))];
}

void WinBuyEnergyBase::ShowPrice() {
    const int price = Price();
    currencyIcon_->SetActive(price > 0);
    btnBuy_->Label()->SetText(price > 0 ? Tools::NumberToString(price) : GetString("FREE"));
}

void WinBuyEnergyBase::Buy() {
    // Calculated anew rather than taken from the label, so the charge follows the current counter.
    const int price = Price();
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    counters->SuspendUpdate();
    const auto give = [this] { return Give(offer_.currency, offer_.amount, offer_.counter, offer_.source); };
    // `Pay` receives the giving as a callback, and its result decides whether the purchase
    // succeeded. A price of 0 skips the payment and gives directly.
    const bool isBought =
        price > 0 ? Container::Get<ICurrencyHelper>()->Pay(CurrencyType::Diamonds, price, offer_.source, give) : give();
    // Nothing will fly after a refusal, so the counters have to be released here. The window stays
    // open for another try.
    if (!isBought) return counters->ResumeUpdate();
    Fly(offer_.currency, btnBuy_->Host());
    Close();
}

void WinBuyEnergyBase::Describe() {
    Class<WinBuyEnergyBase> c("Game.Windows.WinBuyEnergyBase");
    c.bases<WindowAbstract>();
    c.parts<&WinBuyEnergyBase::btnBuy_, &WinBuyEnergyBase::purchaseAmount_, &WinBuyEnergyBase::currencyIcon_>();
}

// --- Energy

void WinBuyEnergy::Initialize() {
    using Counter = IBankManager::Counter;
    // Free and paid refills have separate counters, so free ones don't raise the price. With 2
    // free refills, counts 0 and 1 are free, and the next refill starts at the first paid price.
    // The fallback of 0 means no free refills.
    const bool isFree =
        Container::Get<IBankManager>()->GetCount(Counter::EnergyFree) < Setting("EnergyPurchaseFreeCount", 0);
    Show({.currency = CurrencyType::Energy,
          .amount = Setting("EnergyPurchaseAmount", 100),
          .prices = Container::Get<IGameRemoteConfig>()->GetModel("energy", EnergyRemoteConfig::Default).PriceList,
          .counter = isFree ? Counter::EnergyFree : Counter::Energy,
          .source = "energy_purchase",
          .isFree = isFree});
    ShowAds();
    Container::Get<IBankManager>()->OnCountersReset.Add(*this, [this] {
        // An offer that is already visible has its handlers. Calling `ShowAds` again would add
        // them a second time, and one tap would start two ads.
        if (!btnAds_->Host().Parent()->IsActive()) ShowAds();
    });
}

void WinBuyEnergy::ShowAds() {
    const auto settings =
        Container::Get<IGameRemoteConfig>()->GetModel("r_ads", RewardedAdsRemoteConfig::Default).BuyEnergySettings;
    adAmount_ = settings.AmountEnergy;
    // The ad disappears when the settings give no energy for it, or when the day's capacity is
    // used up: with a capacity of 3 it is offered at counts 0 to 2.
    const bool isOffered = adAmount_ > 0 && Container::Get<IBankManager>()->GetCount(IBankManager::Counter::EnergyAd) <
                                                settings.DailyCapacity;
    btnAds_->Host().Parent()->SetActive(isOffered);
    // Returns before any handler is added, so a later call after a counter reset can add them for
    // the first time.
    if (!isOffered) return;
    adPurchaseAmount_->SetText(Tools::GainToString(adAmount_));
    const auto ads = Container::Get<IAdManager>();
    ads->OnRewardedVideoLoaded.Add(*this, [this](const AdInfo&) { UpdateAdsButton(); });
    btnAds_->TheButton().OnClick.Add(*this, &WinBuyEnergy::Watch);
    UpdateAdsButton();
    // Started after the subscription above, so that a video that loads quickly still updates the
    // button.
    if (!ads->Enabled()) ads->Init(0);
}

void WinBuyEnergy::UpdateAdsButton() {
    if (Container::Get<IAdManager>()->CanShowRewardedVideo())
        btnAds_->EndWaiting();
    else
        btnAds_->BeginWaiting();
}

// The player gets the energy even if this window was closed while the ad was running.
void WinBuyEnergy::Watch() {
    btnAds_->BeginWaiting();
    // The amount is copied because `adAmount_` goes away with the window, while the reward is
    // still due.
    const auto onWatched = [amount = adAmount_, window = Ref<WinBuyEnergy>(this)](bool isDone) {
        if (!isDone) {
            // Ends the waiting state if another video is ready; otherwise the button waits for the
            // next one to load.
            if (window) window->UpdateAdsButton();
            return;
        }
        const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
        counters->SuspendUpdate();
        const bool isGiven = Give(CurrencyType::Energy, amount, IBankManager::Counter::EnergyAd, "energy_ad_watch");
        // The animation needs the button's position. If the window is gone or the energy couldn't
        // be given, the counters just resume.
        if (isGiven && window)
            Fly(CurrencyType::Energy, window->btnAds_->Host());
        else
            counters->ResumeUpdate();
        if (window) window->Close();
    };
    Container::Get<IAdManager>()->ShowRewardedVideo("energy_ad_watch", onWatched);
}

void WinBuyEnergy::Describe() {
    Class<WinBuyEnergy> c("Game.Windows.WinBuyEnergy");
    c.bases<WinBuyEnergyBase>();
    c.method("Initialize", &WinBuyEnergy::Initialize);
    c.parts<&WinBuyEnergy::btnAds_, &WinBuyEnergy::adPurchaseAmount_>();
}

// --- Event energy

namespace {

// The remote settings may name only the end of the product: "energy_1" for "shop.energy_1". Returns null if the store
// doesn't sell it.
std::shared_ptr<IStoreContent> OfferProduct(GameEvents::GameEventMergeMinerInfo& mine,
                                            const EventEnergyRemoteConfig& settings) {
    if (settings.Sku.empty() || settings.SkuAmount <= 0) return nullptr;
    const auto deals =
        Container::Get<IBankManager>()->GetProductGroup<IStarterPackStoreGroup>(ProductGroupType::BestDeals);
    if (!deals) return nullptr;
    // The dot makes the match start at a whole part of the name: ".energy_1" fits ".shop.energy_1"
    // but not ".shop.big_energy_1". Since the product gets a dot too, a full name in the settings
    // also matches.
    const std::string end = "." + settings.Sku;
    for (const auto& product : deals->StoreItems()) {
        const std::string sku = "." + product->Sku();
        // The length is checked first, because the unsigned subtraction would wrap around for a
        // shorter name and `substr` would throw.
        const bool isNamed = sku.size() >= end.size() && EqualIgnoringCase(sku.substr(sku.size() - end.size()), end);
        // `OfferEnergy` comes last, so the mine is asked only about a product that is named and
        // active. If it refuses, the search goes on.
        if (isNamed && product->IsActive() && mine.OfferEnergy(product->Sku(), settings.SkuAmount)) return product;
    }
    return nullptr;
}

}  // namespace

// Event energy is only useful in the mine, so the window closes when that does.
void WinBuyEventEnergy::Initialize() {
    const auto mine = Container::Get<GameEvents::IGameEventsManager>()->GetEvent<GameEvents::GameEventMergeMinerInfo>();
    // Without the event the window still opens and sells for diamonds, but it has no timer to
    // follow and no store product.
    if (mine)
        mine->TimerFinishEvent.Add(*this, [this] {
            // The event can end while the window is already closing.
            if (!IsClosing()) Close();
        });
    const auto settings =
        Container::Get<IGameRemoteConfig>()->GetModel("event_energy", EventEnergyRemoteConfig::Default);
    // `isFree` keeps its default of false: event energy has no free refills.
    Show({.currency = CurrencyType::EventEnergy,
          .amount = Setting("EventEnergyPurchaseAmount", 100),
          .prices = settings.PriceList,
          .counter = IBankManager::Counter::EventEnergy,
          .source = "event_energy_purchase"});
    const auto product = mine ? OfferProduct(*mine, settings) : nullptr;
    skuOffer_->SetActive(product != nullptr);
    if (!product) return;
    purchaseSkuAmount_->SetText(Tools::GainToString(settings.SkuAmount));
    // Added before `Initialize`, so no purchase result is missed. The handler shows the animation
    // and doesn't give energy itself.
    purchase_->OnPurchase.Add(*this, [this](bool isPaid) {
        if (isPaid) Fly(CurrencyType::EventEnergy, purchase_->Host());
    });
    purchase_->Initialize(product->Sku());
}

void WinBuyEventEnergy::Describe() {
    Class<WinBuyEventEnergy> c("Game.Windows.WinBuyEventEnergy");
    c.bases<WinBuyEnergyBase>();
    c.method("Initialize", &WinBuyEventEnergy::Initialize);
    c.parts<&WinBuyEventEnergy::skuOffer_, &WinBuyEventEnergy::purchaseSkuAmount_, &WinBuyEventEnergy::purchase_>();
}

}  // namespace Game::Windows
