#pragma once
#include "Element/Ad/AdstirWebLayout.h"

// An AdstirWebLayout of which the game has only one instance, which moves from screen to screen.
template <class Layout> class SharedAdLayout : public AdstirWebLayout {
public:
    static Layout* getInstance() {
        if (!instance()) instance() = engine::make<Layout>();
        return instance();
    }
    static void destroy() {
        if (auto layout = std::exchange(instance(), nullptr)) layout->removeFromParent();
    }

protected:
    using AdstirWebLayout::AdstirWebLayout;

private:
    static engine::RefPtr<Layout>& instance() {
        static auto* kept = new engine::RefPtr<Layout>;  // never released: the engine may be gone at exit
        return *kept;
    }
};
