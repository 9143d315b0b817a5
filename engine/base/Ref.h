#pragma once
#include <functional>
#include <memory>
#include <new>
#include <utility>

namespace engine {

// An object that can have several owners, such as a node, an action or a texture. It counts them, from 1 on, and
// deletes itself at 0. Only the main thread may change the count.
class Ref {
public:
    Ref(const Ref&) = delete;
    Ref& operator=(const Ref&) = delete;
    virtual ~Ref();
    // The part of the construction that may fail. If it does, make() returns null.
    virtual bool init() { return true; }

    void retain() { ++_owners; }
    void release();
    void autorelease();  // calls release() at the end of the frame
    int ownerCount() const { return _owners; }

    virtual bool areTimersRunning() const { return true; }

    // Expires with this object.
    std::weak_ptr<void> lifeToken();

protected:
    Ref() = default;

private:
    friend class Timers;
    int _owners = 1;
    bool _hasTimers = false;
    std::shared_ptr<void> _life;
};

void drainReleasePool();  // called at the end of each frame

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

// A new object, which is released at the end of the frame unless it gets an owner; null if init() fails.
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

// The returned function does nothing once `owner` is destroyed. For callbacks that only refresh a screen, which the
// player may have left by then.
template <class Function> auto whileAlive(Ref* owner, Function function) {
    return [life = owner->lifeToken(), function = std::move(function)](auto&&... args) {
        if (!life.expired()) function(std::forward<decltype(args)>(args)...);
    };
}

// `callback` may be empty. It is a copy, since the original may be replaced or destroyed during the call.
template <class Function, class... Args> void notify(Function callback, Args&&... args) {
    if (callback) callback(std::forward<Args>(args)...);
}

}  // namespace engine
