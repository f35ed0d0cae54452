#include "engine/extras/formuler.h"
#include "engine/extras/log_migration.h"
#include "engine/extras/subscriptions.h"
#include "engine/extras/subtitles.h"
#include "engine/extras/text_sprites.h"

using namespace DeduzUrazod;

void DescribeExtras() {
    Formuler::Describe();
    GlyphData::Describe();
    LogMigrationHelper::Describe();
    SubscriptionData::Describe();
    Subtitles::Describe();
}
