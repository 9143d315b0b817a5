#pragma once
#include <functional>
#include <string>
#include <type_traits>

namespace engine {

// Something that happens, and the type of what it carries. It is declared once, and both ends use that declaration:
//
//     inline constexpr Event<int> scoreChanged{"SCORE_CHANGED"};
//     EventListener listener(scoreChanged, [](int score) { ... });
//     dispatchEvent(scoreChanged, 100);
//
// It reaches its listeners at once, in the order in which they began to listen. The payload lives for the call.
template <class Payload = void> struct Event { const char* name; };

// Listens for as long as it lives; whoever holds it stops listening by letting go. Adding and removing while an event
// is on its way is safe: the new one waits for the next event, the removed one hears nothing more.
class [[nodiscard]] EventListener {
public:
    using Handler = std::function<void(const void* payload)>;

    EventListener() = default;
    // The handler takes the payload, or nothing.
    template <class Payload, class Function>
    EventListener(Event<Payload> event, Function handler)
        : EventListener(event.name, [handler = std::move(handler)]([[maybe_unused]] const void* payload) {
              if constexpr (takes<Function, Payload>)
                  handler(*static_cast<const Payload*>(payload));
              else
                  handler();
          }) {}
    EventListener(EventListener&& other) noexcept;
    EventListener& operator=(EventListener&& other) noexcept;
    ~EventListener();

private:
    template <class Function, class Payload>
    static constexpr bool takes = requires(const Function& function, const Payload* payload) {
        function(*payload);
    };

    EventListener(const char* name, Handler handler);
    static void tellAll(const char* name, const void* payload);
    friend void dispatchEvent(Event<> event);
    template <class Payload> friend void dispatchEvent(Event<Payload>, const std::type_identity_t<Payload>&);

    unsigned _id = 0;
};

inline void dispatchEvent(Event<> event) { EventListener::tellAll(event.name, nullptr); }
template <class Payload> void dispatchEvent(Event<Payload> event, const std::type_identity_t<Payload>& payload) {
    EventListener::tellAll(event.name, &payload);
}

}  // namespace engine
