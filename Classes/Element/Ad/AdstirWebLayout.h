#pragma once
#include "engine/ui/WebPanel.h"

// A page of ads from the game's own host. It stays loaded while hidden.
class AdstirWebLayout : public engine::Panel {
public:
    bool init() override;
    void load() { _web->load(_page); }
    void reload() { _web->reload(); }  // shows other ads
    void showAd() { setVisible(true); }
    void hideAd() { setVisible(false); }
    bool getIsShowAd() const { return isVisible(); }

protected:
    AdstirWebLayout(const std::string& page, engine::Size size);  // `page`: a file on the game's host

private:
    bool isTappedLink(const std::string& url) const;

    std::string _page;  // the whole URL
    engine::WebPanel* _web = nullptr;
};
