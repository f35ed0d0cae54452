// A store on the web, for phones without one. With the stand-in an order is done as soon as its browser has closed, and
// forgotten when the program ends. The settings file can answer
//     "web_store.GetCatalogue": {"coins_1": "4.99"}       what is for sale, and its price: nothing without it
//     "web_store.GetOrder": {"status": "done", "product": "coins_1"}
//     "web_store.CreateOrder": {"error": "401 8002"}      any call can fail: see Problem
#pragma once
#include <optional>

#include "platform/base/task.h"

struct KitError;

namespace web_store {

// The text of this store's KitError: "NetworkError", "OrderNotFound", or an HTTP status and the store's own code.
// "401" with "8002": sign in again.
struct Problem {
    bool isNetwork = false, isOrderNotFound = false;
    std::string status, code;
};
Problem ProblemOf(const KitError& error);

void SetUp(bool isSandbox, bool tellsMore);

// The player's access: a JSON web token, which nobody may log.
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
    std::optional<std::string> price;  // a number with a point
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
Task<> Track(int order, bool playerPays);  // until it is done
Task<OrderState> GetOrder(int order);

// Opens the page on which the player pays.
Task<bool> OpenBrowser(std::string payToken);  // until it has closed: true when the player closed it
bool IsBrowserOpen();
void CloseBrowser();

}  // namespace web_store
