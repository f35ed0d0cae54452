// Attribution: finds out whether an ad or a campaign led to the installation.
#pragma once
#include <map>
#include <string>

#include "platform/base/event.h"

namespace pond::attribution {

struct News {
    enum class Kind { Conversion, ConversionFailed, Opened, OpeningFailed };  // Opened: through the link of an ad
    Kind kind;
    std::string text;  // JSON such as {"af_status":"Non-organic","media_source":"..","campaign":".."}, or an error
};
// A conversion may be reported at every start, and is held back until there is a listener. The simulated service
// reports an organic installation, or the settings file's answer to "attribution.Start".
Event<const News&>& OnNews();

void SetDebug(bool isDebug);
void Open(const std::string& key, const std::string& appId = {});
void Start();
void Stop(bool isStopped);  // false resumes it
void Send(const std::string& event, const std::map<std::string, std::string>& values);
std::string Version();
std::string InstallId();

}  // namespace pond::attribution
