#pragma once
#include "engine/ui/WebPanel.h"

// A page of ads from the game's own host, in a panel that a screen adds where it wants it. It keeps its page while it
// is hidden.
class AdstirWebLayout : public engine::Panel {
public:
    bool init() override;
    void load();
    void showAd() { setVisible(true); }
    void hideAd() { setVisible(false); }

protected:
    AdstirWebLayout(const char* page, engine::Size size);

private:
    std::string _page;
    engine::WebPanel* _web = nullptr;
};

class AdstirInterstitialLayout : public AdstirWebLayout {
public:
    AdstirInterstitialLayout() : AdstirWebLayout("interstitial.html", {600, 500}) {}
};

class AdstirRectangleLayout : public AdstirWebLayout {
public:
    AdstirRectangleLayout() : AdstirWebLayout("rectangle.html", {640, 500}) {}
};
