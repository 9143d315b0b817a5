#include "engine/base/Events.h"
#include "engine/base/Log.h"
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

struct Subscription {
    std::string event;
    const std::type_info& payloadType;
    EventListener::Handler handler;
    bool isActive = true;
};

// This variable is never destroyed: when the process ends, static variables are destroyed, but some listeners still
// exist, and use this variable later.
static auto& subscriptionsByEvent = *new std::unordered_map<std::string, std::vector<std::shared_ptr<Subscription>>>;

EventListener::EventListener(const char* event, const std::type_info& type, Handler handler)
    : _subscription(std::make_shared<Subscription>(Subscription{event, type, std::move(handler)})) {
    subscriptionsByEvent[event].push_back(_subscription);
}

EventListener& EventListener::operator=(EventListener&& other) noexcept {
    std::swap(_subscription, other._subscription);
    return *this;
}

// From now on, the handler is not called any more, not even for an event that is being sent at present.
EventListener::~EventListener() {
    if (!_subscription) return;       // this object listens to no event
    _subscription->isActive = false;  // a running notifyListeners() then skips the handler
    std::erase(subscriptionsByEvent[_subscription->event], _subscription);
}

// Calls all handlers for an event that expect this type of payload.
void EventListener::notifyListeners(const char* event, const std::type_info& type, const void* payload) {
    auto entry = subscriptionsByEvent.find(event);
    if (entry == subscriptionsByEvent.end()) return;
    const auto subscriptions = entry->second;  // a copy, since the handlers may create and destroy listeners
    for (auto& subscription : subscriptions) {
        if (!subscription->isActive) continue;
        if (subscription->payloadType == type)
            subscription->handler(payload);
        else
            logError("A listener expects another payload of the event %s", event);
    }
}

}  // namespace engine
