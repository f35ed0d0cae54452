/*
 * Keeps a reference to the newest starter and lends its `host_` to tasks as their owner, so that
 * destroying this owner ends them together.
 */
#include "engine/core/coroutine_starter.h"

#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

Ref<CoroutineStarter>& Newest() {
    static Ref<CoroutineStarter> newest;
    return newest;
}

}  // namespace

void CoroutineStarter::Describe() {
    Class<CoroutineStarter> c("DeduzUrazod.CoroutineStarter");
    c.bases<Component>();
}

void CoroutineStarter::OnCreated() { Newest() = this; }

Owner& CoroutineStarter::Host() { return *Newest()->host_; }

void CoroutineStarter::StopAllCoroutines() {
    // The new owner is in place before the old one is destroyed, so a task started during the
    // destruction gets an owner that lasts.
    if (CoroutineStarter* starter = Newest().Get()) Destroy(*std::exchange(starter->host_, Make<Owner>()));
}

}  // namespace DeduzUrazod
