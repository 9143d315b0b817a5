#pragma once
#include "engine/ui/Panel.h"

namespace engine {

// Stands where a phone shows a web page: it names the page, and opens it outside when it is tapped, unless its owner
// has a rule for where links lead.
class WebPanel : public Panel {
public:
    WebPanel();
    void load(const std::string& url);
    void reload() { load(_url); }
    const std::string& url() const { return _url; }

    std::function<bool(const std::string& url)> shouldLoad;  // asked before a link is followed
    std::function<void(const std::string& text)> onScript;   // the page's script calls the game
    void follow(const std::string& link);                    // as the page does when a link in it is tapped

    void setSize(Size size) override;
    void handleTouch(Touch& touch, TouchPhase phase) override;

private:
    std::string _url;
    RefPtr<class Text> _label;
};

}  // namespace engine
