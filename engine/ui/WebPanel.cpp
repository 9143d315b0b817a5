#include "engine/ui/WebPanel.h"
#include "engine/platform/System.h"
#include "engine/ui/Text.h"

namespace engine {

WebPanel::WebPanel() : _label(make<Text>("", 24.f, Color{60, 60, 60})) {
    setBackground({255, 255, 255});
    setTouchEnabled(true);
    _label->setAlignment(AlignX::Center, AlignY::Center);
    _label->setAnchor({0, 0});
    addChild(_label);
}

void WebPanel::load(const std::string& url) {
    _url = url;
    _label->setText(url);
}

void WebPanel::followLink(const std::string& link) {
    if (!shouldLoad)
        openUrl(link);
    else if (shouldLoad(link))
        load(link);
}

void WebPanel::setSize(Size size) {
    Panel::setSize(size);
    _label->setBoxSize(size);
}

void WebPanel::handleTouch(Touch& touch, TouchPhase phase) {
    if (phase == TouchPhase::Ended) followLink(_url);
    Panel::handleTouch(touch, phase);
}

}  // namespace engine
