#include "engine/base/Events.h"
#include "engine/base/Log.h"
#include <algorithm>
#include <memory>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

namespace {

struct Listener {
    unsigned id;
    const std::type_info& payload;
    EventListener::Handler handler;
    bool isActive = true;
};

// These two variables are never destroyed: when the process ends, static variables are destroyed, but some listeners
// still exist, and use these variables later.
auto& listenersByEvent = *new std::unordered_map<std::string, std::vector<std::shared_ptr<Listener>>>;
auto& eventByListener = *new std::unordered_map<unsigned, std::string>;  // the event's name for each listener's id

}  // namespace

EventListener::EventListener(const char* event, const std::type_info& type, Handler handler) {
    static unsigned lastId = 0;
    _id = ++lastId;
    listenersByEvent[event].push_back(std::make_shared<Listener>(Listener{_id, type, std::move(handler)}));
    eventByListener[_id] = event;
}

EventListener::EventListener(EventListener&& other) noexcept : _id(std::exchange(other._id, 0)) {}

EventListener& EventListener::operator=(EventListener&& other) noexcept {
    std::swap(_id, other._id);
    return *this;
}

// From now on, the handler is not called any more, not even for an event that is being sent at present.
EventListener::~EventListener() {
    auto event = eventByListener.find(_id);
    if (event == eventByListener.end()) return;  // this object listens to no event, or its content was moved elsewhere
    auto& listeners = listenersByEvent[event->second];
    auto entry = std::ranges::find(listeners, _id, [](auto& listener) { return listener->id; });
    // Keeps the handler until this function returns: it may own other listeners, whose destructors change the lists.
    std::shared_ptr<Listener> ended = std::move(*entry);
    // Otherwise notifyListeners(), which may be running with a copy of the list, would still call the handler.
    ended->isActive = false;
    listeners.erase(entry);
    eventByListener.erase(event);
}

// Calls all listeners of an event that expect this type of payload.
void EventListener::notifyListeners(const char* event, const std::type_info& type, const void* payload) {
    auto entry = listenersByEvent.find(event);
    if (entry == listenersByEvent.end()) return;
    const auto listeners = entry->second;  // a copy, since the handlers may create and destroy listeners
    for (auto& listener : listeners) {
        if (!listener->isActive) continue;
        if (listener->payload == type)
            listener->handler(payload);
        else
            logError("A listener expects another payload of the event %s", event);
    }
}

}  // namespace engine
