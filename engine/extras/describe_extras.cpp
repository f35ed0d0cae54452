#include "engine/extras/subscriptions.h"
#include "engine/extras/subtitles.h"

using namespace DeduzUrazod;

void DescribeExtras() {
    SubscriptionData::Describe();
    Subtitles::Describe();
}
