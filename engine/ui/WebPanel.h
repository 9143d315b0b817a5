#pragma once
#include "engine/ui/Panel.h"

namespace engine {

// Takes the place of a phone's web view on the desktop. It only shows the page's address. A tap opens the page in a
// browser, unless the owner has set `shouldLoad`.
class WebPanel : public Panel {
public:
    WebPanel();
    void load(const std::string& url);
    void reload() { load(_url); }
    const std::string& url() const { return _url; }

    std::function<bool(const std::string& url)> shouldLoad;  // called for each link that the player taps
    std::function<void(const std::string& text)> onScript;   // called by a script in the page
    void follow(const std::string& link);                    // acts as if the player had tapped a link in the page

    void setSize(Size size) override;
    void handleTouch(Touch& touch, TouchPhase phase) override;

private:
    std::string _url;
    RefPtr<class Text> _label;
};

}  // namespace engine
