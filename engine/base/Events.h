#pragma once
#include <functional>
#include <string>

namespace engine {

// A named event reaches its listeners at once, in the order in which they began to listen. The payload is valid during
// the call only: nothing, the address of a Value, or the address of a plain object that both sides know.
using EventHandler = std::function<void(void* payload)>;

// Listens for as long as it lives; whoever holds it stops listening by letting go. Adding and removing while an event
// is on its way is safe: the new one waits for the next event, the removed one hears nothing more.
class [[nodiscard]] EventListener {
public:
    EventListener() = default;
    EventListener(const std::string& event, EventHandler handler);
    EventListener(EventListener&& other) noexcept;
    EventListener& operator=(EventListener&& other) noexcept;
    ~EventListener();

private:
    unsigned _id = 0;
};

void dispatchEvent(const std::string& event, void* payload = nullptr);
// For a payload that is a Value, or any other temporary.
template <class T>
requires(!std::is_pointer_v<std::remove_reference_t<T>> &&
         !std::is_null_pointer_v<T>) void dispatchEvent(const std::string& event, T&& payload) {
    dispatchEvent(event, static_cast<void*>(std::addressof(payload)));
}

}  // namespace engine
