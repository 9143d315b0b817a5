#pragma once
#include "engine/ui/Panel.h"

namespace engine {

// A phone shows web pages in a web view. On the desktop, this panel replaces the web view: it only shows the address of
// the page. A tap on the panel counts as a tap on a link to that page; see followLink().
class WebPanel : public Panel {
public:
    WebPanel();
    void load(const std::string& url);  // shows the address of this page, in place of the page itself
    void reload() { load(_url); }       // opens the same page again
    const std::string& url() const { return _url; }

    // Called when the player taps a link. Returns whether the panel should show the new page.
    std::function<bool(const std::string& url)> shouldLoad;
    std::function<void(const std::string& text)> onScriptMessage;  // called by a script in the page
    // Loads the link if shouldLoad() returns true. If shouldLoad is not set, a browser opens the link instead.
    void followLink(const std::string& link);

    void setSize(Size size) override;
    void handleTouch(Touch& touch, TouchPhase phase) override;

private:
    std::string _url;
    RefPtr<class Text> _label;
};

}  // namespace engine
