/*
 * Registers the types of particles and skeletons, each after those here that it is built from.
 */
#include "platform/effects/particles.h"
#include "platform/effects/skeleton.h"

namespace pond {

void DescribeEffects() {
    KeyFrame::Describe();
    ParticleSettings::Describe();
    Particles::Describe();
    SkeletonTracks::Describe();
    SkeletonClip::Describe();
    Skeleton::Describe();
}

}  // namespace pond
