/*
 * Signs the player in to the web store, with the saved token if it still works and otherwise with
 * the facts of the device. SignIn first has ReadToken decode the token, which also stores the user
 * id in the preferences, where UserId finds it. SignInWithDevice is the fallback; it trims the
 * device facts to the store's limits and reads the new token afterwards.
 */
#include "engine/services/payments/web_store_account.h"

#include "engine/logging/logger.h"
#include "platform/app/app.h"
#include "platform/base/texts.h"
#include "platform/digests/digests.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("PaymentXsolla");
constexpr const char* userIdKey = "xsolla_user_id";

// Decodes URL-safe Base64.
std::optional<std::string> Decoded(std::string_view part) {
    std::string text(part);
    std::ranges::replace(text, '-', '+');
    std::ranges::replace(text, '_', '/');
    // URL-safe Base64 usually omits the padding. The length is rounded up to a multiple of four: 6
    // characters become (6 + 3) / 4 * 4 = 8, so two "=" are added.
    text.resize((text.size() + 3) / 4 * 4, '=');
    return digests::FromBase64(text);
}

std::string FirstLetters(std::string_view text, size_t count) {
    std::string_view rest = text;
    while (count-- > 0 && !rest.empty()) TakeCharacter(rest);
    // Whole characters are taken off the front and the text is cut where they end, so no
    // multi-byte character is split. For the first 2 letters of "héllo", 3 of the 6 bytes remain
    // in rest, and the result is the 3 bytes of "hé".
    return std::string(text.substr(0, text.size() - rest.size()));
}

size_t Letters(std::string_view text) {
    size_t count = 0;
    for (; !text.empty(); ++count) TakeCharacter(text);
    return count;
}

std::string NewState() { return digests::Hex(digests::RandomBytes(16)); }

}  // namespace

std::optional<WebStoreToken> WebStoreToken::Read(std::string_view token) {
    const size_t first = token.find('.'), last = token.rfind('.');
    // The payload lies between two dots. The positions are equal if there is just one dot or none
    // at all. In "a.b.c" they are 1 and 3, which gives "b".
    if (first == last) {
        log.Error("token is malformed");
        return {};
    }
    try {
        const auto payload = Decoded(token.substr(first + 1, last - first - 1));
        if (!payload) throw JsonError("The payload isn't valid Base64");
        const Json claims = Json::Parse(*payload);
        // Absent claims become an empty id and zero times. A token without "exp" therefore counts
        // as expired in ReadToken.
        return WebStoreToken{claims["sub"].To<std::string>(""), claims["iat"].To<int64_t>(0),
                             claims["exp"].To<int64_t>(0)};
    } catch (const std::exception&) {  // the exception's text may contain parts of the token
        log.Error("Can't deserialize JWT token payload");
        return {};
    }
}

std::string WebStoreAccount::UserId(const Preferences& preferences) { return preferences.GetText(userIdKey); }

bool WebStoreAccount::ReadToken() {
    if (!web_store::HasToken()) return false;
    const auto token = WebStoreToken::Read(web_store::Token());
    if (!token) return false;
    const auto date = [](int64_t time) {  // clamped, since the token may contain any number
        return (DateTime::FromUnix(0) + TimeSpan::Seconds(static_cast<double>(time))).ToText();
    };
    log.Info("UserId: {} TokenIatTime: {} TokenExpTime: {}", token->userId, date(token->issued), date(token->expires));
    Preferences& preferences = app::TheApp().GetPreferences();
    // The id is stored even if the token has expired, since it still tells who the player is.
    if (token->userId != UserId(preferences)) preferences.SetText(userIdKey, token->userId);
    return UnixNow() < token->expires;
}

Task<bool> WebStoreAccount::SignIn() {
    bool isSignedIn = false;
    try {
        if (ReadToken()) isSignedIn = co_await web_store::SignInWithToken();
    } catch (const KitError&) {  // the store no longer accepts the token, or can't be reached
    }
    if (isSignedIn) co_return true;
    co_return co_await SignInWithDevice();
}

Task<bool> WebStoreAccount::SignInWithDevice() {
    const web_store::DeviceFacts device = FitToStoreLimits(web_store::GetDevice());
    const std::string name = device.model + ":" + device.name;  // never log the id, which is enough to sign in
    try {
        co_await web_store::SignIn(device, NewState());
    } catch (const KitError& error) {
        // A missing connection is an ordinary case and isn't logged; the caller just gets false.
        if (!web_store::ProblemOf(error).isNetwork) log.Error("AuthViaDeviceID: {}\nDevice: '{}'", error.what(), name);
        co_return false;
    }
    log.Info("AuthViaDeviceID: Success Device: '{}'", name);
    // Called to store the user id of the new token. Its result doesn't matter here, as the sign-in
    // has already succeeded.
    ReadToken();
    co_return true;
}

web_store::DeviceFacts FitToStoreLimits(web_store::DeviceFacts device) {
    constexpr size_t minIdLength = 16, maxNamesLength = 99;
    // Zeros in front keep the id the same at each sign-in: "abc" becomes 13 zeros followed by
    // "abc".
    if (device.id.size() < minIdLength) device.id.insert(0, minIdLength - device.id.size(), '0');
    device.model = FirstLetters(device.model, maxNamesLength);
    // Model and name share the 99 characters. A model of 60 leaves 39 for the name, and one of 120
    // is cut to 99 and leaves none. The model must be cut first, or the subtraction would wrap
    // around.
    device.name = FirstLetters(device.name, maxNamesLength - Letters(device.model));
    return device;
}

}  // namespace DeduzUrazod
