#include "platform/base/event.h"

#include "platform/base/log.h"

// The places of removed listeners stay in the list, empty, until new listeners take them.
struct Listeners::List {
    struct Place {
        AnyAction listener;
        int id = 0;
    };
    std::atomic<int> holders = 1;
    std::vector<Place> places;
    std::vector<size_t> vacated;  // free places, the most recently freed one last

    size_t Count() const { return places.size() - vacated.size(); }
    void Release() {
        if (--holders == 0) delete this;
    }
};

bool Listeners::IsEmpty() const {
    return !list_ || std::ranges::none_of(list_->places, [](auto& place) { return place.listener.CanBeCalled(); });
}

// Returns a list that may be changed. If the current one is being iterated by Raise(), this is a copy.
Listeners::List& Listeners::Changeable() {
    if (!list_) list_ = new List;
    if (list_->holders > 1) {
        auto* copy = new List;
        copy->places = list_->places;
        copy->vacated = list_->vacated;
        std::exchange(list_, copy)->Release();
    }
    return *list_;
}

// Returns the listener to the caller, to be destroyed last: its destructor may run code that changes this list.
AnyAction Listeners::Vacate(List& list, size_t place) {
    list.vacated.push_back(place);
    list.places[place].id = 0;
    return std::move(list.places[place].listener);
}

int Listeners::Insert(const AnyAction& listener) {
    static std::atomic<int> newest = 0;
    if (!listener || Find(listener)) return 0;
    List& list = Changeable();
    std::vector<AnyAction> gone;
    for (size_t i = 0; i < list.places.size(); i++) {
        const AnyAction& old = list.places[i].listener;
        if (old && !old.CanBeCalled()) gone.push_back(Vacate(list, i));
    }
    if (list.Count() == 0) {
        list.places.clear();
        list.vacated.clear();
    }
    size_t place = list.places.size();
    if (list.vacated.empty()) {
        list.places.emplace_back();
    } else {
        place = list.vacated.back();
        list.vacated.pop_back();
    }
    list.places[place] = {listener, ++newest};
    return newest;
}

std::optional<size_t> Listeners::Find(const AnyAction& listener) const {
    if (!list_) return {};
    auto found = std::ranges::find(list_->places, listener, &List::Place::listener);
    if (found == list_->places.end()) return {};
    return found - list_->places.begin();
}

bool Listeners::Erase(const AnyAction& listener) {
    auto place = listener ? Find(listener) : std::nullopt;
    if (place) EraseAt(*place);
    return place.has_value();
}

bool Listeners::Erase(int id) {
    if (!list_ || !id) return false;
    auto found = std::ranges::find(list_->places, id, &List::Place::id);
    if (found == list_->places.end()) return false;
    EraseAt(found - list_->places.begin());
    return true;
}

void Listeners::EraseAt(size_t place) {
    List& list = Changeable();
    AnyAction gone = Vacate(list, place);
    if (list.Count() == 0) Clear();
}

void Listeners::Clear() {
    if (List* list = std::exchange(list_, nullptr)) list->Release();
}

ListenerIteration::ListenerIteration(const Listeners& listeners) : list_(listeners.list_) {
    if (list_) ++list_->holders;
}

ListenerIteration::~ListenerIteration() {
    if (list_) list_->Release();
}

const AnyAction* ListenerIteration::Next() {
    while (list_ && next_ < list_->places.size()) {
        const AnyAction& listener = list_->places[next_++].listener;
        if (listener.CanBeCalled()) return &listener;
    }
    return nullptr;
}

void ListenerIteration::Failed() {
    LogCurrentException("in a listener");
    if (!failure_) failure_ = std::current_exception();
}

void ListenerIteration::ThrowFirstFailure() const {
    if (failure_) std::rethrow_exception(failure_);
}

void LogAlreadyListening(const AnyAction& listener) {
    LogError(
        fmt::format("{} {} is already a listener", listener.Target()->TargetText(), listener.Target()->MethodText()));
}
