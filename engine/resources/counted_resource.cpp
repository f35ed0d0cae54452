#include "engine/resources/counted_resource.h"

#include "platform/outside/outside.h"

namespace DeduzUrazod {

void CountedResource::Begin(bool isAsync) {
    isAsync_ = isAsync;
    isLoaded_ = false;
    began_ = TheOutside().SinceStart().TotalSeconds();
}

void CountedResource::End(bool isLoaded) {
    isLoaded_ = isLoaded;
    if (isLoaded) ended_ = TheOutside().SinceStart().TotalSeconds();
}

}  // namespace DeduzUrazod
