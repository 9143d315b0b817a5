#pragma once
#include "Element/Ad/AdstirWebLayout.h"

// An AdstirWebLayout of which the game has only one instance. Each screen that shows the ad adds that instance.
template <class Layout> class SharedAdLayout : public AdstirWebLayout {
public:
    static Layout* getInstance() {
        if (!instance()) instance() = engine::make<Layout>();
        return instance();
    }
    static void destroy() {
        if (!instance()) return;
        instance()->removeFromParent();
        instance() = nullptr;
    }

protected:
    using AdstirWebLayout::AdstirWebLayout;

private:
    static engine::RefPtr<Layout>& instance() {
        // Never deleted: when the app ends, the layout's destructor would need the engine, which may have ended before.
        static auto* layout = new engine::RefPtr<Layout>;
        return *layout;
    }
};
