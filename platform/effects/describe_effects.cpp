#include "platform/effects/skeleton.h"

void DescribeEffects() {
    KeyFrame::Describe();
    SkeletonTracks::Describe();
    SkeletonClip::Describe();
    Skeleton::Describe();
}
