#include "Csb/ARScene/CSARListItem.h"
#include "Csb/ARScene/ARThumb.h"

using namespace engine;

bool CSARListItem::init() {
    BaseCsb::init();
    addButton("//AR_btn_close", [this] { onCancel(); });
    need<Widget>(getCsb(), "Clipping")->onTouch([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Began) onSelect();
    });
    return true;
}

void CSARListItem::updateViewByDto(const ARImageDTO& who) {
    constexpr ARThumb thumb{.figureScale = 0.55f, .figureY = 25, .pictureScale = 1, .pictureDrop = 0};
    thumb.show(need(getCsb(), "Clipping"), who);
    gotoEndFrameAndPause(who.type == ARImageDTO::Type::Empty ? "02" : "01");
}
