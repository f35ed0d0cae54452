// A web store, for devices without a store of their own. In the simulation, an order is done as soon as its browser is
// closed, and orders are forgotten when the program ends. The settings file can answer:
//     "web_store.GetCatalogue": {"coins_1": "4.99"}       products for sale, with prices; none by default
//     "web_store.GetOrder": {"status": "done", "product": "coins_1"}
//     "web_store.CreateOrder": {"error": "401 8002"}      any call can fail: see Problem
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "platform/base/task.h"

namespace pond {
struct KitError;
}

namespace pond::web_store {

// A KitError of this store, parsed: its text is "NetworkError", "OrderNotFound", or an HTTP status and a code of the
// store. "401" with "8002" means that the player must sign in again.
struct Problem {
    bool isNetwork = false, isOrderNotFound = false;
    std::string status, code;
};
Problem ProblemOf(const KitError& error);

void SetUp(bool isSandbox, bool isVerbose);

// The player is authenticated by a JSON web token, which must not be logged.
struct DeviceFacts {
    std::string id, model, name;
};
DeviceFacts GetDevice();
Task<> SignIn(DeviceFacts device, const std::string& state);
Task<bool> SignInWithToken();
bool HasToken();
std::string Token();

struct Item {
    std::string product, name, description;
    std::optional<std::string> price;  // a number with a decimal point
    std::string currency;
};
Task<std::vector<Item>> GetCatalogue(int limit, int offset, std::string locale, std::string country);

struct Order {
    int id = 0;
    std::string payToken;
};
struct OrderState {
    std::string status;  // "new", "paid", "done" or "cancel"
    std::vector<std::string> products;
};
Task<Order> CreateOrder(std::string product, std::string currency, std::string locale);
Task<> Track(int order, bool playerPays);  // completes when the order is done
Task<OrderState> GetOrder(int order);

// Opens the page on which the player pays.
Task<bool> OpenBrowser(std::string payToken);  // completes when it is closed; true if the player closed it
bool IsBrowserOpen();
void CloseBrowser();

}  // namespace pond::web_store
