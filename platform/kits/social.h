// The social network: the player's account and picture there, shared links, and the events that it counts itself.
#pragma once
#include <optional>

#include "platform/kits/analytics.h"

namespace social {

// Before Open().
void SetAutomaticEvents(bool isOn);
void SetCollectsAdvertiserId(bool isOn);

Task<> Open();
bool IsOpen();
bool HasAutomaticEvents();
std::string ApiVersion();

enum class Access { Read, Publish };
Task<std::string> SignIn(std::vector<std::string> permissions, Access access);  // the user's id; "" when canceled
bool IsSignedIn();
void SignOut();

Task<std::string> Get(std::string request);  // "/me?fields=id,name": the answer's JSON
Task<bool> Share(std::string link);          // false: canceled

void Send(const std::string& event, const EventValues& values, std::optional<double> sum = {});
void SendPurchase(double price, const std::string& currency, const EventValues& values);
void SendActivation();

}  // namespace social
