#pragma once
#include <functional>
#include <memory>
#include <new>
#include <utility>

namespace engine {

// Everything that several owners share is a Ref: nodes, actions, textures, services. It counts its owners, starts with
// one, and deletes itself with the last. Counts belong to the main thread.
class Ref {
public:
    Ref(const Ref&) = delete;
    Ref& operator=(const Ref&) = delete;
    virtual ~Ref();
    // The second half of the construction, which may fail; see make().
    virtual bool init() { return true; }

    void retain() { ++_owners; }
    void release();
    // Gives up one owner at the end of the frame.
    void autorelease();
    int owners() const { return _owners; }

    // Whether time passes for its timers; for a node, while it is in the running scene.
    virtual bool isTicking() const { return true; }

    // A token that expires with this object.
    std::weak_ptr<void> life();

protected:
    Ref() = default;

private:
    friend class Timers;
    int _owners = 1;
    bool _hasTimers = false;
    std::shared_ptr<void> _life;
};

// Empties the pool of autoreleased objects; the frame does it at its end.
void drainReleasePool();

// Holds one reference.
template <class T> class RefPtr {
public:
    RefPtr() = default;
    RefPtr(std::nullptr_t) {}
    RefPtr(T* object) : _object(object) {
        if (_object) _object->retain();
    }
    RefPtr(const RefPtr& other) : RefPtr(other._object) {}
    RefPtr(RefPtr&& other) noexcept : _object(std::exchange(other._object, nullptr)) {}
    template <class U> RefPtr(const RefPtr<U>& other) : RefPtr(other.get()) {}
    ~RefPtr() {
        if (_object) _object->release();
    }
    RefPtr& operator=(RefPtr other) noexcept {
        std::swap(_object, other._object);
        return *this;
    }

    T* get() const { return _object; }
    T* operator->() const { return _object; }
    T& operator*() const { return *_object; }
    operator T*() const { return _object; }

private:
    T* _object = nullptr;
};

// Creates an object the one way that the game knows: construct, init(), autorelease. Null when init() says no.
template <class T, class... Args> T* make(Args&&... args) {
    T* object = new (std::nothrow) T(std::forward<Args>(args)...);
    if (!object) return nullptr;
    if (!object->init()) {
        object->release();
        return nullptr;
    }
    object->autorelease();
    return object;
}

// The function, made to do nothing once its owner is gone: for answers that only refresh a screen.
template <class Function> auto whileAlive(Ref* owner, Function function) {
    return [life = owner->life(), function = std::move(function)](auto&&... args) {
        if (!life.expired()) function(std::forward<decltype(args)>(args)...);
    };
}

// Calls the callback, if there is one. It runs from a copy, so it may replace itself or drop its owner.
template <class Function, class... Args> void notify(Function callback, Args&&... args) {
    if (callback) callback(std::forward<Args>(args)...);
}

}  // namespace engine
