#pragma once
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>

namespace engine {

// An event's name and the type of its payload. Declare each event once, for its senders and listeners:
//
//     inline constexpr Event<int> scoreChanged{"SCORE_CHANGED"};
//     EventListener listener(scoreChanged, [](int score) { ... });
//     dispatchEvent(scoreChanged, 100);
//
// dispatchEvent() calls the listeners at once, in the order of their creation. The payload is valid only during the
// call.
template <class Payload = void> struct Event {
    const char* name;
};

struct Subscription;

// Calls its handler until it is destroyed. A handler may create listeners, which are first called for the next event,
// and destroy others, which are not even called for the present one.
class [[nodiscard]] EventListener {
public:
    using Handler = std::function<void(const void* payload)>;

    EventListener() = default;
    // `handler` takes the payload or nothing.
    template <class Payload, class Function>
    EventListener(Event<Payload> event, Function handler)
        : EventListener(event.name, typeid(Payload),
                        [handler = std::move(handler)]([[maybe_unused]] const void* payload) {
                            if constexpr (takes<Function, Payload>)
                                handler(*static_cast<const Payload*>(payload));
                            else
                                handler();
                        }) {}
    EventListener(EventListener&& other) noexcept = default;
    EventListener& operator=(EventListener&& other) noexcept;
    ~EventListener();

private:
    template <class Function, class Payload>
    static constexpr bool takes = requires(const Function& function, const Payload* payload) { function(*payload); };

    EventListener(const char* name, const std::type_info& type, Handler handler);
    static void notifyListeners(const char* name, const std::type_info& type, const void* payload);
    friend void dispatchEvent(Event<> event);
    template <class Payload> friend void dispatchEvent(Event<Payload>, const std::type_identity_t<Payload>&);

    std::shared_ptr<Subscription> _subscription;
};

inline void dispatchEvent(Event<> event) { EventListener::notifyListeners(event.name, typeid(void), nullptr); }
template <class Payload> void dispatchEvent(Event<Payload> event, const std::type_identity_t<Payload>& payload) {
    EventListener::notifyListeners(event.name, typeid(Payload), &payload);
}

}  // namespace engine
