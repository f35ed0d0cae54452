/*
 * Stamps the start and the end of a load in seconds since the environment started; a failed load
 * gets no end time.
 */
#include "engine/resources/counted_resource.h"

#include "platform/outside/environment.h"

namespace DeduzUrazod {

void CountedResource::Begin(bool isAsync) {
    isAsync_ = isAsync;
    isLoaded_ = false;
    began_ = TheEnvironment().SinceStart().TotalSeconds();
}

void CountedResource::End(bool isLoaded) {
    isLoaded_ = isLoaded;
    if (isLoaded) ended_ = TheEnvironment().SinceStart().TotalSeconds();
}

}  // namespace DeduzUrazod
