#pragma once
#include "engine/ui/Panel.h"

namespace engine {

// The desktop's stand-in for a phone's web view. It shows the page's URL, and a tap opens the page outside the game,
// unless the owner has set `shouldLoad`.
class WebPanel : public Panel {
public:
    WebPanel();
    void load(const std::string& url);
    void reload() { load(_url); }
    const std::string& url() const { return _url; }

    std::function<bool(const std::string& url)> shouldLoad;  // asked before a link is followed
    std::function<void(const std::string& text)> onScript;   // the page's script calls the game
    void follow(const std::string& link);                    // acts as if the player had tapped a link in the page

    void setSize(Size size) override;
    void handleTouch(Touch& touch, TouchPhase phase) override;

private:
    std::string _url;
    RefPtr<class Text> _label;
};

}  // namespace engine
