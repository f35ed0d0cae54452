/*
 * Tracks which owners exist and takes them through their destruction. Life::Begin() gives a new
 * owner a slot and a fresh id in a table that other threads may read; Life::End() clears the slot,
 * which makes the owner's Refs null. Destroy() moves an owner and its parts through the steps
 * together, and step_ records how far each has come. Releasing the last shared pointer leads there
 * too, then queues the object in Dead() until FreeDestroyed() deletes it.
 */
#include "platform/base/owner.h"

#include <cxxabi.h>
#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <thread>

#include "platform/base/animations.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/base/task.h"

namespace pond {

namespace {

std::thread::id mainThread = std::this_thread::get_id();

// Never freed: static owners are destroyed after the end of main().
struct Slots {
    std::vector<uint32_t> unused;
    std::vector<Owner*> owners{nullptr};  // by slot
    std::vector<const void*> tables;      // all tables that Life::ownerIds_ has pointed to
    uint32_t capacity = 1;
    uint32_t lastId = 0;
};
Slots& AllSlots() {
    static Slots& slots = *new Slots;
    return slots;
}

constinit std::atomic<uint32_t> firstTable = ~0u;  // the table before the first owner: slot 0, whose value equals no id

// Destroy() takes the steps in this order and compares them by number. RefsEmpty and Removed are
// separate, so that the Refs to the collected parts are null before OnLeave() runs for the first
// of them.
enum Step { Untouched, AnimationsCancelled, Ending, RefsEmpty, Removed, TasksDropped, Ended };

std::vector<Owner*>& Dead() {
    static std::vector<Owner*>& dead = *new std::vector<Owner*>;
    return dead;
}

// The deleter of the shared pointers. The last one may be released on another thread, so the work
// moves to the main thread. If the owner was destroyed earlier, Destroy() returns at once and the
// object is only queued.
void ReleaseOwner(Owner* owner) {
    if (!IsMainThread()) return RunOnMainThread([owner] { ReleaseOwner(owner); });
    Destroy(*owner);
    Dead().push_back(owner);
}

}  // namespace

void SetMainThread() { mainThread = std::this_thread::get_id(); }
bool IsMainThread() { return std::this_thread::get_id() == mainThread; }

#ifndef NDEBUG
void AssertMainThread() {
    if (!IsMainThread()) throw std::logic_error("owners, Refs, events and tasks may only be used on the main thread");
}
#endif

constinit std::atomic<Life::Slot*> Life::ownerIds_ = &firstTable;

Life Life::Begin(Owner& owner) {
    AssertMainThread();
    Slots& slots = AllSlots();
    if (slots.unused.empty()) {
        // The first owner finds 1 == 1 and gets a table of 1024 slots. As slot 0 stays unused,
        // 1023 owners fit at a time; one more doubles it to 2048.
        if (slots.owners.size() == slots.capacity) {
            // The old table isn't freed, since another thread may be reading it. All old tables together are as large
            // as the new one.
            Slot* larger = new Slot[slots.capacity = std::max(1024u, slots.capacity * 2)]();
            for (size_t i = 0; i < slots.owners.size(); i++) larger[i] = ownerIds_.load()[i].load();
            slots.tables.push_back(larger);
            // Published only after it is filled, or another thread could find zeros and take
            // living owners for destroyed ones.
            ownerIds_ = larger;
        }
        slots.unused.push_back(static_cast<uint32_t>(slots.owners.size()));
        slots.owners.push_back(nullptr);
    }
    Life life;
    life.slot_ = slots.unused.back();
    // A reused slot gets a new id, so an old Life with that slot doesn't match the new owner.
    life.id_ = ++slots.lastId;
    slots.unused.pop_back();
    slots.owners[life.slot_] = &owner;
    ownerIds_.load()[life.slot_] = life.id_;
    return life;
}

void Life::End() {
    // Both the RefsEmpty step and the destructor call this. Without the check, the slot would be
    // listed as unused twice, and two owners would share it.
    if (!StillExists()) return;
    ownerIds_.load()[slot_] = 0;
    AllSlots().owners[slot_] = nullptr;
    AllSlots().unused.push_back(slot_);
}

std::vector<Owner*> AllOwners() {
    std::vector<Owner*> owners = AllSlots().owners;
    std::erase(owners, nullptr);
    return owners;
}

void Owner::CollectParts(std::vector<Owner*>& parts) { parts.push_back(this); }

Owner::~Owner() {
    if (tasks_) {
        LogError("an owner (id {}) was destroyed while its tasks were still running: they were cancelled", Id());
        step_ = TasksDropped;
    }
    life_.End();
    DropTasks();
}

std::string Owner::ToString() const { return ClassName(typeid(*this)); }

// step_ rises before the step runs, so a handler that calls Destroy() again doesn't repeat it. A
// part that is first found at Removed takes steps 1 to 4 in a row here.
void Owner::AdvanceTo(int step) {
    while (step_ < step) RunStep(++step_);
}

void Owner::RunStep(int step) {
    try {
        switch (step) {
            case AnimationsCancelled: return Animations::CancelAllOf(*this);
            case Ending: return OnEnding();
            case RefsEmpty:
                // Animations are left if a completion in the first step destroyed the parent, whose Destroy() then
                // overtakes that step.
                Animations::CancelAllOf(*this);
                return life_.End();
            case Removed: return OnLeave();
            case TasksDropped: return DropTasks();
            case Ended: return OnEnded();
        }
    } catch (...) {
        LogCurrentException("while the object was being destroyed", this);
    }
}

void Owner::DropTasks() {
    while (tasks_) tasks_->Drop();
}

void Destroy(Owner& owner) {
    AssertMainThread();
    if (owner.step_ != Untouched) return;
    DeferredFrees untilReturn;
    std::vector<Owner*> ending;  // includes parts that handlers remove from the tree meanwhile
    std::vector<Owner*> parts;
    for (int step = AnimationsCancelled; step <= Ended; step++) {
        // CollectParts() no longer finds parts that have left the tree, but they still have to
        // take the remaining steps.
        for (size_t i = 0; i < ending.size(); i++) ending[i]->AdvanceTo(step);
        // Handlers may create new parts, so repeat this until all parts have taken the step.
        for (bool again = true; again;) {
            again = false;
            parts.clear();
            owner.CollectParts(parts);
            for (Owner* part : parts) {
                if (part->step_ >= step) continue;
                ending.push_back(part);
                part->AdvanceTo(step);
                again = true;
            }
        }
    }
}

std::shared_ptr<Owner> WrapOwner(Owner* object) { return std::shared_ptr<Owner>(object, ReleaseOwner); }

void FreeDestroyed() {
    std::vector<Owner*> dead;
    while (!Dead().empty()) {
        // Destructors may release further owners, which adds to Dead(). The swap keeps that from
        // changing the vector that is being iterated, and the outer loop frees the newcomers.
        dead.swap(Dead());
        for (Owner* owner : dead) delete owner;
        dead.clear();
    }
}

void ThrowGone(const char* signature) {
    // "... [T = Item]"
    std::string_view type = signature;
    type = type.substr(type.rfind('=') + 2);
    throw GoneError(fmt::format("this {} was destroyed", WithoutPond(type.substr(0, type.size() - 1))));
}

Life LifeOfOwner(const Owner* owner) { return owner ? owner->GetLife() : Life(); }

std::string ClassName(const std::type_info& type) {
    std::string name = Demangled(type.name());
    // "Game::List<Game::Item>" becomes "List". The arguments are cut first, since they may contain
    // colons too.
    name.resize(std::min(name.size(), name.find('<')));
    return name.substr(name.rfind(':') + 1);
}

std::string Demangled(const char* symbol) {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(symbol, nullptr, nullptr, &status), std::free);
    return WithoutPond(text ? text.get() : symbol);
}

std::string WithoutPond(std::string_view name) {
    constexpr std::string_view prefix = "pond::";
    std::string rest;
    for (size_t at; (at = name.find(prefix)) != name.npos; name.remove_prefix(at + prefix.size())) {
        // "respond::Item" stays as it is, while "vector<pond::Item>" becomes "vector<Item>".
        const bool isWhole =
            at == 0 || (!std::isalnum(static_cast<unsigned char>(name[at - 1])) && name[at - 1] != '_');
        rest += name.substr(0, isWhole ? at : at + prefix.size());
    }
    return rest.append(name);
}

}  // namespace pond
