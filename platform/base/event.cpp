/*
 * Keeps an event's listeners in numbered slots and lets them change while they are being called.
 * The first insertion creates the list, and the last Release() deletes it; the Listeners object is
 * one holder, each running ListenerIteration another. Insertions and removals go through
 * Writable(), which copies a list that an iteration holds, so that the iteration goes on over the
 * old one. Clear() just lets go of the list.
 */
#include "platform/base/event.h"

#include <algorithm>

#include "platform/base/log.h"

namespace pond {

// The slots of removed listeners stay empty until new listeners reuse them.
struct Listeners::List {
    struct Slot {
        AnyAction listener;
        // 0 marks a vacated slot; Insert() gives ids from 1 on.
        int id = 0;
    };
    std::atomic<int> holders = 1;
    std::vector<Slot> slots;
    // With 5 slots, removing 1 and then 3 leaves {1, 3} here: the next listener takes slot 3, the
    // one after it slot 1.
    std::vector<size_t> freeSlots;  // the most recently freed one last

    size_t Count() const { return slots.size() - freeSlots.size(); }
    void Release() {
        if (--holders == 0) delete this;
    }
};

bool Listeners::IsEmpty() const {
    return !list_ || std::ranges::none_of(list_->slots, [](auto& slot) { return slot.listener.CanBeCalled(); });
}

// Returns a list that may be changed. If the current one is being iterated by Raise(), this is a copy.
Listeners::List& Listeners::Writable() {
    if (!list_) list_ = new List;
    if (list_->holders > 1) {
        auto* copy = new List;
        copy->slots = list_->slots;
        copy->freeSlots = list_->freeSlots;
        // The copy keeps the slot numbers, so an index found before the call is still right after
        // it, which EraseAt() relies on.
        std::exchange(list_, copy)->Release();
    }
    return *list_;
}

// Returns the listener to the caller, to be destroyed last: its destructor may run code that changes this list.
AnyAction Listeners::Vacate(List& list, size_t slot) {
    list.freeSlots.push_back(slot);
    list.slots[slot].id = 0;
    return std::move(list.slots[slot].listener);
}

int Listeners::Insert(const AnyAction& listener) {
    static std::atomic<int> newest = 0;
    if (!listener || Find(listener)) return 0;
    List& list = Writable();
    // Keeps listeners that can't be called any more alive until the return. By then the new
    // listener is in place, and their destructors may change the list.
    std::vector<AnyAction> gone;
    for (size_t i = 0; i < list.slots.size(); i++) {
        const AnyAction& old = list.slots[i].listener;
        if (old && !old.CanBeCalled()) gone.push_back(Vacate(list, i));
    }
    if (list.Count() == 0) {
        list.slots.clear();
        list.freeSlots.clear();
    }
    size_t slot = list.slots.size();
    if (list.freeSlots.empty()) {
        list.slots.emplace_back();
    } else {
        slot = list.freeSlots.back();
        list.freeSlots.pop_back();
    }
    list.slots[slot] = {listener, ++newest};
    return newest;
}

std::optional<size_t> Listeners::Find(const AnyAction& listener) const {
    if (!list_) return {};
    auto found = std::ranges::find(list_->slots, listener, &List::Slot::listener);
    if (found == list_->slots.end()) return {};
    return found - list_->slots.begin();
}

bool Listeners::Erase(const AnyAction& listener) {
    auto slot = listener ? Find(listener) : std::nullopt;
    if (slot) EraseAt(*slot);
    return slot.has_value();
}

bool Listeners::Erase(int id) {
    // Vacated slots have the id 0, so a search for it could find one of them.
    if (!list_ || !id) return false;
    auto found = std::ranges::find(list_->slots, id, &List::Slot::id);
    if (found == list_->slots.end()) return false;
    EraseAt(found - list_->slots.begin());
    return true;
}

void Listeners::EraseAt(size_t slot) {
    List& list = Writable();
    AnyAction gone = Vacate(list, slot);
    if (list.Count() == 0) Clear();
}

void Listeners::Clear() {
    // list_ is null before the release, since that may destroy listeners whose destructors use
    // this object again.
    if (List* list = std::exchange(list_, nullptr)) list->Release();
}

ListenerIteration::ListenerIteration(const Listeners& listeners) : list_(listeners.list_) {
    if (list_) ++list_->holders;
}

ListenerIteration::~ListenerIteration() {
    if (list_) list_->Release();
}

const AnyAction* ListenerIteration::Next() {
    while (list_ && next_ < list_->slots.size()) {
        // The pointer stays valid during the call, because this iteration's hold makes Writable()
        // copy the list instead of changing it.
        const AnyAction& listener = list_->slots[next_++].listener;
        if (listener.CanBeCalled()) return &listener;
    }
    return nullptr;
}

void LogAlreadyListening(const AnyAction& listener) {
    LogError("{} {} is already a listener", listener.Target()->TargetText(), listener.Target()->MethodText());
}

}  // namespace pond
