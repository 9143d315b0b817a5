#include "engine/base/Ref.h"
#include "engine/base/Frame.h"
#include <vector>

namespace engine {

namespace {
std::vector<Ref*>& pool() {
    static std::vector<Ref*> pool;
    return pool;
}
}  // namespace

Ref::~Ref() {
    if (_hasTimers) unscheduleAll(this);
}

void Ref::release() {
    if (--_owners == 0) delete this;
}

void Ref::autorelease() { pool().push_back(this); }

std::weak_ptr<void> Ref::lifeToken() {
    if (!_life) _life = std::make_shared<char>();
    return _life;
}

void drainReleasePool() {
    while (!pool().empty()) {  // in several rounds, since a destructor may call autorelease() for further objects
        std::vector<Ref*> objects;
        objects.swap(pool());
        for (Ref* object : objects) object->release();
    }
}

}  // namespace engine
