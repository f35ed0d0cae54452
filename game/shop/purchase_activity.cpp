/*
 * Runs a purchase as a coroutine, from the waiting window to the final message. Start refuses if
 * another transaction is active, otherwise it starts Run, which calls Pay; Pay opens the store if
 * necessary and lets Buy wait for the result. OpenStore and Buy turn an event of the bank manager
 * into an awaited promise, so they add their listener before they make the call that may raise it.
 * The currency counters are suspended meanwhile and must be resumed on success and on failure.
 */
#include "game/shop/purchase_activity.h"

#include "engine/core/coroutine_starter.h"
#include "engine/logging/logger.h"
#include "engine/ui/windows/dialogs.h"
#include "game/hud/counters.h"
#include "game/rewards/reward.h"
#include "platform/audio/audio.h"
#include "platform/text/translations.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("PurchaseActivity");
using Product = std::shared_ptr<IStoreContent>;

Task<bool> OpenStore(Owner& run) {
    const auto bank = Container::Get<IBankManager>();
    const auto answer = std::make_shared<Promise<bool>>();
    // Added before InitStore, because a store that is already open answers within that call.
    const int listener = bank->OnStoreInitCompleted.Add(run, [answer](bool isOpen) { answer->Resolve(isOpen); });
    bank->InitStore();
    const bool isOpen = co_await answer->Wait();
    bank->OnStoreInitCompleted.Remove(listener);
    co_return isOpen;
}

// Waits for the end of this purchase. OnPurchaseCompleted also reports earlier orders, even of the same product.
Task<PaymentState> Buy(Owner& run, Product product) {
    const auto bank = Container::Get<IBankManager>();
    const auto answer = std::make_shared<Promise<PaymentState>>();
    // ShopPayments forgets its active transaction before it reports the end of it. A report that
    // arrives while one is still active belongs to an earlier order and is skipped. The plain
    // pointer is enough, since the coroutine's own `bank` lives as long as it waits.
    const auto onEnded = [answer, bank = bank.get()](PaymentState state, const Product&) {
        if (!bank->HasActiveTransaction()) answer->Resolve(state);
    };
    const int listener = bank->OnPurchaseCompleted.Add(run, onEnded);
    // Needed when a purchase is refused because another is active: the listener skips that report,
    // and nothing else would end the wait. If the garden is discarded, the listener has already
    // answered with Cancel, which stands.
    if (!bank->Purchase(product)) answer->Resolve(PaymentState::Fail);  // unless the reason was reported
    const PaymentState state = co_await answer->Wait();
    bank->OnPurchaseCompleted.Remove(listener);
    co_return state;
}

// An error ends like a failed payment. Otherwise, the window that waits for the result would stay open for good.
Task<PaymentState> Pay(Owner& run, Product product) {
    try {
        bool isOpen = Container::Get<IBankManager>()->Initialized();
        if (!isOpen) isOpen = co_await OpenStore(run);
        // A store that doesn't open is shown to the player as a missing connection, whatever the
        // cause was.
        if (!isOpen) co_return PaymentState::NoInternetConnection;
        co_return co_await Buy(run, product);
    } catch (const std::exception& error) {
        log.Error(error);
        co_return PaymentState::Fail;
    }
}

// Looks once per frame whether the window still exists. Returns at once if there is none.
Task<> Closed(Owner& run, Ref<WindowAbstract> window) {
    while (window) co_await NextFrame();
}

Task<> Run(Owner& run, Product product, Action<bool> finish, std::optional<Vector2> from) {
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    // Keeps the counters at their old values, so that they don't jump before the pieces have flown
    // to them.
    counters->SuspendUpdate();
    const Ref<WindowAbstract> waiting = Open("WinWaiting", {Translated("common", "TRANSACTION_WAIT")});
    // Read while the window still exists, since it is gone by the time the pieces start to fly.
    const Vector2 middle = waiting ? waiting->Host().WorldPosition() : Vector2();
    const PaymentState state = co_await Pay(run, product);
    if (waiting && !waiting->IsClosing()) waiting->Close();
    co_await Closed(run, waiting);
    if (state == PaymentState::Success) {
        audio::Play("common:purchase");
        UI::AnimateCurrencies(product->Reward(), from.value_or(middle));
        // An error in the caller's code must not skip the line that resumes the counters.
        try {
            finish(true);
        } catch (const std::exception& error) {  // queued windows wait until the counters have been resumed
            log.Error(error);
        }
        if (!counters->IsFlying()) counters->ResumeUpdate();  // the product's owner may have started a flight, too
        co_return;
    }
    // Nothing flies after a failure, so the counters resume before a message is shown. States
    // other than the two below, such as Fail or Pending, end without a message. The caller gets
    // its answer once the message is closed.
    counters->ResumeUpdate();
    if (state == PaymentState::NoInternetConnection)
        co_await Closed(run, Open<Win1BtnDlg>(Translated("preload", "CONNECTION_ERROR")));
    if (state == PaymentState::Cancel)
        co_await Closed(run, Open<Win1BtnDlg>(Translated("common", "TRANSACTION_CANCEL")));
    finish(false);
}

}  // namespace

void PurchaseActivity::Start(const Product& product, std::optional<Vector2> from, const Action<bool>& finishAction) {
    // Checked before anything is opened: the caller gets its answer within this call, and no
    // window appears.
    if (Container::Get<IBankManager>()->HasActiveTransaction()) {
        log.Error("Bank manager has active transactions");
        return finishAction(false);
    }
    CoroutineStarter::StartCoroutine(&Run, product, finishAction, from).RunDetached();
}

}  // namespace Game
