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

// Never destroyed, since some listeners outlive all other objects.
static auto& subscriptionsByEvent = *new std::unordered_map<std::string, std::vector<std::shared_ptr<Subscription>>>;

EventListener::EventListener(const char* event, const std::type_info& type, Handler handler)
    : _subscription(std::make_shared<Subscription>(Subscription{event, type, std::move(handler)})) {
    subscriptionsByEvent[event].push_back(_subscription);
}

EventListener& EventListener::operator=(EventListener&& other) noexcept {
    std::swap(_subscription, other._subscription);
    return *this;
}

EventListener::~EventListener() {
    if (!_subscription) return;
    _subscription->isActive = false;  // a running notifyListeners() then skips the handler
    std::erase(subscriptionsByEvent[_subscription->event], _subscription);
}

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
