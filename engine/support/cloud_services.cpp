/*
 * Turns the answer of cloud::Check() into one bool: Available gives true, while another status or
 * a std::exception becomes a text that is logged before false is returned, so that whoever waits
 * for the result gets no such exception.
 */
#include "engine/support/cloud_services.h"

#include "engine/logging/logger.h"
#include "platform/kits/cloud.h"
#include "platform/types/types.h"

namespace DeduzUrazod {

static const VortaLog log = LogManager::GetLogger("CloudServicesInitializator");

Task<bool> CloudServicesInitializator::Check() {
    std::string problem;
    try {
        const cloud::Status status = co_await cloud::Check();
        if (status == cloud::Status::Available) {
            log.Info("Initialization status: Available");
            co_return true;
        }
        problem = EnumerationText(typeOf<cloud::Status>, static_cast<int>(status));
    } catch (const std::exception& error) {
        problem = error.what();
    }
    log.Error("Could not resolve all dependencies: {}", problem);
    co_return false;
}

}  // namespace DeduzUrazod
