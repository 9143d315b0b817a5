#pragma once
#include "engine/ui/Panel.h"

namespace engine {

// Stands where a phone shows a web page: it names the page and opens it outside when it is tapped.
class WebPanel : public Panel {
public:
    WebPanel();
    void load(const std::string& url);
    const std::string& url() const { return _url; }
    void setSize(Size size) override;
    void handleTouch(Touch& touch, TouchPhase phase) override;

private:
    std::string _url;
    RefPtr<class Text> _label;
};

}  // namespace engine
