#pragma once
#include "Element/Ad/AdstirWebLayout.h"

// An ad with only one instance, which each screen adds while it shows the ad.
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
        // Never deleted: at the app's end, the destructor could run after the engine has ended.
        static auto* layout = new engine::RefPtr<Layout>;
        return *layout;
    }
};
