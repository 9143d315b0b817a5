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
    bool listening = true;
};

// Never destroyed: objects that listen may outlive the statics.
auto& listeners = *new std::unordered_map<std::string, std::vector<std::shared_ptr<Listener>>>;
auto& events = *new std::unordered_map<unsigned, std::string>;  // the event's name, by listener id

}  // namespace

EventListener::EventListener(const char* event, const std::type_info& type, Handler handler) {
    static unsigned lastId = 0;
    _id = ++lastId;
    listeners[event].push_back(std::make_shared<Listener>(Listener{_id, type, std::move(handler)}));
    events[_id] = event;
}

EventListener::EventListener(EventListener&& other) noexcept : _id(std::exchange(other._id, 0)) {}

EventListener& EventListener::operator=(EventListener&& other) noexcept {
    std::swap(_id, other._id);
    return *this;
}

EventListener::~EventListener() {
    auto event = events.find(_id);
    if (event == events.end()) return;
    auto& list = listeners[event->second];
    auto entry = std::find_if(list.begin(), list.end(), [this](auto& listener) { return listener->id == _id; });
    std::shared_ptr<Listener> ended = std::move(*entry);  // destroyed last: what its handler holds may listen too
    ended->listening = false;
    list.erase(entry);
    events.erase(event);
}

void EventListener::tellAll(const char* event, const std::type_info& type, const void* payload) {
    auto found = listeners.find(event);
    if (found == listeners.end()) return;
    for (auto& listener : std::vector(found->second)) {
        if (!listener->listening) continue;
        if (listener->payload == type)
            listener->handler(payload);
        else
            logError("A listener expects another payload of the event %s", event);
    }
}

}  // namespace engine
