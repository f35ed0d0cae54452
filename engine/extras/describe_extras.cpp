#include "engine/extras/diagnostics/load_watchdog.h"
#include "engine/extras/diagnostics/log_migration.h"
#include "engine/extras/diagnostics/payload.h"
#include "engine/extras/media/subtitles.h"
#include "engine/extras/media/text_sprites.h"
#include "engine/extras/tools/formuler.h"
#include "engine/updates/cipher.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

namespace {

void DescribeLoadWatchdog() {
    Class<LoadingStage> stage("DeduzUrazod.LoadingStage");
    stage.property("Name", &LoadingStage::Name);
    stage.property("Id", &LoadingStage::Id);
    stage.property("MaxTime", &LoadingStage::MaxTime);
    stage.property("ElapsedTime", &LoadingStage::ElapsedTime);
    stage.property("Info", &LoadingStage::Info);
    stage.property("ErrorMsg", &LoadingStage::ErrorMsg);
    stage.method("Complete", &LoadingStage::Complete).optional();
    stage.method("CompleteWithError", &LoadingStage::CompleteWithError).optional();
    Class<LoadWatchdog> watchdog("DeduzUrazod.LoadWatchdog");
    watchdog.staticMethod("CreateAndRegisterLoadingStage", +[](const std::string& name, std::optional<float> maxTime) {
        return LoadWatchdog::CreateAndRegisterLoadingStage(name, maxTime.value_or(LoadingStage::DefaultMaxTime));
    });
}

void DescribePayloadPreprocessor() {
    Class<PayloadPreprocessor> c("DeduzUrazod.PayloadPreprocessor");
    c.constructor<int, int, std::map<std::string, std::string>, std::vector<std::string>>();
    c.constructor<int, int>();
    c.method("Preprocess", +[](const PayloadPreprocessor& self, const AnalyticsEvent& event) {
        return std::make_shared<AnalyticsEvent>(self.Preprocess(event));
    });
}

void DescribeCipher() {
    Class<Cipher> c("DeduzUrazod.Cipher");
    c.constructor<std::string>().optional();
    c.method("Encrypt", &Cipher::Encrypt);
    c.method("Decrypt", &Cipher::Decrypt);
}

}  // namespace

void DescribeExtras() {
    Formuler::Describe();
    GlyphData::Describe();
    LogMigrationHelper::Describe();
    Subtitles::Describe();
    DescribeLoadWatchdog();
    DescribePayloadPreprocessor();
    DescribeCipher();
}
