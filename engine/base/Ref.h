#pragma once
#include <functional>
#include <memory>
#include <new>
#include <utility>

namespace engine {

// The base class of all objects that can have several owners, such as nodes, actions, textures and services. It counts
// the owners. The count starts at 1, and the object deletes itself when the count reaches 0. Only the main thread may
// change the count.
class Ref {
public:
    Ref(const Ref&) = delete;
    Ref& operator=(const Ref&) = delete;
    virtual ~Ref();
    // Does the part of the construction that may fail. make() calls it after the constructor. If it returns false,
    // make() destroys the object and returns null.
    virtual bool init() { return true; }

    void retain() { ++_owners; }
    void release();
    void autorelease();  // calls release() at the end of the frame
    int ownerCount() const { return _owners; }

    // A node's timers only run while the node is in the running scene.
    virtual bool areTimersRunning() const { return true; }

    // Expires when this object is destroyed: so a callback can check whether it still exists, without keeping it alive.
    std::weak_ptr<void> lifeToken();

protected:
    Ref() = default;

private:
    friend class Timers;
    int _owners = 1;
    bool _hasTimers = false;
    std::shared_ptr<void> _life;
};

// step() does this at the end of each frame.
void drainReleasePool();

// Counts as an owner of its object: the object lives at least as long as the pointer.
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

// Constructs an object of a class that derives from Ref, and calls init() and autorelease(). Returns null when init()
// fails.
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

// Returns a function that calls `function`, but does nothing once `owner` is destroyed. Use it for a callback that only
// refreshes a screen, as the player may have left the screen by then.
template <class Function> auto whileAlive(Ref* owner, Function function) {
    return [life = owner->lifeToken(), function = std::move(function)](auto&&... args) {
        if (!life.expired()) function(std::forward<decltype(args)>(args)...);
    };
}

// Does nothing if `callback` is empty. Calls a copy, since the original may be replaced or destroyed during the call.
template <class Function, class... Args> void notify(Function callback, Args&&... args) {
    if (callback) callback(std::forward<Args>(args)...);
}

}  // namespace engine
