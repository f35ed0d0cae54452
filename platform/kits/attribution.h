// The origin of the installation: an ad, a campaign, or nothing of the kind.
#pragma once
#include <map>

#include "platform/base/event.h"

namespace attribution {

struct News {
    enum class Kind { Conversion, ConversionFailed, Opened, OpeningFailed };  // Opened: by an ad's link
    Kind kind;
    std::string text;  // JSON such as {"af_status":"Non-organic","media_source":"..","campaign":".."}, or the error
};
// A conversion may be told at every start, and waits for the first listener. The stand-in tells an organic one, or what
// the settings file answers to "attribution.Start".
Event<const News&>& OnNews();

void SetDebug(bool isDebug);
void Open(const std::string& key, const std::string& appId = {});
void Start();
void Stop(bool isStopped);  // false: it goes on
void Send(const std::string& event, const std::map<std::string, std::string>& values);
std::string Version();
std::string InstallId();

}  // namespace attribution
