#pragma once
#include "engine/ui/Panel.h"

namespace engine {

// Replaces a phone's web view on the desktop: it only shows the address of the page. A tap on the panel counts as a tap
// on a link to that page.
class WebPanel : public Panel {
public:
    WebPanel();
    void load(const std::string& url);
    void reload() { load(_url); }
    const std::string& url() const { return _url; }

    // Whether the panel shows the page of a tapped link itself. Unless this is set, a browser opens it.
    std::function<bool(const std::string& url)> shouldLoad;
    std::function<void(const std::string& text)> onScriptMessage;  // only tests call it: the panel runs no scripts
    void followLink(const std::string& link);

    void setSize(Size size) override;
    void handleTouch(Touch& touch, TouchPhase phase) override;

private:
    std::string _url;
    RefPtr<class Text> _label;
};

}  // namespace engine
