// The social network: the player's account and picture, sharing links, and the network's own analytics.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "platform/kits/analytics.h"

namespace pond::social {

// Must be called before Open().
void SetAutomaticEvents(bool isOn);
void SetCollectsAdvertiserId(bool isOn);

Task<> Open();
bool IsOpen();
bool HasAutomaticEvents();
std::string ApiVersion();

enum class Access { Read, Publish };
Task<std::string> SignIn(std::vector<std::string> permissions, Access access);  // returns the user's id; "" if canceled
// Also valid before Open().
bool IsSignedIn();
void SignOut();

Task<std::string> Get(std::string request);  // such as "/me?fields=id,name"; returns JSON
Task<bool> Share(std::string link);          // returns false if cancelled

void Send(const std::string& event, const EventValues& values, std::optional<double> sum = {});
void SendPurchase(double price, const std::string& currency, const EventValues& values);
void SendActivation();

}  // namespace pond::social
